/*
 * Checks the way of marks from an analysis to the screen: where they come from, which win when
 * they overlap, how swearing is masked, and how they are counted and explained. Most cases build
 * marks by hand with character offsets, so the numbers can be checked against the short
 * transcripts. The helper `shown` runs resolving and segmenting together and writes each marked
 * piece in brackets with its kind.
 */
import { describe, expect, test } from "vitest";
import type { SpeechMark, SpeechMarkKind } from "../../api/schemas/speech-metrics";
import { analysisWith } from "../testing";
import { markExplanation } from "./explanations";
import {
  analysisMarks,
  countTranscriptWords,
  distinctMarkExamples,
  fillersPer100Words,
  markCounts,
  markGroupCounts,
  maskedSlice,
  profanityRanges,
  resolveSpeechMarks,
  segmentMarkedTranscript,
} from "./resolve";

const markAt = (kind: SpeechMarkKind, start: number, end: number): SpeechMark => ({
  kind,
  start,
  end,
  source: "lexicon",
});

/** Marks the first place of each text. */
const marksIn = (transcript: string, marks: [SpeechMarkKind, string][]) =>
  marks.map(([kind, text]) => {
    // The search heeds case, so "Сука" and "сука" are different places.
    const start = transcript.indexOf(text);
    return markAt(kind, start, start + text.length);
  });

test("an analysis brings its marks, and an older one only phrases to look for", () => {
  const highlights = [
    { kind: "confident", phrase: "я знаю" },
    { kind: "filler", phrase: "Ну" },
  ] as const;
  const metrics = {
    wordCount: 9,
    durationSec: 5,
    wordsPerMinute: 108,
    paceSource: "transcript_recording_duration",
  } as const;
  const transcript = "Я знаю. Нужно, ну, я знаю, и я знают";

  const older = analysisWith({ highlights: [...highlights] });
  // The marks follow the order of the phrases, not of the text, hence 19 before 15. "Ну" is
  // refused inside "Нужно" at 8, and "я знаю" inside "я знают" at the end.
  expect(analysisMarks(older, transcript)).toEqual([
    { kind: "strong", source: "model", start: 0, end: 6 },
    { kind: "strong", source: "model", start: 19, end: 25 },
    { kind: "filler", source: "model", start: 15, end: 17 },
  ]);
  // An empty list of marks is an answer too: the phrases are looked up when there is no list.
  const newer = { ...older, speechMetrics: { ...metrics, marks: [] } };
  expect(analysisMarks(newer, transcript)).toEqual([]);
});

describe("a transcript with its marks", () => {
  const shown = (
    transcript: string,
    marks: [SpeechMarkKind, string][],
    enabled: Partial<Record<SpeechMarkKind, boolean>> = {},
  ) => {
    const given = marksIn(transcript, marks);
    const resolved = resolveSpeechMarks(transcript, given, enabled);
    // The ranges come from all given marks, not from the resolved ones, so a kind that is switched
    // off still gets its swearing masked.
    return segmentMarkedTranscript(transcript, resolved, profanityRanges(transcript, given)).map(
      ({ text, mark }) => (mark ? `[${mark.kind} ${text}]` : text),
    );
  };

  test("shows strong places first, then the longer mark, then the earlier", () => {
    // The filler is longer, 8 characters against 7, yet it loses to the strong mark and vanishes
    // whole, so "ну вот " is plain.
    expect(
      shown("ну вот я думаю так", [
        ["filler", "ну вот я"],
        ["strong", "я думаю"],
      ]),
    ).toEqual(["ну вот ", "[strong я думаю]", " так"]);
    expect(
      shown("раз два три", [
        ["hedge", "раз"],
        ["filler", "раз два"],
      ]),
    ).toEqual(["[filler раз два]", " три"]);
    // Both marks have 7 characters, so the one that begins at 0 beats the one at 4, although it is
    // given second.
    expect(
      shown("раз два три", [
        ["hedge", "два три"],
        ["filler", "раз два"],
      ]),
    ).toEqual(["[filler раз два]", " три"]);
  });

  test("never shows swearing, marked or not", () => {
    const transcript = "Сука, я не уверен, сука, в этой стерве";
    // The second "сука" has no profanity mark of its own; its mask inside the hedge comes from
    // `findProfanity`.
    const marks: [SpeechMarkKind, string][] = [
      ["profanity", "Сука"],
      ["hedge", "не уверен, сука"],
      ["profanity", "стерве"],
    ];
    // Words of 4 and of 6 letters both end up as one letter and three stars, so the length of a
    // shown text says nothing about offsets in the transcript.
    expect(shown(transcript, marks)).toEqual([
      "[profanity С***]",
      ", я ",
      "[hedge не уверен, с***]",
      ", в этой ",
      "[profanity с***]",
    ]);
    // With both kinds off no mark is left, and the transcript is one plain piece, still masked.
    expect(shown(transcript, marks, { profanity: false, hedge: false })).toEqual([
      "С***, я не уверен, с***, в этой с***",
    ]);
  });

  test("leaves out marks that are not in it", () => {
    // The first ends beyond the 5 characters of the text, the second is empty, and the third
    // begins at a fraction.
    const marks = [markAt("filler", 2, 99), markAt("filler", 1, 1), markAt("filler", 0.5, 2)];
    expect(resolveSpeechMarks("ну да", marks, {})).toEqual([]);
  });
});

test("a masked word stands where it begins, as a whole", () => {
  const ranges = [{ start: 3, end: 7 }];
  // The piece ends at 5, in the middle of the word, but the word begins in it and is shown masked
  // as a whole.
  expect(maskedSlice("ну сука да", 0, 5, ranges)).toBe("ну с***");
  // The next piece begins inside the same word and skips the rest of it up to 7, so nothing is
  // shown twice.
  expect(maskedSlice("ну сука да", 5, 10, ranges)).toBe(" да");
  // Overlapping ranges must become one, or the shared characters would be masked twice.
  const overlapping = [markAt("profanity", 0, 5), markAt("profanity", 3, 9)];
  expect(profanityRanges("раз два три", overlapping)).toEqual([{ start: 0, end: 9 }]);
});

test("marks are counted and quoted", () => {
  const transcript = "Ну, ну, э-э, я думаю, ну";
  const resolved = resolveSpeechMarks(
    transcript,
    [
      markAt("filler", 0, 2),
      markAt("filler", 4, 6),
      markAt("hesitation", 8, 11),
      markAt("strong", 13, 20),
    ],
    {},
  );
  // The hesitation counts as a filler here, since groups are counted; by kind it stands apart.
  expect(markGroupCounts(resolved)).toEqual({ strong: 1, filler: 3, hedge: 0 });
  expect(markCounts(resolved)).toEqual({ filler: 2, hesitation: 1, strong: 1 });
  // "Ну" and "ну" are one wording when case is ignored, and the first spelling is quoted.
  expect(distinctMarkExamples(resolved, ["filler", "hesitation"])).toEqual(["Ну", "э-э"]);
  expect(distinctMarkExamples(resolved, ["filler", "hesitation"], 1)).toEqual(["Ну"]);
  // Two fillers and one hesitation in 7 words: 3 / 7 × 100 = 42.857…, rounded to 42.9.
  expect(fillersPer100Words(resolved, 7)).toBe(42.9);
  expect(fillersPer100Words(resolved, 0)).toBeNull();
  // The five are "Кто-то", "2", "раза", "o‐la" and "замок": the lone dash has no letter or digit,
  // and the stress mark is removed before counting.
  expect(countTranscriptWords("Кто-то — 2 раза, o\u2010la, за\u0301мок!")).toBe(5);
});

test("only what the device found says why it is strong", () => {
  const mark = { kind: "strong", subtype: "reason", start: 0, end: 1 } as const;
  expect(markExplanation({ ...mark, source: "lexicon" }).title).toBe("Причина");
  // The subtype is still there, but from a model it is not taken as the reason, and the general
  // text is shown.
  expect(markExplanation({ ...mark, source: "model" }).title).toBe("Сильная формулировка");
  expect(markExplanation(markAt("intro", 0, 1))).toEqual({
    group: "hedge",
    title: "Лишнее вводное",
    body: "Оттягивает главное. Начните сразу с мысли.",
  });
});
