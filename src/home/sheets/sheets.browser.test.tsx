/*
 * Runs the goal and feedback sheets in a real browser against a faked network. The goal test goes
 * through a pause, a failed save and a retry. The feedback tests join the sheet with its hook and
 * count the requests, to see when the server is asked at all and what the device remembers between
 * mounts.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { closeTopModal } from "../../ui/sheet/modal-focus";
import { FeedbackPromptSheet } from "./FeedbackPromptSheet";
import { GoalRefineSheet } from "./GoalRefineSheet";
import { useFeedbackPrompt } from "./use-feedback-prompt";

let token = "";
// The marks for a sent or postponed review live in localStorage; left over from one test, they
// would silence the prompt in the next.
beforeEach(() => {
  localStorage.clear();
  token = signIn("anna");
});

test("a reached goal is set anew, and a blog counts as a stage", async () => {
  // Read anew at each request, so changing it later turns the failing quiz save into a working
  // one. The trajectory request succeeds throughout.
  let answer: Outcome = 500;
  const calls = fakeNetwork(({ url }) =>
    url.includes("trajectory") ? Response.json({ focusKey: "public" }) : answer,
  );
  const told = { onFocusChange: vi.fn(), onRequizAnswers: vi.fn(), onRefined: vi.fn() };
  const onClose = vi.fn();
  const sheet = (open: boolean) => (
    <GoalRefineSheet accessToken={token} open={open} onClose={onClose} {...told} />
  );
  const screen = await render(sheet(true));
  const choose = (name: RegExp) => screen.getByRole("button", { name }).click();

  await choose(/^Ведение блога/);
  await choose(/^Теряю структуру/);
  await choose(/^Голосом и текстом/);
  await expect.element(screen.getByText(/^Шаг 4 из 4\. Ответы обновят траекторию/)).toBeVisible();

  // Going back only puts it away.
  closeTopModal();
  expect(onClose).toHaveBeenCalledOnce();
  // The same component is rerendered closed and then open, not mounted again, so the three answers
  // given so far must still be there.
  await screen.rerender(sheet(false));
  await screen.rerender(sheet(true));
  await choose(/^5 минут/);
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Не сохранилось");
  expect(told.onRefined).not.toHaveBeenCalled();

  answer = Response.json({});
  // The same option again is the retry: the sheet is still on the last step.
  await choose(/^5 минут/);
  await vi.waitFor(() => expect(told.onRefined).toHaveBeenCalledOnce());
  const answers = { goal: "blog", friction: "structure", format: "mixed", pace: "5" };
  expect(told.onRequizAnswers).toHaveBeenCalledWith(answers);
  expect(told.onFocusChange).toHaveBeenCalledWith("public");
  // The last request is the trajectory update, and it carries the normalized goal: "blog" in the
  // quiz becomes "public" here.
  expect(calls.at(-1)?.body).toEqual({ focusKey: "public" });
  // onClose is a mock and open stays true, so the sheet remains visible and shows that it went
  // back to the first step.
  await expect.element(screen.getByText(/^Шаг 1 из 4/)).toBeVisible();
});

/**
 * Joins the hook and the sheet, so that closing, sending and putting off act on the hook's real
 * state.
 */
function Prompt({ mayAsk }: { mayAsk: boolean }) {
  const { isOpen, close } = useFeedbackPrompt({ accessToken: token, mayAsk });
  return <FeedbackPromptSheet accessToken={token} open={isOpen} onClose={close} />;
}

test("a review is asked for when its time has come, and not again after one was sent", async () => {
  const calls = fakeNetwork(() => Response.json({ shouldAsk: true, reason: "eligible" }));
  const screen = await render(<Prompt mayAsk={false} />);
  // While mayAsk is false, not even the server is asked.
  expect(calls).toHaveLength(0);
  await screen.rerender(<Prompt mayAsk />);

  const send = screen.getByRole("button", { name: "Отправить" });
  // Trimmed, this is a single character, one short of the minimum.
  await screen.getByRole("textbox").fill(" а ");
  await expect.element(send).toBeDisabled();
  await screen.getByRole("textbox").fill(" Помогает! ");
  await send.click();
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
  expect(calls.at(-1)?.body).toEqual({ kind: "review", message: "Помогает!" });

  await screen.unmount();
  await render(<Prompt mayAsk />);
  // The two are the question whether to ask and the review itself; mounting again adds none, as
  // the sent mark is already on the device.
  expect(calls).toHaveLength(2);
});

test('a review that is put off is asked for in a month, one closed by "back" the next time', async () => {
  const calls = fakeNetwork(() => Response.json({ shouldAsk: true, reason: "eligible" }));
  const first = await render(<Prompt mayAsk />);
  await expect.element(first.getByRole("dialog")).toBeVisible();
  // Going back leaves no snooze behind, which is why the second mount below shows the sheet again.
  closeTopModal();
  await expect.element(first.getByRole("dialog")).not.toBeInTheDocument();
  await first.unmount();

  const second = await render(<Prompt mayAsk />);
  await second.getByRole("button", { name: "Не сейчас" }).click();
  await vi.waitFor(() => expect(calls.at(-1)?.url).toContain("/dismiss"));
  await second.unmount();

  // Counted after the dismissal has gone out, so any further request would come from the third
  // mount, which the snooze should keep quiet.
  const asked = calls.length;
  await render(<Prompt mayAsk />);
  expect(calls).toHaveLength(asked);
  const days =
    (Number(localStorage.getItem("sanvel.feedback.snoozeUntil")) - Date.now()) / 86_400_000;
  // One decimal place allows about 0.05 of a day, a little over an hour, for the time the test
  // itself takes.
  expect(days).toBeCloseTo(30, 1);
});

test("the server knows of a review from another device", async () => {
  fakeNetwork(() => Response.json({ shouldAsk: false, reason: "already_submitted" }));
  await render(<Prompt mayAsk />);
  // The server's "already_submitted" is written down on this device as well, under the same key
  // that sending a review sets.
  await vi.waitFor(() => expect(localStorage.getItem("sanvel.feedback.submitted")).toBe("1"));
});
