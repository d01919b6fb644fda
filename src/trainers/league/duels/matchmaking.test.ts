/*
 * Exercises the search with mocked server calls and a clock that the tests move by hand.
 * openSearch hands out a search that is enabled, loaded and has its rules accepted, so each test
 * can begin with a join or replace a single answer. The tickets share one id and one set of base
 * fields, which makes them successive states of the same search.
 */
import { expect, test, vi } from "vitest";
import type { MatchmakingTicket } from "../../../api/schemas/duels";
import { createMatchmaking } from "./matchmaking";

const SEARCHING = {
  id: "t",
  game: "synonyms",
  botLevel: "easy",
  createdAt: "2026-03-01T10:00:00Z",
  serverNow: "2026-03-01T10:00:00Z",
  deadline: "2026-03-01T10:00:30Z",
  state: "searching",
  pollAfterMs: 1000,
} as const satisfies MatchmakingTicket;
/**
 * pollAfterMs belongs to a searching ticket; the other states are built from what remains.
 */
const { pollAfterMs: _, ...SEARCH } = SEARCHING;
/**
 * The deadline lies 50 seconds after the time at which the clock starts. The test of the bot that
 * leaves counts on that distance.
 */
const READY = {
  ...SEARCH,
  state: "ready",
  duelId: "d",
  opponent: { kind: "human", nickname: "Точка" },
  readyDeadline: "2026-03-01T10:00:50Z",
  ownConfirmed: false,
  peerConfirmed: false,
} as const satisfies MatchmakingTicket;
const CANCELLED: MatchmakingTicket = { ...SEARCH, state: "cancelled", reason: "cancelled" };

/** A search whose person has accepted the rules. */
async function openSearch() {
  // Numbered ids show in the calls whether a request was repeated or made anew.
  let ids = 0;
  const api = {
    current: vi.fn(async () => ({ ticket: null as MatchmakingTicket | null })),
    list: vi.fn(async () => ({ duels: [], perDay: 3, usedToday: 0 })),
    rules: async () => ({
      version: "duel-rules-v1" as const,
      title: "Правила",
      paragraphs: ["Да"],
    }),
    accepted: vi.fn(async () => true),
    accept: async () => true,
    join: vi.fn(async (..._: unknown[]): Promise<MatchmakingTicket> => SEARCHING),
    resolve: vi.fn(async (): Promise<MatchmakingTicket> => SEARCHING),
    cancel: vi.fn(async (): Promise<MatchmakingTicket> => CANCELLED),
    confirm: vi.fn(async (): Promise<MatchmakingTicket> => ({ ...READY, ownConfirmed: true })),
    start: vi.fn(),
    view: vi.fn(),
  };
  const releaseMicrophone = vi.fn();
  const now = { ms: Date.parse(SEARCHING.serverNow) };
  const search = createMatchmaking({
    current: () => true,
    accountCurrent: () => true,
    releaseMicrophone,
    onStarted: vi.fn(),
    preflight: async () => true,
    api,
    newId: () => `id ${++ids}`,
    clock: () => now.ms,
  });
  // Both are needed before join does anything: a search starts disabled, and it refuses until its
  // list and rules are loaded.
  search.setEnabled(true);
  await search.load();
  return { search, api, releaseMicrophone, now };
}

test("a search that didn't arrive is asked for again under the same id, the next one under another", async () => {
  const { search, api } = await openSearch();
  // The error doesn't tell whether the request reached the server, so the second join has to
  // repeat "id 1". Its success uses that id up, and the join after the cancel gets "id 2".
  api.join.mockRejectedValueOnce(new Error("offline"));
  await search.join("synonyms", "easy");
  expect(search.state.get()).toMatchObject({ ticket: null, error: expect.any(String) });
  await search.join("synonyms", "easy");
  // Without this the third join would be ignored, because a search is still active.
  await search.cancel();
  await search.join("synonyms", "easy");
  expect(api.join.mock.calls.map(([, , id]) => id)).toEqual(["id 1", "id 1", "id 2"]);
});

test("who leaves the page stops looking, and the microphone goes", async () => {
  const { search, api, releaseMicrophone } = await openSearch();
  await search.join("synonyms", "easy");
  api.resolve.mockResolvedValue(READY);
  await search.poll();
  // The answer confirms this side alone, so the ticket stays "ready" and the microphone is kept
  // for the duel to come.
  await search.ready();
  expect(api.confirm).toHaveBeenCalledWith("t", "d");
  expect(releaseMicrophone).not.toHaveBeenCalled();

  search.setVisible(false);
  // setVisible doesn't wait for its cancel, so the test has to.
  await vi.waitFor(() => expect(search.state.get().ticket).toEqual(CANCELLED));
  expect(api.cancel).toHaveBeenCalledExactlyOnceWith("t");
  expect(releaseMicrophone).toHaveBeenCalled();
  // Coming back doesn't revive the search: a cancelled ticket isn't active, poll returns early and
  // resolve stays at its one call.
  search.setVisible(true);
  await search.poll();
  expect(api.resolve).toHaveBeenCalledOnce();
});

test("a bot that has waited long enough is asked for no more", async () => {
  const { search, api, now } = await openSearch();
  await search.join("synonyms", "easy");
  const opponent = { kind: "bot", level: "easy", label: "Бот", modelVersion: "1" } as const;
  api.resolve.mockResolvedValue({ ...READY, opponent });
  await search.poll();
  // The server's time is now reckoned as 10:00:51, one second past readyDeadline. Both poll and
  // ready give up before they ask anything.
  now.ms += 51_000;
  await search.poll();
  await search.ready();
  expect(api.resolve).toHaveBeenCalledOnce();
  expect(api.start).not.toHaveBeenCalled();
});

test("a started duel that was played already leaves the way free", async () => {
  const { search, api } = await openSearch();
  const { opponent, duelId } = READY;
  const started: MatchmakingTicket = { ...SEARCH, state: "started", duelId, opponent };
  api.current.mockResolvedValue({ ticket: started });
  // The duel is still open because the other side hasn't played, but this person has. Were the
  // ticket kept, join would refuse a new search.
  api.view.mockResolvedValue({ status: "open", attempt: { submitted: true } });
  await search.load();
  expect(search.state.get().ticket).toBeNull();
});
