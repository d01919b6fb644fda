import { invalidateCache } from "../../core/api/cache";
import { resolveSession } from "../../core/session/scope";
import { createListeners } from "../../core/util/listeners";
import { ask, cachedRead } from "../endpoint";
import { profileStatsCacheKey, quotasCacheKey } from "../keys";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "../readers";
import { parseDictionDrawKey } from "../schemas/diction";
import { peekBootstrapCopy, persistBootstrap } from "../start/bootstrap-stored";

/** Trainers whose uses the server counts. */
const COUNTER_KEYS = [
  "tongue",
  "spin",
  "diagnosis",
  "persuasion",
  "speech",
  "impromptu",
  "retell",
] as const;
export type CounterKey = (typeof COUNTER_KEYS)[number];

export interface UsageCounter {
  allowed: boolean;
  reason: "ok" | "free_limit" | "hard_cap";
  /** Null when the server doesn't say. */
  remaining: number | null;
  used: number;
  /** Null for no limit. */
  limit: number | null;
  period?: "lifetime" | "day";
}

export interface UsageCounters {
  counters: Record<CounterKey, UsageCounter>;
  erudition?: UsageCounter;
  prompterFollow?: UsageCounter;
  /** The server's day, "2026-03-09"; empty when it didn't say. */
  today: string;
  /** Diction cards that were opened today: to open them again costs nothing. */
  openedTongueIds: string[];
  /** The trainers of the first week, by the number of the day, where the server plans it. */
  schedule?: Record<string, string[]>;
}

/** Only a plain yes allows: better to ask the server once more than to promise a use that it refuses. */
export function normalizeUsageCounter(value: unknown): UsageCounter {
  const counter = asRecord(value);
  const period = oneOf(counter.period, ["lifetime", "day"]);
  return {
    allowed: counter.allowed === true,
    reason: oneOf(counter.reason, ["free_limit", "hard_cap"]) ?? "ok",
    remaining: numberValue(counter.remaining) ?? null,
    used: numberValue(counter.used) ?? 0,
    limit: numberValue(counter.limit) ?? null,
    ...(period && { period }),
  };
}

const readSchedule = (days: object) =>
  Object.fromEntries(
    Object.entries(days).map(([day, trainers]) => [day, listOf(trainers, stringValue)]),
  );

/** What the server doesn't count is free. */
const UNCOUNTED = { allowed: true };

export function normalizeUsageCounters(value: unknown): UsageCounters {
  const answer = asRecord(value);
  const counters = asRecord(answer.counters);
  const counterOf = (key: CounterKey) =>
    [key, normalizeUsageCounter(counters[key] ?? UNCOUNTED)] as const;
  const { erudition, schedule } = answer;
  const prompterFollow = counters.prompter_follow;
  return {
    counters: Object.fromEntries(COUNTER_KEYS.map(counterOf)) as UsageCounters["counters"],
    ...(erudition instanceof Object && { erudition: normalizeUsageCounter(erudition) }),
    ...(prompterFollow != null && { prompterFollow: normalizeUsageCounter(prompterFollow) }),
    today: stringValue(answer.today) ?? "",
    openedTongueIds: listOf(answer.openedTongueIds, stringValue),
    ...(schedule instanceof Object && { schedule: readSchedule(schedule) }),
  };
}

const usage = cachedRead({
  key: quotasCacheKey,
  load: async (token) => normalizeUsageCounters(await ask(token, "GET /v1/me/quotas")),
  ttlMs: 60_000,
});

/** `force` asks the server also when the counters of a moment ago are still there. */
export const getQuotas = (token: string, { force = false } = {}): Promise<UsageCounters> =>
  force ? usage.refresh(token) : usage.get(token);

/** Keeps the counters that came with another answer. */
export const seedQuotaCache = usage.put;

export const applyQuotaCounter = (
  usage: UsageCounters,
  key: CounterKey,
  counter: UsageCounter,
): UsageCounters => ({ ...usage, counters: { ...usage.counters, [key]: counter } });

type QuotaPatchListener = (
  usage: UsageCounters | null,
  key: CounterKey,
  counter: UsageCounter,
) => void;

const quotaPatches = createListeners<Parameters<QuotaPatchListener>>();

/** Called when one counter has changed; with null when the others are not known. */
export const subscribeQuotaPatches = (listener: QuotaPatchListener) => quotaPatches.add(listener);

/** Takes over one counter wherever the counters are kept. Gives them all, if they are known. */
export function patchCachedQuota(
  token: string,
  key: CounterKey,
  counter: UsageCounter,
): UsageCounters | null {
  resolveSession(token);
  const known = usage.peek(token);
  const patched = known ? applyQuotaCounter(known, key, counter) : null;
  if (patched) {
    seedQuotaCache(token, patched);
    const bundle = peekBootstrapCopy(token);
    if (bundle) persistBootstrap(token, { ...bundle, quotas: patched });
  }
  quotaPatches.tell(patched, key, counter);
  return patched;
}

type SpendKey = CounterKey | "prompter_follow";

/** A spend that hangs longer than this no longer holds up the next one. */
const LONGEST_SPEND_MS = 8_000;
/** After a spend the server's own counters need a moment to follow. */
const SETTLING_MS = 400;

const spends = new Map<string, { counter: Promise<UsageCounter>; startedAt: number }>();
const settledAt = new Map<string, number>();

const spendName = (token: string, key: SpendKey) => `${token}:${key}`;

function runningSpend(name: string, now = Date.now()) {
  const spend = spends.get(name);
  return spend && now - spend.startedAt < LONGEST_SPEND_MS ? spend : undefined;
}

/**
 * Counts one use, when a take, a round or a card really starts. Two taps on the same one share one
 * call; the key lets the server count a use once, should it hear of it again.
 */
export function consumeQuota(
  token: string,
  key: SpendKey,
  idempotencyKey: string,
): Promise<UsageCounter> {
  const name = spendName(token, key);
  const running = runningSpend(name);
  if (running) return running.counter;

  const spend = { counter: spendUse(token, key, idempotencyKey), startedAt: Date.now() };
  spends.set(name, spend);
  const forget = () => {
    if (spends.get(name) === spend) spends.delete(name);
  };
  spend.counter.then(forget, forget);
  return spend.counter;
}

async function spendUse(token: string, key: SpendKey, idempotencyKey: string) {
  const answer = await ask(token, "POST /v1/me/quotas/consume", { key, idempotencyKey });
  const counter = normalizeUsageCounter(answer);
  if (key !== "prompter_follow") {
    const known = usage.peek(token);
    // Also whatever is still on its way: it was counted before this use.
    invalidateCache(quotasCacheKey(token));
    const card = key === "tongue" ? parseDictionDrawKey(idempotencyKey) : null;
    if (known) seedQuotaCache(token, card ? withOpenedCard(known, card) : known);
    patchCachedQuota(token, key, counter);
    invalidateCache(profileStatsCacheKey(token));
  }
  settledAt.set(spendName(token, key), Date.now());
  return counter;
}

const withOpenedCard = (usage: UsageCounters, card: string): UsageCounters => ({
  ...usage,
  openedTongueIds: [...new Set([...usage.openedTongueIds, card])],
});

/** While this holds, counters that are loaded anew may still show the number from before the use. */
export function isUsageConsumeBusy(token: string, key: SpendKey, now = Date.now()): boolean {
  const name = spendName(token, key);
  const settled = settledAt.get(name);
  const isSettling = settled !== undefined && now - settled < SETTLING_MS;
  return isSettling || runningSpend(name, now) !== undefined;
}
