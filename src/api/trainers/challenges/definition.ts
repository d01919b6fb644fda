import { countWithPluralRu, daysCountText } from "../../../core/plural-ru";
import type { TrainerKey } from "../../../core/trainer-key";

/* What a level challenge is made of. */

/** Score and passes in a row that the two highest levels take. */
export interface ChallengeBars {
  masterScore: number;
  masterStreak: number;
  guruScore: number;
  guruStreak: number;
  /** The server measures what the newer rules ask for. */
  rulesV3?: boolean;
}

export const DEFAULT_CHALLENGE_BARS: ChallengeBars = {
  masterScore: 75,
  masterStreak: 3,
  guruScore: 85,
  guruStreak: 3,
};

/** What the server hands out for an attempt. */
type ChallengeIssue =
  "topic" | "listener" | "character" | "role" | "text" | "cards" | "group" | "none";

/** What a check looks at. Scores go from 0 to 100, shares from 0 to 1. */
export type ChallengeMeasure =
  | "issued"
  | "prepSec"
  | "seconds"
  | "score"
  | "fillersPerMinute"
  | "goalFit"
  | "structure"
  | "clarity"
  | "longestPauseSec"
  | "figures"
  | "hedges"
  | "questionsAnswered"
  | "objectionsAnswered"
  | "newSituation"
  | "heardShare"
  | "wordsPerSec"
  | "readToEnd"
  /** Reading time over ordinary reading time. */
  | "readPace"
  | "keywordsShare"
  | "planPoints"
  | "retellLevel"
  | "factsCount"
  | "wordCount"
  | "readWindowSec"
  | "listenedOnly"
  | "startDelaySec"
  | "fullRun"
  | "steadinessPercent"
  | "rangeOverFirst"
  | "listShare"
  | "storyAnswered"
  | "maxTurnSec";

export type ChallengeOp = "gte" | "lte" | "between" | "true";

export interface ChallengeCheck {
  /** The server's results go by the same ids. */
  id: string;
  label: string;
  measure: ChallengeMeasure;
  op: ChallengeOp;
  need: number;
  /** The upper end, for "between" alone. */
  max: number | null;
  take: "each" | number;
  optional: boolean;
  /** Judged, but not listed. */
  hidden: boolean;
}

export type CheckRow = Pick<ChallengeCheck, "id" | "label" | "measure" | "op"> &
  Partial<ChallengeCheck>;

export interface ChallengeRow {
  name: string;
  task: string;
  issue: ChallengeIssue;
  /** Takes of one attempt; 1 when absent. */
  takes?: number;
  /** It goes by itself, day after day. */
  streakDays?: number;
  checks: readonly CheckRow[];
  advice?: string;
  /** What it waits for; absent when it can run. */
  waits?: string;
  wave: 1 | 2 | 3;
  optIn?: true;
  needsRulesV3?: true;
  /** It has to be passed several times in a row. */
  inARow?: { tier: "master" | "guru"; checkId?: string; metric?: string };
}

interface ChallengeInARow {
  need: number;
  bar: number | null;
  checkId: string | null;
  label: string;
  standalone: boolean;
}

export interface ChallengeDefinition
  extends Pick<ChallengeRow, "name" | "task" | "issue" | "wave"> {
  /** "trainer.3" */
  id: string;
  trainer: TrainerKey;
  targetLevel: number;
  mechanic: "takes" | "streak";
  takes: number;
  streakDays: number | null;
  checks: ChallengeCheck[];
  advice: string | null;
  ready: boolean;
  waits: string | null;
  optIn: boolean;
  needsRulesV3: boolean;
  inARow: ChallengeInARow | null;
}

const ISSUE_LABELS: Record<Exclude<ChallengeIssue, "none">, string> = {
  topic: "Тема испытания",
  listener: "Слушатель испытания",
  character: "Собеседник испытания",
  role: "Роль испытания",
  text: "Текст испытания",
  cards: "Карточки испытания",
  group: "Слово испытания",
};

const normaliseCheck = (row: CheckRow): ChallengeCheck => ({
  need: 0,
  max: null,
  take: "each",
  optional: false,
  hidden: false,
  ...row,
});

/** "3 раза подряд от 75" */
function inARowLabel(times: number, bar: number | null, metric = ""): string {
  const label = `${countWithPluralRu(times, "раз", "раза", "раз")} подряд`;
  return bar === null ? label : `${label} ${metric}от ${bar}`;
}

/** "7 дней подряд" */
export const streakDaysText = (days: number) => `${daysCountText(days)} подряд`;

export function buildChallenge(
  trainer: TrainerKey,
  targetLevel: number,
  row: ChallengeRow,
  bars: ChallengeBars,
): ChallengeDefinition {
  const { name, task, issue, wave, streakDays = null, waits = null, inARow } = row;
  const checks = row.checks.map(normaliseCheck);
  return {
    id: `${trainer}.${targetLevel}`,
    trainer,
    targetLevel,
    name,
    task,
    issue,
    wave,
    mechanic: streakDays === null ? "takes" : "streak",
    takes: streakDays === null ? (row.takes ?? 1) : 1,
    streakDays,
    checks: issue === "none" ? checks : [issuedCheck(ISSUE_LABELS[issue]), ...checks],
    advice: row.advice ?? null,
    ready: waits === null,
    waits,
    optIn: row.optIn === true,
    needsRulesV3: row.needsRulesV3 === true,
    inARow: inARow ? passesInARow(inARow, checks, bars) : null,
  };
}

const issuedCheck = (label: string) =>
  normaliseCheck({ id: "issued", label, measure: "issued", op: "true", hidden: true });

function passesInARow(
  { tier, checkId, metric }: NonNullable<ChallengeRow["inARow"]>,
  checks: readonly ChallengeCheck[],
  { guruStreak, masterStreak }: ChallengeBars,
): ChallengeInARow {
  const need = tier === "guru" ? guruStreak : masterStreak;
  const bar = checks.find(({ id }) => id === checkId)?.need ?? null;
  return {
    need,
    bar,
    checkId: checkId ?? null,
    label: inARowLabel(need, bar, metric),
    standalone: checkId === undefined,
  };
}
