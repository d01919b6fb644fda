/*
 * Checks in a real browser that a seekable recording yields null, and that any other yields a copy
 * whose decoded samples match the original's.
 */
import { expect, test, vi } from "vitest";
import { hum } from "../../dev/kit/hum";
import { copyIfUnseekable, decodeRecording } from "./seekable-recording";

test("a recording that the browser can seek in is played as it is", async () => {
  expect(await copyIfUnseekable(hum(2))).toBeNull();
});

test("a recording without a seekable range gets a copy with the same sound", async () => {
  // An audio element without a source has an empty range, which every media element then reports.
  const nowhere = document.createElement("audio").seekable;
  vi.spyOn(HTMLMediaElement.prototype, "seekable", "get").mockReturnValue(nowhere);
  const recording = hum(2);

  const copy = await decodeRecording((await copyIfUnseekable(recording)) ?? new Blob());

  const samples = (await decodeRecording(recording)).getChannelData(0);
  // A sample missing from the original is compared with 1, not skipped.
  const errors = copy.getChannelData(0).map((one, at) => Math.abs(one - (samples[at] ?? 1)));
  expect(copy.length).toBe(samples.length);
  expect(errors.every((error) => error < 0.001)).toBe(true);
});
