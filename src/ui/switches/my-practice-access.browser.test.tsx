/*
 * Checks through a tiny component how access follows the server: it is asked at first and again
 * when the window gets the focus. The tests hold answers back, spoil them or leave them out, to
 * see which one the screen ends up showing.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn, slowAnswer } from "../../core/util/testing";
import { useMyPracticeAccess } from "./my-practice-access";

/**
 * An `output` element has the role "status", by which the tests find it.
 */
function Hub({ token }: { token: string }) {
  return <output>{useMyPracticeAccess(token) ? "Моя практика" : "закрыто"}</output>;
}

const answer = (enabled: unknown) => Response.json({ enabled });

test("the section opens and closes as the server says, and the last question counts", async () => {
  const fetch = vi.spyOn(window, "fetch").mockImplementation(async () => answer(true));
  const screen = await render(<Hub token={signIn("anna")} />);
  const section = screen.getByRole("status");
  await expect.element(section).toHaveTextContent("Моя практика");

  const slow = slowAnswer<Response>();
  // Only the next question gets this held-back answer; the focus after it is answered with false
  // at once.
  fetch.mockImplementationOnce(() => slow.answer);
  window.dispatchEvent(new Event("focus"));
  fetch.mockImplementation(async () => answer(false));
  window.dispatchEvent(new Event("focus"));
  await expect.element(section).toHaveTextContent("закрыто");
  // The older yes arrives after the newer no and must not open the section again.
  slow.give(answer(true));
  // Gives the late answer time to take effect; checked at once, the text would be right even if
  // the answer were wrongly used.
  await new Promise((resolve) => setTimeout(resolve, 20));
  await expect.element(section).toHaveTextContent("закрыто");
});

test.each([
  ["a refusal", async () => Response.json({ error: "BUSY" }, { status: 409 })],
  ["an answer of another shape", async () => answer("yes")],
])("the section stays open after %s", async (_, failure) => {
  const fetch = vi.spyOn(window, "fetch").mockImplementation(async () => answer(true));
  const screen = await render(<Hub token={signIn("anna")} />);
  const section = screen.getByRole("status");
  await expect.element(section).toHaveTextContent("Моя практика");

  // Clearing the calls lets the poll below count only the question that the focus raises.
  const asked = fetch.mockClear().mockImplementation(failure);
  window.dispatchEvent(new Event("focus"));
  await expect.poll(() => asked.mock.calls.length).toBe(1);
  await new Promise((resolve) => setTimeout(resolve, 20));
  await expect.element(section).toHaveTextContent("Моя практика");
});

test("another account begins without it", async () => {
  const fetch = vi.spyOn(window, "fetch").mockImplementation(async () => answer(true));
  const screen = await render(<Hub token={signIn("anna")} />);
  await expect.element(screen.getByRole("status")).toHaveTextContent("Моя практика");

  // This question is never answered, so what the second account sees can't come from the server,
  // nor may it come from the first account.
  fetch.mockImplementation(() => new Promise(() => {}));
  await screen.rerender(<Hub token={signIn("boris")} />);
  await expect.element(screen.getByRole("status")).toHaveTextContent("закрыто");
});
