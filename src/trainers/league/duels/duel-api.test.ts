/*
 * Plays whole duels through the functions of duel-api against a test server whose clock is moved
 * by hand. One account uses the functions under test, while the friend and strangers send plain
 * requests, so that each side can be checked for what it may see. Most steps depend on the ones
 * before them, because the server keeps the duels, tickets and consents of a test as it goes. One
 * test instead alters real payloads and checks that the schemas refuse them.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { type DuelView, duelListSchema, duelViewSchema } from "../../../api/schemas/duels";
import { signInToTestServer } from "../../../api/testing";
import {
  acceptDuelRules,
  createDuel,
  duelRefusalCode,
  duelRulesAccepted,
  getDuel,
  getDuelGames,
  getDuelV2,
  joinMatchmaking,
  listDuels,
  listDuelsV2,
  matchmakingAction,
  parseDuelRules,
  startMatchmakingDuel,
  submitDuelAnswers,
  submitDuelAttempt,
} from "./duel-api";

const CLIP = { audioBase64: "A".repeat(64), audioFormat: "webm" };
const CONSENT = { consentVersion: "voice-ai-v1" } as const;

/** A friend who answers on the same server. */
async function openDuelists() {
  const me = await signInToTestServer();
  const friend = await me.signUp({ name: "Марина" });
  // Moves the server's clock forward, so deadlines pass without real waiting.
  const pass = (ms: number) => me.send("POST /local/clock", { advanceMs: ms });
  return { ...me, friend, pass };
}

test("two friends play the same round; nobody sees an answer or a score before both have played", async () => {
  const { token, friend, sent, send, pass } = await openDuelists();
  const duel = await sent("POST /v1/duels", { game: "synonyms" });
  const mine = await getDuelV2(token, duel.id);
  expect(mine).toEqual(await sent(`GET /v2/duels/${duel.id}`));
  // An exact match on purpose: a field too many, such as the synonyms, would fail here while the
  // duel is open.
  expect(mine.round).toEqual({
    game: "synonyms",
    word: expect.any(String),
    letter: expect.any(String),
  });

  await pass(50_000);
  await submitDuelAttempt(token, duel.id, { game: "synonyms", clip: CLIP, ...CONSENT });
  // Before accepting, the friend learns that the duel can be joined, but gets neither its round
  // nor a score.
  const landing = (await send(`GET /v2/duels/${duel.id}`, undefined, friend)).body;
  expect(landing).toMatchObject({ round: null, attempt: null, accept: { ok: true }, result: null });

  const accepted = (await send(`POST /v1/duels/${duel.id}/accept`, {}, friend)).body;
  expect(accepted.round).toEqual(mine.round);
  // The friend may know that the other side has played, but the score stays null until both are
  // done.
  expect(accepted.opponentAttempt).toEqual({ started: true, submitted: true, score: null });
  // Sets what the server hears in the friend's take. Both players send the same CLIP, so the
  // friend's score of 0 below comes from this transcript.
  await send("POST /local/takes", { transcript: "Не знаю" });
  const attempt = { game: "synonyms", clip: CLIP, ...CONSENT };
  await send(`POST /v1/duels/${duel.id}/attempt`, attempt, friend);

  const ended = await getDuelV2(token, duel.id);
  expect(ended).toMatchObject({
    status: "finished",
    result: { youWon: true },
    rematch: { ok: true },
  });
  // The answers that the exact match above ruled out are there once the duel is finished.
  expect(ended.round).toHaveProperty("synonyms");
  expect(ended.opponentAttempt?.score?.score).toBe(0);
  const theirs = (await send(`GET /v1/duels/${duel.id}`, undefined, friend)).body;
  // The outcome names the winner by role, so it reads the same for both players; youWon depends on
  // who asks.
  expect(theirs.result).toEqual({ outcome: "challenger", youWon: false });

  const rematch = (await send(`POST /v1/duels/${duel.id}/rematch`, {}, friend)).body;
  // The friend asked for the rematch, so for the first player it is an invitation: linked from the
  // old duel, open to accept, and still without a round.
  expect((await getDuel(token, duel.id)).rematch?.duelId).toBe(rematch.id);
  expect(await getDuelV2(token, rematch.id)).toMatchObject({ accept: { ok: true }, round: null });
  const lists = [await listDuels(token), await listDuelsV2(token)];
  // The original duel and the rematch, listed alike by both protocols.
  expect(lists.map(({ duels }) => duels.length)).toEqual([2, 2]);
  // Two duels are listed but only one is counted, as the friend opened the rematch.
  expect(await getDuelGames(token)).toMatchObject({ usedToday: 1, perDay: 3 });
});

test("who comes too late or to a stranger's duel is told so", async () => {
  const { token, friend, signUp, sent, send, pass } = await openDuelists();
  const { id } = await sent("POST /v1/duels", { game: "device" });
  const stranger = await signUp();
  await send(`POST /v1/duels/${id}/accept`, {}, friend);
  const refused = await send(`POST /v1/duels/${id}/accept`, {}, stranger);
  // The friend has taken the only free place, so the stranger gets a refusal with its reason.
  expect(refused.body).toEqual({ error: "DUEL_REFUSED", refusal: "taken" });

  await send(`POST /v1/duels/${id}/answers`, { answers: [] }, friend);
  await pass(120_000);
  // Both are done by now: the answers come to a closed duel.
  const late = await submitDuelAnswers(token, id, []).catch((error) => error);
  expect(late).toMatchObject({ code: "DUEL_CLOSED" });
  const { attempt, result } = await getDuelV2(token, id);
  // Not playing in time loses even to a friend who sent no answers at all.
  expect([attempt?.score?.reason, result?.youWon]).toEqual(["not_finished", false]);
  // To somebody who is not part of it, the duel does not seem to exist.
  expect((await send(`GET /v2/duels/${id}`, undefined, stranger)).status).toBe(404);
});

test("a search ends with whoever looks for the same game, else with a bot", async () => {
  const { token, friend, send, pass } = await openDuelists();
  const wanted = { game: "device", botLevel: "hard" } as const;
  const mine = await joinMatchmaking(token, { ...wanted, clientRequestId: crypto.randomUUID() });
  const theirs = { ...wanted, clientRequestId: crypto.randomUUID() };
  const peer = (await send("POST /v1/duel-matchmaking", theirs, friend)).body;
  // Sending the same clientRequestId again gives the same ticket, not a second search.
  expect((await send("POST /v1/duel-matchmaking", theirs, friend)).body.id).toBe(peer.id);
  await send(`POST /v1/duel-matchmaking/${peer.id}/resolve`, {}, friend);
  const met = await matchmakingAction(token, mine.id, "resolve");
  expect(met).toMatchObject({ state: "ready", opponent: { kind: "human", nickname: "Участник" } });
  await matchmakingAction(token, mine.id, "cancel");
  // The peer learns of the cancelled match at the next resolve: the ticket has expired, with the
  // reason given.
  const left = (await send(`POST /v1/duel-matchmaking/${peer.id}/resolve`, {}, friend)).body;
  expect(left).toMatchObject({ state: "expired", reason: "opponent_unavailable" });

  const alone = await joinMatchmaking(token, { ...wanted, clientRequestId: crypto.randomUUID() });
  // Nobody else is searching now, so after 31 seconds the resolve brings a bot of the level asked
  // for.
  await pass(31_000);
  expect(await matchmakingAction(token, alone.id, "resolve")).toMatchObject({
    state: "ready",
    opponent: { kind: "bot", label: "Бот · сложный" },
  });
  const { id } = await startMatchmakingDuel(token, alone.id);
  await submitDuelAnswers(token, id, [], "v2");
  // A bot leaves nobody to wait for: one submission finishes the duel, and no rematch is offered.
  expect(await getDuelV2(token, id)).toMatchObject({ status: "finished", rematch: null });
});

test("who leaves a round with a bot can look for another one as soon as its time is up", async () => {
  const { token, pass } = await openDuelists();
  const wanted = { game: "device", botLevel: "easy" } as const;
  const { id } = await joinMatchmaking(token, { ...wanted, clientRequestId: crypto.randomUUID() });
  await pass(31_000);
  await matchmakingAction(token, id, "resolve");
  const duel = await startMatchmakingDuel(token, id);
  expect(duel.status).toBe("open");
  // Lands one second after the deadline, measured from the creation of the duel. A deadline 60
  // seconds after creation would move the clock by 61 000 ms.
  await pass(Date.parse(duel.attempt?.deadline ?? "") - Date.parse(duel.createdAt) + 1000);
  // Unlike a duel between friends, an unfinished round with a bot has no loser: it expires without
  // a result.
  expect(await getDuelV2(token, duel.id)).toMatchObject({ status: "expired", result: null });
});

/** An open duel that someone else may still win. */
async function openView(game: string): Promise<DuelView> {
  const { sent } = await signInToTestServer();
  return sent("POST /v1/duels", { game });
}

test("an open duel that tells an answer or the other score is refused, and opens when it is over", async () => {
  const view = await openView("synonyms");
  const story = await openView("story");
  const score = {
    counted: true,
    score: 3,
    tiebreak: null,
    reason: null,
    detail: { matched: ["а"] },
  };
  const told = { ...view, round: { ...view.round, synonyms: ["а"] } };
  const opponentAttempt = { started: true, submitted: true, score };
  // Drops the first turn, which leaves a story round that is incomplete.
  const turns = story.round?.game === "story" ? story.round.turns.slice(1) : [];
  // Changes the kind of opponent and nothing else, so the other fields still describe a duel
  // between friends.
  const device = { ...view, opponentKind: "bot" };
  const opens = (duel: object) => v.safeParse(duelViewSchema, duel).success;

  // The untouched views have to pass first; only then does a refusal below come from the one
  // change made to each.
  expect([view, story].map(opens)).toEqual([true, true]);
  const refused = [
    told,
    { ...view, opponentAttempt },
    { ...story, round: { ...story.round, turns } },
    { ...view, hint: "а" },
    device,
  ];
  expect(refused.map(opens)).toEqual(refused.map(() => false));
  // The same answers and score are accepted once the status says the duel is over.
  expect(opens({ ...told, opponentAttempt, status: "finished" })).toBe(true);

  const { sent } = await signInToTestServer();
  await sent("POST /v1/duels", { game: "tongue" });
  const list = await sent("GET /v2/duels");
  expect(v.is(duelListSchema, list)).toBe(true);
  const [row] = list.duels;
  expect(v.is(duelListSchema, { ...list, duels: [{ ...row, deadline: null }] })).toBe(false);
});

test("the rules count once somebody has accepted this version themselves", async () => {
  const { token, sent, send } = await signInToTestServer();
  const { config } = await sent("POST /local/flags", {});
  const { rules } = config.duel_matchmaking_v1;
  expect(parseDuelRules(rules)).toEqual(rules);
  // A single field that the schema does not know is enough to turn the rules down.
  expect(parseDuelRules({ ...rules, link: "" })).toBeNull();
  const documents = [
    { documentType: "duel_rules", documentVersion: rules.version, accepted: true },
  ];
  // This consent names no source, so it does not count as the user's own and the next check is
  // false. Only acceptDuelRules, which sends the source, makes it true.
  await send("POST /v1/me/consents", { documents }, token);
  expect(await duelRulesAccepted(token, rules.version)).toBe(false);
  expect(await acceptDuelRules(token, rules)).toBe(true);

  // Uses up the three duels of the day, so the fourth is refused.
  await Promise.all([1, 2, 3].map(() => sent("POST /v1/duels", { game: "device" })));
  expect(duelRefusalCode(await createDuel(token, "device").catch((error) => error))).toBe(
    "daily_limit",
  );
});
