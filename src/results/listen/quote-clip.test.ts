/*
 * Checks the estimated moment of a quote against one transcript of ten words, first by the length
 * of the take alone, then with quiet stretches.
 */
import { expect, test } from "vitest";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { quoteClip } from "./quote-clip";

const WORDS = "один два три четыре пять шесть семь восемь девять десять";

const quietAt = (...intervals: [startSec: number, durationSec: number][]) =>
  ({
    lowVolume: {
      intervals: intervals.map(([startSec, durationSec]) => ({ startSec, durationSec })),
    },
  }) as unknown as AudioFeatures;

test.each([
  { what: "at the end of a short take", durationSec: 5, quote: "девять десять", clip: [2, 5] },
  { what: "in the middle", durationSec: 20, quote: "пять шесть", clip: [6.3, 11.7] },
  { what: "over most of a long take", durationSec: 60, quote: WORDS, clip: [0, 12] },
  { what: "written otherwise", durationSec: 20, quote: "Пять — ШЕСТЬ!", clip: [6.3, 11.7] },
  { what: "with a masked word", durationSec: 20, quote: "пять ш***", clip: [6.3, 11.7] },
  { what: "of one word", durationSec: 20, quote: "пять", clip: null },
  { what: "never said", durationSec: 20, quote: "пять семь", clip: null },
  { what: "in a take of unknown length", durationSec: null, quote: "пять шесть", clip: null },
])("a quote $what", ({ durationSec, quote, clip }) => {
  const [startSec, endSec] = clip ?? [];
  expect(quoteClip({ transcript: WORDS, quote, durationSec })).toEqual(
    clip && { startSec, endSec },
  );
});

test("nobody speaks in the quiet stretches", () => {
  const take = { transcript: WORDS, quote: "один два", durationSec: 10 };
  // Speech begins at 5, less the 0.8 of room.
  expect(quoteClip({ ...take, features: quietAt([0, 5]) })).toMatchObject({ startSec: 4.2 });
  // With no voiced stretch left, the whole take counts as spoken.
  expect(quoteClip({ ...take, features: quietAt([0, 10]) })).toMatchObject({ startSec: 0 });
});
