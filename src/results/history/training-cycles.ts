/*
 * Brings the takes of a training together and works out how far it has come. Sessions are gathered
 * under the id of their first take, each group is split into a first and a second take, and the
 * status is read from those two and their number. A separate check, which looks at linkedSessions
 * instead of a group, tells whether a second take may still be recorded.
 */
import type { TrainingHistorySession } from "./training-session";

/** A first take, the second one after it, and how far both have come. */
export interface TrainingCycle {
  /**
   * The id of the first take, even if that take itself isn't among the sessions.
   */
  id: string;
  /** What opens when the cycle is chosen. */
  entry: TrainingHistorySession;
  first: TrainingHistorySession | null;
  second: TrainingHistorySession | null;
  /**
   * Counts the takes at hand, without duplicates, so it can be 1 for a training whose other take
   * is absent.
   */
  submittedCount: number;
  status: string;
}

export const isUnderWay = ({ status }: Pick<TrainingHistorySession, "status">) =>
  status === "queued" || status === "running";

/**
 * A second take names its first one and any other falls back to its own id, so both end up under
 * the same key.
 */
const cycleIdOf = ({ id, training }: TrainingHistorySession) => training?.firstSessionId ?? id;

/** The newest first. */
export function groupTrainingCycles(sessions: readonly TrainingHistorySession[]): TrainingCycle[] {
  const groups = new Map<string, TrainingHistorySession[]>();
  for (const session of sessions) {
    const members = groups.get(cycleIdOf(session)) ?? [];
    // The same take can come twice, for instance from a list and as a linked one. The first copy
    // stays, and the count isn't raised.
    if (!members.some(({ id }) => id === session.id)) members.push(session);
    groups.set(cycleIdOf(session), members);
  }
  // The dates are compared as text, which gives the order in time as long as they share one ISO
  // format and zone. An empty date goes to the end.
  return Array.from(groups, ([id, members]) => cycleOf(id, members)).sort((a, b) =>
    b.entry.createdAt.localeCompare(a.entry.createdAt),
  );
}

function cycleOf(id: string, members: TrainingHistorySession[]): TrainingCycle {
  // A second take that doesn't name its first is grouped under its own id. The check of the role
  // keeps it from passing as a first take.
  const first =
    members.find((member) => member.id === id && member.training?.role !== "second") ?? null;
  const second =
    members.find(({ training }) => training?.role === "second" && training.firstSessionId === id) ??
    null;
  return {
    id,
    entry: first ?? (members[0] as TrainingHistorySession),
    first,
    second,
    submittedCount: members.length,
    status: cycleStatus(first, second, members.length),
  };
}

/**
 * Only such a take opens a training of two; any other is an analysis on its own.
 */
const isSpokenFirst = ({ mode, training }: TrainingHistorySession) =>
  mode === "voice" && training?.role === "first";

/**
 * The order of the checks matters: the first take has to be there, be spoken and be ready before
 * the second one says anything. From there on at least 1 of 2 is done.
 */
function cycleStatus(
  first: TrainingHistorySession | null,
  second: TrainingHistorySession | null,
  count: number,
): string {
  if (!first) return "Первая запись недоступна · статус цикла неизвестен";
  const isFirstReady = first.status === "succeeded";
  if (!isSpokenFirst(first)) {
    return isFirstReady ? "Отдельный разбор готов" : "Отдельный разбор не завершён";
  }
  if (!isFirstReady) {
    const state = isUnderWay(first) ? "Разбираем первую запись" : "Первая запись не разобрана";
    return `${state} · готово 0 из 2`;
  }
  // Exactly two takes are needed. With two different second takes the count is 3, and it isn't
  // clear which one completes the training.
  if (second?.status === "succeeded" && count === 2) {
    return "Тренировка завершена · готово 2 из 2";
  }
  if (second && isUnderWay(second)) return "Разбираем вторую запись · готово 1 из 2";
  if (second?.status === "failed") return "Вторую запись не удалось разобрать · готово 1 из 2";
  if (second?.status === "cancelled") return "Вторая запись отменена · готово 1 из 2";
  // An id for a second take without a usable status means that one was begun but can't be judged
  // from here.
  return first.training?.childClientSessionId
    ? "Вторая запись недоступна · статус цикла неизвестен"
    : "Готова первая запись · 1 из 2";
}

export interface ResumableAttempt {
  session: TrainingHistorySession;
  /** The id of a second take that failed: the new one takes its place. */
  childClientSessionId?: string;
}

/** Whether the second take can still be recorded. */
export function resumableSecondAttempt(
  session: TrainingHistorySession | null | undefined,
): ResumableAttempt | null {
  if (!session || !isSpokenFirst(session) || session.status !== "succeeded") return null;
  // The second take builds on the first analysis and its text, so a blank transcript rules it out
  // too.
  if (!session.analysis || !session.transcript?.trim()) return null;

  const childClientSessionId = session.training?.childClientSessionId;
  const [second, ...more] = session.linkedSessions.filter(
    ({ training }) => training?.role === "second" && training.firstSessionId === session.id,
  );
  // Without a second take, a kept id means that one was already begun, so only a first take
  // without such an id gets a fresh start.
  if (!second) return childClientSessionId ? null : { session };
  // One single failed take may be replaced, and only under its known id. With "failed" and the id
  // "child", the offer carries "child"; with two second takes there is none.
  const mayReplace = second.status === "failed" && more.length === 0 && childClientSessionId;
  return mayReplace ? { session, childClientSessionId } : null;
}
