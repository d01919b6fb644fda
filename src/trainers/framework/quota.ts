import type { CounterKey, UsageCounter } from "../../api/trainers/usage";
import { isApiError } from "../../core/api/errors";
import { DAY_LIMIT_TITLE } from "../../core/texts";

/*
 * What people see of the server's limits. The server alone counts; here its counters and refusals
 * become a line, a chip or a closed gate.
 */

/** What is left of one counter. */
export interface QuotaState {
  key: CounterKey;
  unlimited: boolean;
  out: boolean;
  daily: boolean;
  /** Absent when unlimited. */
  left?: number;
}

/** The chip on a trainer's tile. */
export interface QuotaTileStatus {
  kind: "net" | "done" | "out" | "pending" | "unknown";
  text: string;
}

/**
 * Why nothing more begins: the day's share is spent, support has to look at the account, or the
 * counter is simply used up.
 */
export type GateKind = "day_limit" | "hard_cap" | "blocked";

/** The small ring on a card, where uses are over. */
export interface QuotaRingState {
  fraction: 0;
  label: string;
  aria: string;
  blocked: boolean;
}

export interface GateCopy {
  title: string;
  body?: string;
  waitLabel?: string;
  exploreLabel?: string;
}

export const QUOTA_COPY = {
  doneToday: "Сделано сегодня",
  outToday: DAY_LIMIT_TITLE,
  outDaily: "На сегодня всё — завтра снова",
  zeroLimit: "Сейчас недоступно",
  analysesOver: "Разборы закончились",
  needsNetwork: "Нужен интернет",
  pending: "…",
  failed: "—",
} as const;

/** Counters that take longer count as failed. */
export const QUOTA_LOAD_TIMEOUT_MS = 10_000;

/** What the server counts; erudition's counter comes beside the others. */
type CountedKey = CounterKey | "erudition";

/** Start anew every day, unless the server names another period. */
const DAILY_COUNTER_KEYS: readonly CountedKey[] = [
  "tongue",
  "spin",
  "speech",
  "retell",
  "erudition",
];

export const isDailyCounter = (key: CountedKey, counter?: UsageCounter | null): boolean =>
  counter?.period ? counter.period === "day" : DAILY_COUNTER_KEYS.includes(key);

export const counterRemaining = ({ remaining, limit, used }: UsageCounter): number =>
  Math.max(0, remaining ?? (limit ?? 0) - used);

/** Diction always has something to repeat, so its counter never runs out. */
export function quotaState(key: CounterKey, counter: UsageCounter): QuotaState {
  if (counter.limit === null || key === "tongue") {
    return { key, unlimited: true, out: false, daily: false };
  }
  const left = counterRemaining(counter);
  return { key, unlimited: false, out: left <= 0, daily: isDailyCounter(key, counter), left };
}

/** What a counter counts, once it is over for good and when it comes again tomorrow. */
const ANALYSES = {
  over: QUOTA_COPY.analysesOver,
  tomorrow: "Разбор снова будет завтра после 05:00 по Москве.",
};
const COUNTED: Record<CountedKey, { over: string; tomorrow: string }> = {
  tongue: { over: "Карточки закончились", tomorrow: "Завтра после 05:00 по Москве" },
  spin: { over: "Темы закончились", tomorrow: "Новые темы — завтра после 05:00 по Москве." },
  speech: { over: "Раунды закончились", tomorrow: "Новые раунды — завтра после 05:00 по Москве." },
  retell: {
    over: "Пересказы закончились",
    tomorrow: "Новые пересказы — завтра после 05:00 по Москве.",
  },
  diagnosis: ANALYSES,
  persuasion: ANALYSES,
  impromptu: ANALYSES,
  erudition: {
    over: "Проверки закончились",
    tomorrow: "Новые проверки — завтра после 05:00 по Москве.",
  },
};

export const outText = (key: CountedKey, isDaily: boolean) =>
  isDaily ? QUOTA_COPY.outDaily : COUNTED[key].over;

/** Empty while there are uses left. */
export const quotaOutLine = ({ key, unlimited, out, daily }: QuotaState): string =>
  unlimited || !out ? "" : outText(key, daily);

export function quotaOutLabel(remaining: number, limit: number, isDaily: boolean): string | null {
  if (limit <= 0) return QUOTA_COPY.zeroLimit;
  if (remaining > 0) return null;
  return isDaily ? QUOTA_COPY.outDaily : QUOTA_COPY.analysesOver;
}

export interface QuotaTile {
  /** Null for a trainer that nobody counts. */
  key: CounterKey | null;
  counter: UsageCounter | null;
  doneToday: boolean;
  state: "loading" | "ready" | "failed";
  offline: boolean;
  needsNetwork: boolean;
}

/** A spent counter shows even when today's practice is done. Null: nothing to say. */
export function quotaTileStatus(tile: QuotaTile): QuotaTileStatus | null {
  const { key, counter, state } = tile;
  if (tile.offline && tile.needsNetwork) return { kind: "net", text: QUOTA_COPY.needsNetwork };

  const out = key && counter && tileOutText(key, counter);
  if (out) return { kind: "out", text: out };
  if (tile.doneToday) return { kind: "done", text: QUOTA_COPY.doneToday };
  if (!key || counter) return null;
  return state === "failed"
    ? { kind: "unknown", text: QUOTA_COPY.failed }
    : { kind: "pending", text: QUOTA_COPY.pending };
}

function tileOutText(key: CounterKey, counter: UsageCounter): string | null {
  const isClosed = !counter.allowed || counter.reason === "hard_cap";
  if (counter.limit === null) return isClosed ? QUOTA_COPY.outToday : null;
  if (counter.limit <= 0) return QUOTA_COPY.zeroLimit;
  return isClosed || counterRemaining(counter) === 0
    ? outText(key, isDailyCounter(key, counter))
    : null;
}

/** Whether a use may begin. Without a counter it may: the server has the last word anyway. */
export function counterGateState(
  counter: UsageCounter | null | undefined,
): "open" | "hard_cap" | "blocked" {
  if (!counter) return "open";
  if (counter.reason === "hard_cap") return "hard_cap";
  return !counter.allowed || counter.remaining === 0 ? "blocked" : "open";
}

const GATES_BY_CODE: Partial<Record<string, GateKind>> = {
  AI_DAILY_CAP: "day_limit",
  QUOTA_HARD_CAP: "hard_cap",
  COACH_LIMIT_REACHED: "day_limit",
  QUOTA_LIMIT_REACHED: "day_limit",
};

/** Null when the refusal was not about a limit: that is an ordinary failure. */
export function gateKindFromError(error: unknown): GateKind | null {
  if (!isApiError(error, { status: 429 })) return null;
  return GATES_BY_CODE[error.code ?? ""] ?? null;
}

const NEW_CARDS_TOMORROW: GateCopy = {
  title: "Новые карточки — завтра",
  body: "Завтра после 05:00 по Москве",
};

const CARDS_ARE_OVER: GateCopy = {
  ...NEW_CARDS_TOMORROW,
  waitLabel: "Повторить сегодняшние",
  exploreLabel: "Другие тренажёры и материалы",
};

const ROUND_WITHOUT_ANALYSIS = {
  title: DAY_LIMIT_TITLE,
  body: "Разбор снова будет завтра после 05:00 по Москве. Раунд можно пройти и без него.",
};

const askSupport = (body: string): GateCopy => ({ title: "Нужна проверка администратора", body });

const HARD_CAP_COPY: Record<CounterKey, GateCopy> = {
  tongue: NEW_CARDS_TOMORROW,
  impromptu: ROUND_WITHOUT_ANALYSIS,
  diagnosis: askSupport("Диагностики закончились. Напишите в поддержку — откроем ещё."),
  persuasion: askSupport("Разборы убедительности закончились. Напишите в поддержку — откроем ещё."),
  spin: askSupport("Темы закончились. Напишите в поддержку — откроем ещё."),
  speech: askSupport("Раунды закончились. Напишите в поддержку — откроем ещё."),
  retell: askSupport("Пересказы закончились. Напишите в поддержку — откроем ещё."),
};

/** Without the counter its key tells whether it starts anew tomorrow. */
export function gateCopy(key: CounterKey, kind: GateKind, counter?: UsageCounter | null): GateCopy {
  if (kind === "hard_cap") return HARD_CAP_COPY[key];
  if (key === "tongue") return CARDS_ARE_OVER;
  if (isOverForGood(key, kind, counter)) return { title: COUNTED[key].over };
  return { title: DAY_LIMIT_TITLE, body: COUNTED[key].tomorrow };
}

/** Whoever says "today" or "tomorrow" of a limit asks here first: some counters never start anew. */
export function isOverForGood(
  key: CountedKey,
  kind: GateKind,
  counter?: UsageCounter | null,
): boolean {
  // A limit of the day closes the gate of a counter that isn't spent, too.
  const isSpent = kind !== "day_limit" || (counter && counterGateState(counter) !== "open");
  return Boolean(isSpent) && !isDailyCounter(key, counter);
}

/** Null while analyses are to be had. */
export function quotaRingState(counter: UsageCounter): QuotaRingState | null {
  if (!counter.period || counter.limit === null) return null;
  const blocked = counterGateState(counter) !== "open";
  const left = Math.min(Math.max(0, counter.limit), counterRemaining(counter));
  if (!blocked && left > 0) return null;
  const label = counter.period === "day" ? QUOTA_COPY.outToday : QUOTA_COPY.analysesOver;
  return { fraction: 0, label, aria: label, blocked };
}

/** Before an impromptu round whose analysis is not to be had; the round goes on without it. */
export const impromptuGateCopy = (kind: GateKind, counter?: UsageCounter | null): GateCopy =>
  counter && isOverForGood("impromptu", kind, counter)
    ? { title: COUNTED.impromptu.over, body: "Раунд можно пройти и без разбора." }
    : ROUND_WITHOUT_ANALYSIS;
