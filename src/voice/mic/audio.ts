import type { AudioFormat } from "../../core/audio-format";
import { pause } from "../../core/util/pause";

/** What the page's recorder is asked for; without a type it takes its own. */
export interface RecorderChoice {
  mimeType: string;
  format: AudioFormat | null;
}

const CANDIDATES: RecorderChoice[] = [
  { mimeType: "audio/webm;codecs=opus", format: "webm" },
  { mimeType: "audio/webm", format: "webm" },
  { mimeType: "audio/mp4", format: "m4a" },
  { mimeType: "audio/ogg;codecs=opus", format: "ogg" },
];

/** The first match decides. */
const NAMES_IN_MIME: [RegExp, AudioFormat][] = [
  [/mp4|m4a|aac/, "m4a"],
  [/ogg/, "ogg"],
  [/webm/, "webm"],
  [/mpeg|mp3/, "mp3"],
  [/wav/, "wav"],
  [/flac/, "flac"],
];

export function formatFromMime(mimeType: string | null | undefined): AudioFormat | null {
  const name = mimeType?.toLowerCase() ?? "";
  return NAMES_IN_MIME.find(([pattern]) => pattern.test(name))?.[1] ?? null;
}

export function pickRecorderFormat(): RecorderChoice {
  const isSupported = ({ mimeType }: RecorderChoice) =>
    globalThis.MediaRecorder?.isTypeSupported?.(mimeType);
  return CANDIDATES.find(isSupported) ?? { mimeType: "", format: null };
}

/** Ask it once the recording is finished: a recorder may have taken another type than it was asked for. */
export const audioFormatOf = (types: {
  recorderMimeType?: string;
  blobType?: string;
  preferred?: string;
}): AudioFormat | null =>
  formatFromMime(types.recorderMimeType) ??
  formatFromMime(types.blobType) ??
  formatFromMime(types.preferred);

/** The phone shell's own recorder knows only this one. */
export const nativeAudioFormat = (): AudioFormat => "m4a";

/** A recording that gives fewer characters than this was not readable. */
const MIN_READABLE_LENGTH = 16;
const SECOND_LOOK_MS = 80;

export async function readAudioBase64(recording: Blob): Promise<string> {
  const text = await readBase64(recording);
  if (text.length >= MIN_READABLE_LENGTH || recording.size === 0) return text;
  // Some web views hand out a recording a moment before its data is there.
  await pause(SECOND_LOOK_MS);
  return readBase64(recording);
}

async function readBase64(recording: Blob) {
  try {
    const bytes = new Uint8Array(await recording.arrayBuffer());
    if (bytes.length > 0 || recording.size === 0) return bytesToBase64(bytes);
  } catch {
    // Old web views can't read bytes, but links.
  }
  const link = await readDataLink(recording);
  return link.slice(link.indexOf(",") + 1);
}

/** As arguments of one call, the bytes of a whole recording would be too many. */
const BYTES_AT_ONCE = 32_768;

function bytesToBase64(bytes: Uint8Array) {
  let text = "";
  for (let start = 0; start < bytes.length; start += BYTES_AT_ONCE) {
    text += String.fromCharCode(...bytes.subarray(start, start + BYTES_AT_ONCE));
  }
  return btoa(text);
}

function readDataLink(recording: Blob) {
  return new Promise<string>((resolve, reject) => {
    const fail = () => reject(new Error("AUDIO_READ_FAILED"));
    const reader = new FileReader();
    reader.onload = () => (typeof reader.result === "string" ? resolve(reader.result) : fail());
    reader.onerror = fail;
    reader.readAsDataURL(recording);
  });
}

/** As on a clock: 1:05. */
export function formatDuration(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, "0")}`;
}
