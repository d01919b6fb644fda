/*
 * Checks how a usage counter or a refused request becomes what people read: a line, a tile's chip,
 * a ring or a gate's title and body. Tests vary one small counter and send it through the real
 * functions, with no stubs. Two questions run through them: whether the counter is spent, and
 * whether it starts anew each day. The second decides if a text may promise tomorrow.
 */
import { expect, test } from "vitest";
import type { UsageCounter } from "../../api/trainers/usage";
import { ApiRequestError } from "../../core/api/errors";
import {
  counterGateState,
  gateCopy,
  gateKindFromError,
  impromptuGateCopy,
  isDailyCounter,
  type QuotaTile,
  quotaOutLabel,
  quotaOutLine,
  quotaRingState,
  quotaState,
  quotaTileStatus,
} from "./quota";

/**
 * Open by default, with 2 of 3 uses left. There is no period, so the key decides whether it is
 * daily. Fields given by a test win because they are spread last.
 */
const counter = (given: Partial<UsageCounter>): UsageCounter => ({
  allowed: true,
  reason: "ok",
  remaining: 2,
  used: 1,
  limit: 3,
  ...given,
});

const spent = counter({ allowed: false, reason: "free_limit", remaining: 0, used: 3 });

test("a counter without a period renews itself by its key, otherwise as the server says", () => {
  expect(isDailyCounter("spin", spent)).toBe(true);
  expect(isDailyCounter("diagnosis", spent)).toBe(false);
  expect(isDailyCounter("spin", { ...spent, period: "lifetime" })).toBe(false);
  expect(isDailyCounter("diagnosis", { ...spent, period: "day" })).toBe(true);
});

test("a spent counter says when it goes on, and diction's never ends", () => {
  const lineOf = (...args: Parameters<typeof quotaState>) => quotaOutLine(quotaState(...args));
  expect(lineOf("spin", spent)).toBe("На сегодня всё — завтра снова");
  expect(lineOf("impromptu", spent)).toBe("Разборы закончились");
  expect(lineOf("spin", counter({}))).toBe("");
  // Diction comes out as unlimited whatever its counter holds, so not even a remaining of 0 gives
  // a line.
  expect(lineOf("tongue", spent)).toBe("");
  expect(lineOf("spin", counter({ limit: null, remaining: null }))).toBe("");

  // A limit of 0 is looked at first, so the daily flag can't turn this into a promise of tomorrow.
  expect(quotaOutLabel(0, 0, true)).toBe("Сейчас недоступно");
  expect(quotaOutLabel(1, 3, true)).toBeNull();
  expect(quotaOutLabel(0, 3, false)).toBe("Разборы закончились");
});

test("a counter without a number shows as spent, and only a reason from the server closes the gate", () => {
  // With remaining null, what is left is limit minus used: 3 - 3 = 0. The gate doesn't do that
  // sum. It looks for a remaining of exactly 0, and null is not that, so it stays open while
  // allowed is true.
  const uncounted = counter({ remaining: null, used: 3 });
  expect(quotaState("spin", uncounted)).toMatchObject({ out: true, left: 0 });
  expect(quotaTileStatus({ ...tile, counter: uncounted })?.kind).toBe("out");
  expect(counterGateState(uncounted)).toBe("open");
  expect(counterGateState(null)).toBe("open");
  expect(counterGateState(spent)).toBe("blocked");
  expect(counterGateState({ ...spent, reason: "hard_cap" })).toBe("hard_cap");
});

const tile: QuotaTile = {
  key: "spin",
  counter: counter({}),
  doneToday: false,
  state: "ready",
  offline: false,
  needsNetwork: true,
};

// Each row changes a tile that has nothing to say, and the first match wins: no network, spent,
// done, then loading or failed. With a null limit the chip says spent only for a closed counter,
// here closed by its reason alone.
test.each<[string | null, Partial<QuotaTile>]>([
  [null, {}],
  ["Нужен интернет", { offline: true, doneToday: true }],
  [null, { offline: true, needsNetwork: false }],
  ["Сделано сегодня", { key: null, counter: null, doneToday: true }],
  [null, { key: null, counter: null, state: "loading" }],
  ["…", { counter: null, state: "loading" }],
  ["—", { counter: null, state: "failed" }],
  ["Сделано сегодня", { counter: null, state: "failed", doneToday: true }],
  ["На сегодня всё", { counter: counter({ limit: null, reason: "hard_cap" }), doneToday: true }],
  ["Сейчас недоступно", { counter: counter({ limit: 0, remaining: 0 }) }],
  ["На сегодня всё — завтра снова", { counter: spent, doneToday: true }],
  ["Разборы закончились", { key: "impromptu", counter: spent }],
  ["Сделано сегодня", { doneToday: true }],
])("a tile says %s", (text, given) => {
  expect(quotaTileStatus({ ...tile, ...given })?.text ?? null).toBe(text);
});

// Status and code must both fit: a 429 with an unlisted code is an ordinary failure, and so is a
// listed code under 403.
test.each([
  [429, "AI_DAILY_CAP", "day_limit"],
  [429, "COACH_LIMIT_REACHED", "day_limit"],
  [429, "QUOTA_HARD_CAP", "hard_cap"],
  [429, "TRY_AGAIN_LATER", null],
  [403, "QUOTA_HARD_CAP", null],
])("a refusal with %i %s closes the gate with %s", (status, code, kind) => {
  expect(gateKindFromError(new ApiRequestError(status, "no", code))).toBe(kind);
});

test("a failure that is no refusal closes nothing", () => {
  expect(gateKindFromError(new TypeError("Failed to fetch"))).toBeNull();
});

test("a gate's texts follow its counter", () => {
  expect(gateCopy("tongue", "blocked").waitLabel).toBe("Повторить сегодняшние");
  const ofToday = {
    title: "На сегодня всё",
    body: "Новые темы — завтра после 05:00 по Москве.",
  };
  expect(gateCopy("spin", "blocked")).toEqual(ofToday);
  expect(gateCopy("spin", "day_limit", spent)).toEqual(ofToday);
  // This counter has 2 uses left, so only the day's limit closed the gate. Tomorrow can be
  // promised although this key isn't daily.
  expect(gateCopy("diagnosis", "day_limit", counter({})).body).toBe(
    "Разбор снова будет завтра после 05:00 по Москве.",
  );
  expect(gateCopy("impromptu", "hard_cap").body).toContain("Раунд можно пройти и без него.");
  expect(gateCopy("retell", "hard_cap").title).toBe("Нужна проверка администратора");
});

test.each(["diagnosis", "persuasion", "spin", "speech", "retell"] as const)(
  "for a lifetime's counter (%s) the gate says what the line above it says, and nothing of tomorrow",
  (key) => {
    const lifetime: UsageCounter = { ...spent, period: "lifetime" };
    const title = quotaOutLine(quotaState(key, lifetime));
    expect(title).toMatch(/^[А-Я][а-я]+ закончились$/);
    expect(gateCopy(key, "blocked", lifetime)).toEqual({ title });
    expect(gateCopy(key, "day_limit", lifetime)).toEqual({ title });
  },
);

test("an impromptu's gate promises an analysis for tomorrow only where there will be one", () => {
  const lifetime: UsageCounter = { ...spent, period: "lifetime" };
  for (const kind of ["blocked", "day_limit"] as const) {
    // Impromptu isn't daily by its key; here the period makes it so.
    expect(impromptuGateCopy(kind, { ...spent, period: "day" }).body).toMatch(/завтра/);
    const { title, body } = impromptuGateCopy(kind, lifetime);
    expect(`${title}. ${body}`).toBe("Разборы закончились. Раунд можно пройти и без разбора.");
  }
});

test("the ring of the analyses shows only once they are over", () => {
  expect(quotaRingState(spent)).toBeNull(); // no period
  expect(quotaRingState({ ...spent, period: "day" })).toMatchObject({
    label: "На сегодня всё",
    blocked: true,
  });
  expect(quotaRingState(counter({ period: "lifetime" }))).toBeNull();
  // 3 - 3 leaves nothing, so the ring shows. Yet allowed is still true and remaining isn't 0, so
  // it reports no block.
  expect(quotaRingState(counter({ period: "lifetime", remaining: null, used: 3 }))).toMatchObject({
    label: "Разборы закончились",
    blocked: false,
  });
});
