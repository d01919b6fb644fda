import { ask, cachedRead, prefetch } from "./endpoint";
import { quotasCacheKey } from "./keys";
import { asRecord, listOf, numberValue, oneOf, stringValue } from "./readers";

/** Trainers whose uses the server counts. */
export const COUNTER_KEYS = [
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

/** What the server doesn't count is free. */
const UNCOUNTED = { allowed: true };

export function normalizeUsageCounters(value: unknown): UsageCounters {
  const answer = asRecord(value);
  const counters = asRecord(answer.counters);
  const counterOf = (key: CounterKey) =>
    [key, normalizeUsageCounter(counters[key] ?? UNCOUNTED)] as const;
  const { erudition } = answer;
  const prompterFollow = counters.prompter_follow;
  return {
    counters: Object.fromEntries(COUNTER_KEYS.map(counterOf)) as UsageCounters["counters"],
    ...(erudition instanceof Object && { erudition: normalizeUsageCounter(erudition) }),
    ...(prompterFollow != null && { prompterFollow: normalizeUsageCounter(prompterFollow) }),
    today: stringValue(answer.today) ?? "",
    openedTongueIds: listOf(answer.openedTongueIds, stringValue),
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

export const prefetchQuotas = (token: string) => prefetch(() => getQuotas(token));

/** Keeps the counters that came with another answer. */
export const seedQuotaCache = usage.put;
