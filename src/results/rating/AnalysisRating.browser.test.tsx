/*
 * Covers the rating of an analysis from the first answer to the reasons, the vote hook on its own,
 * and the stars for one's own round. `send` is a mock in place of the server, and `slowAnswer`
 * holds an answer back, so a test can look at the screen before it comes or let a later vote
 * overtake it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render, renderHook } from "vitest-browser-react";
import type { AnalysisRatingVote } from "../../api/schemas/coach-session";
import { track } from "../../core/telemetry/queue";
import { signIn, slowAnswer } from "../../core/util/testing";
import { setTrainerLooks } from "../../ui/switches/trainer-looks";
import "../../ui/tokens.css";
import "../../ui/base.css";
import { AnalysisRating } from "./AnalysisRating";
import { RoundSelfRating } from "./RoundSelfRating";
import { rememberedVote, useAnalysisVote } from "./use-analysis-vote";

// With `spy` the real functions still run, and their calls are recorded.
vi.mock("../../core/telemetry/queue", { spy: true });

const THANKS = "Спасибо, учтём";
const FAILED = "Ответ не отправился. Попробуйте ещё раз.";
const voteOf = (helpful: boolean): AnalysisRatingVote => ({
  helpful,
  ratedAt: "2026-03-09T10:00:00Z",
});

/**
 * A vote is remembered by session id and outlives its component. Without a fresh id for each vote,
 * one test would find the answer of another.
 */
let session = 0;
/** The vote on an analysis that nobody has seen before. */
function newVote() {
  session += 1;
  const send = vi.fn(async (_token: string, _id: string, helpful: boolean, _details?: object) =>
    voteOf(helpful),
  );
  return { accessToken: signIn("anna"), sessionId: `take-${session}`, trainer: "impromptu", send };
}

// The newer round is on by default here, so a row asks with the full words too. Clearing the mocks
// lets the counts of `track` start from zero.
beforeEach(() => {
  vi.clearAllMocks();
  setTrainerLooks({ trainer_round_v11: true });
});

test("a yes is thanked for at once, sent once, and remembered by a card that comes again", async () => {
  const vote = newVote();
  const { answer, give } = slowAnswer<AnalysisRatingVote>();
  vote.send.mockReturnValueOnce(answer);
  const screen = await render(<AnalysisRating {...vote} />);

  await screen.getByRole("button", { name: "Да" }).click();
  await expect.element(screen.getByRole("status")).toHaveTextContent(THANKS);
  // The thanks don't wait for the server, but the event does.
  expect(track).not.toHaveBeenCalled();
  give(voteOf(true));

  await vi.waitFor(() =>
    expect(track).toHaveBeenCalledExactlyOnceWith("analysis_rated", {
      answer: "helpful",
      trainer: "impromptu",
    }),
  );
  // A yes goes out with three arguments, without any details.
  expect(vote.send).toHaveBeenCalledExactlyOnceWith(vote.accessToken, vote.sessionId, true);

  // The new key mounts a fresh component, so the thanks can come only from the remembered vote. It
  // has to be a card, as a row doesn't look that vote up.
  await screen.rerender(<AnalysisRating {...vote} look="card" key="again" />);
  await expect.element(screen.getByRole("status")).toHaveTextContent(THANKS);
});

test("a no asks why, and what was chosen is sent and read back in its fixed order", async () => {
  const vote = newVote();
  const screen = await render(<AnalysisRating {...vote} look="card" />);

  await screen.getByRole("button", { name: "Не очень" }).click();
  await expect.element(screen.getByRole("group", { name: "Что не так с разбором" })).toHaveFocus();
  await expect.element(screen.getByRole("button", { name: "Отправить" })).not.toBeInTheDocument();
  // Pressed in the opposite order to the one expected below.
  await screen.getByRole("button", { name: "Не про то" }).click();
  await screen.getByRole("button", { name: "Совет общий" }).click();
  await screen.getByRole("button", { name: "Отправить" }).click();

  await expect
    .element(screen.getByRole("status"))
    .toHaveTextContent("Поняли: «совет общий; не про то». Этот разбор увидит команда.");
  // The bare no went out before this call. An untouched comment is sent as null, not as an empty
  // text.
  expect(vote.send.mock.lastCall).toEqual([
    vote.accessToken,
    vote.sessionId,
    false,
    { reasons: ["generic_advice", "off_topic"], comment: null },
  ]);
  // The no and its reasons are two sends but one event.
  expect(track).toHaveBeenCalledOnce();
});

test("a comment is counted towards its end, and survives a send that fails", async () => {
  const vote = newVote();
  const screen = await render(<AnalysisRating {...vote} />);
  await screen.getByRole("button", { name: "Не очень" }).click();
  const comment = screen.getByRole("textbox", { name: "Или напишите своими словами" });

  // The count appears for the last 60 characters: 239 is one short of it, 240 is the first to show
  // it.
  await comment.fill("а".repeat(239));
  await expect.element(screen.getByText("из 300")).not.toBeInTheDocument();
  await comment.fill("а".repeat(240));
  await expect.element(screen.getByText("240 из 300")).toBeVisible();

  // Set only now, when the no has already been sent, so it is the reasons that fail.
  vote.send.mockRejectedValueOnce(new Error("offline"));
  await screen.getByRole("button", { name: "Отправить" }).click();
  await expect.element(screen.getByRole("status")).toHaveTextContent(FAILED);
  await expect.element(comment).toHaveValue("а".repeat(240));
});

test("a vote that fails asks again; one that was outrun by the reasons doesn't", async () => {
  const vote = newVote();
  const screen = await render(<AnalysisRating {...vote} />);
  vote.send.mockRejectedValueOnce(new Error("offline"));
  await screen.getByRole("button", { name: "Да" }).click();
  await expect.element(screen.getByRole("status")).toHaveTextContent(FAILED);

  const first = slowAnswer<AnalysisRatingVote>();
  vote.send.mockReturnValueOnce(first.answer);
  await screen.getByRole("button", { name: "Не очень" }).click();
  await screen.getByRole("button", { name: "Слишком длинно" }).click();
  await screen.getByRole("button", { name: "Отправить" }).click();
  // The no fails only after its reasons have arrived, so its failure must not replace the words of
  // thanks.
  first.fail(new Error("late"));
  await expect.element(screen.getByRole("status")).toHaveTextContent("«слишком длинно»");
});

test.each(["succeeds", "fails"])(
  "a vote that %s after the next one changes nothing",
  async (how) => {
    const vote = newVote();
    const first = slowAnswer<AnalysisRatingVote>();
    vote.send.mockReturnValueOnce(first.answer);
    const { result, act } = await renderHook(() => useAnalysisVote(vote, null));
    await act(async () => {
      // Not awaited yet: its answer is held until the second vote is through.
      const overtaken = result.current.answer(false);
      await result.current.answer(true);
      if (how === "fails") first.fail(new Error("late"));
      else first.give(voteOf(false));
      await overtaken;
    });
    // Whichever way the first vote ends, neither the shown state nor the remembered vote may go
    // back to it.
    expect(result.current).toMatchObject({ settled: true, failed: false });
    expect(rememberedVote(vote.sessionId)).toBe(true);
  },
);

// The first rating has an old no, which is thanked for without asking for reasons. The second has
// neither card nor switch, so it uses the plain copy and shows no question.
test("a vote from the history is thanked for, and without the newer round the words are plain", async () => {
  setTrainerLooks({});
  const vote = newVote();
  const screen = await render(
    <>
      <AnalysisRating {...vote} rated={false} />
      <AnalysisRating {...vote} />
    </>,
  );
  await expect.element(screen.getByRole("status")).toHaveTextContent(THANKS);
  await expect.element(screen.getByRole("button", { name: "Не полезно" })).toBeVisible();
  await expect.element(screen.getByText("Разбор помог?")).not.toBeInTheDocument();
});

// A value of 3 presses three stars, not just the third.
test("stars say how it went", async () => {
  const choose = vi.fn();
  const screen = await render(<RoundSelfRating value={3} onChange={choose} />);
  const group = screen.getByRole("group", { name: "Как прошло выступление?" });
  expect(group.getByRole("button", { pressed: true }).elements()).toHaveLength(3);
  await group.getByRole("button", { name: "5 из 5" }).click();
  expect(choose).toHaveBeenCalledWith(5);
});
