/*
 * Follows one game through its wait, the hand-off to a result and its end, with fake timers in
 * place of real waiting. The session module keeps its state in module variables, so each test
 * loads a fresh copy through openPage. How a game ended is read from the mocked telemetry call,
 * which is made once the session is over.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { track } from "../../core/telemetry/queue";
import { memoryStorage } from "../../core/util/testing";
import { WaitGameEngine } from "./engine";

vi.mock("../../core/telemetry/queue", () => ({ track: vi.fn() }));

let storage: Storage;

beforeEach(() => {
  vi.useFakeTimers({ now: 100_000 });
  // Pages opened within one test share this storage, as reloads of one tab would.
  storage = memoryStorage();
  vi.mocked(track).mockClear();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** A page that has just loaded. */
async function openPage(sessionStorage = storage) {
  // Must come before the import, since the module reads the hidden mark while it loads.
  vi.stubGlobal("sessionStorage", sessionStorage);
  vi.resetModules();
  const game = await import("./session");
  return {
    ...game,
    /** A wait whose game has begun. */
    play(trainer: Parameters<typeof game.attachWaitGame>[0] = "impromptu") {
      const session = game.attachWaitGame(trainer, Date.now());
      const engine = new WaitGameEngine(false, () => 0.5);
      game.startWaitGame(session, engine);
      return { session, engine };
    },
  };
}

const endings = () => vi.mocked(track).mock.calls.map(([, details]) => details?.opened_result_via);

test("a wait game that is played on above the result ends after half a minute", async () => {
  const game = await openPage();
  const { session, engine } = game.play();
  // Without a touch the claim would end the game as "auto" and return false.
  game.touchWaitGame(session);
  engine.pop(engine.spawn().id);
  game.detachWaitGame(session);
  expect(game.claimWaitGameHandoff("result", ["impromptu"])).toBe(true);

  vi.advanceTimersByTime(3000);
  game.touchWaitGame(session);
  // The touch at 3 seconds replaces the idle timer of 4 seconds with what is left of the 30
  // seconds since the claim: 27,000 ms.
  vi.advanceTimersByTime(26_999);
  expect(engine.paused).toBe(false);
  vi.advanceTimersByTime(1);
  expect(engine.paused).toBe(true);

  game.openWaitGameResult(session);
  // No timer left over may report the game a second time.
  vi.runAllTimers();
  expect(vi.mocked(track).mock.calls).toEqual([
    [
      "wait_game",
      {
        trainer: "impromptu",
        started: true,
        pops: 1,
        played_after_ready_ms: 30_000,
        opened_result_via: "button",
      },
    ],
  ]);
});

test("a wait screen that comes back in time finds its game, a later one doesn't", async () => {
  const game = await openPage();
  const { session } = game.play();
  game.detachWaitGame(session);
  // 1500 ms is within the 2000 a detached game is kept, and attaching clears the timer that would
  // end it.
  vi.advanceTimersByTime(1500);
  expect(game.attachWaitGame("impromptu", Date.now())).toMatchObject({
    id: session.id,
    phase: "playing",
  });
  vi.advanceTimersByTime(5000);
  expect(endings()).toEqual([]);

  game.detachWaitGame(session);
  // A result of another trainer leaves the game alone, so its own timer ends it.
  expect(game.claimWaitGameHandoff("result", ["retell"])).toBe(false);
  vi.advanceTimersByTime(2000);
  expect(endings()).toEqual(["none"]);
  expect(game.attachWaitGame("impromptu", Date.now()).phase).toBe("waiting");
});

test("a wait game ends with its result, unless another result takes it over", async () => {
  const game = await openPage();
  const { session } = game.play();
  game.touchWaitGame(session);
  game.detachWaitGame(session);
  game.claimWaitGameHandoff("first", ["impromptu"]);
  game.releaseWaitGameHandoff("first");
  // The release ends the game in a timeout, which finds a new host here and does nothing.
  expect(game.claimWaitGameHandoff("second", ["impromptu"])).toBe(true);
  vi.advanceTimersByTime(100);
  expect(endings()).toEqual([]);

  game.releaseWaitGameHandoff("second");
  vi.advanceTimersByTime(0);
  expect(endings()).toEqual(["none"]);
});

test("a hidden game stays away until the browser is closed, and keeps what was popped", async () => {
  const first = await openPage();
  const { session, engine } = first.play();
  engine.pop(engine.spawn().id);
  // Hiding drops the engine, so its pops are first copied into the session.
  first.hideWaitGame();
  first.endWaitGame(session, "none");
  expect(track).toHaveBeenCalledWith("wait_game", expect.objectContaining({ pops: 1 }));

  const phaseOf = ({ play, attachWaitGame, detachWaitGame }: typeof first) => {
    const { session: next } = play();
    detachWaitGame(next);
    // play returns the session from before the start, so attaching again is what shows the phase
    // the game reached.
    return attachWaitGame("impromptu", Date.now()).phase;
  };
  expect(phaseOf(first)).toBe("waiting");
  // A reload with the same storage stays hidden; with an empty one, below, the game starts again.
  expect(phaseOf(await openPage())).toBe("waiting");
  expect(phaseOf(await openPage(memoryStorage()))).toBe("playing");
});
