/*
 * Tests the models behind the screens after take 1 by the text and numbers that a person would
 * read. Analyses come from shared test helpers with a few fields changed, go through
 * buildT10TakeView, and the views are then turned into rows, comparisons and tips. The phrasings
 * and the plan of the week are built straight from their own small inputs.
 */
import { describe, expect, test } from "vitest";
import { DEFAULT_WEEK_SCHEDULE } from "../../../../api/practice/week-program";
import type { CoachAnalysis } from "../../../../api/schemas/coach-analysis";
import type {
  AudioFeatures,
  SpeechMark,
  SpeechMetrics,
} from "../../../../api/schemas/speech-metrics";
import { signedDeltaText } from "../../../../core/numbers-ru";
import { analysisWith, scoresOf } from "../../../../voice/testing";
import { compareT10Takes } from "./comparison";
import {
  t10ChangeRow,
  t10MarkSegments,
  t10ObservationRow,
  t10OutcomeTip,
  t10PraiseView,
  t10TranscriptExcerpt,
} from "./rows";
import { t10SaidCore } from "./said-core";
import { buildT10TakeView, type T10TakeView } from "./take-view";
import { chooseT10Variants } from "./variants";
import { buildT10WeekPlan } from "./week-plan";

/**
 * A spoken take; only the analysis, the transcript and the attempt vary between tests.
 */
const viewOf = (changes: Partial<CoachAnalysis>, transcript = "", attempt: 1 | 2 | 3 = 1) =>
  buildT10TakeView({
    analysis: analysisWith(changes),
    transcript,
    attempt,
    input: "voice",
    sessionId: "s",
  });

/**
 * Thirty words in 15 seconds make the 120 words per minute, so a test that changes one of these
 * should mind the others.
 */
const spoken = (metrics: Partial<SpeechMetrics>): { speechMetrics: SpeechMetrics } => ({
  speechMetrics: {
    wordCount: 30,
    durationSec: 15,
    wordsPerMinute: 120,
    paceSource: "transcript_recording_duration",
    ...metrics,
  },
});

/**
 * Finds the first place where the words occur, and the end is exclusive. Words that aren't in the
 * text would give a start of −1.
 */
function markOf(text: string, words: string, kind: SpeechMark["kind"]): SpeechMark {
  const start = text.indexOf(words);
  return { kind, start, end: start + words.length, source: "lexicon" };
}

/**
 * Drops the first value of each row and joins the others, so the expected strings depend on the
 * order of the row's fields.
 */
const rowsOf = (view: T10TakeView) =>
  view.observations.map((it) => Object.values(t10ObservationRow(view, it)).slice(1).join(" | "));

describe("a take", () => {
  test("40, 44, 45, 80, 41 make 50, four weak rows and growth in the first", () => {
    // They add up to 250, and a fifth of that is 50. The 45 still counts as weak, which leaves
    // only the 80 as not weak.
    const scores = { goalFit: 40, clarity: 44, structure: 45, specificity: 80, vocabulary: 41 };
    const view = viewOf({ scores });
    expect(view).toMatchObject({
      score: 50,
      band: "near",
      growth: { criterion: "goalFit", score: 40 },
    });
    expect(view.criteria.filter(({ weak }) => !weak).map(({ label }) => label)).toEqual([
      "Примеры",
    ]);
  });

  test("marks stay apart, inside the text, and on their words behind masked swearing", () => {
    const said = "Ну, бляяядь, я веду курсы, э-э, для взрослых, вот";
    // The marks are out of order on purpose. One overlaps the strong words, and the last ends at
    // 500, far beyond the text.
    const marks = [
      markOf(said, "вот", "filler"),
      markOf(said, "Ну,", "filler"),
      markOf(said, "бляяядь", "profanity"),
      markOf(said, "веду курсы", "strong"),
      markOf(said, "курсы, э", "filler"),
      markOf(said, "э-э", "hesitation"),
      { ...markOf(said, "вот", "strong"), end: 500 },
    ];
    const view = viewOf(spoken({ marks }), said);
    // The mask is three characters shorter than the word, so each mark behind it has to move by
    // three to stay on its words.
    expect(view.transcript).toBe("Ну, б***, я веду курсы, э-э, для взрослых, вот");
    const marked = t10MarkSegments(view.transcript ?? "", view.marks).filter(({ kind }) => kind);
    // The overlapping mark and the swearing are not among the marked segments.
    expect(marked.map(({ text }) => text)).toEqual(["Ну,", "веду курсы", "э-э", "вот"]);
    expect(t10PraiseView(view)?.words).toBe("Сильные слова: «веду курсы»");
    // The 4 fits three filler marks and one hesitation, so the overlapping one is counted though
    // it isn't marked in the text.
    expect(rowsOf(view)).toEqual([
      "4 | лишних слова | «Ну» в начале, «э-э» в середине и «вот» в конце",
      "120 | слов в минуту | Спокойный темп — так слушать легко",
    ]);
    // The fourth word falls inside the strong mark, so the mark is cut and keeps its kind on the
    // part that is left.
    expect(t10TranscriptExcerpt(view, 4)?.slice(-2)).toEqual([
      { text: "веду", kind: "strong" },
      { text: "…", kind: null },
    ]);
  });

  // A longest pause of 1.2 proves by itself that none is over 2 seconds. At 2.46 the lengths are
  // needed to count them, so without them there is no row. A pause of exactly 2 is counted.
  test.each([
    [2.46, undefined, []],
    [1.2, undefined, ["1,2 с | самая долгая пауза | Пауз дольше 2 секунд нет"]],
    [2.46, [2.46, 2, 1], ["2,5 с | самая долгая пауза | 2 паузы дольше 2 секунд"]],
  ])("a longest pause of %s among %j", (longestDurationSec, lengths, rows) => {
    const intervals = lengths?.map((durationSec) => ({ startSec: 0, durationSec }));
    const audioFeatures = {
      reliability: "measured",
      lowVolume: { longestDurationSec, intervals },
    } as AudioFeatures;
    // With only two words no row for pace or fillers is expected, which leaves the pause alone.
    expect(rowsOf(viewOf(spoken({ wordCount: 2, audioFeatures })))).toEqual(rows);
  });
});

describe("two takes", () => {
  // The rows at 54 and 55 stand on both sides of the step of 5 points. The row at 71 checks the
  // singular after 21, and the two at 45 show that the same fall offers another try after take 2
  // but not after take 3.
  test.each([
    [2, 47, "better", "−3", "Вам показалось лучше — по баллам почти так же.", "secondary"],
    [2, 54, "worse", "+4", "Не хуже — почти так же.", "secondary"],
    [2, 55, "worse", "+5", "Зря сомневаетесь: стало сильнее на 5 баллов.", null],
    [2, 71, "same", "+21", "Вы скромничаете: стало сильнее на 21 балл.", null],
    [2, 45, "worse", "−5", "Вы правы — в этот раз сложнее. Попробуем ещё раз?", "primary"],
    [3, 45, "worse", "−5", "Вы правы — в этот раз сложнее.", null],
    [3, 50, null, "0", null, null],
  ] as const)("take %i at %i after 50, guessed %s", (attempt, score, guess, delta, line, retry) => {
    const before = viewOf({ scores: scoresOf(50) });
    const after = viewOf({ scores: scoresOf(score) }, "", attempt);
    const compared = compareT10Takes({ before, after, guess });
    expect([signedDeltaText(compared.delta), compared.guessLine, compared.retry]).toEqual([
      delta,
      line,
      retry,
    ]);
  });

  test("the two criteria that moved most are shown in their order, and a rush gets its tip", () => {
    const before = viewOf({ scores: scoresOf(60), ...spoken({ marks: [] }) });
    // Against 60 the moves are −2, +10 and −40, so goalFit is left out and clarity comes before
    // vocabulary though it moved less.
    const scores = scoresOf(60, { goalFit: 58, clarity: 70, vocabulary: 20 });
    const after = viewOf({ scores, ...spoken({ marks: [], wordsPerMinute: 180 }) }, "", 2);
    const compared = compareT10Takes({ before, after, guess: null });
    // An empty list of marks is a count of zero and not a missing one, so the fillers have a row
    // even at 0 → 0.
    expect(
      compared.changes.map(t10ChangeRow).map(({ label, value, tone }) => [label, value, tone]),
    ).toEqual([
      ["«э-э» и «ну»", "0 → 0", null],
      ["Ясность", "60 → 70", "up"],
      ["Точные слова", "60 → 20", "down"],
      ["Темп, слов в минуту", "120 → 180 · быстро", "down"],
    ]);
    expect(t10OutcomeTip(compared)?.text).toBe(
      "Тот же вариант, но медленнее — с паузой после имени.",
    );
  });
});

describe("phrasings", () => {
  // A filler may go without a comma, as in the second row, while the opening word of the third
  // stays. The fourth loses the words that the example card puts in its gap, and a text of nothing
  // but fillers has no core.
  test.each([
    ["Ну, я, в общем, менеджер проектов", "Я менеджер проектов."],
    ["Короче я менеджер", "Я менеджер."],
    ["значит я менеджер", "Значит я менеджер."],
    ["Я врач. Э-э, лечу ваш случай нутром,", "Я врач. Лечу нутром."],
    ["ну, эм", null],
  ])("the core of «%s»", (said, core) => {
    expect(t10SaidCore(said, 25)).toBe(core);
  });

  test("the coach's come first, then its improved answer, then the speaker's own words", () => {
    const speaker = { name: "Анна Мария Луиза Вторая", said: "Ну, я веду курсы" };
    // Only one phrasing is given, so only one card is expected, and the improved answer passed
    // beside it isn't used.
    const variants = { strengthFirst: "Учу без страха.", source: "ai" } as const;
    expect(chooseT10Variants({ ...speaker, variants, improvedAnswer: "Иначе." })).toMatchObject({
      shown: "ai",
      cards: [{ name: "Сильное — первым", steps: ["proof", "result", "who"] }],
    });
    expect(chooseT10Variants({ ...speaker, improvedAnswer: " Иначе. " })).toMatchObject({
      shown: "improved",
      cards: [{ id: "direct", text: "Иначе." }],
    });

    // The name is cut to its first three words, and the filler at the start is gone.
    const own = "Меня зовут Анна Мария Луиза. Я веду курсы.";
    const { cards } = chooseT10Variants(speaker);
    // The gap is checked by cutting it out of the card's text, so its offsets must fit the
    // finished sentence.
    expect(cards.map(({ text, gap }) => [text, gap && text.slice(gap.start, gap.end)])).toEqual([
      [own, null],
      [`Лучше всего у меня получается… ${own}`, null],
      [`${own} Например, ваш случай.`, "ваш случай"],
    ]);
    // The speaker already says the name, in lower case here, so no introduction is put before it.
    expect(chooseT10Variants({ name: "Анна", said: "я анна, врач" }).cards[0]?.text).toBe(
      "Я анна, врач.",
    );
  });
});

describe("the first week", () => {
  test("diction, fillers, vocabulary and persuasion, every day", () => {
    const plan = buildT10WeekPlan({
      schedule: DEFAULT_WEEK_SCHEDULE,
      answers: { improve: ["diction", "fillers", "vocabulary", "persuasion"], week_days: "7" },
    });
    // The first two wishes get the tags and the other two go into the line for later weeks. No day
    // is tagged as main, since diction carries that tag in a field of its own.
    expect(plan.days.map(({ tag }) => tag)).toEqual([null, "second", null, null, null, null, null]);
    expect(plan.days[6]).toMatchObject({
      title: "«Словарный запас» + ваш любимый",
      note: "Синонимы и тренажёр, который понравился",
    });
    expect(plan).toMatchObject({
      dictionTag: "main",
      more: "Ещё вы отметили: Точные слова, Убеждать — добавим в следующие недели.",
      next: "После недели — цель каждый день.",
      tomorrow: "Самопрезентация",
    });
  });

  test("a trainer is tagged once, and an empty day is diction", () => {
    // The keys of the schedule are the numbers of the days: 2 is left empty and 3 repeats the
    // trainer of day 1.
    const plan = buildT10WeekPlan({
      schedule: { ...DEFAULT_WEEK_SCHEDULE, 2: [], 3: ["impromptu"] },
      answers: { improve: ["spontaneity"] },
    });
    // Day 3 has the same trainer as day 1 but no tag, because the tag was spent on its first
    // appearance.
    expect(plan.days.slice(0, 3).map(({ title, tag }) => [title, tag])).toEqual([
      ["«Экспромт»", "main"],
      ["«Дикция»", null],
      ["«Экспромт»", null],
    ]);
    // Tomorrow is the second day, so it names the diction that fills the empty one. Without an
    // answer about days, the goal reads as 3 a week.
    expect(plan).toMatchObject({
      tomorrow: "Дикция",
      more: null,
      next: "После недели — цель 3 дня в неделю, поменять можно в профиле.",
    });
  });
});
