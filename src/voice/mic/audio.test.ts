/*
 * Checks how a recording gets its format name, its base64 text and its displayed length. The
 * format tests go from a single MIME type to the recorder's choice and then to the order in which
 * sources are believed. The reading tests use blobs whose arrayBuffer is replaced, to walk through
 * the second look and the fallback to a data link.
 */
import { expect, test, vi } from "vitest";
import {
  audioFormatOf,
  formatDuration,
  formatFromMime,
  pickRecorderFormat,
  readAudioBase64,
} from "./audio";

// Upper case and codec suffixes make no difference; an unknown, empty or absent type gives null.
test.each([
  ["audio/mp4;codecs=mp4a.40.2", "m4a"],
  ["audio/AAC", "m4a"],
  ["audio/webm;codecs=opus", "webm"],
  ["audio/mpeg", "mp3"],
  ["audio/x-wav", "wav"],
  ["audio/flac", "flac"],
  ["video/quicktime", null],
  ["", null],
  [undefined, null],
])("%s is sent as %s", (mimeType, format) => {
  expect(formatFromMime(mimeType)).toBe(format);
});

test("the recorder is asked for the first type that it knows", () => {
  // With no MediaRecorder to ask, the choice is left to the recorder.
  expect(pickRecorderFormat()).toEqual({ mimeType: "", format: null });
  // Both webm candidates are refused first, so the third one is taken.
  const isTypeSupported = vi.fn((type: string) => type === "audio/mp4");
  vi.stubGlobal("MediaRecorder", { isTypeSupported });
  expect(pickRecorderFormat()).toEqual({ mimeType: "audio/mp4", format: "m4a" });
  isTypeSupported.mockReturnValue(false);
  expect(pickRecorderFormat()).toEqual({ mimeType: "", format: null });
});

test("what was really recorded counts more than what was asked for", () => {
  // The empty recorder type matches nothing and passes the question on to the blob, which wins
  // over the wish.
  const types = { recorderMimeType: "", blobType: "audio/ogg", preferred: "audio/webm" };
  expect(audioFormatOf(types)).toBe("ogg");
});

test("a long recording keeps every byte", async () => {
  // Enough for four chunks of at most 32,768 bytes. A cycle of 251 doesn't line up with them, so a
  // lost or swapped chunk would show.
  const bytes = Uint8Array.from({ length: 100_000 }, (_, index) => index % 251);
  expect(await readAudioBase64(new Blob([bytes]))).toBe(Buffer.from(bytes).toString("base64"));
  expect(await readAudioBase64(new Blob([]))).toBe("");
});

test("a recording whose bytes come late is read once more", async () => {
  const late = new Blob(["a recording with some length"]);
  // The first read gives three bytes, or four base64 characters, fewer than the 16 that count as
  // readable. The second reaches the real method.
  const read = vi
    .spyOn(late, "arrayBuffer")
    .mockResolvedValueOnce(new TextEncoder().encode("abc").buffer);
  expect(atob(await readAudioBase64(late))).toBe("a recording with some length");
  expect(read).toHaveBeenCalledTimes(2);
});

test("where bytes can't be had the recording is read as a link, or the failure is told", async () => {
  const recording = new Blob(["a recording with some length"]);
  // No bytes from a blob that has a size: this sends the reading on to FileReader.
  vi.spyOn(recording, "arrayBuffer").mockResolvedValue(new ArrayBuffer(0));
  let link: string | null = `data:audio/webm;base64,${btoa("a recording with some length")}`;
  vi.stubGlobal(
    "FileReader",
    class {
      /**
       * Taken when a reader is constructed, so changing `link` affects the next one.
       */
      result = link;
      onload = () => {};
      readAsDataURL = () => this.onload();
    },
  );
  expect(atob(await readAudioBase64(recording))).toBe("a recording with some length");
  link = null;
  await expect(readAudioBase64(recording)).rejects.toThrow("AUDIO_READ_FAILED");
});

// Fractions are cut off, not rounded, and an hour stays in minutes.
test.each([
  [0, "0:00"],
  [-3, "0:00"],
  [59.9, "0:59"],
  [65, "1:05"],
  [3600, "60:00"],
])("%f seconds are %s", (seconds, text) => {
  expect(formatDuration(seconds)).toBe(text);
});
