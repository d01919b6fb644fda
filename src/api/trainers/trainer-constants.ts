import type { CriterionKey, CriterionScores } from "../schemas/criteria";
import type { RetellLevel } from "../schemas/retell";

export const IMPROMPTU_SCENARIO_ID = "impromptu";
/** The minute about oneself: the first take of all, and the speech diagnosis. */
export const SELF_INTRO_SCENARIO_ID = "diagnosis-self-intro";
export const ERUDITION_SCENARIO_ID = "erudition-synonyms";

const isShortScenario = (scenarioId: string) =>
  scenarioId === IMPROMPTU_SCENARIO_ID || scenarioId === SELF_INTRO_SCENARIO_ID;

export const isEruditionScenario = (scenarioId: string) => scenarioId.startsWith("erudition-");

/** A shorter impromptu take is not sent. */
export const IMPROMPTU_MIN_ANALYSIS_SEC = 10;
export const IMPROMPTU_MAX_ANALYSIS_SEC = 60;
export const FIRST_RUN_PHRASE_MIN_SEC = 8;
export const FIRST_RUN_PHRASE_MAX_SEC = 20;
export const FIRST_MINUTE_MIN_SEC = 10;
export const FIRST_MINUTE_MAX_SEC = 60;
export const DICTION_TAKE_SECONDS = 15;
/** In words, «три минуты», it is in `mentor.json` and `stories.json` too. */
export const MENTOR_TALK_MAX_SEC = 180;
/** With so much left, the mentor comes to an end. */
export const MENTOR_SOFT_END_SEC = 30;
export const RETELL_MIN_TAKE_SEC = 3;
/** By level, how long a text is, and the time to read and to retell it. A trial says «за минуту». */
export const RETELL_SIZES: Readonly<
  Record<RetellLevel, { words: number; readSec: number; retellSec: number }>
> = {
  1: { words: 60, readSec: 20, retellSec: 30 },
  2: { words: 120, readSec: 30, retellSec: 45 },
  3: { words: 180, readSec: 40, retellSec: 60 },
};
/** For a text of level 3, on the way to level 4. */
export const RETELL_QUICK_READ_SEC = 20;
/** The answer to the question that follows a spoken persuasion. */
export const CLARIFY_ANSWER_MAX_SEC = 30;
/** One answer in a dialog. */
export const DIALOG_ANSWER_MAX_SEC = 60;
/** Answers in a dialog, until a hidden part opens. */
export const DIALOG_TURNS = 10;
export const SYNONYMS_MINUTE_SECONDS = 60;
/** «Небылица», alone and as a duel. */
export const STORY_TURNS = 8;
export const STORY_TURN_SECONDS = 12;

/** The longest take of all. Whatever is measured, sent and analysed has room for it. */
export const TAKE_MAX_SEC = 180;
/** "3 минут", after "до". */
export const TAKE_MAX_TEXT = `${TAKE_MAX_SEC / 60} минут`;

/** The longest take of a scenario. */
export const scenarioSpeechLimitSec = (scenarioId: string) =>
  isShortScenario(scenarioId) ? IMPROMPTU_MAX_ANALYSIS_SEC : TAKE_MAX_SEC;

/** The longest live speech. */
export const LIVE_TALK_MAX_MINUTES = 60;
/** From here on a score is good, or near to it. The help in `support.json` names both. */
export const TARGET_SCORE = 70;
export const NEAR_SCORE = 40;
/** From here on a pause is a long one. */
export const LONG_PAUSE_SEC = 2;

/** Moments that people can mark while they speak live. */
export const LIVE_TALK_MARKS_MAX = 100;
/** Words outside the list that the coach looks at again after a minute of synonyms. */
export const SYNONYM_CANDIDATES_MAX = 8;
/** An excellent retelling has no more. */
export const RETELL_EXCELLENT_WORDS = 50;
/** So many excellent retellings open the next level. */
export const RETELL_EXCELLENT_TO_OPEN = 3;
/** The points that a round earns. */
export const TRAINER_ROUND_XP = 5;

/** Days of practice that people can set themselves for a week. */
export const WEEK_GOAL_OPTIONS = [3, 5, 7] as const;
export type WeekGoal = (typeof WEEK_GOAL_OPTIONS)[number];

/** What the coach may take for an analysis: longer recordings are given more. */
export function analysisTimeBudgetMs(scenarioId: string, durationSec = 0): number {
  if (!Number.isFinite(durationSec) || durationSec <= 15) {
    return isShortScenario(scenarioId) ? 7_000 : 10_000;
  }
  return Math.min(90_000, Math.round(800 * durationSec) + 10_000);
}

/** For the way there and back, on top of what the server may take. */
export const COACH_TIMEOUT_MARGIN_MS = 4_000;

/** What people learn to hold their own in. */
export const SITUATION_KEYS = [
  "salary-negotiation",
  "job-interview",
  "presentation-opening",
  "difficult-question",
  "new-contact",
  "disagree-with-manager",
  "deadline-request",
] as const;
export type SituationKey = (typeof SITUATION_KEYS)[number];

export const isSituationKey = (value: unknown): value is SituationKey =>
  (SITUATION_KEYS as readonly unknown[]).includes(value);

/** In the order in which the app shows them. */
export const CRITERION_LABELS: Record<CriterionKey, string> = {
  goalFit: "Цель",
  clarity: "Ясность",
  structure: "Структура",
  specificity: "Конкретика",
  vocabulary: "Словарь",
};

/** What a weekly report may send people to. */
export const NEXT_FOCUS_TRAINER_IDS = [
  "speech",
  "trainer_research",
  "situation",
  "diagnosis",
  "tongue",
] as const;
export type NextFocusTrainerId = (typeof NEXT_FOCUS_TRAINER_IDS)[number];

export const CRITERION_TRAINERS = {
  goalFit: "situation",
  clarity: "diagnosis",
  structure: "speech",
  specificity: "trainer_research",
  vocabulary: "diagnosis",
} as const satisfies Record<CriterionKey, NextFocusTrainerId>;

export const TRAINER_ADVICE: Record<Exclude<NextFocusTrainerId, "tongue">, string> = {
  situation: "Потренируйтесь держать позицию и аргументы в живой ситуации.",
  diagnosis: "Запишите ответ ещё раз и учтите советы из разбора.",
  speech: "Соберите тезис, пример и вывод, затем проговорите по суфлёру.",
  trainer_research: "Перед речью найдите факт и пример.",
};

/** The rounded mean of a map of scores. */
export function overallScore(scores: Readonly<Record<string, number>>): number {
  const values = Object.values(scores);
  if (values.length === 0) return 0;
  return Math.round(values.reduce((sum, score) => sum + score, 0) / values.length);
}

/** The lowest score and all criteria that share it, compared as people see them: rounded. */
export function weakestCriteria(scores: CriterionScores): { keys: CriterionKey[]; score: number } {
  const keys = Object.keys(CRITERION_LABELS) as CriterionKey[];
  const score = Math.min(...keys.map((key) => Math.round(scores[key])));
  return { keys: keys.filter((key) => Math.round(scores[key]) === score), score };
}
