/*
 * Turns a change in counts or scores into a title and a short text, or into null. The type of the
 * request picks one of three functions. Two of them set a former count against the present one, so
 * a milestone is told only in the step that crosses it; the third looks for the largest rise among
 * the scores. Numbers are cleaned before they are compared. Nothing is remembered between calls,
 * so the same request sent twice is told twice.
 */
import type { CriterionKey } from "../api/schemas/criteria";

/** A few words at a small milestone. */
export interface MotivationRitual {
  /** Which milestone it was: "trainer_3", "course_half" … */
  kind: string;
  title: string;
  body: string;
}

/** What has just changed. A former count that isn't given is one less than the present one. */
export type MotivationRitualRequest =
  | {
      type: "learning_progress";
      scope: "course" | "module";
      completedCount: number;
      totalCount: number;
      previousCompletedCount?: number;
    }
  | {
      type: "trainer_rounds";
      totalRounds: number;
      previousTotalRounds?: number;
      /** How long the last round was spoken. */
      speakElapsedSec?: number;
    }
  | {
      type: "analysis_scores";
      /**
       * A criterion takes part only if both records have a score from 0 to 100 for it.
       */
      current: Partial<Record<CriterionKey, number>>;
      previous: Partial<Record<CriterionKey, number>>;
      sameScenario?: boolean;
    };

/**
 * Narrows the union to one member, so that each function below sees the fields of its own request.
 */
type RequestOf<Type> = Extract<MotivationRitualRequest, { type: Type }>;

/** Null: no milestone was passed. */
export function resolveMotivationRitual(request: MotivationRitualRequest): MotivationRitual | null {
  switch (request.type) {
    case "learning_progress":
      return halfwayRitual(request);
    case "trainer_rounds":
      return roundsRitual(request);
    case "analysis_scores":
      return scoreRitual(request);
  }
}

/**
 * NaN, infinities and negative numbers count as 0, and fractions are dropped: 45.9 becomes 45.
 */
const countOf = (value: number) => (Number.isFinite(value) ? Math.max(0, Math.floor(value)) : 0);

/**
 * Expects a present count that countOf has cleaned already. With 0 now, the former count is 0 too,
 * not -1.
 */
const countBefore = (previous: number | undefined, current: number) =>
  previous === undefined ? Math.max(0, current - 1) : countOf(previous);

function halfwayRitual(request: RequestOf<"learning_progress">): MotivationRitual | null {
  const total = countOf(request.totalCount);
  // Capped before the former count is worked out from it, so that neither can be above the total.
  const completed = Math.min(total, countOf(request.completedCount));
  const previous = Math.min(total, countBefore(request.previousCompletedCount, completed));
  // Doubling instead of halving keeps odd totals exact: of 3 lessons the second crosses, since 1 *
  // 2 < 3 and 2 * 2 >= 3. With a total of 0 nothing is crossed, because 0 < 0 is false.
  const isCrossed = previous * 2 < total && completed * 2 >= total;
  // Whoever has done all of it isn't half way.
  if (!isCrossed || completed === total) return null;

  const isModule = request.scope === "module";
  return {
    kind: isModule ? "module_half" : "course_half",
    title: isModule ? "Половина модуля пройдена" : "Половина курса пройдена",
    body: `Завершено ${completed} из ${total}. Перед следующим уроком назовите одну мысль, которую уже сможете применить — так материал легче связать с практикой.`,
  };
}

/** The largest first: it alone is told when several are passed at once. */
const ROUND_MILESTONES = [
  {
    count: 10,
    title: "Десять раундов завершены",
    opening: "Сохранено десять тренировочных попыток.",
    advice:
      "Возьмите знакомую тему без разминки и проверьте, легче ли теперь собрать начало, аргумент и вывод.",
  },
  {
    count: 5,
    title: "Пять раундов завершены",
    opening: "У вас пять сохранённых попыток.",
    advice: "Возьмите знакомую тему ещё раз — повтор покажет изменение лучше, чем новая тема.",
  },
  {
    count: 3,
    title: "Три раунда завершены",
    opening: "Сохранены три тренировочные попытки.",
    advice: "В следующем раунде проверьте одну вещь: получается ли назвать вывод одной фразой.",
  },
  {
    count: 1,
    title: "Первый тренировочный раунд завершён",
    opening: "",
    advice: "Теперь есть точка отсчёта: запишите ту же тему ещё раз — сравним.",
  },
];

function roundsRitual(request: RequestOf<"trainer_rounds">): MotivationRitual | null {
  const total = countOf(request.totalRounds);
  const previous = countBefore(request.previousTotalRounds, total);
  // The first match wins, so the table must stay in falling order. From 0 to 12 rounds every entry
  // fits and 10 is told; from 10 to 11 none does.
  const milestone = ROUND_MILESTONES.find(({ count }) => previous < count && total >= count);
  if (!milestone) return null;

  const seconds = countOf(request.speakElapsedSec ?? 0);
  // False when no time is known or less than a second was spoken; the filter below then drops the
  // sentence.
  const spoken =
    seconds > 0 && `В последнем раунде вы говорили ${spokenTime(seconds)} без готового текста.`;
  return {
    kind: `trainer_${milestone.count}`,
    title: milestone.title,
    body: [milestone.opening, spoken, milestone.advice].filter(Boolean).join(" "),
  };
}

function spokenTime(seconds: number): string {
  const minutes = Math.floor(seconds / 60);
  const rest = seconds % 60;
  // Seconds are left out on a full minute and kept when there are no minutes: 120 gives "2 мин",
  // 75 gives "1 мин 15 сек", 45 gives "45 сек".
  const parts = [minutes > 0 && `${minutes} мин`, (rest > 0 || minutes === 0) && `${rest} сек`];
  return parts.filter(Boolean).join(" ");
}

/** In the order in which equal rises are told. */
const RITUAL_CRITERION_LABELS: Record<CriterionKey, string> = {
  goalFit: "Попадание в цель",
  clarity: "Ясность",
  structure: "Структура",
  specificity: "Конкретика",
  vocabulary: "Словарь",
};

const LEAST_RISE = 3;

/**
 * The range is checked before rounding, so 100.4 is refused and not rounded down to 100. NaN fails
 * the comparisons and gives null as well.
 */
const usableScore = (score: number | undefined) =>
  score !== undefined && score >= 0 && score <= 100 ? Math.round(score) : null;

function scoreRitual(request: RequestOf<"analysis_scores">): MotivationRitual | null {
  const keys = Object.keys(RITUAL_CRITERION_LABELS) as CriterionKey[];
  const rises = keys.flatMap((key) => {
    const current = usableScore(request.current[key]);
    const previous = usableScore(request.previous[key]);
    // Compared with null, because a score of 0 is a known one and would fail a test for truth.
    const isKnown = current !== null && previous !== null;
    return isKnown ? [{ key, current, previous, rise: current - previous }] : [];
  });
  // The sort is stable, so equal rises stay in the order of the labels. With nothing to compare,
  // best is undefined.
  const [best] = rises.sort((a, b) => b.rise - a.rise);
  if (!best || best.rise < LEAST_RISE) return null;

  const compared = request.sameScenario
    ? "в повторной попытке той же ситуации"
    : "по сравнению с предыдущим разбором";
  return {
    kind: "analysis_improvement",
    title: `${RITUAL_CRITERION_LABELS[best.key]}: +${best.rise}`,
    body: `Показатель вырос с ${best.previous} до ${best.current} ${compared}. Это изменение одной записи — повторите попытку позже, чтобы проверить устойчивость.`,
  };
}
