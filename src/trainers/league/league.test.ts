/*
 * Checks which league screens may open under which switches, what is made of the server's answers,
 * and what goes out in requests. The first test is one long sequence, because the flags and the
 * open overlay live in module state and each step starts from what the last one left. The payload
 * tests call the reader directly with small objects. The last one runs the API calls against a
 * fake network that answers in turn, so its calls must stay in the order of the prepared
 * responses.
 */
import { expect, test, vi } from "vitest";
import { endOf, fakeNetwork, inTurn } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import {
  getLeague,
  joinBlocks,
  joinLeague,
  nicknameRejection,
  readLeagueState,
  reportLeagueMember,
  saveLeagueNickname,
  unhideDuelMember,
} from "./league-api";
import { formatSeasonKey } from "./league-copy";
import { DEFAULT_LEAGUE_FLAGS } from "./league-flags";
import {
  openDuelChallenge,
  openDuelQueue,
  openDuelScreen,
  openLeagueScreen,
  publishLeagueFlags,
  readLeagueOverlay,
} from "./league-state";
import { LEAGUE_V11_COPY, weekTimeLeft } from "./week/week-copy";

/**
 * Starts from the defaults each time, so a switch that isn't named goes off again: `{ duels: true
 * }` after `{ readV2: true }` leaves `readV2` off.
 */
const publish = (flags: object) => publishLeagueFlags({ ...DEFAULT_LEAGUE_FLAGS, ...flags });

test("a screen opens only under its switch, and closes when that goes", () => {
  publish({ readV2: true });
  // A challenge and a duel of the first protocol both ask for `duels`, which is off here, so
  // neither reaches the store.
  openDuelChallenge("synonyms");
  openDuelScreen("7");
  expect(readLeagueOverlay()).toBeNull();
  openDuelQueue();
  expect(readLeagueOverlay()).toEqual({ kind: "queue" });

  publish({ readV2: true, duels: true });
  openDuelScreen("7", true, "v2");
  // The open duel is of the second protocol and is judged by `readV2` alone, so it outlives the
  // loss of `duels`. The next publish takes `readV2` away and closes it.
  publish({ readV2: true });
  expect(readLeagueOverlay()).toMatchObject({ duelId: "7", protocol: "v2" });
  publish({ duels: true });
  expect(readLeagueOverlay()).toBeNull();

  // `league` is off, but `duels` is still on from the last publish, and that is enough for the
  // league's screen.
  openLeagueScreen();
  expect(readLeagueOverlay()).toEqual({ kind: "league" });
  publish({});
  expect(readLeagueOverlay()).toBeNull();
});

const VIEW = {
  rulesVersion: 1,
  week: { status: "new" },
  eligibility: { canJoin: true },
  emblems: [],
};

test.each([
  ["week", { week: {} }],
  ["eligibility", { eligibility: {}, emblems: null }],
  ["emblems", { emblems: undefined }],
])("an answer with a broken %s is refused", (part, change) => {
  // The whole view is read first, so a refusal below can only come from the change. The second
  // case breaks two parts and expects the name of `eligibility`.
  expect(readLeagueState(VIEW)).toMatchObject(VIEW);
  expect(() => readLeagueState({ ...VIEW, ...change })).toThrow(`league payload: ${part}`);
});

test("what lacks its numbers is left out, and no text tells of what the server didn't say", () => {
  const row = { rank: 1, nickname: "Лампа", points: 30 };
  // Only the first of three rows has its rank, nickname and points. The other two are dropped, yet
  // the group's size is still 3.
  const week = { status: "active", you: { points: 25 }, group: { rows: [row, { rank: 2 }, null] } };
  const view = readLeagueState({
    ...VIEW,
    week,
    member: { status: "active" },
    lastWeek: { rank: 3 },
  });
  expect(view).toMatchObject({
    week: { you: null, group: { size: 3, rows: [row], divisionName: "Бронза" } },
    member: { nickname: "Участник" },
    lastWeek: null,
  });
  const { head, season } = LEAGUE_V11_COPY;
  const { seasonWeek, seasonWeeks, seasonKey, closesAt } = view.week;
  expect([
    head.eyebrow("Бронза", seasonWeek, seasonWeeks),
    head.startsNextWeek(view.member?.countsFrom ?? ""),
    season.eyebrow(formatSeasonKey(seasonKey)),
    season.left(seasonWeek, seasonWeeks),
    weekTimeLeft(closesAt, 0),
  ]).toEqual(["Бронза", "Баллы считаем с понедельника", "Сезон", "", ""]);
});

test("forms get the server's reasons, and empty fields aren't sent", async () => {
  vi.useFakeTimers();
  const token = signIn("anna");
  // The five answers belong, in order, to the view, the join, the nickname, the report and the
  // unhiding.
  const calls = fakeNetwork(
    inTurn(
      new Response(null, { status: 204 }),
      Response.json({ error: "LEAGUE_JOIN_BLOCKED", blocks: [1, "adult"] }, { status: 409 }),
      Response.json({ error: "INVALID_NICKNAME" }, { status: 400 }),
      200,
      200,
    ),
  );
  // An answer without a body can't be a view, so even a 204 ends as an error.
  expect(await endOf(getLeague(token))).toMatchObject({ status: 502, code: "LEAGUE_SHAPE" });
  const joining = joinLeague(token, { acceptRules: true, adult: true, nickname: null });
  expect(joinBlocks(await endOf(joining))).toEqual(["adult"]);
  expect(nicknameRejection(await endOf(saveLeagueNickname(token, null)))).toBe("characters");
  await reportLeagueMember(token, { ref: "r" }, "other", "");
  await unhideDuelMember(token, "a/b");

  // A null nickname is sent, but the report's empty text is left out of the body.
  expect(calls.slice(2, 4).map(({ body }) => body)).toEqual([
    { nickname: null },
    { ref: "r", reason: "other" },
  ]);
  // The slash in the ref is escaped, so it stays within one segment of the path.
  expect(calls[4]?.url).toMatch(/\/v1\/league\/blocks\/duels\/a%2Fb$/);
});
