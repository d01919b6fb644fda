/** The name under which a recording is sent; the phone shell's own recorder makes "m4a" only. */
export type AudioFormat = "m4a" | "ogg" | "webm" | "mp3" | "wav" | "flac";
