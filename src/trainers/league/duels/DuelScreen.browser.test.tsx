/*
 * Runs DuelScreen in a browser against a fake server that gives one fixed duel for any request.
 * The first test follows a finished duel to the search for the next opponent; the second moves a
 * fake clock past the last moment at which a round can be resumed.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../../core/api/testing";
import { signIn } from "../../../core/util/testing";
import { DuelScreen } from "./DuelScreen";

/**
 * An empty `detail` is enough here, because the duel below has no round whose answers could be
 * marked.
 */
const score = (points: number) => ({ counted: true, score: points, detail: {} });

test("a lost duel with a bot ends with one's bird, and leads to the next one", async () => {
  // One point against three, and a bot as the opponent, so the title has to be the one for a loss
  // to a bot and not the one with a name.
  const duel = {
    id: "7",
    game: "device",
    source: "matchmaking",
    opponentKind: "bot",
    opponent: { kind: "bot", level: "medium" },
    status: "finished",
    createdAt: "2026-03-09T12:00:00Z",
    expiresAt: "2026-03-11T12:00:00Z",
    you: { side: "challenger", nickname: "Анна" },
    round: null,
    attempt: { submitted: true, score: score(1) },
    opponentAttempt: { started: true, submitted: true, score: score(3) },
    rematch: null,
    result: { outcome: "opponent", youWon: false },
  };
  fakeNetwork(() => Response.json(duel));
  const ways = { onClose: vi.fn(), onFindOpponent: vi.fn(), onOpenDuel: vi.fn(), onToast: vi.fn() };
  const screen = await render(
    <DuelScreen token={signIn("anna")} target={{ duelId: "7" }} {...ways} />,
  );
  await expect.element(screen.getByRole("heading", { name: "Победа бота" })).toBeVisible();
  // Only one's own step has a picture, so finding one shows that the loser's step is drawn with
  // it.
  expect(document.querySelector(".sv-podium img")).not.toBeNull();
  await screen.getByRole("button", { name: "Найти соперника" }).click();
  expect(ways.onFindOpponent).toHaveBeenCalledOnce();
});

test("a round that was left can be begun anew for as long as it says, and not a second more", async () => {
  // Date and the intervals move together by hand, which makes each tick of the countdown exact.
  // Other timers stay real, so the waiting in expect.element works.
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"] });
  const now = Date.now();
  // Builds server times relative to the frozen moment, so the result does not depend on the day on
  // which the test runs.
  const at = (ms: number) => new Date(now + ms).toISOString();
  // The deadline is 83 seconds away and the screen is expected to offer 3 of them: a start has to
  // leave 80 seconds for the round itself.
  const duel = {
    id: "7",
    game: "synonyms",
    status: "open",
    createdAt: at(0),
    expiresAt: at(48 * 3_600_000),
    you: { side: "challenger", nickname: "Анна" },
    round: { game: "synonyms", word: "смелый", letter: "о" },
    attempt: { issuedAt: at(0), deadline: at(83_000), submitted: false },
  };
  fakeNetwork(() => Response.json(duel));
  const screen = await render(
    <DuelScreen
      token={signIn("anna")}
      target={{ duelId: "7" }}
      onClose={vi.fn()}
      onOpenDuel={vi.fn()}
      onToast={vi.fn()}
    />,
  );
  await expect.element(screen.getByText("Начать можно ещё 3 секунды.")).toBeVisible();
  vi.advanceTimersByTime(1000);
  await expect.element(screen.getByText("Начать можно ещё 2 секунды.")).toBeVisible();
  // Four seconds in all have now passed, one more than the three on offer, so the note about the
  // missed round replaces the button.
  vi.advanceTimersByTime(3000);
  await expect.element(screen.getByText("Раунд не засчитан: время вышло")).toBeVisible();
  await expect
    .element(screen.getByRole("button", { name: "Продолжить раунд" }))
    .not.toBeInTheDocument();
  // The real clock is put back, so a test that follows in this file does not start with a frozen
  // one.
  vi.useRealTimers();
});
