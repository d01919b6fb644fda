import { useSyncExternalStore } from "react";
import { sessionIdentityKey } from "../../api/keys";
import { useNewDay } from "../../core/news";
import { type HeldSession, holdSession, settleInSession } from "../../core/session/hold-session";
import { useAnswer } from "../../core/session/use-answer";
import { createStore, onAccountChange, useStore } from "../../core/store";
import type { TrainerKey } from "../../core/trainer-key";
import { useWhenOnline } from "../../core/util/use-when-online";
import { enqueueLevelUps } from "../../ui/state/levels/levels";
import {
  fetchTrainerLevel,
  fetchTrainerLevels,
  sumOfLevels,
  type TrainerLevelList,
  type TrainerLevelRow,
} from "./api";

/*
 * The levels as last heard, for all who show them. Each view shows them at once and asks the server
 * anew; whatever the answer says was reached waits to be celebrated.
 */

interface KnownLevels {
  owner: string;
  list: TrainerLevelList | null;
  /** The newest of each trainer, also of those that were asked for alone. */
  rows: Partial<Record<TrainerKey, TrainerLevelRow>>;
}

const NONE: KnownLevels = { owner: "", list: null, rows: {} };
const levels = createStore(NONE);
onAccountChange(() => levels.set(NONE));

const levelsOf = (token: string, known = levels.get()) =>
  known.owner === sessionIdentityKey(token) ? known : NONE;

export const subscribeTrainerLevels = levels.subscribe;

export const readTrainerLevelRecord = (token: string, trainer: TrainerKey) =>
  levelsOf(token).rows[trainer] ?? null;

export const readTrainerLevel = (token: string, trainer: TrainerKey) =>
  readTrainerLevelRecord(token, trainer)?.level ?? null;

const withRows = (list: TrainerLevelList, trainers: TrainerLevelRow[]): TrainerLevelList => ({
  ...list,
  trainers,
  total: sumOfLevels(trainers),
});

export function keepTrainerLevel(token: string, row: TrainerLevelRow): void {
  const { list, rows } = levelsOf(token);
  const trainers = list?.trainers.map((known) => (known.trainer === row.trainer ? row : known));
  levels.set({
    owner: sessionIdentityKey(token),
    list: list && withRows(list, trainers ?? []),
    rows: { ...rows, [row.trainer]: row },
  });
}

async function loadLevel(token: string, trainer: TrainerKey, sameSession: HeldSession) {
  const answer = sameSession(await fetchTrainerLevel(token, trainer));
  const previous = readTrainerLevelRecord(token, trainer);
  keepTrainerLevel(token, answer.trainer);
  if (answer.ceremony) enqueueLevelUps([answer.ceremony]);
  return { row: answer.trainer, previous };
}

async function loadLevels(token: string, sameSession: HeldSession): Promise<void> {
  const before = levelsOf(token).rows;
  const answer = sameSession(await fetchTrainerLevels(token));
  // A trainer that was heard of meanwhile is ahead of this answer.
  const now = levelsOf(token).rows;
  const newest = (row: TrainerLevelRow) => {
    const known = now[row.trainer];
    return known && known !== before[row.trainer] ? known : row;
  };
  const list = withRows(answer, answer.trainers.map(newest));
  levels.set({
    owner: sessionIdentityKey(token),
    list,
    rows: Object.fromEntries(list.trainers.map((row) => [row.trainer, row])),
  });
  enqueueLevelUps(answer.ceremonies);
}

let newDay: Promise<void> | undefined;

/** Home, the practice tab and the profile ask at the same moment: one answer is for all. */
function loadNewDay(token: string): Promise<void> {
  newDay ??= loadLevels(token, holdSession(token)).finally(() => {
    newDay = undefined;
  });
  return newDay;
}

const loading = new Set<string>();

/** For screens that want a level known before they need it. Asks once, and keeps quiet if that fails. */
export function prefetchTrainerLevel(token: string, trainer: TrainerKey): void {
  const load = `${sessionIdentityKey(token)}:${trainer}`;
  if (loading.has(load) || readTrainerLevel(token, trainer) !== null) return;
  loading.add(load);
  void settleInSession(token, (sameSession) => loadLevel(token, trainer, sameSession)).then(() =>
    loading.delete(load),
  );
}

type Status = "loading" | "ready" | "error";

function statusOf(data: unknown, { stage }: { stage: string }): Status {
  if (data) return "ready";
  return stage === "failed" ? "error" : "loading";
}

/** All trainers. */
export function useTrainerLevels(token: string) {
  const [answer, retry] = useAnswer(token, "all", (sameSession) => loadLevels(token, sameSession));
  const data = levelsOf(token, useStore(levels)).list;
  useWhenOnline(answer.stage === "failed", retry);
  // Not with every practice: its result compares the level with the one known before.
  useNewDay(() => loadNewDay(token));
  return { status: statusOf(data, answer), data, retry };
}

/**
 * One trainer. Views tell from it what a take has changed, so it moves with its own answers only, or
 * when a challenge wins a level; `previous` is what was known before.
 */
export function useTrainerLevelOf(token: string, trainer: TrainerKey) {
  const [answer, retry] = useAnswer(token, trainer, (sameSession) =>
    loadLevel(token, trainer, sameSession),
  );
  const reached = useSyncExternalStore(levels.subscribe, () => readTrainerLevel(token, trainer));
  const known = readTrainerLevelRecord(token, trainer);
  const { row, previous } = answer.stage === "ready" ? answer.data : { row: known, previous: null };
  if (row && reached && reached > row.level) {
    return { status: "ready", data: known, previous: row, retry } as const;
  }
  return { status: statusOf(row, answer), data: row, previous, retry };
}

/** How far a take has brought somebody. */
export function levelProgressDelta(
  before: Pick<TrainerLevelRow, "level" | "progress"> | null,
  after: Pick<TrainerLevelRow, "level" | "progress">,
): { levelUp: boolean; progress: number } {
  if (before && after.level > before.level) return { levelUp: true, progress: after.progress };
  const isSameLevel = before?.level === after.level;
  const growth = isSameLevel ? Math.max(0, after.progress - before.progress) : 0;
  return { levelUp: false, progress: Math.round(growth * 10_000) / 10_000 };
}
