/*
 * Decodes a recorded blob and feeds its samples, block by block, to the voiced timer of the
 * microphone check, whose verdict becomes the answer; a failure on the way gives null.
 */
import { createVoicedTimer } from "../../../voice/mic/mic-check";

const BLOCK_SEC = 0.02;

/** Whether anybody speaks in a recording; null where the page can't tell. */
export async function takeHasVoice(recording: Blob): Promise<boolean | null> {
  try {
    const bytes = await recording.arrayBuffer();
    const { sampleRate, ...audio } = await decode(bytes);
    const voice = createVoicedTimer();
    const size = Math.max(1, Math.round(sampleRate * BLOCK_SEC));
    for (let start = 0; start < audio.samples.length; start += size) {
      const block = audio.samples.subarray(start, start + size);
      // The last block may be shorter than the rest, so each is timed by its own length.
      voice.push(block, block.length / sampleRate);
    }
    return voice.heard();
  } catch {
    return null;
  }
}

async function decode(bytes: ArrayBuffer) {
  const audio = await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(bytes);
  return { sampleRate: audio.sampleRate, samples: audio.getChannelData(0) };
}
