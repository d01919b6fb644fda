import { useEffect, useState } from "react";
import { decodeRecording, useSeekableRecording } from "./seekable-recording";

const BAR_COUNT = 36;

/** Bars for a sound whose own outline isn't known. */
export const plainBars = (count: number) =>
  Array.from(
    { length: count },
    (_, index) => 0.25 + 0.7 * Math.abs(Math.sin(index * 1.7) * Math.sin(index * 0.43 + 0.6)),
  );

interface SoundSource {
  url?: string;
  bars: readonly number[];
  decodedSec?: number;
}

const UNKNOWN: SoundSource = { bars: plainBars(BAR_COUNT) };

/** An address to play from; of a recording on the device also its outline and its length. */
export function useSoundSource(given: Blob | string): SoundSource {
  const source = useSeekableRecording(given);
  const [local, setLocal] = useState(UNKNOWN);

  useEffect(() => {
    if (typeof source === "string") return;
    const url = URL.createObjectURL(source);
    let isCurrent = true;
    setLocal({ ...UNKNOWN, url });
    readOutline(source).then(
      (outline) => isCurrent && setLocal({ url, ...outline }),
      () => {}, // Without its outline the recording may still play.
    );
    return () => {
      isCurrent = false;
      URL.revokeObjectURL(url);
    };
  }, [source]);

  return typeof source === "string" ? { ...UNKNOWN, url: source } : local;
}

/** How loud each stretch of a recording is, from 0 to 1, and how long it lasts. */
export async function readOutline(recording: Blob, barCount = BAR_COUNT): Promise<SoundSource> {
  const sound = await decodeRecording(recording);
  const samples = sound.getChannelData(0);
  const size = Math.ceil(samples.length / barCount);
  const levels = Array.from({ length: barCount }, (_, bar) => {
    const piece = samples.subarray(bar * size, (bar + 1) * size);
    return Math.sqrt(piece.reduce((sum, sample) => sum + sample * sample, 0));
  });
  const loudest = Math.max(...levels) || 1;
  return { bars: levels.map((level) => level / loudest), decodedSec: sound.duration };
}
