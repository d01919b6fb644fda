/*
 * Turns check results into the short Russian phrases of the verdict and the ritual. Values and
 * thresholds share one formatter keyed by check id, so what was reached and what was needed read
 * in the same unit. The rows and the first miss are built on it, while the summary lines work
 * straight from the list of results.
 */
import { formatTenthsRu } from "../../../core/numbers-ru";
import { countOfRu, pluralRu } from "../../../core/plural-ru";
import { formatDuration } from "../../../voice/mic/audio";
import { challengeLevelName } from "../challenge-copy";
import type { ChallengeCheckResult, ChallengeProgress } from "../challenges-api";
import { heardText, notesText, wordsPerSecText } from "../take-words";

/** Short names of what was measured. A check without one goes by its label. */
const METRIC_NAMES = new Map<string, string>([
  ["seconds", "Время"],
  ["score", "Оценка"],
  ["fillers", "«э-э» в минуту"],
  ["structure", "«Структура»"],
  ["goal-fit", "«По делу»"],
  ["clarity", "«Ясность»"],
  ["facts", "Главные мысли"],
  ["words", "Слов"],
  ["share", "Синонимы"],
  ["answered", "Ответов засчитано"],
  ["turn", "Самый долгий ответ"],
  ["range", "Шире первой разминки"],
  ["steadiness", "Ровность"],
  ["figures", "Цифры"],
  ["heard", "Разборчиво"],
  ["pace", "Темп"],
  ["keywords", "Главные слова"],
  ["question-goal-fit", "Ответ на вопрос «по делу»"],
  ["question-seconds", "Ответ на вопрос"],
  ["hedges", "«Наверное»"],
]);

/**
 * A yes-or-no check goes by its label even if its id is in the map.
 */
const metricName = ({ checkId, op }: ChallengeCheckResult) =>
  op === "true" ? undefined : METRIC_NAMES.get(checkId);

function formatCheckValue(checkId: string, value: number): string {
  switch (checkId) {
    case "seconds":
    case "question-seconds":
      return formatDuration(Math.round(Math.max(0, value)));
    case "share":
    case "keywords":
      // These come as fractions, 0.456 giving 46%, whereas steadiness below is already in percent.
      return `${Math.round(value * 100)}%`;
    case "heard":
      return heardText(value);
    case "pace":
      return wordsPerSecText(value);
    case "turn":
      return `${formatTenthsRu(value)} с`;
    case "steadiness":
      return `${Math.round(value)}%`;
    case "range":
      return notesText(value);
    default:
      return formatTenthsRu(value);
  }
}

function valueText({ checkId, value }: ChallengeCheckResult): string | null {
  if (typeof value === "boolean") return value ? "да" : "нет";
  return value === null ? null : formatCheckValue(checkId, value);
}

function needText({ checkId, op, need, max }: ChallengeCheckResult): string {
  const from = formatCheckValue(checkId, need);
  if (op === "lte") return `можно до ${from}`;
  // Without a max the range closes on need itself.
  if (op === "between") return `нужно ${from}–${formatCheckValue(checkId, max ?? need)}`;
  // After "от" the notes need the genitive, so their count is built here and not with the
  // formatter.
  return `нужно от ${checkId === "range" ? countOfRu(need, "ноты", "нот") : from}`;
}

/** Why the attempt did not pass. */
export function firstMissLine(miss: ChallengeCheckResult): string {
  const { checkId, value, op, need, label } = miss;
  if (checkId === "read-pace" && typeof value === "number" && value > 0) {
    // The value is a share of the usual time: 0.8 gives 1 / 0.8 - 1, so 25% faster. Zero is kept
    // out above because it can't be divided by, and a difference that rounds to 0 is still told as
    // 1%.
    const faster = Math.max(1, Math.round((1 / value - 1) * 100));
    return `Прочитали на ${faster}% быстрее обычного`;
  }
  const name = metricName(miss);
  const text = valueText(miss);
  if (!name || text === null) return label;
  // A minimum drops the "от" that the rows use: share at 0.4 with a need of 0.6 reads "Синонимы
  // 40%, нужно 60%".
  return `${name} ${text}, ${op === "gte" ? `нужно ${formatCheckValue(checkId, need)}` : needText(miss)}`;
}

/** Checks that each take has of its own. */
const NUMBERED = ["heard", "pace", "share"];

export function verdictRows(results: readonly ChallengeCheckResult[]) {
  // Counted before hidden checks are dropped, so a take with nothing but hidden ones still turns
  // the numbering on.
  const hasSeveralTakes = new Set(results.map(({ take }) => take)).size > 1;
  return results
    .filter(({ hidden }) => !hidden)
    .map((result) => {
      const { checkId, take, passed, skipped } = result;
      const metric = metricName(result);
      const label = metric ?? result.label;
      const text = valueText(result);
      // A value is shown with its need; a check with no short name or no value says only whether
      // it passed. Skipped ones say they weren't measured.
      const measured = metric && text !== null ? { text, need: needText(result) } : null;
      const plain = skipped ? "не измерили" : passed ? "есть" : "нет";
      return {
        key: `${checkId}@${take}`,
        name: hasSeveralTakes && NUMBERED.includes(checkId) ? `${take + 1}. ${label}` : label,
        value: skipped || !measured ? plain : measured.text,
        need: skipped || !measured ? null : measured.need,
        passed,
      };
    });
}

/** How clearly the weakest take was heard. */
export function measuredLine(results: readonly ChallengeCheckResult[]): string | null {
  const lowest = (id: string) => {
    const values = results.flatMap(({ checkId, value }) =>
      checkId === id && typeof value === "number" ? value : [],
    );
    // Math.min of an empty list would give Infinity, so a check without numbers gives null.
    return values.length > 0 ? Math.min(...values) : null;
  };
  const heard = lowest("heard");
  if (heard === null) return null;
  const pace = lowest("pace");
  const line = `Разборчиво ${heardText(heard)}`;
  return pace === null ? line : `${line} · ${wordsPerSecText(pace)}`;
}

/**
 * Hidden and skipped checks leave both numbers: of five with one hidden and one skipped, the total
 * is 3.
 */
export function conditionsLine(name: string, results: readonly ChallengeCheckResult[]): string {
  const counted = results.filter(({ hidden, skipped }) => !hidden && !skipped);
  const passed = counted.filter((result) => result.passed).length;
  const noun = pluralRu(counted.length, "условие", "условия", "условий");
  return `${name}: ${passed} ${noun} из ${counted.length}`;
}

/**
 * With 1 of 3 it asks for 2 more.
 */
export const inARowPassLine = ({ have, need }: ChallengeProgress, targetLevel: number) =>
  `Ещё ${Math.max(0, need - have)} подряд, и будет «${challengeLevelName(targetLevel)}». Продолжим завтра`;
