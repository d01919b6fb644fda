/*
 * Checks what home remembers or works out from the past: pinned trainers, hidden tips, the last
 * practice, the week's minutes and the trainers practised today. Each test gets a fresh storage in
 * memory, and the cases that depend on time pass in fixed dates. The last expectation leaves the
 * date out and sets the server's time instead.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import type { CoachHistoryItem } from "../api/schemas/coach-analysis";
import type { TrainerRoundRecord } from "../api/trainers/rounds";
import { BASE_TRAINER_KEYS } from "../api/trainers/start-now";
import { normalizeUsageCounters } from "../api/trainers/usage";
import { forgetServerTime, noteServerTime } from "../core/server-time";
import { subjectKey } from "../core/token-subject";
import { memoryStorage, signIn } from "../core/util/testing";
import { trainersDoneToday } from "../practice/history/trainers-done";
import {
  orderTrainersWithPins,
  readCloudPinnedTrainers,
  readPinnedTrainers,
  togglePinnedTrainer,
  writePinnedTrainers,
} from "./pins";
import { dismissableTipKey, readDismissedTip, writeDismissedTip } from "./today/hidden-tip";
import { shouldOfferRepeatLast } from "./today/repeat-last";
import type { TodayView } from "./today/view";
import { readMinutesSeen, writeMinutesSeen } from "./today/week-memory";

beforeEach(() => vi.stubGlobal("localStorage", memoryStorage()));

/**
 * Imitates the messenger's cloud storage: whatever key is asked for, the callback gets a null
 * error and the same text, before `getItem` returns.
 */
const inMessenger = (text: string | null) => ({
  initData: "signed",
  CloudStorage: {
    getItem: (_key: string, done: (e: null, text: string | null) => void) => done(null, text),
  },
});

test("two trainers stay pinned for each account, the latest ones", async () => {
  const anna = signIn("anna");
  // A third pin pushes out the oldest, which stands at the front; pressing a pinned trainer takes
  // it off.
  expect(togglePinnedTrainer(["tongue", "trainer"], "situation")).toEqual(["trainer", "situation"]);
  expect(togglePinnedTrainer(["tongue", "trainer"], "tongue")).toEqual(["trainer"]);

  writePinnedTrainers(anna, ["trainer", "speech"]);
  expect(readPinnedTrainers(anna)).toEqual(["trainer", "speech"]);
  expect(readPinnedTrainers(signIn("boris"))).toEqual([]);

  // More entries than there is room for, one of them twice: the last two remain, from local
  // storage and from the cloud alike.
  const odd = JSON.stringify(["speech", "speech", "retell", "tongue", "trainer"]);
  localStorage.setItem(String(subjectKey("sanvel.home.pinnedTrainers.v1", anna)), odd);
  expect(readPinnedTrainers(anna)).toEqual(["tongue", "trainer"]);
  expect(await readCloudPinnedTrainers(inMessenger(odd) as never)).toEqual(["tongue", "trainer"]);
  // Broken JSON gives null and not an empty list, so an unreadable answer can be told from no
  // pins.
  expect(await readCloudPinnedTrainers(inMessenger("[") as never)).toBeNull();
});

// Pins come first in their own order, then the recommended trainer, then the rest in their usual
// order. In the third row "tongue" is both pinned and recommended and still appears once.
test.each([
  [[], "situation", "situation tongue trainer diagnosis speech"],
  [["speech", "tongue"], "trainer", "speech tongue trainer diagnosis situation"],
  [["tongue"], "tongue", "tongue trainer diagnosis situation speech"],
  [[], null, "tongue trainer diagnosis situation speech"],
] as const)(
  "with %j pinned and %s recommended the tiles stand so: %s",
  (pinned, recommended, order) => {
    const tiles = BASE_TRAINER_KEYS.map((id) => ({ id }));
    const ids = orderTrainersWithPins(tiles, pinned, recommended).map(({ id }) => id);
    expect(ids.join(" ")).toBe(order);
  },
);

const view = (kind: TodayView["kind"], trainer: "trainer" | "diagnosis" = "trainer") =>
  ({ kind, action: { kind: "trainer", trainer } }) as TodayView;

test("a hidden tip stays hidden for two weeks", () => {
  const anna = signIn("anna");
  const now = Date.parse("2026-03-09T12:00:00Z");
  const twoWeeks = 14 * 24 * 60 * 60 * 1000;
  writeDismissedTip(anna, "goal:tongue", now);
  // The limit itself still counts: exactly 14 days later the tip is hidden, and one millisecond
  // after that it is forgotten.
  expect(readDismissedTip(anna, now + twoWeeks)).toBe("goal:tongue");
  expect(readDismissedTip(anna, now + twoWeeks + 1)).toBeNull();
  writeDismissedTip(anna, null);
  expect(readDismissedTip(anna, now)).toBeNull();

  // The tip about the weakest criterion applies where the view leads to the same trainer, here
  // "diagnosis". Once that tip is hidden, the one about the goal takes its place; a view of the
  // kind "limit" has none to hide.
  const weakest = { criterion: "clarity", score: 48, trainerId: "diagnosis" } as const;
  expect(dismissableTipKey(view("next", "diagnosis"), weakest)).toBe("weakest:clarity");
  expect(dismissableTipKey(view("next", "diagnosis"), weakest, "weakest:clarity")).toBe(
    "goal:diagnosis",
  );
  expect(dismissableTipKey(view("next"), weakest)).toBe("goal:trainer");
  expect(dismissableTipKey(view("limit"), weakest)).toBeNull();
});

test("the last practice is offered again when the main button doesn't do it", () => {
  const last = {
    trainer: "trainer",
    topicId: null,
    topicTitle: null,
    scenarioId: null,
    savedAt: 0,
  } as const;
  // The main button of `view` leads to "trainer", so with "next" the same trainer is offered again
  // just when a topic sets it apart. "tongue" is missing from the list handed in, and "streak"
  // offers nothing even for "speech".
  const offers = (kind: TodayView["kind"], change = {}) =>
    shouldOfferRepeatLast(view(kind), { ...last, ...change }, ["trainer", "speech"]);
  expect(offers("next")).toBe(false);
  expect(offers("next", { topicId: "cuff-1" })).toBe(true);
  expect(offers("done", { trainer: "speech" })).toBe(true);
  expect(offers("done", { trainer: "tongue" })).toBe(false);
  expect(offers("streak", { trainer: "speech" })).toBe(false);
});

test("the week's minutes are remembered for that week", () => {
  const anna = signIn("anna");
  writeMinutesSeen(anna, "2026-03-09", 12);
  expect(readMinutesSeen(anna, "2026-03-09")).toBe(12);
  expect(readMinutesSeen(anna, "2026-03-16")).toBeNull();
});

test("what was practised today comes from analyses, rounds and opened cards", () => {
  const now = new Date("2026-03-09T12:00:00Z");
  const session = (id: string, scenarioId?: string, createdAt = now.toISOString()) =>
    ({ id, scenarioId, createdAt }) as CoachHistoryItem;
  const round = (topicId: string, mode: string) =>
    ({ topicId, mode, completedAt: now.toISOString() }) as TrainerRoundRecord;
  const quotas = normalizeUsageCounters({ today: "2026-03-09", counters: { tongue: { used: 1 } } });

  // Fills in empty sources, so that each case names just what it is about, and turns the result
  // into an array to compare.
  const done = (practice: Partial<Parameters<typeof trainersDoneToday>[0]>) => [
    ...trainersDoneToday(
      { sessions: [], rounds: [], quotas: null, impromptuIds: [], ...practice },
      now,
    ),
  ];
  // A session with this scenario counts as "situation"; one without any counts as "trainer" when
  // its id is among `impromptuIds`.
  expect(
    done({ sessions: [session("1", "job-interview"), session("2")], impromptuIds: ["2"] }),
  ).toEqual(["situation", "trainer"]);
  // The diagnosis is two days old, and session 2 has neither a scenario nor a known id, so nothing
  // counts.
  expect(
    done({
      sessions: [session("1", "diagnosis-self-intro", "2026-03-07T12:00:00Z"), session("2")],
    }),
  ).toEqual([]);
  // The "retell:" topic and the mode "speech" bring a trainer each; the voice round on
  // "job-interview" adds none.
  expect(
    done({
      rounds: [
        round("retell:3", "text"),
        round("Отпуск", "speech"),
        round("job-interview", "voice"),
      ],
    }),
  ).toEqual(["retell", "speech"]);
  expect(done({ quotas })).toEqual(["tongue"]);
  // The same counter dated 8 March says nothing about the 9th.
  expect(done({ quotas: { ...quotas, today: "2026-03-08" } })).toEqual([]);

  // The phone's clock is wrong.
  onTestFinished(forgetServerTime);
  // No `now` is passed below, so the day has to come from the time noted here. The reset is
  // registered beforehand and therefore runs even if an expectation fails.
  noteServerTime(now.getTime());
  const sessions = [session("1", "job-interview")];
  expect([...trainersDoneToday({ sessions, rounds: [], quotas })]).toEqual(["situation", "tongue"]);
});
