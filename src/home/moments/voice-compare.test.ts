/*
 * Checks the comparison of two voice snapshots: its lines and chips, the reading of the server's
 * answer, and the memory of having compared. The network and localStorage are faked, and signIn
 * chooses the account that the memory belongs to.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { fakeNetwork } from "../../core/api/testing";
import { memoryStorage, signIn } from "../../core/util/testing";
import {
  compareLines,
  getVoiceCompare,
  isVoiceCompareDone,
  markVoiceCompareDone,
  type VoiceSnapshot,
  voiceSnapshotLabel,
} from "./voice-compare";

const first: VoiceSnapshot = {
  at: "2026-03-02T10:00:00Z",
  score: 54,
  fillersPerMinute: 4.6,
  wordsPerMinute: 118,
  durationSec: 59.6,
  quote: "Меня зовут Анна",
};
const last = { ...first, score: 71, fillersPerMinute: 1.2, wordsPerMinute: 126 };

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
});

test("each number stands beside the first one, and says what is better", () => {
  // slice(1) drops the key and leaves label, from, to and chip. Fillers of 4.6 and 1.2 are shown
  // as 5 and 1, but the ratio comes from the raw numbers: 3.83, floored to 3.
  expect(compareLines(first, last).map((line) => Object.values(line).slice(1))).toEqual([
    ["Балл", 54, 71, "+17"],
    ["«Э-э» в минуту", 5, 1, "в 3 раза реже"],
    ["Слов в минуту", 118, 126, "живее"],
  ]);
  // A lower score and a slower pace keep their lines without a chip, while an unknown filler rate
  // takes its whole line away.
  const unknown = { ...last, score: 50, fillersPerMinute: null, wordsPerMinute: 110 };
  expect(compareLines(first, unknown).map(({ key, chip }) => [key, chip])).toEqual([
    ["score", null],
    ["pace", null],
  ]);
  expect(voiceSnapshotLabel(first)).toBe("Экспромт · 1:00");
});

// 2.4 and 1.6 both round to 2, so nothing is claimed; 5 to 3 is less than twofold, so no number is
// named. 22 checks the Russian plural form.
test.each([
  [3.2, 0.4, "ни одного"],
  [2.4, 1.6, null],
  [5, 3, "реже"],
  [10, 2, "в 5 раз реже"],
  [22, 1, "в 22 раза реже"],
])("from %d fillers a minute to %d: %s", (before, after, chip) => {
  const lines = compareLines(
    { ...first, fillersPerMinute: before },
    { ...last, fillersPerMinute: after },
  );
  expect(lines.find(({ key }) => key === "fillers")?.chip).toBe(chip);
});

test("an answer that isn't whole compares nothing", async () => {
  const token = signIn("anna");
  // The second answer lacks a quote, which may be null but not absent; the third has one of 62
  // characters, one over the limit.
  const answers = [
    { status: "ready", first, last },
    { status: "ready", first: { ...first, quote: undefined }, last },
    { status: "ready", first, last: { ...last, quote: "я".repeat(62) } },
  ];
  fakeNetwork(() => Response.json(answers.shift()));
  const heard = [
    await getVoiceCompare(token),
    await getVoiceCompare(token),
    await getVoiceCompare(token),
  ];
  expect(heard.map(({ status }) => status)).toEqual(["ready", "none", "none"]);
  fakeNetwork(() => 503);
  expect((await getVoiceCompare(token)).status).toBe("none");
});

test("whoever has compared is remembered by account, even where nothing can be kept", () => {
  signIn("anna");
  markVoiceCompareDone();
  expect(isVoiceCompareDone()).toBe(true);
  signIn("boris");
  expect(isVoiceCompareDone()).toBe(false);

  // With storage gone, the mark that anna left earlier in this test is still held in memory.
  vi.stubGlobal("localStorage", undefined);
  signIn("anna");
  expect(isVoiceCompareDone()).toBe(true);
});
