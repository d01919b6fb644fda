/*
 * Compares a later take with the first and prepares what the outcome screen says about it. The
 * rounded scores give the delta, the delta gives the outcome, and the outcome with the attempt
 * decides the line about the guess and the offer of a third take. The changes are worked out apart
 * from that, from the observations and criteria of both views.
 */
import type { T10GuessKey } from "../../../../api/onboarding/first-run-vocabulary";
import type { CriterionKey } from "../../../../api/schemas/criteria";
import { countWithPluralRu } from "../../../../core/plural-ru";
import { observationOf, type T10TakeView } from "./take-view";

/**
 * The same three words as the guess, so one table can be read by guess and then by outcome.
 */
export type T10OutcomeKind = T10GuessKey;
/** How strongly a third take is offered. */
type T10RetryKind = "primary" | "secondary";

/** From this many points on, a take is better or worse than the first. */
const T10_OUTCOME_STEP = 5;

export const T10_GUESS_LABELS: Record<T10OutcomeKind, string> = {
  better: "Лучше",
  same: "Так же",
  worse: "Хуже",
};

export interface T10Change {
  key: "fillers" | "pace" | CriterionKey;
  /**
   * A count for fillers, words per minute for the pace, and a score for a criterion.
   */
  before: number;
  after: number;
}

export interface T10Comparison {
  before: T10TakeView;
  after: T10TakeView;
  delta: number;
  outcome: T10OutcomeKind;
  guess: T10GuessKey | null;
  guessLine: string | null;
  changes: T10Change[];
  /**
   * Null when no third take is offered.
   */
  retry: T10RetryKind | null;
}

export function compareT10Takes(
  takes: Pick<T10Comparison, "before" | "after" | "guess">,
): T10Comparison {
  const { before, after, guess } = takes;
  const { outcome, delta } = t10OutcomeByDelta(before.score, after.score);
  return {
    ...takes,
    delta,
    outcome,
    guessLine: t10GuessLine(guess, outcome, delta, after.attempt),
    changes: changesBetween(before, after),
    retry: t10RetryKindOf(outcome, after.attempt),
  };
}

function t10OutcomeByDelta(before: number, after: number) {
  // Each score is rounded before subtracting, so the delta is whole: 49.5 and 54.4 become 50 and
  // 54, which makes 4 and counts as the same.
  const delta = Math.round(after) - Math.round(before);
  let outcome: T10OutcomeKind = "same";
  // The step itself counts: 5 is better, −5 is worse, and 4 either way stays the same.
  if (Math.abs(delta) >= T10_OUTCOME_STEP) outcome = delta > 0 ? "better" : "worse";
  return { outcome, delta };
}

/**
 * Only take 2 can lead to another one, and not when it was already better.
 */
const t10ThirdTakeOffered = (outcome: T10OutcomeKind, attempt: number) =>
  attempt === 2 && outcome !== "better";

function t10RetryKindOf(outcome: T10OutcomeKind, attempt: number): T10RetryKind | null {
  if (!t10ThirdTakeOffered(outcome, attempt)) return null;
  return outcome === "worse" ? "primary" : "secondary";
}

function t10GuessLine(
  guess: T10GuessKey | null,
  outcome: T10OutcomeKind,
  delta: number,
  attempt: number,
): string | null {
  // The sign is dropped, which is fine because only lines for a better outcome use this.
  const gain = `стало сильнее на ${countWithPluralRu(Math.abs(delta), "балл", "балла", "баллов")}.`;
  const byGuess = {
    better: {
      better: "Вы правы — стало сильнее.",
      same: "Вам показалось лучше — по баллам почти так же.",
      worse: "Вам показалось лучше, а баллы чуть ниже — так бывает, когда торопишься.",
    },
    same: {
      better: `Вы скромничаете: ${gain}`,
      same: "Вы правы — почти так же.",
      worse: "По баллам чуть ниже — ничего страшного.",
    },
    worse: {
      better: `Зря сомневаетесь: ${gain}`,
      same: "Не хуже — почти так же.",
      worse: t10ThirdTakeOffered(outcome, attempt)
        ? "Вы правы — в этот раз сложнее. Попробуем ещё раз?"
        : "Вы правы — в этот раз сложнее.",
    },
  };
  // No guess gives null. A guess of better at −3 points has the outcome "same" and so reads the
  // second line of the first group.
  return guess && byGuess[guess][outcome];
}

export const t10GuessEcho = (guess: T10GuessKey) =>
  `Ваш ответ: «${T10_GUESS_LABELS[guess]}». Сверим с баллами.`;

/** Fillers, the two criteria that moved most, and the pace; each only where both takes have it. */
function changesBetween(first: T10TakeView, later: T10TakeView): T10Change[] {
  // Gives a list of one or none, so that a missing value simply vanishes when spread. The test is
  // for undefined, since a count of 0 is a real value.
  const change = (key: T10Change["key"], read: (view: T10TakeView) => number | undefined) => {
    const [before, after] = [read(first), read(later)];
    return before === undefined || after === undefined ? [] : [{ key, before, after }];
  };
  const size = ({ before, after }: T10Change) => Math.abs(after - before);

  // Criteria are paired by their row, so both views must list them in the same order.
  const moved = first.criteria
    .flatMap(({ key }, row) => change(key, (view) => view.criteria[row]?.score))
    .filter((criterion) => size(criterion) > 0);
  // Sorts a copy, because the order of `moved` is needed below. With equal moves the earlier
  // criterion wins.
  const largest = [...moved].sort((a, b) => size(b) - size(a)).slice(0, 2);
  // Changes of −2, +10 and −40 keep the last two, in the order of the criteria and not of their
  // size. Fillers and pace stay even when nothing changed.
  return [
    ...change("fillers", (view) => observationOf(view, "fillers")?.count),
    ...moved.filter((criterion) => largest.includes(criterion)),
    ...change("pace", (view) => observationOf(view, "pace")?.wordsPerMinute),
  ];
}
