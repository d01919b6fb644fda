/*
 * Tests how the answers about levels are fetched, read and acknowledged. The first tests talk to a
 * test server and move its clock, so their steps build on each other. The later ones feed handmade
 * answers through a stubbed fetch or straight into the parsers, to show which mistakes fail the
 * whole answer and which only lose a detail.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { reportTrainerRound } from "../../api/trainers/rounds";
import { signIn } from "../../core/util/testing";
import {
  acknowledgeLevelCeremony,
  fetchTrainerLevel,
  fetchTrainerLevels,
  parseLevelCeremony,
  parseTrainerLevelRow,
} from "./api";

const DAY_MS = 24 * 60 * 60 * 1000;
const ROW = { trainer: "speech", title: "Выступление", level: 2, tier: "Уверенно" };

test("practice alone raises a level without a challenge, and it is celebrated until seen", async () => {
  const { token, send, sent } = await signInToTestServer();
  // With challenges off, practice alone is enough to reach the next level.
  await send("POST /local/flags", { flags: { level_challenges_v1: false } });
  // The round id differs with each call, while topic and mode stay the same.
  const read = (clientRoundId: string, speakElapsedSec = 40) => {
    const topicId = "Учитель: первый звонок";
    return reportTrainerRound(token, { topicId, mode: "speech", speakElapsedSec, clientRoundId });
  };

  await read("first");
  const { trainer: row, ceremony } = await fetchTrainerLevel(token, "speech");
  // The server's own row is the base; laid over it are the values that parsing fills in, such as
  // the flags and the null note of each requirement.
  expect({ ...row, ceremony }).toEqual({
    ...(await sent("GET /v1/me/trainer-levels/speech")).trainer,
    reqs: [
      { id: "2.finished", label: "Выступления до конца", have: 1, need: 2 },
      { id: "2.days", label: "Дни практики", have: 1, need: 4 },
    ].map((own) => ({ ...own, note: null, done: false, selfReported: false, soon: false })),
    rulesVersion: 3,
    ceremony: null,
  });
  // 0.375 is the mean of the two requirements, 1 of 2 and 1 of 4.
  expect(row).toMatchObject({ level: 1, progress: 0.375, last: { counted: true, reason: null } });

  // Five seconds are too few: the round shows up as the last one, but progress stays.
  await read("too short", 5);
  const { trainer: after } = await fetchTrainerLevel(token, "speech");
  expect(after).toMatchObject({ progress: 0.375, last: { counted: false, reason: "short" } });

  // The clock moves before each round, so each falls on a new day. With the first one that makes
  // the four days that level 2 asks for.
  for (const day of ["second", "third", "fourth"]) {
    await send("POST /local/clock", { advanceMs: DAY_MS });
    await read(day);
  }
  const levels = await fetchTrainerLevels(token);
  expect(levels).toMatchObject({ total: 9, maxTotal: 40 });
  const [reached] = levels.ceremonies;
  expect(levels.ceremonies).toEqual([{ ...ROW, levels: [2] }]);

  // `reached` may be undefined to the type checker, hence the guard. Once acknowledged, the
  // ceremony is no longer offered.
  expect(reached && (await acknowledgeLevelCeremony(token, reached))).toBe(true);
  expect((await fetchTrainerLevel(token, "speech")).ceremony).toBeNull();
});

// The fault makes the server answer 400; the function turns the error into false, so its caller
// needs no catch.
test("an acknowledgement that fails says so quietly", async () => {
  const { token, send } = await signInToTestServer();
  await send("POST /local/faults", { path: "*/ceremony/ack", status: 400 });
  expect(await acknowledgeLevelCeremony(token, { trainer: "speech", level: 2 })).toBe(false);
});

/**
 * Replaces the global fetch, so the answer still passes through the real request and parsing code.
 */
const answerWith = (answer: unknown) => {
  vi.stubGlobal("fetch", async () => Response.json(answer));
  return fetchTrainerLevels(signIn("anna"));
};

// "list" marks a failure of the outer shape, "trainer" one of a single row. In the third case a
// good row beside the bad one doesn't save the answer.
test.each([
  ["no trainers", { trainers: [] }, "list"],
  ["a bare list", [ROW], "list"],
  ["level 0", { trainers: [ROW, { ...ROW, level: 0 }] }, "trainer"],
  ["a level as a text", { trainers: [{ ...ROW, level: "3" }] }, "trainer"],
  ["an unknown trainer", { trainers: [{ ...ROW, trainer: "Speech" }] }, "trainer"],
])("%s fails the whole answer", async (_, answer, where) => {
  // The stub answers with success, so the 502 comes from the reading of the shape, not from the
  // network.
  await expect(answerWith(answer)).rejects.toMatchObject({
    status: 502,
    code: "LEVELS_SHAPE",
    message: `Unexpected trainer levels payload: ${where}`,
  });
});

// 2 + 1 + 4 gives 7, and three trainers with 5 levels each give 15. A rules version of -1 is no
// valid amount, so the oldest, 2, is taken.
test("missing totals are added up from the trainers", async () => {
  const rows = [2, 1, 4].map((level) => ({ ...ROW, level }));
  expect(await answerWith({ trainers: rows, rulesVersion: -1 })).toMatchObject({
    total: 7,
    maxTotal: 15,
    trainers: [{ rulesVersion: 2 }, {}, {}],
    ceremonies: [],
  });
});

test("what is wrong in a row is left out, and the row stays", () => {
  const row = parseTrainerLevelRow(
    {
      ...ROW,
      progress: 1.7,
      next: { level: 7, tier: "?" },
      reqs: [
        { id: "3.roles", label: "Все роли", have: 5, need: 3, done: false },
        { id: "3.days", label: "Дни", have: 1, need: 0 },
        { id: "3.none", have: 1, need: 2 },
        { id: "3.finished", label: "Выступления", have: 1, need: 4, selfReported: true },
      ],
      trial: { id: "3.trial", label: "Испытание", state: "begun", need: 1 },
      opens: [{ id: "plan", label: "Режим «План»" }, { id: "nameless" }],
      last: { id: "a", at: "2026-03-09", counted: false, reason: "tired" },
    },
    3,
  );
  // Progress 1.7 is capped at 1. Level 7 lies beyond the top and "begun" is no known state, so
  // both objects become null as a whole.
  expect(row).toMatchObject({ progress: 1, next: null, trial: null, task: "", rulesVersion: 3 });
  // 5 of 3 is cut to 3 of 3 and counts as done although the row says otherwise. The requirements
  // with a need of 0 and without a label are gone.
  expect(row.reqs.map(({ id, have, done }) => [id, have, done])).toEqual([
    ["3.roles", 3, true],
    ["3.finished", 1, false],
  ]);
  expect(row.opens).toEqual([{ id: "plan", label: "Режим «План»", kind: "mode" }]);
  // An unknown reason is lost alone; the take around it stays.
  expect(row.last).toMatchObject({ counted: false, reason: null });
});

// The name comes from the list entry with the same target level, the status from `next`. There is
// no streak, so the passes in a row are used, with 5 cut to the 3 needed.
test("the next challenge is told with its name and how far its row has come", () => {
  const next = { status: "open", targetLevel: 3, inARow: { have: 5, need: 3 } };
  const challenges = [
    { targetLevel: 2, name: "Роль до конца" },
    { targetLevel: 3, name: "По главным словам" },
  ];
  expect(parseTrainerLevelRow({ ...ROW, challenge: { next, challenges } }, 2).challenge).toEqual({
    targetLevel: 3,
    status: "open",
    name: "По главным словам",
    task: "",
    live: true,
    progress: { have: 3, need: 3 },
  });
  // Level 4 has no entry in the list and so no name, which leaves no challenge to tell of.
  const unlisted = { next: { ...next, targetLevel: 4 }, challenges };
  expect(parseTrainerLevelRow({ ...ROW, challenge: unlisted }, 2).challenge).toBeNull();
});

// In the first case 9 and "4" are invalid, the double 2 is merged, and the ceremony's own level
// comes last. An empty list still holds that level. Level 1 is below the first celebrated one, so
// there is no ceremony.
test.each([
  [{ level: 3, levels: [3, 2, 2, 9, "4"] }, [2, 3]],
  [{ level: 4, levels: [] }, [4]],
  [{ level: 1 }, undefined],
])("a ceremony %o is of the levels %o", (ceremony, levels) => {
  expect(parseLevelCeremony({ trainer: "speech", ...ceremony })?.levels).toEqual(levels);
});
