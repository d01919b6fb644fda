import { notifyPracticeSaved } from "../../core/api/cache";
import { onThisDeviceRu } from "../../core/host/kind";
import { keptAtNow, readKeptAt } from "../../core/session/kept-time";
import { isSignInLapsed } from "../../core/session/sign-in-lapse";
import { tokenSubject } from "../../core/token-subject";
import { createListeners } from "../../core/util/listeners";
import { noteTakeArrived } from "../../ui/state/levels/challenge";
import { type CoachAttempt, readCoachAttempt, writeCoachAttempt } from "../poll/coach-attempt";
import { analyzeSpeech } from "../send/analyze";
import type { AnalyzeRequest } from "../send/analyze-request";
import { TAKE_FAILURES, type TakeFailure, takeFailureOf } from "../send/take-failure";
import { takesOnTheirWay, tellTakeQueued, writeQueuedTakeIds } from "./offline-take-list";
import {
  createIndexedDbTakeStore,
  type OfflineTake,
  type OfflineTakeStore,
  offlineTakeKey,
} from "./offline-take-store";
import {
  forgetLimit,
  holdBack,
  isHeldBack,
  limitOfHeld,
  type SpentLimit,
  spentLimitOf,
} from "./take-limits";

/* Recordings that the network or the server didn't take. They wait here, and are sent later. */

export const OFFLINE_TAKE_MAX = 3;

export const OFFLINE_TAKE_SAVED_NOTICE = "Запись сохранена — отправим, когда появится сеть";
const DAY_SPENT_TAKE_NOTICE = "Разборы на сегодня закончились. Запись сохранена — отправим завтра";
const NEW_DAY_TAKE_NOTICE = "Запись сохранена — скоро отправим";
export const SIGNED_OUT_TAKE_NOTICE = "Запись сохранена — отправим, когда вход восстановится";

export type OfflineEnqueueResult =
  | "saved"
  /** The same take waits already. */
  | "duplicate"
  | "first_minute_queued"
  | "full"
  | "unavailable";

export interface OfflineFlushReport {
  sent: number;
  kept: number;
  dropped: number;
  /** The person doesn't allow the analysis, and is asked at every try. */
  isDeclined?: true;
  /** The storage failed, so nobody knows what waits. */
  isUnread?: true;
}

export type OfflineTakeEvent = { take: OfflineTake } & (
  | {
      type: "sent";
      /** Its session, unless the coach had the take before. */
      sessionId?: string;
    }
  /** No analysis is left for it, at least today; it waits on. */
  | { type: "held" }
  /** The coach refused it, for good. */
  | { type: "dropped"; failure: TakeFailure; error: unknown }
);

const events = createListeners<[OfflineTakeEvent]>();
export const subscribeOfflineTakes = events.add;

/** What people read when their take was kept. */
export function savedTakeNotice(clientSessionId: string | null | undefined): string {
  const limit = clientSessionId ? limitOfHeld(clientSessionId) : null;
  if (clientSessionId && limit === "day" && isHeldBack(clientSessionId)) {
    return DAY_SPENT_TAKE_NOTICE;
  }
  if (limit === "lifetime") return `Разборы закончились. Запись сохранена ${onThisDeviceRu()}`;
  if (globalThis.navigator?.onLine === false) return OFFLINE_TAKE_SAVED_NOTICE;
  if (isSignInLapsed()) return SIGNED_OUT_TAKE_NOTICE;
  if (limit) return NEW_DAY_TAKE_NOTICE;
  return `Сервер не ответил. Запись сохранена ${onThisDeviceRu()}`;
}

let pageStore: OfflineTakeStore | undefined;

/** Null where the platform has no database. */
export function offlineTakeStore(): OfflineTakeStore | null {
  if (typeof indexedDB === "undefined") return null;
  pageStore ??= createIndexedDbTakeStore();
  return pageStore;
}

/** What waits of an account, oldest first, once it is rid of what is too old. */
async function prune(store: OfflineTakeStore, account: string) {
  let takes = await store.list(account);
  const expired = takes.filter(({ savedAt }) => readKeptAt(savedAt) === null);
  for (const { key } of expired) await store.remove(key);
  // Another take may have been kept meanwhile, and must not be missing from the list.
  if (expired.length > 0) takes = await store.list(account);
  takes.sort((a, b) => a.savedAt - b.savedAt);
  writeQueuedTakeIds(
    account,
    takes.map(({ clientSessionId }) => clientSessionId),
  );
  return takes;
}

/** Guests who have signed in, and their accounts: a take of theirs can still be on its way. */
const heirs = new Map<string, string>();

async function removeTake(store: OfflineTakeStore, account: string, clientSessionId: string) {
  await store.remove(offlineTakeKey(account, clientSessionId));
  const heir = heirs.get(account);
  if (heir) await store.remove(offlineTakeKey(heir, clientSessionId));
}

/** True when there was something to give. */
async function giveTakesToHeir(store: OfflineTakeStore, guest: string): Promise<boolean> {
  const heir = heirs.get(guest);
  const takes = heir ? await store.list(guest) : [];
  if (!heir || takes.length === 0) return false;
  for (const { key } of takes) await store.give(key, heir);
  await prune(store, guest);
  await prune(store, heir);
  return true;
}

export async function enqueueOfflineTake(
  store: OfflineTakeStore | null,
  {
    account,
    request,
    recovery,
  }: { account: string | null; request: AnalyzeRequest; recovery: CoachAttempt },
): Promise<OfflineEnqueueResult> {
  if (!store || !account) return "unavailable";
  const { clientSessionId, scenarioId } = request;
  const firstMinute = request.training?.firstMinute === true;
  try {
    const waiting = await prune(store, account);
    const ids = waiting.map((take) => take.clientSessionId);
    if (ids.includes(clientSessionId)) return "duplicate";
    if (firstMinute && waiting.some((take) => take.firstMinute)) return "first_minute_queued";
    if (waiting.length >= OFFLINE_TAKE_MAX) return "full";

    const key = offlineTakeKey(account, clientSessionId);
    const owner = { key, account, clientSessionId, scenarioId, firstMinute };
    await store.put({ ...owner, savedAt: keptAtNow(), request, recovery });
    writeQueuedTakeIds(account, [...ids, clientSessionId]);
    return "saved";
  } catch {
    return "unavailable";
  }
}

interface FlushPlan {
  account: string | null;
  send(request: AnalyzeRequest): Promise<{ sessionId: string } | undefined>;
  onSent?(take: OfflineTake): void;
  /** What is used up when the coach answers with a limit. */
  limitOf?(take: OfflineTake, error: unknown): Promise<SpentLimit | null>;
}

const running = new Map<string, Promise<OfflineFlushReport>>();

/** Sends what waits of an account, oldest first. Who asks meanwhile gets the same report. */
export function flushOfflineTakes(
  store: OfflineTakeStore | null,
  plan: FlushPlan,
): Promise<OfflineFlushReport> {
  const { account } = plan;
  if (!store || !account) return Promise.resolve({ sent: 0, kept: 0, dropped: 0 });
  const flush =
    running.get(account) ?? sendAll(store, account, plan).finally(() => running.delete(account));
  running.set(account, flush);
  return flush;
}

async function sendAll(
  store: OfflineTakeStore,
  account: string,
  { send, onSent, limitOf }: FlushPlan,
): Promise<OfflineFlushReport> {
  const report: OfflineFlushReport = { sent: 0, kept: 0, dropped: 0 };
  const takes = await prune(store, account).catch(() => null);
  if (!takes) return { ...report, isUnread: true };

  for (const [index, take] of takes.entries()) {
    // Somebody may have recorded it anew meanwhile.
    const waiting = await store.list(account).catch(() => [take]);
    if (!waiting.some(({ key }) => key === take.key)) continue;

    if (isHeldBack(take.clientSessionId)) {
      report.kept += 1;
      continue;
    }

    const startedAt = Date.now();
    let sessionId: string | undefined;
    let error: unknown;
    let failure: TakeFailure | null = null;
    try {
      sessionId = (await send(take.request))?.sessionId;
    } catch (thrown) {
      error = thrown;
      failure = takeFailureOf(thrown);
    }
    forgetLimit(take.clientSessionId);
    if (failure === "declined") report.isDeclined = true;
    if (failure === "limit") {
      holdBack(take.clientSessionId, (await limitOf?.(take, error)) ?? null);
      events.tell({ type: "held", take });
    }
    if (failure && TAKE_FAILURES[failure].stopsFlush) {
      report.kept += takes.length - index;
      break;
    }
    const outcome = failure ? TAKE_FAILURES[failure].parked : "sent";
    report[outcome] += 1;
    if (outcome === "kept") continue;
    await removeTake(store, account, take.clientSessionId).catch(() => {});
    if (failure && outcome === "dropped") {
      events.tell({ type: outcome, take, failure, error });
      continue;
    }
    const { startedAt: madeAt } = take.recovery;
    const sent = { ...take, recovery: { ...take.recovery, startedAt, madeAt } };
    onSent?.(sent);
    events.tell({ type: "sent", take: sent, sessionId });
  }
  await prune(store, account).catch(() => {});
  return report;
}

/** Keeps a take that could not be sent. `recovery` follows it once it is. */
export async function queueOfflineTake(
  accessToken: string,
  request: AnalyzeRequest,
  recovery: CoachAttempt,
): Promise<OfflineEnqueueResult> {
  const result = await keepTake(accessToken, request, recovery);
  if (result === "saved") tellTakeQueued();
  return result;
}

/** The same while somebody still sends it: nothing else has to be done about it yet. */
export async function keepTake(
  accessToken: string,
  request: AnalyzeRequest,
  recovery: CoachAttempt,
): Promise<OfflineEnqueueResult> {
  const store = offlineTakeStore();
  const account = tokenSubject(accessToken);
  const result = await enqueueOfflineTake(store, { account, request, recovery });
  if (store && account) await giveTakesToHeir(store, account).catch(() => {});
  return result;
}

/** What waits of a guest is their account's from now on, also what is just being sent. */
export async function carryQueuedTakes(guest: string, account: string): Promise<void> {
  const store = offlineTakeStore();
  if (!store || guest === account) return;
  heirs.set(guest, account);
  if (await giveTakesToHeir(store, guest)) tellTakeQueued();
}

/**
 * Tells all tabs that a take is on its way, and `send` whether it was not before. A browser ends this
 * for a page that is closed or crashes.
 */
export function holdTake<T>(
  clientSessionId: string,
  send: (isFree: boolean) => Promise<T>,
): Promise<T> {
  const sendNoted = async (isFree: boolean) => {
    if (!isFree) return send(false);
    takesOnTheirWay.add(clientSessionId);
    try {
      return await send(true);
    } finally {
      takesOnTheirWay.delete(clientSessionId);
    }
  };
  const { locks } = navigator;
  if (!locks) return sendNoted(true);
  const name = `sanvel.take.${clientSessionId}`;
  return locks.request(name, { ifAvailable: true }, (lock) => sendNoted(lock !== null));
}

const madeAtOf = (attempt: CoachAttempt | null) => attempt?.madeAt ?? attempt?.startedAt ?? 0;

export const flushQueuedTakes = (accessToken: string): Promise<OfflineFlushReport> =>
  flushOfflineTakes(offlineTakeStore(), {
    account: tokenSubject(accessToken),
    send: (request) =>
      holdTake(request.clientSessionId, async (isFree) => {
        if (!isFree) throw new Error("TAKE_ON_ITS_WAY");
        return analyzeSpeech(accessToken, request);
      }),
    limitOf: ({ scenarioId }, error) => spentLimitOf(accessToken, scenarioId, error),
    onSent({ recovery, scenarioId, clientSessionId }) {
      noteTakeArrived(clientSessionId);
      // After two takes, people look for the one that they made last.
      const known = readCoachAttempt(accessToken, scenarioId);
      if (madeAtOf(known) <= madeAtOf(recovery)) {
        writeCoachAttempt(accessToken, recovery, scenarioId);
      }
      notifyPracticeSaved();
    },
  });

/** The take was recorded anew, or its task was left. Fails when the storage does. */
export async function dropQueuedTake(accessToken: string, clientSessionId: string): Promise<void> {
  const store = offlineTakeStore();
  const account = tokenSubject(accessToken);
  if (!store || !account) return;
  await removeTake(store, account, clientSessionId);
  await prune(store, account);
  const heir = heirs.get(account);
  if (heir) await prune(store, heir);
}

/** Their speaker signs out, and was asked. */
export async function dropAllQueuedTakes(accessToken: string): Promise<void> {
  const store = offlineTakeStore();
  const account = tokenSubject(accessToken);
  if (!store || !account) return;
  for (const { key, clientSessionId, scenarioId } of await store.list(account)) {
    await store.remove(key);
    // Or its trainer would wait for it on the next visit, and say that it is being sent.
    const isAwaited =
      readCoachAttempt(accessToken, scenarioId)?.clientSessionId === clientSessionId;
    if (isAwaited) writeCoachAttempt(accessToken, null, scenarioId);
  }
  writeQueuedTakeIds(account, []);
}
