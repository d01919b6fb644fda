/*
 * Stores a run under the account's key and brings it back in a form the screens can go on from.
 * What is read passes through readRun, which checks it field by field, since stored JSON may hold
 * anything. resumeT10State is a separate step for the caller: it moves a valid state away from
 * screens and stages that can't be continued after a reload. Reading alone therefore gives the
 * state as it was left.
 */
import {
  T10_GUESS_KEYS,
  T10_SITUATION_KEYS,
  T10_VARIANT_IDS,
  T10_WEEK_DAY_VALUES,
} from "../../../api/onboarding/first-run-vocabulary";
import { asRecord, listOf, oneOf, stringValue } from "../../../api/readers";
import { readStoredJson, writeStoredJson } from "../../../core/storage";
import { T10_STATE_KEY_PREFIX } from "../saved-run-key";
import { T10_PROBLEM_KEYS, T10_ROLES } from "./options";
import {
  isEditingAnswers,
  screenBeforeTake,
  T10_AFTER_STAGES,
  T10_SCREEN_KEYS,
  type T10AfterState,
  type T10Input,
  type T10PendingTake,
  type T10ScreenKey,
  type T10State,
  t10TakeSession,
} from "./state";

export const readT10State = (accountId: string, storage: Storage | null) =>
  readStoredJson(T10_STATE_KEY_PREFIX + accountId, readRun, storage);

export function writeT10State(accountId: string, state: T10State, storage: Storage | null): void {
  writeStoredJson(T10_STATE_KEY_PREFIX + accountId, state, storage);
}

const textOrNull = (value: unknown) => (typeof value === "string" ? value : null);
/**
 * Anything but "text" counts as "voice", a missing value included.
 */
const readInput = (value: unknown): T10Input => (value === "text" ? "text" : "voice");

function readRun(stored: unknown): T10State | null {
  const run = asRecord(stored);
  const screen = oneOf(run.screen, T10_SCREEN_KEYS);
  // Without these three the whole run is dropped. The other fields each fall back on their own, so
  // one bad answer doesn't cost the rest.
  if (run.v !== 1 || !screen || typeof run.startedAt !== "number") return null;
  return {
    v: 1,
    screen,
    startedAt: run.startedAt,
    name: textOrNull(run.name),
    role: oneOf(run.role, T10_ROLES) ?? null,
    problems: [...new Set(listOf(run.problems, (key) => oneOf(key, T10_PROBLEM_KEYS)))],
    situation: oneOf(run.situation, T10_SITUATION_KEYS) ?? null,
    weekDays: oneOf(run.weekDays, T10_WEEK_DAY_VALUES) ?? null,
    input: readInput(run.input),
    micRefused: run.micRefused === true,
    sessionId: textOrNull(run.sessionId),
    after: readAfter(asRecord(run.after)),
    editing: run.editing === true,
  };
}

const readAfter = (after: Record<string, unknown>): T10AfterState => ({
  stage: oneOf(after.stage, T10_AFTER_STAGES) ?? "result",
  attempt: oneOf(after.attempt, [2, 3]) ?? null,
  take2: stringValue(after.take2) ?? null,
  take3: stringValue(after.take3) ?? null,
  variant: oneOf(after.variant, T10_VARIANT_IDS) ?? null,
  guess: oneOf(after.guess, T10_GUESS_KEYS) ?? null,
  updated: after.updated === true,
  sent: readSent(asRecord(after.sent)),
});

/**
 * All or nothing: a pending take without a valid attempt, session id or positive finite time
 * becomes null. Only an unknown mode is forgiven and read as "voice".
 */
function readSent({ at, mode, ...sent }: Record<string, unknown>): T10PendingTake | null {
  const attempt = oneOf(sent.attempt, [2, 3]);
  const clientSessionId = stringValue(sent.clientSessionId);
  const hasTime = typeof at === "number" && Number.isFinite(at) && at > 0;
  if (!attempt || !clientSessionId || !hasTime) return null;
  return { attempt, clientSessionId, at, mode: readInput(mode) };
}

/** These screens show a recording that is lost with its page. */
const LOST_WITH_THE_PAGE: readonly T10ScreenKey[] = ["intro", "record", "analysis", "result"];

/** Where a saved run goes on. */
export function resumeT10State(state: T10State): T10State {
  // Without a session id take 1 has no result yet. A run left on "analysis" goes back to "text" if
  // the take was written and to "situation" if it was spoken; a question screen stays.
  if (!state.sessionId) {
    const isLost = LOST_WITH_THE_PAGE.includes(state.screen);
    return isLost ? { ...state, screen: screenBeforeTake(state) } : state;
  }
  // An edit in progress keeps its question. This comes before the return to "result", which would
  // end the edit.
  if (isEditingAnswers(state)) return state;
  return { ...state, screen: "result", editing: false, after: resumeT10After(state.after) };
}

/**
 * Only "take" and "compare" depend on a take in progress, so the other stages stay, but for
 * "messages", which becomes "week".
 */
function resumeT10After(after: T10AfterState): T10AfterState {
  const { stage, attempt, sent } = after;
  if (stage === "messages") return { ...after, stage: "week" };
  if (stage !== "take" && stage !== "compare") return after;

  // The analysis of this attempt is already known, so its outcome can be shown.
  if (attempt && t10TakeSession(after, attempt)) return { ...after, stage: "outcome" };
  // The take was sent and its analysis is still awaited, so the comparison goes on. With nothing
  // sent, undefined never equals a null attempt.
  if (stage === "compare" && sent?.attempt === attempt) return after;
  // Falls back to the last finished take. With attempt 3 under way, take2 set and take3 null, the
  // run reopens on the outcome of attempt 2.
  if (after.take2) return { ...after, stage: "outcome", attempt: 2, take3: null, guess: null };
  // No later take was finished, so the choice of a variant is offered again.
  return { ...after, stage: "variants", attempt: null, guess: null };
}
