/*
 * Ties each step of a speech to one criterion, and from that tells what to keep or add in a second
 * attempt and shows both attempts step by step. The kind of round gives the steps, the steps give
 * the rules, and a rule joined with the analysis gives a hint or a comparison row. Fixed steps
 * find their rule by title, those of a persuasion by place and title. A step without a rule gets
 * neither hint nor row, and when no step gets a row the comparison by criteria stays.
 */
import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { CriterionKey } from "../../api/schemas/criteria";
import { TARGET_SCORE } from "../../api/trainers/trainer-constants";
import { maskProfanity } from "../../core/profanity";
import { cleanModelText } from "../feedback/analysis";
import { cleanQuoteText } from "../feedback/focus";
import {
  IMPROMPTU_STEPS,
  parseArrowSteps,
  type RoundStep,
  SELF_INTRO_STEPS_INLINE,
} from "../speaking/round-steps";
import {
  type CompareRow,
  type CompareSide,
  formatCompareNumber,
  formatSignedDelta,
} from "./compare";

export type RoundKind = "impromptu" | "self" | "persuasion";

/**
 * The structure is read for a persuasion only; the other two kinds have fixed steps.
 */
export function roundStepsForKind(
  kind: RoundKind,
  structure?: string | null,
): readonly RoundStep[] {
  if (kind === "impromptu") return IMPROMPTU_STEPS;
  return kind === "self" ? SELF_INTRO_STEPS_INLINE : parseArrowSteps(structure);
}

/** What to say about a step before the second attempt. Chips are the short form, next to its title. */
export interface StepHintRule {
  /**
   * Its score decides between keeping and adding, and its reason supplies the quote.
   */
  criterion: CriterionKey;
  /** Beginnings of words by which the analysis says that the step was missing. */
  missing: readonly string[];
  keep: string;
  add: string;
  /** When there was nothing to build on. */
  addNone?: string;
  chipKeep: string;
  chipAdd: string;
  /**
   * Read only where addNone applies; chipAdd stands in when it is absent.
   */
  chipAddNone?: string;
}

/**
 * Cut before the endings change, so "случа" finds both "случай" and "случая". Stems are looked for
 * anywhere in the text, also inside words, so a very short one would match too much.
 */
const EVIDENCE = ["пример", "случа", "истори", "факт", "цифр", "результат", "доказ", "конкрет"];

/**
 * The keys have to equal the steps' titles letter for letter. A renamed step would find no rule
 * and silently lose its hint.
 */
const IMPROMPTU_RULES: Readonly<Record<string, StepHintRule>> = {
  Мысль: {
    criterion: "goalFit",
    missing: ["мысл", "позици", "главн"],
    keep: "Мысль была понятной — начните так же.",
    add: "Скажите главную мысль первой фразой — прямо о теме.",
    chipKeep: "как в первый раз",
    chipAdd: "главное — сразу",
  },
  Почему: {
    criterion: "clarity",
    missing: ["причин", "почему", "аргумент", "объясн"],
    keep: "Причина звучала ясно — сохраните её.",
    add: "Назовите одну причину простыми словами, без вводных.",
    chipKeep: "та же причина",
    chipAdd: "одна ясная причина",
  },
  Пример: {
    criterion: "specificity",
    missing: EVIDENCE,
    keep: "Пример сработал — расскажите его снова.",
    add: "Пример был общим — добавьте место, время или цифру.",
    addNone: "В прошлый раз примера не было — расскажите один случай: где и что было.",
    chipKeep: "тот же случай",
    chipAdd: "где, когда, цифра",
    chipAddNone: "добавьте случай",
  },
  Вывод: {
    criterion: "structure",
    missing: ["вывод", "итог", "заверш", "финал", "конц"],
    keep: "Финал был собранным — закончите так же.",
    add: "В конце вернитесь к мысли одной фразой.",
    chipKeep: "как в первый раз",
    chipAdd: "вернитесь к мысли",
  },
};

/**
 * Keyed by title like the rules above. Some words stand in several forms because they share no
 * useful beginning: "имя" and "имени" have only "им" in common.
 */
const SELF_INTRO_RULES: Readonly<Record<string, StepHintRule>> = {
  "Кто я": {
    criterion: "clarity",
    missing: ["имя", "имени", "роль", "роли", "ролю", "кто вы", "представ"],
    keep: "Начало было ясным — повторите его.",
    add: "Имя и роль — одной фразой, сразу.",
    chipKeep: "как в первый раз",
    chipAdd: "имя и роль",
  },
  "Чем полезен": {
    criterion: "goalFit",
    missing: ["польз", "задач", "помога", "выгод", "ценност"],
    keep: "Польза была понятна — сохраните эту фразу.",
    add: "Скажите, какую задачу вы решаете для собеседника.",
    chipKeep: "та же польза",
    chipAdd: "чем помогаю",
  },
  Доказательство: {
    criterion: "specificity",
    missing: EVIDENCE,
    keep: "Доказательство сработало — оставьте его.",
    add: "Добавьте к примеру цифру или итог.",
    addNone: "В прошлый раз доказательства не было — назовите случай, цифру или результат.",
    chipKeep: "тот же случай",
    chipAdd: "цифра, итог",
    chipAddNone: "случай, цифра",
  },
  "Что дальше": {
    criterion: "structure",
    missing: ["следующ", "шаг", "дальше", "просьб", "предлож", "приглаш", "встреч", "ждёт", "жду"],
    keep: "Финал был понятным — закончите так же.",
    add: "Закончите просьбой: чего вы ждёте от разговора.",
    chipKeep: "как в первый раз",
    chipAdd: "чего жду",
  },
};

/**
 * The list of stems is empty here and in the closing rule because persuasionRule fills in those of
 * the step's own title.
 */
const OPENING_RULE: StepHintRule = {
  criterion: "goalFit",
  missing: [],
  keep: "Это прозвучало прямо — сохраните.",
  add: "Скажите это прямо, первой фразой.",
  chipKeep: "как в первый раз",
  chipAdd: "прямо, сразу",
};
const ARGUMENT_RULE: StepHintRule = {
  criterion: "specificity",
  missing: EVIDENCE,
  keep: "Это было убедительно — повторите.",
  add: "Сделайте конкретнее: цифра, срок или случай.",
  addNone: "В прошлый раз не хватило конкретики — дайте факт, цифру или случай.",
  chipKeep: "тот же довод",
  chipAdd: "ещё конкретнее",
  chipAddNone: "конкретно, с цифрой",
};
const CLOSING_RULE: StepHintRule = {
  criterion: "structure",
  missing: [],
  keep: "Финал был конкретным — сохраните.",
  add: "Закончите конкретным шагом: что, кто и когда.",
  chipKeep: "как в первый раз",
  chipAdd: "что и когда",
};

/** The steps of a persuasion come with its scenario, so their places and titles choose the rule. */
function persuasionRule(title: string, index: number, count: number): StepHintRule {
  // Shorter than EVIDENCE on purpose of the result: with "конкрет" in it, a last step called
  // "Конкретный договор" would become an argument instead of the closing.
  const isArgument = /пример|случа|истори|факт|цифр|доказ/i.test(title);
  let rule = CLOSING_RULE;
  // The place goes before the title: the first step is the opening whatever it is called. Of three
  // steps the second is an argument by its place alone, and the third only if its title names
  // evidence.
  if (index === 0) rule = OPENING_RULE;
  else if (isArgument || index < count - 1) rule = ARGUMENT_RULE;
  // A copy, because the three rules are shared: stems added to them directly would carry over from
  // one scenario to the next.
  return { ...rule, missing: [...titleStems(title), ...rule.missing] };
}

/**
 * Too general to show that a step was missing: an analysis may say "нового" about something else.
 * Only these exact forms are skipped.
 */
const TITLE_FILLERS = ["конкретный", "естественный", "новый", "будет", "готово", "раньше"];

/**
 * Takes up to three letters off the end so that other case forms match, but leaves at least four:
 * "договор" gives "дого", and "учёт" stays whole. Words under four letters are dropped.
 */
const titleStems = (title: string) =>
  title
    .toLowerCase()
    .split(/\P{L}+/u)
    .filter((word) => word.length >= 4 && !TITLE_FILLERS.includes(word))
    .map((word) => word.slice(0, Math.max(4, word.length - 3)));

/** Null for a step that no rule knows. */
export const hintRules = (kind: RoundKind, steps: readonly RoundStep[]): (StepHintRule | null)[] =>
  steps.map(({ title }, index) => {
    // The result has one entry for each step, null included, so an index means the same step in
    // both lists. The callers look titles up by it.
    if (kind === "persuasion") return persuasionRule(title, index, steps.length);
    return (kind === "self" ? SELF_INTRO_RULES : IMPROMPTU_RULES)[title] ?? null;
  });

const stepCriteria = (kind: RoundKind, steps: readonly RoundStep[]) =>
  hintRules(kind, steps).map((rule) => rule?.criterion ?? null);

export interface StepHint {
  title: string;
  criterion: CriterionKey;
  /**
   * Rounded; null when the analysis has no finite number for the criterion.
   */
  score: number | null;
  status: "keep" | "add";
  text: string;
  chip: string;
  /** From the first attempt. */
  quote: string | null;
  /** The step that matters most; none or one has it. */
  focus: boolean;
}

/** What of the first attempt to keep in the second, step by step, and what to add. */
export function stepHints(
  kind: RoundKind,
  analysis: CoachAnalysis | null | undefined,
  steps: readonly RoundStep[],
  transcript: string | null | undefined,
): StepHint[] {
  if (!analysis?.scores) return [];
  const { scores, scoreReasons, semantics } = analysis;
  // Both the text and the stems go through plainLetters, or "ждёт" would not be found in "ждет".
  const missing = plainLetters(cleanModelText(semantics?.missing) ?? "");

  const hints = hintRules(kind, steps).flatMap((rule, index): StepHint[] => {
    if (!rule) return [];
    const { criterion } = rule;
    const score = Number.isFinite(scores[criterion]) ? Math.round(scores[criterion]) : null;
    const quote = stepQuote(scoreReasons?.[criterion].quote);
    // This outweighs the score: a step named as missing has to be added even when its criterion
    // reached the target.
    const isMissing = rule.missing.some((stem) => missing.includes(plainLetters(stem)));
    const isKept = score !== null && score >= TARGET_SCORE && !isMissing;
    // The focus can be settled only when all hints are known, so it starts as false.
    const hint = { title: steps[index]?.title ?? "", criterion, score, focus: false };

    // Having nothing to build on means no quote, or a step that the analysis calls missing. A
    // quote that exists is withheld then, as it would contradict a text saying that there was
    // none.
    if (!isKept && rule.addNone && (!quote || isMissing)) {
      const chip = rule.chipAddNone ?? rule.chipAdd;
      return [{ ...hint, status: "add", text: rule.addNone, chip, quote: null }];
    }
    // Checked only after the branch above, so a quote from another part of the speech is hidden
    // without the step being treated as one that had no example.
    const isShown = quote && quotePositionFits(quote, transcript ?? "", index, steps.length);
    const shownQuote = isShown ? quote : null;
    return isKept
      ? [{ ...hint, status: "keep", text: rule.keep, chip: rule.chipKeep, quote: shownQuote }]
      : [{ ...hint, status: "add", text: rule.add, chip: rule.chipAdd, quote: shownQuote }];
  });

  // The filter makes a new array, so sorting doesn't disturb the order of the steps. An unknown
  // score counts as 0, and of equal scores the earlier step wins.
  const [weakest] = hints
    .filter(({ status }) => status === "add")
    .sort((a, b) => (a.score ?? 0) - (b.score ?? 0));
  // Compared by identity, which works because filter and sort pass on the same objects. When every
  // step is kept, weakest is undefined and none gets the focus.
  return hints.map((hint) => ({ ...hint, focus: hint === weakest }));
}

/** Some write "ждет", others "ждёт". */
const plainLetters = (text: string) => text.toLowerCase().replaceAll("ё", "е");

const QUOTE_MAX = 90;

function stepQuote(text: string | undefined): string | null {
  const quote = cleanQuoteText(text);
  if (!quote || quote.length <= QUOTE_MAX) return quote;
  const start = quote.slice(0, QUOTE_MAX);
  const lastSpace = start.lastIndexOf(" ");
  // Cuts at a space so that no word is split, unless the last one lies in the first half: then too
  // little would be left, and the cut goes through the word.
  const whole = lastSpace > QUOTE_MAX / 2 ? start.slice(0, lastSpace) : start;
  return `${whole.replace(/[\s.,;:–—-]+$/, "")}…`;
}

/** Words from the beginning of a speech would only confuse under its last step. */
function quotePositionFits(
  quote: string,
  transcript: string,
  index: number,
  count: number,
): boolean {
  // The ellipsis of a shortened quote was never spoken, so it has to go before the search.
  const sought = quote.replace(/…$/, "").toLowerCase();
  // The quote came masked.
  const said = maskProfanity(transcript).toLowerCase();
  const start = said.indexOf(sought);
  // Where the position can't be judged, the quote is shown: with a single step, without a
  // transcript, or when the words aren't found in it.
  if (count === 1 || transcript === "" || start < 0) return true;
  // The middle of the quote as a share of the speech. Step three of four covers 0.5 to 0.75, and a
  // tenth on either side widens that to 0.4 to 0.85, since steps are rarely equally long.
  const middle = (start + sought.length / 2) / said.length;
  return middle >= index / count - 0.1 && middle <= (index + 1) / count + 0.1;
}

/** The steps with what the first attempt taught about them in place of their usual hints. */
export const stepHintChips = (
  steps: readonly RoundStep[],
  hints: readonly StepHint[],
): RoundStep[] =>
  steps.map((step) => ({
    ...step,
    hint: hints.find(({ title }) => title === step.title)?.chip ?? step.hint,
  }));

/** The comparison by steps instead of criteria, where the steps stand for some. */
export function compareRowsWithSteps(
  kind: RoundKind,
  first: Pick<CompareSide, "scores">,
  second: Pick<CompareSide, "scores">,
  rows: readonly CompareRow[],
  steps: readonly RoundStep[],
): readonly CompareRow[] {
  const stepRows = stepCriteria(kind, steps).flatMap((criterion, index): CompareRow[] => {
    // NaN stands for a step without a rule, so one check below drops it together with scores that
    // aren't numbers.
    const before = criterion ? first.scores[criterion] : Number.NaN;
    const after = criterion ? second.scores[criterion] : Number.NaN;
    if (!Number.isFinite(before) || !Number.isFinite(after)) return [];
    const title = steps[index]?.title ?? "";
    const delta = Math.round(after) - Math.round(before);
    return [
      {
        key: `step:${title}`,
        label: title,
        before: formatCompareNumber(before),
        after: formatCompareNumber(after),
        delta: delta === 0 ? null : formatSignedDelta(delta),
      },
    ];
  });
  if (stepRows.length === 0) return rows;
  // The other criteria are left out in favour of the steps. These two keys must stay the same as
  // those that compareFocusRows writes, or the rows would vanish here.
  return [...stepRows, ...rows.filter(({ key }) => key === "fillers" || key === "example")];
}
