import type { DuelClip } from "../../../../api/schemas/duels";
import { readAudioBase64 } from "../../../../voice/mic/audio";

/** What somebody said in a round. */
export interface RoundTake {
  blob: Blob;
  format: string;
}

const LEAST_LENGTH = 16;

/** The recording as it is sent; null for one with nothing in it, or that can't be read. */
export async function prepareDuelClip(take: RoundTake | null): Promise<DuelClip | null> {
  if (!take) return null;
  const audioBase64 = await readAudioBase64(take.blob).catch(() => "");
  return audioBase64.length < LEAST_LENGTH ? null : { audioBase64, audioFormat: take.format };
}
