import { parseDictionDrawKey } from "../../src/api/schemas/diction";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";

const KEYS = [
  "tongue",
  "spin",
  "diagnosis",
  "persuasion",
  "speech",
  "impromptu",
  "retell",
  "prompter_follow",
  "erudition",
] as const;

export type UsageKey = (typeof KEYS)[number];

interface UsageLimit {
  /** How many uses there are; null for no end. */
  limit: number | null;
  period: "day" | "lifetime";
}

const freely = (period: UsageLimit["period"]): UsageLimit => ({ limit: null, period });

/** A new trainer each day. The phrase of the first run was day 1's own; what home offers after it opens with it. */
const FIRST_WEEK = {
  1: ["impromptu"],
  2: ["tongue"],
  3: ["diagnosis"],
  4: ["retell"],
  5: ["persuasion"],
  6: ["voice_warmup"],
  7: ["erudition"],
};

export const quotas = defineFamily({
  name: "quotas",
  account: () => ({
    /** Uses by counter, and by app day where they end with it. */
    used: {} as Record<string, number>,
    opened: { day: "", cards: [] as string[] },
  }),
  content: {
    tongue: freely("day"),
    spin: freely("day"),
    diagnosis: freely("lifetime"),
    persuasion: freely("lifetime"),
    speech: freely("day"),
    impromptu: freely("day"),
    retell: freely("day"),
    prompter_follow: freely("day"),
    erudition: freely("day"),
  } as Record<UsageKey, UsageLimit>,
  routes(app, service) {
    app.get("/v1/me/quotas", (c) => c.json(usageCounters(service, service.account(c))));

    app.post("/v1/me/quotas/consume", async (c) => {
      const account = service.account(c);
      const { key, idempotencyKey } = await readBody(c);
      const known = KEYS.find((name) => name === key) ?? refuse(400, "QUOTA_KEY_UNKNOWN");
      if (typeof idempotencyKey !== "string" || !idempotencyKey) refuse(400, "KEY_REQUIRED");

      const counter = service.once(account, `use ${known} ${idempotencyKey}`, () => {
        const spent = spendUse(service, account, known);
        if (known === "tongue") noteOpenedCard(service, account, idempotencyKey);
        return spent;
      });
      return c.json(counter);
    });
  },
});

/** Where a counter's uses are kept; a daily one begins at nothing with each app day. */
function slotOf(service: Service, key: UsageKey): string {
  return quotas.content(service)[key].period === "day" ? `${key} ${service.today()}` : key;
}

export function usageCounter(service: Service, account: Account, key: UsageKey) {
  const { limit, period } = quotas.content(service)[key];
  const used = quotas.of(account).used[slotOf(service, key)] ?? 0;
  const remaining = limit === null ? null : Math.max(0, limit - used);
  const allowed = remaining !== 0;
  return { allowed, reason: allowed ? "ok" : "free_limit", remaining, used, limit, period };
}

export function usageCounters(service: Service, account: Account) {
  const { opened } = quotas.of(account);
  const today = service.today();
  const entries = KEYS.map((key) => [key, usageCounter(service, account, key)] as const);
  const { erudition, ...counters } = Object.fromEntries(entries);
  return {
    counters,
    erudition,
    today,
    openedTongueIds: opened.day === today ? opened.cards : [],
    schedule: FIRST_WEEK,
  };
}

/** Counts one use, or ends the call with 429 when none is left. */
export function spendUse(service: Service, account: Account, key: UsageKey) {
  if (!usageCounter(service, account, key).allowed) refuse(429, "QUOTA_LIMIT_REACHED");
  const slot = slotOf(service, key);
  const { used } = quotas.of(account);
  used[slot] = (used[slot] ?? 0) + 1;
  return usageCounter(service, account, key);
}

/** Gives a use back, when nothing came of it. */
export function returnUse(service: Service, account: Account, key: UsageKey): void {
  const slot = slotOf(service, key);
  const { used } = quotas.of(account);
  used[slot] = Math.max(0, (used[slot] ?? 0) - 1);
}

function noteOpenedCard(service: Service, account: Account, idempotencyKey: string): void {
  const card = parseDictionDrawKey(idempotencyKey);
  if (!card) return;
  const own = quotas.of(account);
  const today = service.today();
  if (own.opened.day !== today) own.opened = { day: today, cards: [] };
  if (!own.opened.cards.includes(card)) own.opened.cards.push(card);
}
