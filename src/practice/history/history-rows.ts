/*
 * Builds the practice history from two sources, the analyses and the trainer rounds, and prepares
 * it for display. mergePracticeHistory turns both into the same kind of row, drops rounds that an
 * analysis already covers, and sorts the rest newest first. The grouping by day, the list of
 * trainers and the count for the week all work on those rows. Each row carries a target, fixed
 * when it is built, that openHistoryRow later uses to choose a screen. A time of 0 means unknown
 * throughout.
 */
import type { TrainerRoundRecord } from "../../api/trainers/rounds";
import { SELF_INTRO_SCENARIO_ID } from "../../api/trainers/trainer-constants";
import { DAY_MS } from "../../core/app-day";
import { dateFormatRu, dayMonthRu } from "../../core/dates-ru";
import type { TrainerKey } from "../../core/trainer-key";
import { EXTRA_TRAINERS } from "../../trainers/framework/extra-trainers";
import { roundTopicTitle } from "../../trainers/framework/round-history";
import { HOME_TRAINER_COPY } from "../../ui/trainer-names";
import { formatDuration } from "../../voice/mic/audio";
import {
  type CoachTrainer,
  type HubSession,
  OPEN_ANALYSIS_LABEL,
  type ResultOpeners,
  timeOf,
} from "./hub-sessions";
import { roundTrainerOf, sessionTrainerOf } from "./trainers-done";

/** The trainers' own names, whatever the server calls their tiles. */
export const TRAINER_TITLES = Object.fromEntries(
  Object.entries({ ...HOME_TRAINER_COPY, ...EXTRA_TRAINERS }).map(([id, { title }]) => [id, title]),
) as Readonly<Record<TrainerKey, string>>;

type HistoryRowTarget =
  | { kind: "impromptu"; sessionId: string; title: string }
  | { kind: "coach"; sessionId: string; trainer: CoachTrainer }
  | { kind: "saved"; attemptId: string };

/** One line of the history: an analysis, or a round that had none. */
export interface HistoryRow {
  /**
   * Prefixed "s:" for an analysis and "r:" for a round, so that equal ids from the two sources
   * don't clash.
   */
  id: string;
  title: string;
  trainer: TrainerKey;
  typeLabel: string;
  /** In milliseconds; 0 when nobody knows. */
  at: number;
  dateLabel: string;
  score: number | null;
  /** "0:58" */
  duration: string | null;
  /** "4 из 5" */
  result: string | null;
  target: HistoryRowTarget;
  /**
   * The record the row was made from, for whoever opens it as a saved result.
   */
  saved: { kind: "session"; session: HubSession } | { kind: "round"; round: TrainerRoundRecord };
  actionLabel: string;
}

/** A round this close to an analysis of its trainer is the same attempt. */
const SAME_ATTEMPT_MS = 15 * 60_000;

export function mergePracticeHistory(
  sessions: readonly HubSession[],
  rounds: readonly TrainerRoundRecord[],
): HistoryRow[] {
  const analyses = sessions.map(sessionRow);
  // The distance counts in both directions and includes the limit: a round exactly 15 minutes
  // before or after is covered, one 16 minutes away is not. Analyses without a known time cover
  // nothing.
  const isAnalysed = (round: HistoryRow) =>
    analyses.some(
      ({ trainer, at }) =>
        trainer === round.trainer && at > 0 && Math.abs(at - round.at) <= SAME_ATTEMPT_MS,
    );
  const others = rounds.flatMap((round) => {
    const row = roundRow(round);
    // A round without a readable time is left out, while an analysis without one stays and sorts
    // to the end. Speech rounds are kept even beside an analysis.
    return row.at > 0 && (round.mode === "speech" || !isAnalysed(row)) ? [row] : [];
  });
  return [...analyses, ...others].sort((a, b) => b.at - a.at);
}

const shortDate = dateFormatRu({ day: "numeric", month: "short" });

const historyDateLabel = (ms: number) =>
  Number.isFinite(ms) && ms > 0 ? shortDate(new Date(ms)) : "";

function whoAndWhen(trainer: TrainerKey, time: string | undefined) {
  const at = timeOf(time);
  return { trainer, typeLabel: TRAINER_TITLES[trainer], at, dateLabel: historyDateLabel(at) };
}

/**
 * A session that names no trainer still needs one, since the row's label and the filter depend on
 * it; then the mode decides.
 */
const historyTrainerOfSession = (session: HubSession): TrainerKey =>
  sessionTrainerOf(session) ?? (session.mode === "voice" ? "diagnosis" : "situation");

const historyTrainerOfRound = (round: TrainerRoundRecord): TrainerKey =>
  roundTrainerOf(round) ?? (round.topicId === SELF_INTRO_SCENARIO_ID ? "diagnosis" : "situation");

function sessionRow(session: HubSession): HistoryRow {
  const trainer = historyTrainerOfSession(session);
  return {
    id: `s:${session.id}`,
    title: session.title,
    ...whoAndWhen(trainer, session.createdAt),
    score: session.score,
    duration: null,
    result: null,
    target: historyRowTarget(session, trainer),
    saved: { kind: "session", session },
    actionLabel: OPEN_ANALYSIS_LABEL,
  };
}

function historyRowTarget(session: HubSession, trainer: TrainerKey): HistoryRowTarget {
  const { id, title, local, coachTrainer } = session;
  // Results kept only on this device have ids made here, so they go to the saved view, whichever
  // trainer they belong to.
  if (!local && trainer === "trainer") return { kind: "impromptu", sessionId: id, title };
  if (!local && coachTrainer) return { kind: "coach", sessionId: id, trainer: coachTrainer };
  return { kind: "saved", attemptId: id };
}

function roundRow(round: TrainerRoundRecord): HistoryRow {
  return {
    id: `r:${round.id}`,
    title: roundTopicTitle(round),
    ...whoAndWhen(historyTrainerOfRound(round), round.completedAt),
    score: null,
    duration: round.speakElapsedSec > 0 ? formatDuration(round.speakElapsedSec) : null,
    result: roundResultText(round),
    target: { kind: "saved", attemptId: round.id },
    saved: { kind: "round", round },
    actionLabel: "Открыть итоги",
  };
}

/**
 * No hits out of five is still a result, "0 из 5"; only an unknown number or a total of 0 gives
 * null.
 */
const roundResultText = ({ resultHits: hits, resultTotal: total }: TrainerRoundRecord) =>
  hits !== null && total !== null && total > 0 ? `${hits} из ${total}` : null;

export function openHistoryRow(
  row: HistoryRow,
  openers: ResultOpeners & { onOpenSavedResult?: (row: HistoryRow) => void },
): void {
  const { onOpenImpromptuResult, onOpenCoachResult, onOpenSavedResult } = openers;
  const { target } = row;
  // A row whose own opener wasn't passed falls through to the saved result, and does nothing if
  // that one is absent too.
  if (target.kind === "impromptu" && onOpenImpromptuResult) {
    onOpenImpromptuResult(target.sessionId, target.title);
  } else if (target.kind === "coach" && onOpenCoachResult) {
    onOpenCoachResult(target.sessionId, target.trainer);
  } else {
    onOpenSavedResult?.(row);
  }
}

export interface HistoryDay {
  /** By the calendar of the device: "2026-03-09". */
  key: string;
  label: string;
  rows: HistoryRow[];
}

/**
 * toISOString gives the date in UTC, so the time is first moved by the device's offset. At UTC+3
 * the offset is −180 minutes: 01:00 on 9 March is 22:00 UTC on the 8th, and adding three hours
 * makes it read "2026-03-09".
 */
function calendarDay(ms: number): string {
  const offsetMs = new Date(ms).getTimezoneOffset() * 60_000;
  return new Date(ms - offsetMs).toISOString().slice(0, 10);
}

export function groupRowsByDay(rows: readonly HistoryRow[], now = Date.now()): HistoryDay[] {
  // Today comes last so that it wins if both keys are equal, as late on a 25-hour day when the
  // clocks go back.
  const names = { [calendarDay(now - DAY_MS)]: "Вчера", [calendarDay(now)]: "Сегодня" };
  const days = new Map<string, HistoryDay>();
  for (const row of rows) {
    if (!Number.isFinite(row.at) || row.at <= 0) continue;
    const key = calendarDay(row.at);
    // A Map keeps the order of first insertion, so days come out in the order of the rows; newest
    // first needs rows sorted that way.
    const day = days.get(key) ?? {
      key,
      label: names[key] ?? dayMonthRu(new Date(row.at)),
      rows: [],
    };
    day.rows.push(row);
    days.set(key, day);
  }
  return [...days.values()];
}

export const trainersInRows = (rows: readonly HistoryRow[]): TrainerKey[] => [
  ...new Set(rows.map(({ trainer }) => trainer)),
];

/**
 * Counts the last 7 × 24 hours, not the calendar week; rows without a known time have 0 and fall
 * out.
 */
export const rowsThisWeek = (rows: readonly HistoryRow[], now = Date.now()) =>
  rows.filter(({ at }) => at > now - 7 * DAY_MS).length;

export type LoadStatus = "loading" | "ready" | "error";

/** `staleError`: what is shown could not be loaded anew. */
export function historyViewState({
  hasData,
  empty,
  status,
}: {
  hasData: boolean;
  empty: boolean;
  status: LoadStatus;
}): { view: LoadStatus | "empty"; staleError: boolean } {
  // Loading or failure takes the whole view only while there is nothing to show. With data at hand
  // the rows stay, and a failure only sets `staleError`.
  if (!hasData && status !== "ready") return { view: status, staleError: false };
  return { view: empty ? "empty" : "ready", staleError: status === "error" };
}
