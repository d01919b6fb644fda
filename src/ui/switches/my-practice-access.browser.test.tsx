import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn, slowAnswer } from "../../core/util/testing";
import { useMyPracticeAccess } from "./my-practice-access";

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
  fetch.mockImplementationOnce(() => slow.answer);
  window.dispatchEvent(new Event("focus"));
  fetch.mockImplementation(async () => answer("yes"));
  window.dispatchEvent(new Event("focus"));
  await expect.element(section).toHaveTextContent("закрыто");
  slow.give(answer(true));
  await new Promise((resolve) => setTimeout(resolve, 20));
  await expect.element(section).toHaveTextContent("закрыто");
});

test("another account begins without it", async () => {
  const fetch = vi.spyOn(window, "fetch").mockImplementation(async () => answer(true));
  const screen = await render(<Hub token={signIn("anna")} />);
  await expect.element(screen.getByRole("status")).toHaveTextContent("Моя практика");

  fetch.mockImplementation(() => new Promise(() => {}));
  await screen.rerender(<Hub token={signIn("boris")} />);
  await expect.element(screen.getByRole("status")).toHaveTextContent("закрыто");
});
