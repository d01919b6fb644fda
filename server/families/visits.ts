/*
 * Counts the days in a row on which an account visits, and gives an award when the run reaches a
 * rung. The visit route changes the state through noteVisit and then reads it through visitStreak,
 * while the two GET routes only read. A new award waits as the ritual and goes out with every
 * answer of visitStreak until the client acknowledges its code or a newer award takes its place.
 */
import { countWithPluralRu } from "../../src/core/plural-ru";
import { readBody } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { dayAfter } from "./progress";
import { reward, rewards } from "./rewards";

/** Visits in a row that end a stretch of the way, each with an award: "visit_streak_7". */
const RUNGS = [7, 14, 30, 90, 180, 365];
const SEGMENTS = 7;

type Ritual = ReturnType<typeof reward> & { code: string; title: string; headline: string };

export const visits = defineFamily({
  name: "visits",
  account: () => ({
    lastDay: "",
    streak: 0,
    longest: 0,
    /** A reward that the client has not shown yet. */
    ritual: null as Ritual | null,
  }),
  routes(app, service) {
    // Looking is no visit: isNewDay stays true here until the day's POST has been made.
    const peek = (account: Account) =>
      visitStreak(service, account, visits.of(account).lastDay !== service.today());
    app.get("/v1/me/visit-streak", (c) => c.json(peek(service.account(c))));
    app.get("/v1/native/home", (c) => c.json({ visitStreak: peek(service.account(c)) }));

    app.post("/v1/me/visit", (c) => {
      const account = service.account(c);
      // noteVisit runs first, as an argument, so the answer already holds the raised streak and
      // any new ritual.
      return c.json(visitStreak(service, account, noteVisit(service, account)));
    });

    app.post("/v1/me/visit/ritual/ack", async (c) => {
      const account = service.account(c);
      const own = visits.of(account);
      const { code } = await readBody(c);
      const { ritual } = own;
      // A late or repeated acknowledgement also gets ok, but it can't wipe a ritual with another
      // code.
      if (ritual && ritual.code === code) {
        const event = rewards.of(account).unlocked[ritual.code];
        if (event) event.isShown = true;
        own.ritual = null;
      }
      return c.json({ ok: true });
    });
  },
});

/** True when it was the first visit of the day. */
function noteVisit(service: Service, account: Account): boolean {
  const own = visits.of(account);
  const today = service.today();
  // Further visits on the same day must not lengthen the run.
  if (own.lastDay === today) return false;
  // Only a visit yesterday carries the run on; after a gap it starts again at 1.
  own.streak = own.lastDay === dayAfter(today, -1) ? own.streak + 1 : 1;
  own.longest = Math.max(own.longest, own.streak);
  own.lastDay = today;

  // Every rung is given the whole streak as its progress: on day 7 both visit_streak_7 and
  // visit_streak_14 get 7.
  const rungs = RUNGS.map((rung) => [`visit_streak_${rung}`, own.streak]);
  const earned = reward(service, account, { reached: Object.fromEntries(rungs) });
  const [award] = earned.achievementsUnlocked;
  // On a day without an award, a ritual that still waits is left alone.
  if (award) {
    const headline = `${countWithPluralRu(own.streak, "день", "дня", "дней")} подряд`;
    own.ritual = { ...earned, code: award.code, title: award.title, headline };
  }
  return true;
}

/** What the client shows of the way to the next rung, also what only the phone shell reads. */
function visitStreak(service: Service, account: Account, isNewDay: boolean) {
  const own = visits.of(account);
  // The stored streak is reset only by the next visit, so a run that broke before yesterday has to
  // be shown as 0 here.
  const isUnbroken = own.lastDay >= dayAfter(service.today(), -1);
  const streak = isUnbroken ? own.streak : 0;
  // A rung stays the target on the day it is reached: streak 7 gives target 7 with 0 days to go,
  // streak 8 gives target 14 from start 7. Beyond 365 the target stays 365.
  const phaseTarget = RUNGS.find((rung) => streak <= rung) ?? 365;
  // Before the first rung there is no element, hence 0.
  const phaseStart = RUNGS[RUNGS.indexOf(phaseTarget) - 1] ?? 0;
  const windowDays = phaseTarget - phaseStart;

  const count = Math.min(SEGMENTS, windowDays);
  // Rounds the borders, not the lengths, so the parts always add up to the window. From 14 to 30
  // there are 16 days: the borders 0, 2, 5, 7, 9, 11, 14, 16 make parts of 2, 3, 2, 2, 2, 3 and 2
  // days.
  const offset = (index: number) => Math.round((index * windowDays) / count);
  return {
    today: service.today(),
    isNewDay,
    streak,
    longestStreak: own.longest,
    phaseStart,
    phaseTarget,
    windowDays,
    daysToReward: Math.max(0, phaseTarget - streak),
    completedLadder: streak >= 365,
    rewardAlreadyEarned: `visit_streak_${phaseTarget}` in rewards.of(account).unlocked,
    pendingRitualAchievementCode: own.ritual?.code ?? null,
    pendingRitual: own.ritual,
    segments: Array.from({ length: count }, (_, index) => ({
      fromOffset: offset(index),
      toOffset: offset(index + 1),
      days: offset(index + 1) - offset(index),
      filled: streak - phaseStart >= offset(index + 1),
    })),
  };
}
