import { useEffect, useState } from "react";
import { waveFile } from "./wave-file";

/** Enough for a voice, and light for a long take. Older iPhones refuse less. */
const DECODE_RATE_HZ = 22_050;

export const decodeRecording = async (recording: Blob): Promise<AudioBuffer> =>
  new OfflineAudioContext(1, 1, DECODE_RATE_HZ).decodeAudioData(await recording.arrayBuffer());

/**
 * A recording to play from any second. Firefox can't seek in what it has recorded itself, so there
 * a plain copy takes its place after a moment. What is sent or saved stays the recording itself.
 */
export function useSeekableRecording<Source extends Blob | string>(source: Source): Source | Blob {
  const [made, setMade] = useState<{ source: Blob; copy: Blob }>();

  useEffect(() => {
    if (typeof source === "string") return;
    let isCurrent = true;
    void copyIfUnseekable(source).then((copy) => isCurrent && copy && setMade({ source, copy }));
    return () => {
      isCurrent = false;
    };
  }, [source]);

  return made?.source === source ? made.copy : source;
}

/** A result has many buttons for one recording. */
const copies = new WeakMap<Blob, Promise<Blob | null>>();

export function copyIfUnseekable(recording: Blob): Promise<Blob | null> {
  const copy =
    copies.get(recording) ??
    isUnseekable(recording)
      .then((isStuck) => (isStuck ? decodeRecording(recording) : null))
      .then((sound) => sound && waveFile(sound.getChannelData(0), sound.sampleRate))
      .catch(() => null); // It still plays from its beginning.
  copies.set(recording, copy);
  return copy;
}

/** An iPhone may load nothing before a press. */
const PROBE_MS = 10_000;

async function isUnseekable(recording: Blob): Promise<boolean> {
  const probe = document.createElement("audio");
  const url = URL.createObjectURL(recording);
  probe.preload = "metadata";
  probe.src = url;
  await new Promise((resolve) => {
    probe.onloadedmetadata = resolve;
    probe.onerror = resolve;
    setTimeout(resolve, PROBE_MS);
  });
  const isStuck = probe.readyState >= probe.HAVE_METADATA && probe.seekable.length === 0;
  probe.removeAttribute("src");
  probe.load();
  URL.revokeObjectURL(url);
  return isStuck;
}
