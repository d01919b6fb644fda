import { dbfsToLevel, measureRmsDbfs } from "./loudness";

/** How loud a played answer is at each moment, for a figure that moves with the voice. */
export interface LevelEnvelope {
  windowSec: number;
  /** From 0 to 1, one for each window. */
  levels: number[];
}

const WINDOWS_PER_SEC = 30;

/** The level to show until the envelope is there. */
export const FALLBACK_SPEAKING_LEVEL = 0.3;

/** Null for an answer that can't be decoded; it may still be playable. */
export async function decodeLevelEnvelope(base64: string): Promise<LevelEnvelope | null> {
  try {
    const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
    const audio = await new OfflineAudioContext(1, 1, 44_100).decodeAudioData(bytes.buffer);
    return {
      windowSec: 1 / WINDOWS_PER_SEC,
      levels: levelsOf(audio.getChannelData(0), audio.sampleRate),
    };
  } catch {
    return null;
  }
}

function levelsOf(samples: Float32Array, sampleRate: number): number[] {
  const size = Math.max(1, Math.round(sampleRate / WINDOWS_PER_SEC));
  return Array.from({ length: Math.ceil(samples.length / size) }, (_, index) => {
    const dbfs = measureRmsDbfs(samples.subarray(index * size, (index + 1) * size));
    return dbfs === null ? 0 : dbfsToLevel(dbfs);
  });
}

export function levelAt({ windowSec, levels }: LevelEnvelope, seconds: number): number {
  return levels[Math.floor(seconds / windowSec)] ?? 0;
}

/** Resolves when the answer was heard to its end or called off. */
export async function playBase64Mp3(
  base64: string,
  signal: AbortSignal,
  onStart: (player: HTMLAudioElement) => void,
): Promise<void> {
  const player = new Audio(`data:audio/mpeg;base64,${base64}`);
  const stop = () => {
    player.pause();
    // Only an element without a source lets go of its sound.
    player.removeAttribute("src");
    player.load();
  };
  if (signal.aborted) return stop();

  const ended = new Promise<void>((resolve, reject) => {
    player.onended = () => resolve();
    player.onerror = () => reject(new Error("AUDIO_PLAY_FAILED"));
    // Resolved first: a player that is stopped while it starts fails.
    signal.addEventListener("abort", () => resolve(), { once: true });
    signal.addEventListener("abort", stop, { once: true });
  });
  const started = player.play().then(() => {
    if (!signal.aborted) onStart(player);
  });
  await Promise.race([ended, started.then(() => ended)]);
}
