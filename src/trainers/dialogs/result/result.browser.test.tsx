/*
 * Checks the result view of the hybrid mode in a browser, with the API calls mocked so that each
 * test decides what the server answers. The feedback score lives in memory that the parent owns,
 * so setFeedback plays the parent and renders the view again with a new one. An analysis must be
 * queued before showResult, since the view asks for it by itself.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { ApiRequestError } from "../../../core/api/errors";
import { signIn } from "../../../core/util/testing";
import { requestDialogAnalysis, sendDialogFeedback } from "../dialogs-api";
import { INITIAL_DIALOG_MEMORY } from "../model/memory";
import { analysisOf, OUTCOME, runOf } from "../testing";
import { DialogHybridResult } from "./DialogHybridResult";

// Vitest lifts this above the imports, so the view under test gets the same mocks as the tests do.
vi.mock("../dialogs-api", () => ({ requestDialogAnalysis: vi.fn(), sendDialogFeedback: vi.fn() }));

const button = (name: string | RegExp) => page.getByRole("button", { name });
const text = (words: string) => expect.element(page.getByText(words, { exact: true }));
const asked = vi.mocked(requestDialogAnalysis);
// Drops the answers an earlier test has queued. The void matters: mockReset returns the mock,
// which is a function, and vitest would call a function returned from beforeEach as a cleanup.
beforeEach(() => void asked.mockReset());

/**
 * Hands back the callback mocks along with setFeedback, so a test can check what the view reported
 * to its parent.
 */
async function showResult() {
  const props = {
    token: signIn("anna"),
    run: runOf({ status: "finished", node: null, outcome: OUTCOME }),
    memory: INITIAL_DIALOG_MEMORY,
    busy: false,
    showInlineBack: false,
    onBack: vi.fn(),
    onReplay: vi.fn(),
    onNext: vi.fn(),
    onFeedback: vi.fn(),
  };
  const screen = await render(<DialogHybridResult {...props} />);
  // The same component stays mounted, so its own state, such as a comment already typed, outlives
  // the change of memory.
  const setFeedback = (feedback: number) =>
    screen.rerender(<DialogHybridResult {...props} memory={{ ...props.memory, feedback }} />);
  return { ...props, setFeedback };
}

test("a written talk gets one score, and shows how to say it better", async () => {
  asked.mockResolvedValue({ kind: "done", value: analysisOf() });
  const { onReplay, onNext } = await showResult();
  const score = page.getByRole("region", { name: "Как прошёл разговор: 69 из 100" });
  await expect.element(score).toHaveTextContent("Чем закончилось: компромисс");
  await expect.element(score).toHaveTextContent("по тексту");
  await expect.element(score).toHaveTextContent("69из 100");

  await button("Переиграть 2-й ход").click();
  expect(onReplay).toHaveBeenCalledWith("n2");
  await button("Что было на самом деле").click();
  await text("Он боится директора.").toBeVisible();
  // Opening the turns takes the motive off the page, which the next check shows.
  await button(/^Ход за ходом · 5/).click();
  await expect.element(page.getByText("Он боится директора.")).not.toBeInTheDocument();
  // The heading counts 5 turns, yet only 2 of them offer a way back in.
  expect(button("Переиграть с этого хода").elements()).toHaveLength(2);
  await button("Дальше").click();
  expect(onNext).toHaveBeenCalledWith(69, null);
});

test("a vote that didn't arrive can be sent again, and counts as the server has it", async () => {
  asked.mockResolvedValue({ kind: "done", value: analysisOf() });
  const { onFeedback, setFeedback } = await showResult();
  // Fails once only, so the second press on the same button gets the answer queued further down.
  vi.mocked(sendDialogFeedback).mockRejectedValueOnce(new TypeError("network"));
  await page.getByRole("radio", { name: "4 из 5" }).click();
  await page.getByLabelText("Что было не так? Можно не писать").fill("   ");
  await button("Отправить").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Не отправилось.");

  // It differs from the 4 that was chosen, so a 5 in onFeedback can only come from the reply.
  const feedback = { score: 5, comment: null, at: "2026-03-09T10:00:00Z" };
  vi.mocked(sendDialogFeedback).mockResolvedValueOnce({ duplicate: true, feedback });
  await button("Отправить").click();
  await vi.waitFor(() => expect(onFeedback).toHaveBeenCalledWith(5));
  // The third argument is the vote. The second try still carries the 4, and the three spaces have
  // become null.
  expect(vi.mocked(sendDialogFeedback).mock.lastCall?.[2]).toEqual({ score: 4, comment: null });
  await setFeedback(5);
  await text("Спасибо, учтём").toBeVisible();
});

test("an analysis that fails can be asked for again, but not when it is too much for today", async () => {
  // Two failures in a row: the first request takes the 500, which leaves a retry button, and the
  // press on it takes the 429, which doesn't.
  asked.mockRejectedValueOnce(new ApiRequestError(500, "no"));
  asked.mockRejectedValueOnce(new ApiRequestError(429, "no"));
  await showResult();
  await button("Попробовать ещё раз").click();
  await text("Разбор сегодня не получается. Итог сохранён — откройте разбор завтра.").toBeVisible();
  // The pattern matches a button with any name at all, so a single match means that the retry is
  // gone.
  expect(button(/./).elements()).toHaveLength(1);
});
