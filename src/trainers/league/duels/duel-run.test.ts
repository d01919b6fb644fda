/*
 * Drives createDuelRun with a faked network, a clock that stands at noon and a microphone that
 * opens on command. Holding back the microphone's or the server's answer lets a test close the
 * screen between two steps of one start. What is checked is whether a round begins, which requests
 * go out, and whether the microphone is off again afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { duelDeadlineMs } from "../../../api/schemas/duels";
import { fakeNetwork } from "../../../core/api/testing";
import { forgetServerTime } from "../../../core/server-time";
import { signIn, slowAnswer } from "../../../core/util/testing";
import { createDuelRun } from "./duel-run";

const NOON = Date.parse("2026-03-09T12:00:00Z");

beforeEach(() => void vi.useFakeTimers({ now: NOON }));
// Server time is remembered outside the run, so what one test learnt about it would carry over
// into the next.
afterEach(() => {
  vi.useRealTimers();
  forgetServerTime();
});

/** A duel as the server hands it out at noon, with the round begun. */
const begunDuel = (game: "device" | "synonyms") => ({
  id: "7",
  game,
  status: "open",
  createdAt: new Date(NOON).toISOString(),
  expiresAt: new Date(NOON + 48 * 3_600_000).toISOString(),
  you: { side: "challenger", nickname: "Анна" },
  round: { game, word: "смелый", letter: "о", items: [] },
  attempt: {
    issuedAt: new Date(NOON).toISOString(),
    deadline: new Date(NOON + duelDeadlineMs(game)).toISOString(),
    submitted: false,
  },
});

/** The screen of a new duel. Its microphone opens when the test says so, unless it was called off. */
function openScreen() {
  const microphone = slowAnswer<void>();
  const screen = { isOpen: true, isMicrophoneOpen: false };
  let isWanted = true;
  const run = createDuelRun(
    { game: "synonyms" },
    {
      token: signIn("anna"),
      current: () => screen.isOpen,
      async openMicrophone() {
        await microphone.answer;
        // Decided after the wait: if the release came first, a late opening leaves the microphone
        // off and answers "denied".
        screen.isMicrophoneOpen = isWanted;
        return isWanted ? "open" : "denied";
      },
      releaseMicrophone() {
        isWanted = false;
        screen.isMicrophoneOpen = false;
      },
      onUnavailable: vi.fn(),
    },
  );
  // `current` turns false before dispose, so nothing that dispose sets off can still write to the
  // state.
  function close() {
    screen.isOpen = false;
    run.dispose();
  }
  return { run, screen, close, openMicrophone: () => microphone.give() };
}

/**
 * Advancing by 0 ms lets pending promises run on without moving the clock.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

test.each([
  ["tells its time", { date: new Date(NOON).toUTCString() }],
  ["hides the header with its time", undefined],
])("a duel begins on a phone whose clock is ahead, when the server %s", async (_, headers) => {
  fakeNetwork(() => Response.json(begunDuel("device"), { headers }));
  // The phone shows 12:10 while the round was issued at 12:00, so its start has to be judged by
  // the server's time.
  vi.setSystemTime(NOON + 600_000);
  const { run } = openScreen();
  await run.create("device");
  expect(run.state.get()).toMatchObject({ stage: "play", round: 1 });
});

test("whoever closes a duel while it begins is neither recorded nor heard", async () => {
  const answer = slowAnswer<Response>();
  const calls = fakeNetwork(() => answer.answer);

  // Closed while the microphone is still being asked for: the run gets "denied" and sends no
  // request, so no duel is created.
  const early = openScreen();
  void early.run.create("synonyms");
  early.close();
  early.openMicrophone();
  await settle();
  expect(early.screen.isMicrophoneOpen).toBe(false);
  expect(calls).toEqual([]);

  // Closed one step later, with the request under way. The microphone goes at once, and the duel
  // that arrives afterwards must not begin: the state stays as it was at the start.
  const late = openScreen();
  void late.run.create("synonyms");
  late.openMicrophone();
  await settle();
  expect(late.screen.isMicrophoneOpen).toBe(true);
  late.close();
  expect(late.screen.isMicrophoneOpen).toBe(false);
  answer.give(Response.json(begunDuel("synonyms")));
  await settle();
  expect(late.run.state.get()).toMatchObject({ stage: "intro", round: 0 });
});

test("a round that was left gives the microphone back, however it was left", async () => {
  fakeNetwork(() => Response.json(begunDuel("synonyms")));
  for (const leave of ["closes", "gives up"]) {
    const { run, screen, close, openMicrophone } = openScreen();
    // Allowed beforehand, so that create runs through without waiting for the test.
    openMicrophone();
    await run.create("synonyms");
    expect([run.state.get().stage, screen.isMicrophoneOpen]).toEqual(["play", true]);
    // Closing goes through dispose. Giving up goes through leaveRound, which also loads the duel
    // again from the same faked answer.
    if (leave === "closes") close();
    else await run.leaveRound();
    expect(screen.isMicrophoneOpen).toBe(false);
  }
});
