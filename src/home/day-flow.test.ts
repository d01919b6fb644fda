/*
 * Runs createDayScreenFlow against a made-up server on fake time and checks which celebrations
 * open. startFlow wires the flow to a Server object that stands for the cache, the network and the
 * memory of settled days, and that changes while a test runs. A result is looked up after 800 ms
 * and an answer takes 100 ms by default, so the length of each stay decides which path the flow
 * takes.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PracticeProgress } from "../api/schemas/progress";
import type { ScreenKey } from "../core/screen-key";
import type { DayCountedMoment } from "./day-counted";
import { createDayScreenFlow } from "./day-flow";
import { progressWith } from "./sample-progress";

const FRIDAY = new Date("2026-03-13T12:00:00Z");
/**
 * Days are counted from 0 for Monday, so Friday is 4 and is still open here.
 */
const before = progressWith({ practiced: [0, 1, 2, 3], streak: { current: 4 } });
const after = progressWith({ practiced: [0, 1, 2, 3, 4], streak: { current: 5 } });

beforeEach(() => {
  vi.useFakeTimers({ now: FRIDAY });
});
afterEach(() => {
  vi.useRealTimers();
});

interface Server {
  recalled?: PracticeProgress;
  /** What it says now; null when it can't be reached. */
  progress: PracticeProgress | null;
  answerMs?: number;
  settled?: string;
}

function startFlow(server: Server) {
  const opened: DayCountedMoment[] = [];
  const onVisit = vi.fn();
  const flow = createDayScreenFlow({
    now: () => new Date(),
    recall: () => server.recalled,
    async fetchFresh() {
      // Read before the wait, so an answer carries what the server knew when it was asked.
      const { progress, answerMs = 100 } = server;
      await new Promise((resolve) => setTimeout(resolve, answerMs));
      if (!progress) throw new Error("no network");
      return progress;
    },
    settledDay: () => server.settled ?? null,
    settle: (day) => {
      server.settled = day;
    },
    open: (moment) => opened.push(moment),
    onVisit,
  });
  const go = async (screen: ScreenKey, stayMs = 2000) => {
    flow.screen(screen);
    await vi.advanceTimersByTimeAsync(stayMs);
  };
  return {
    flow,
    opened,
    onVisit,
    go,
    async practise(stayMs = 2000) {
      await go("trainer");
      // Changed after the trainer has opened, so that the flow can first learn how things stood
      // before the practice.
      server.progress = after;
      flow.result();
      await vi.advanceTimersByTimeAsync(stayMs);
    },
  };
}

test("the first practice of a day is celebrated on the way home, and only once", async () => {
  const { opened, go, practise, onVisit } = startFlow({ progress: before });
  await go("home");
  await practise();
  // Support is no tab, so the visit stays open and nothing is celebrated yet.
  await go("support");
  expect(opened).toEqual([]);
  await go("home");
  expect(opened).toEqual([
    {
      dayKey: "2026-03-13",
      from: 4,
      to: 5,
      week: ["Пн", "Вт", "Ср", "Чт", "Пт", "Сб", "Вс"].map((label, index) => ({
        label,
        practiced: index < 5,
        today: index === 4,
      })),
      goalDays: 3,
      practicedDays: 5,
      goalMet: true,
      weeksGoalStreak: 0,
      nextDay: "tomorrow",
    },
  ]);

  // The day is settled now, so this visit is done as soon as it begins and onVisit isn't called
  // again.
  await practise();
  await go("home");
  expect(opened).toHaveLength(1);
  expect(onVisit).toHaveBeenCalledOnce();
});

test.each([
  ["answers in time", 1100, "home", 1],
  ["takes too long", 1300, "home", 0],
  ["answers when the next trainer is open", 1100, "trainer", 0],
] as const)(
  "who is home before the result has settled waits for a progress that %s",
  async (_, answerMs, next, count) => {
    const server: Server = { recalled: before, progress: before };
    const { opened, go, practise } = startFlow(server);
    // 700 ms is short of the 800 that a result waits, so going home cancels that lookup and asks
    // afresh. The new answer may take up to 1,200 ms.
    await practise(700);
    server.answerMs = answerMs;
    await go("home", 500);
    await go(next, 3000);
    expect(opened).toHaveLength(count);
  },
);

// `practise` puts `after` on the server later, so `progress` in these rows is what the visit's
// first request meets; null makes that request fail.
test.each<[string, Server, number]>([
  ["counted before the visit", { recalled: after, progress: after }, 0],
  ["turns out to have counted before", { recalled: before, progress: after }, 0],
  ["is new to a snapshot of last week", { progress: null, recalled: lastWeek() }, 1],
  ["began with nothing known", { progress: null }, 0],
])("a day that %s", async (_, server, count) => {
  const { opened, go, practise } = startFlow(server);
  await practise();
  await go("profile");
  expect(opened).toHaveLength(count);
});

/**
 * This week ends on 8 March, before the 13th, so the snapshot can't have counted Friday and serves
 * as a valid "before".
 */
function lastWeek() {
  return progressWith({ monday: "2026-03-02", practiced: [4], streak: { current: 0 } });
}

test("a streak that the server still counts as none begins with one, even at night", async () => {
  // 04:30 on Saturday in Moscow: the app day is still Friday the 13th, and the next one begins
  // later on this same date.
  vi.setSystemTime(new Date("2026-03-14T01:30:00Z"));
  const server: Server = { progress: progressWith() };
  const { flow, opened, go } = startFlow(server);
  await go("speech");
  server.progress = progressWith({ practiced: [4] });
  flow.result();
  await vi.advanceTimersByTimeAsync(1000);
  await go("courses");
  expect(opened).toMatchObject([{ dayKey: "2026-03-13", from: 0, to: 1, nextDay: "today" }]);
});
