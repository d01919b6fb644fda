/*
 * Runs the league through a test server whose clock the tests move by hand. A helper signs a
 * member in on a fixed Wednesday and returns functions for asking as that member and for letting
 * days pass. The tests then follow a week from its start to its closing and a new season, hiding
 * somebody, and joining.
 */
import { expect, test } from "vitest";
import { openTestServer } from "../testing";

const DAY_MS = 24 * 60 * 60 * 1000;

/** Анна, who has been in the league since her second week, on a Wednesday. */
async function openAnna() {
  const { send, signUp, url } = await openTestServer();
  await send("POST /local/clock", { now: "2026-02-04T12:00:00Z" });
  let cookie = (await fetch(`${url}/local/sign-in`)).headers.get("set-cookie")?.split(";")[0];

  /** With a fresh token, for the clock makes leaps. */
  async function ask(call: string, body?: unknown) {
    // Each refresh answers with a new cookie, which must replace the old one before the next call.
    const session = await send("POST /v1/web/auth/refresh", undefined, undefined, {
      cookie: cookie ?? "",
    });
    cookie = session.headers.get("set-cookie")?.split(";")[0];
    return (await send(call, body, session.body.accessToken)).body;
  }
  const pass = (days: number) => send("POST /local/clock", { advanceMs: days * DAY_MS });
  return { send, signUp, ask, pass };
}

test("the group's points grow with the clock, and its week closes with a place", async () => {
  const { ask, pass } = await openAnna();
  const { week, member } = await ask("GET /v1/league");
  expect(member).toMatchObject({ nickname: "Анна", division: 1 });
  expect(week).toMatchObject({ status: "active", seasonKey: "2026-Q1", seasonWeek: 5 });
  expect(week.group).toMatchObject({ size: 20, promotes: 5 });
  expect(week.closesAt).toBe("2026-02-09T02:00:00.000Z");
  const { you } = week;
  const parts: number[] = Object.values(you.breakdown);
  expect(you.points).toBe(parts.reduce((sum, part) => sum + part));

  const total = ({ group }: typeof week) =>
    group.rows.reduce((sum: number, row: { points: number }) => sum + row.points, 0);
  // Still the same week, so the group's total has to grow.
  await pass(1);
  expect(total((await ask("GET /v1/league")).week)).toBeGreaterThan(total(week));
  // Seven days in all lead to Wednesday, 11 February, so the week of the 2nd is closed. The member
  // did nothing meanwhile, hence the same points as before.
  await pass(6);
  const { lastWeek, week: next } = await ask("GET /v1/league");
  expect(lastWeek).toMatchObject({ size: 20, points: you.points, division: 1 });
  expect(next.you.points).toBe(0);
  expect(next.group.division).toBe(lastWeek.promoted ? 2 : 1);

  // Leads to 12 April, in the week of Monday the 6th. A new season puts everybody back in division
  // 1, whatever was won before.
  await pass(60);
  const later = await ask("GET /v1/league");
  expect(later).toMatchObject({ member: { division: 1 }, week: { seasonKey: "2026-Q2" } });
  expect(later.emblems[0]).toMatchObject({ seasonKey: "2026-Q1", earned: false });
});

test("who is hidden is gone from the table, and the places stay", async () => {
  const { ask } = await openAnna();
  const { week } = await ask("GET /v1/league");
  const { ref, rank } = week.group.rows.find(({ isYou }: { isYou: boolean }) => !isYou);
  await ask("POST /v1/league/blocks", { ref });
  // Somebody hidden can still be reported, because the reference is looked up in the whole group.
  await ask("POST /v1/league/reports", { ref, reason: "cheating" });
  const { group, you } = (await ask("GET /v1/league")).week;
  expect(group.rows).toHaveLength(19);
  expect(group.rows.map((row: { ref: string }) => row.ref)).not.toContain(ref);
  // One row is gone, yet the size stays 20 and the member's rank doesn't move up.
  expect([group.size, you.rank, rank]).toEqual([20, week.you.rank, rank]);
});

test("newcomers are told what is missing, and a small group waits", async () => {
  const { ask, pass, send, signUp } = await openAnna();
  const newcomer = await signUp();
  // The rules are accepted here, so only the other two reasons come back.
  const refused = await send("POST /v1/league/join", { acceptRules: true }, newcomer);
  expect(refused.body).toEqual({
    error: "LEAGUE_JOIN_BLOCKED",
    blocks: ["practice_days", "adult"],
  });

  // A member can't join again, so leaving comes first.
  await ask("POST /v1/league/leave");
  const wanted = { acceptRules: true, adult: true, nickname: "vk.com" };
  expect(await ask("POST /v1/league/join", wanted)).toEqual({
    error: "INVALID_NICKNAME",
    reason: "link",
  });
  // The refused nickname left the member outside, so this second try isn't blocked.
  const joined = await ask("POST /v1/league/join", { ...wanted, nickname: null });
  expect(joined).toMatchObject({
    week: { status: "starts_next_week" },
    member: { nickname: "Участник", nicknameIsDefault: true, countsFrom: "2026-02-09" },
  });
  // With one invented name the group has 2 people. The 3 still needed make up the smallest group
  // of 5.
  await send("PUT /local/content/league", { nicknames: ["Точка"] });
  await pass(7);
  const { week } = await ask("GET /v1/league");
  expect(week).toMatchObject({ status: "waiting", waiting: { needed: 3, members: 2 } });
});
