/*
 * Turns criteria and self-measured extras into one row type, and such rows into text, classes and
 * sparkline points. The percent flag separates the two kinds and steers the choice of trainer,
 * wording and units. The functions keep no state: what they return depends on their arguments and
 * the tables of this module and its imports.
 */
import type { SkillExtras } from "../../../api/practice/skills";
import type { CriterionKey } from "../../../api/schemas/criteria";
import type { BaseTrainerKey } from "../../../api/trainers/start-now";
import { TARGET_SCORE } from "../../../api/trainers/trainer-constants";
import { signedDeltaText } from "../../../core/numbers-ru";
import { countWithPluralRu } from "../../../core/plural-ru";
import {
  type CriteriaProfile,
  type ProfileCriterion,
  trainerForCriterion,
} from "../../history/criteria-profile";
import { TRAINER_TITLES } from "../../history/history-rows";

export type SelfMetricKey = keyof SkillExtras;

interface CriterionRow extends ProfileCriterion {
  /**
   * A literal type, so that a test of percent narrows the key and the other fields too.
   */
  percent: false;
}

/** A skill that people measure themselves. */
interface SelfMetricRow extends Omit<ProfileCriterion, "key"> {
  key: SelfMetricKey;
  percent: true;
  /**
   * Cards or warm-ups, not points of the series: several cards of one day share a point.
   */
  count: number;
  /** Oldest first. */
  series: number[];
}

export type SkillRow = CriterionRow | SelfMetricRow;

const CRITERION_HINTS: Record<CriterionKey, string> = {
  goalFit: "говорите по делу и ведёте к итогу разговора",
  clarity: "мысль понятна с первого раза",
  structure: "есть начало, главная мысль и вывод",
  specificity: "факты, случаи, цифры",
  vocabulary: "слова точные, без лишних",
};

const SELF_METRICS = {
  diction: {
    label: "Дикция",
    description: "доля карточек «Чётко» по вашей оценке",
    how: "«Дикция» — доля карточек, которые вы сами отметили «Чётко»",
    tooFew: "Карточки пока за один день — линия появится со второго.",
    counted: (count: number) => countWithPluralRu(count, "карточка", "карточки", "карточек"),
  },
  voice: {
    label: "Ровность голоса",
    description: "насколько ровно звучит «м-м-м» на одной высоте",
    how: "«Ровность голоса» — среднее по разминкам в «Голосе и дыхании»",
    tooFew: "Пока одна разминка — линия появится после второй.",
    counted: (count: number) => countWithPluralRu(count, "разминка", "разминки", "разминок"),
  },
};

/** As they follow «Тренировать в». */
export const TRAINER_IN_NAMES: Record<BaseTrainerKey | "voice_warmup", string> = {
  trainer: "«Экспромте»",
  tongue: "«Дикции»",
  diagnosis: "«Самопрезентации»",
  situation: "«Убеждении»",
  speech: "«Выступлении»",
  voice_warmup: "«Голосе и дыхании»",
};

export const criteriaRows = (profile: CriteriaProfile | null): CriterionRow[] =>
  profile?.criteria.map((criterion) => ({ ...criterion, percent: false })) ?? [];

export const selfMetricRows = (extras: SkillExtras | null): SelfMetricRow[] =>
  (["diction", "voice"] as const).flatMap((key) => {
    // A metric that is missing gives no row, and the order of the two stays diction, then voice.
    const extra = extras?.[key];
    if (!extra) return [];
    // The answer's percent is a number and becomes score, because percent on a row is the flag of
    // its kind.
    const { percent: score, delta, count } = extra;
    const series = extra.series.map(({ value }) => value);
    const { label } = SELF_METRICS[key];
    return [{ key, label, score, delta, count, series, weakest: false, percent: true }];
  });

export function trainerOfSkill(row: SkillRow): keyof typeof TRAINER_IN_NAMES {
  if (!row.percent) return trainerForCriterion(row.key);
  return row.key === "diction" ? "tongue" : "voice_warmup";
}

export function deltaClass(delta: number | null): string | undefined {
  if (!delta) return undefined;
  return delta > 0 ? "is-up" : "is-down";
}

/**
 * A delta of -4 gives ↓4: the arrow carries the sign, so the number drops it. Null and 0 give no
 * text, just as deltaClass gives them no class.
 */
export const deltaArrowText = (delta: number | null) =>
  delta ? `${delta > 0 ? "↑" : "↓"}${Math.abs(delta)}` : "";

const scoreText = ({ score, percent }: SkillRow) => (percent ? `${score}%` : `${score} из 100`);

/**
 * Builds the button's whole spoken label, since aria-label replaces the text inside. A diction
 * score of 80 with a delta of 5 reads «Дикция: 80%, на 5 больше, чем в прошлые 30 дней». A null or
 * 0 delta and a false weakest are filtered out.
 */
export function spokenSkill(row: SkillRow): string {
  const { label, delta, weakest } = row;
  const change =
    delta && `на ${Math.abs(delta)} ${delta > 0 ? "больше" : "меньше"}, чем в прошлые 30 дней`;
  return [`${label}: ${scoreText(row)}`, change, weakest && "самый слабый"]
    .filter(Boolean)
    .join(", ");
}

export function skillSentence(row: SkillRow): string {
  const meaning = row.percent ? SELF_METRICS[row.key].description : CRITERION_HINTS[row.key];
  const change = row.delta ? `, ${signedDeltaText(row.delta)} за месяц` : "";
  return `${row.label} — ${meaning}. Сейчас ${scoreText(row)}${change}.`;
}

const lineCaption = (counted: string) => `30 дней · ${counted} · пунктир — «В цели»`;

/**
 * The limit of two matches sparklinePoints, so the caption speaks of a dotted line just when there
 * is a drawing.
 */
export const selfMetricCaption = ({ key, series, count }: SelfMetricRow) =>
  series.length < 2 ? SELF_METRICS[key].tooFew : lineCaption(SELF_METRICS[key].counted(count));

/**
 * Takes the length of the 30-day series, so 0 can still go with a score: the profile may cover all
 * time.
 */
export function criterionCaption(analyses: number): string {
  if (analyses === 0)
    return "За последние 30 дней разборов не было — здесь среднее по всем прошлым.";
  if (analyses === 1) return "За 30 дней одна оценка — линия появится после второго разбора.";
  return lineCaption(countWithPluralRu(analyses, "разбор", "разбора", "разборов"));
}

export function skillsTargetNote(
  profile: CriteriaProfile | null,
  available: ReadonlySet<BaseTrainerKey>,
): string {
  const mark = `Отметка — «В цели»: ${TARGET_SCORE}.`;
  if (!profile) return `${mark} Остальные навыки появятся после первого разбора с AI.`;
  const weak = profile.criteria.find(({ weakest }) => weakest);
  if (!weak) return mark;
  const trainer = trainerForCriterion(weak.key);
  // The trainer is named just when it can be opened; otherwise the note stops at the weakest
  // skill.
  return available.has(trainer)
    ? `${mark} Самое слабое — «${weak.label}»: его тренирует «${TRAINER_TITLES[trainer]}».`
    : `${mark} Самое слабое — «${weak.label}».`;
}

export function bestGrowthText({ criteria }: CriteriaProfile): string | null {
  // A null delta counts as 0. Deltas of 3, null and 7 give 7, and the first criterion with 7 is
  // named. When none is above 0, or the list is empty and the maximum is -Infinity, the answer is
  // null.
  const most = Math.max(...criteria.map(({ delta }) => delta ?? 0));
  const best = criteria.find(({ delta }) => delta === most);
  return best && most > 0 ? `Лучший рост за 30 дней — «${best.label}», +${most}.` : null;
}

export function selfMetricsHowText(keys: readonly SelfMetricKey[]): string | undefined {
  if (keys.length === 0) return undefined;
  // Two keys give one sentence joined by «, а », and the number of keys then picks «Их» over «Её».
  const phrases = keys.map((key) => SELF_METRICS[key].how).join(", а ");
  return `${phrases}. ${keys.length > 1 ? "Их" : "Её"} считаем не по разборам, но тоже за 30 дней.`;
}

/** In a box of 300 by 80. */
export const sparklineY = (value: number) => Math.round(76 - (value / 100) * 72);

/**
 * Spreads the values evenly over the width, whatever time lies between them. Values 0, 50 and 100
 * give «0,76 150,40 300,4»: SVG counts y downwards, so a higher score gets a smaller y, and 4
 * units stay free above and below.
 */
export function sparklinePoints(values: readonly number[]): string | null {
  // A single value would make the step below a division by zero.
  if (values.length < 2) return null;
  const step = 300 / (values.length - 1);
  return values.map((value, index) => `${Math.round(index * step)},${sparklineY(value)}`).join(" ");
}
