/*
 * Checks how the result of a first attempt becomes hints for each step of the second, and how the
 * comparison is then laid out by steps. The analyses are built by a helper in which every score is
 * high unless a test lowers it, so a step needs help only because of what the test changed. The
 * expected texts and chips are the rules' own wording, so rewording a rule means changing them
 * here too.
 */
import { describe, expect, test } from "vitest";
import type { CriterionKey } from "../../api/schemas/criteria";
import { IMPROMPTU_STEPS } from "../speaking/round-steps";
import { analysisWith, scoresOf } from "../testing";
import {
  compareRowsWithSteps,
  hintRules,
  roundStepsForKind,
  stepHintChips,
  stepHints,
} from "./step-hints";

/**
 * Scores that aren't named are 80, which is enough for a step to be kept. A step turns to "add"
 * through a lower score or through a word in missing.
 */
const analysisOf = ({
  scores,
  quotes = {},
  missing = "",
}: {
  scores: Partial<Record<CriterionKey, number>>;
  quotes?: Partial<Record<CriterionKey, string>>;
  missing?: string;
}) => {
  const reason = (key: CriterionKey) => ({ quote: quotes[key] ?? "", insight: "" });
  return analysisWith({
    scores: scoresOf(80, scores),
    scoreReasons: {
      goalFit: reason("goalFit"),
      clarity: reason("clarity"),
      structure: reason("structure"),
      specificity: reason("specificity"),
      vocabulary: reason("vocabulary"),
    },
    semantics: { coverage: "partial", core: "", missing, fragments: [], unclear: 0 },
  });
};

describe("before a second attempt", () => {
  test("each step is kept or helped, and the weakest stands out", () => {
    // Structure has the lowest score of the steps to be helped, so the last step gets the focus.
    // Goal fit stays at 80 and is kept.
    const analysis = analysisOf({
      scores: { clarity: 70, specificity: 50, structure: 40 },
      quotes: { goalFit: "«Спорт, сука, учит терпению»" },
      missing: "Не хватило Причины",
    });
    const hints = stepHints(
      "impromptu",
      analysis,
      IMPROMPTU_STEPS,
      "Спорт, сука, учит терпению. Вот и всё, что я хотел сказать",
    );
    expect(
      hints.map(({ title, status, chip, quote, focus }) => [title, status, chip, quote, focus]),
    ).toEqual([
      ["Мысль", "keep", "как в первый раз", "Спорт, с***, учит терпению", false],
      ["Почему", "add", "одна ясная причина", null, false],
      ["Пример", "add", "добавьте случай", null, false],
      ["Вывод", "add", "вернитесь к мысли", null, true],
    ]);
    expect(hints[2]?.text).toBe(
      "В прошлый раз примера не было — расскажите один случай: где и что было.",
    );
    // Only the first hint is handed over, so the other three steps show their usual ones.
    expect(stepHintChips(IMPROMPTU_STEPS, hints.slice(0, 1)).map(({ hint }) => hint)).toEqual([
      "как в первый раз",
      "одна причина",
      "случай: где и что было",
      "вернитесь к мысли",
    ]);
  });

  test("words are quoted under the step where they were said, and not at length", () => {
    const quote = "Однажды мы шли";
    const analysis = analysisOf({ scores: {}, quotes: { specificity: quote } });
    // The padding moves the quote. With nothing before it, its middle lies at 7 of 76 characters,
    // about 0.09; after 40 short words it lies at 127 of 196, about 0.65. The third of four steps
    // accepts 0.4 to 0.85.
    const quoteAfter = (start: string) =>
      stepHints("impromptu", analysis, IMPROMPTU_STEPS, `${start}${quote}. ${"да ".repeat(20)}`)[2]
        ?.quote;
    expect(quoteAfter("")).toBeNull();
    expect(quoteAfter("да ".repeat(40))).toBe(quote);

    // This makes 94 characters. The first 90 end with the thirteenth "слово,"; the cut goes back
    // to the last space and drops the comma there, which leaves twelve words and the ellipsis.
    const long = analysisOf({
      scores: {},
      quotes: { goalFit: `${"слово, ".repeat(13)}всё` },
    });
    expect(stepHints("impromptu", long, IMPROMPTU_STEPS, "")[0]?.quote).toBe(
      `${"слово, ".repeat(11)}слово…`,
    );
  });

  test("a score that nobody knows counts as the weakest", () => {
    const analysis = analysisOf({ scores: { goalFit: 40, clarity: Number.NaN, structure: 35 } });
    const hints = stepHints("impromptu", analysis, IMPROMPTU_STEPS, null);
    // The unknown score is sorted as 0, below the 35 of structure, yet the hint still reports it
    // as null.
    expect(hints.find(({ focus }) => focus)).toMatchObject({ title: "Почему", score: null });
    expect(stepHints("impromptu", null, IMPROMPTU_STEPS, null)).toEqual([]);
  });
});

test("the steps of a persuasion are known by their place and title", () => {
  const criteriaOf = (structure: string) =>
    hintRules("persuasion", roundStepsForKind("persuasion", structure)).map(
      (rule) => rule?.criterion,
    );
  // The place decides here: first is the opening, the middle is an argument, and the last has no
  // word for evidence in its title, so it is the closing.
  expect(criteriaOf("Позиция → Пример из практики → Призыв")).toEqual([
    "goalFit",
    "specificity",
    "structure",
  ]);
  // In first place even "факт" is an opening, while "доказательство" turns the last step into an
  // argument.
  expect(criteriaOf("факт → срок → доказательство")).toEqual([
    "goalFit",
    "specificity",
    "specificity",
  ]);
  // A single step is first and last at once, and the opening comes before the closing.
  expect(criteriaOf("просьба")).toEqual(["goalFit"]);

  const steps = roundStepsForKind("persuasion", "Новый учёт → Конкретный договор");
  const statuses = (missing: string) =>
    stepHints("persuasion", analysisOf({ scores: {}, missing }), steps, "").map(
      ({ status }) => status,
    );
  // The stems are "учёт" and "дого". The first is found in "учета" because ё and е count as the
  // same letter.
  expect(statuses("Нет договорённости и учета")).toEqual(["add", "add"]);
  // Both words are among the general ones that are left out of the stems, so they mark no step as
  // missing.
  expect(statuses("Нет нового и конкретного")).toEqual(["keep", "keep"]);
});

test("a comparison goes by steps, and keeps what has none", () => {
  const row = (key: string) => ({ key, label: key, before: "1", after: "2", delta: null });
  const rows = [row("clarity"), row("fillers"), row("example")];
  const [first, second] = [{ scores: scoresOf(60) }, { scores: scoresOf(60, { clarity: 72 }) }];

  // Clarity belongs to the first step, hence its +12. The row of the criterion itself disappears,
  // as the step now stands for it.
  const byStep = compareRowsWithSteps("self", first, second, rows, roundStepsForKind("self"));
  expect(byStep.map(({ key, delta }) => [key, delta])).toEqual([
    ["step:Кто я", "+12"],
    ["step:Чем полезен", null],
    ["step:Доказательство", null],
    ["step:Что дальше", null],
    ["fillers", null],
    ["example", null],
  ]);
  // The very same array comes back when no step has a score to show.
  expect(compareRowsWithSteps("persuasion", first, second, rows, [])).toBe(rows);
});
