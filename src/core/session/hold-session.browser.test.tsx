/*
 * Checks in a real browser that an answer for one account never shows up under the next.
 * `Greeting` reads through `useAnswer` and `Sender` acts through `useAction`, while the cases
 * decide with `slowAnswer` when each promise settles, so that a change of account can fall between
 * question and answer. The last case holds a session directly, without a component.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn, slowAnswer } from "../util/testing";
import { holdSession } from "./hold-session";
import { clearCurrentSession, StaleSessionError } from "./scope";
import { useAction } from "./use-action";
import { useAnswer } from "./use-answer";

type Read = (token: string) => Promise<string>;

function Greeting({
  token,
  read,
  subject = "name",
}: {
  token: string;
  read: Read;
  subject?: string;
}) {
  // The read belongs to the token's account and the subject together; a change of subject alone
  // must also discard the answer under way.
  const [name, askAgain] = useAnswer(token, subject, () => read(token));
  if (name.stage === "loading") return <p>Загружаем</p>;
  if (name.stage === "ready") return <p>Привет, {name.data}</p>;
  return (
    <button type="button" onClick={askAgain}>
      Повторить
    </button>
  );
}

interface SenderProps {
  token: string;
  send: () => Promise<string>;
  onSent: (answer: string) => void;
}

function Sender({ token, send, onSent }: SenderProps) {
  // `sameSession` wraps the awaited answer before `onSent` sees it. Without it, an answer that
  // comes after a change of account would still be passed on.
  const [sending, run] = useAction(token, async (sameSession) => {
    onSent(sameSession(await send()));
  });
  return (
    <button type="button" onClick={run}>
      {sending.stage}
    </button>
  );
}

afterEach(() => clearCurrentSession());

test.each(["succeeds", "fails"])(
  "a slow read that %s after a change of account reaches nobody",
  async (how) => {
    const annas = slowAnswer<string>();
    const boriss = slowAnswer<string>();
    const shown: string[] = [];

    const anna = signIn("anna");
    const screen = await render(<Greeting token={anna} read={() => annas.answer} />);
    // Collects every text the screen passes through, since a wrong name could flash up and be gone
    // before an assertion looks.
    const watcher = new MutationObserver(() => shown.push(screen.container.textContent ?? ""));
    watcher.observe(screen.container, { subtree: true, childList: true, characterData: true });

    // The answer arrives while the screen still has Anna's token, the worst moment for it.
    const boris = signIn("boris");
    if (how === "fails") annas.fail(new Error("503"));
    else annas.give("Анна");
    // Leaves time for a stray answer to be drawn while the screen still has Anna's token;
    // otherwise the new token could hide the mistake.
    await new Promise((resolve) => setTimeout(resolve, 50));
    await screen.rerender(<Greeting token={boris} read={() => boriss.answer} />);
    await expect.element(screen.getByText("Загружаем")).toBeVisible();

    boriss.give("Борис");
    await expect.element(screen.getByText("Привет, Борис")).toBeVisible();
    watcher.disconnect();
    // Anna's name would betray the late success, and the repeat button the late failure.
    expect(shown.join()).not.toMatch(/Анна|Повторить/);
  },
);

test("a late answer about the subject before is dropped", async () => {
  const token = signIn("anna");
  const first = slowAnswer<string>();
  const screen = await render(<Greeting token={token} read={() => first.answer} />);
  await screen.rerender(<Greeting token={token} subject="nickname" read={async () => "Аня"} />);
  await expect.element(screen.getByText("Привет, Аня")).toBeVisible();

  first.give("Анна");
  // Lets the callbacks of the late answer run first. The render after it would then bring out
  // anything they had stored.
  await new Promise((resolve) => setTimeout(resolve));
  await screen.rerender(<Greeting token={token} subject="nickname" read={async () => "Аня"} />);
  expect(screen.container.textContent).toBe("Привет, Аня");
});

test("a failed read can be repeated, and a renewed token doesn't read again", async () => {
  const read = vi.fn<Read>().mockRejectedValueOnce(new Error("503")).mockResolvedValue("Анна");
  const screen = await render(<Greeting token={signIn("anna")} read={read} />);
  await screen.getByRole("button", { name: "Повторить" }).click();
  await expect.element(screen.getByText("Привет, Анна")).toBeVisible();

  await screen.rerender(<Greeting token={signIn("anna")} read={read} />);
  await expect.element(screen.getByText("Привет, Анна")).toBeVisible();
  // One call failed and one was the repeat; the second sign-in of the same account adds none.
  expect(read).toHaveBeenCalledTimes(2);
});

test("a button acts once at a time, says what failed, and is silent for those who left", async () => {
  const answers = [slowAnswer<string>(), slowAnswer<string>()];
  // The mock has already recorded the current call when this runs, so the first call takes index 0
  // and the second index 1. A third would be rejected.
  const send = vi.fn(() => answers[send.mock.calls.length - 1]?.answer ?? Promise.reject());
  const onSent = vi.fn();

  const screen = await render(<Sender token={signIn("anna")} send={send} onSent={onSent} />);
  const button = screen.getByRole("button");
  await button.click();
  await button.click();
  // The second press came while the first answer was still open, and must not send again.
  expect(send).toHaveBeenCalledOnce();
  answers[0]?.fail(new Error("503"));
  await expect.element(button).toHaveTextContent("failed");

  await button.click();
  signIn("boris");
  answers[1]?.give("Анна");
  // The stale answer makes `sameSession` throw, which must end as `idle` and not as `failed`:
  // whoever holds the phone now didn't press.
  await expect.element(button).toHaveTextContent("idle");
  expect(onSent).not.toHaveBeenCalled();
});

test("work of a held session stops at its next answer", async () => {
  const sameSession = holdSession(signIn("anna"));
  expect(sameSession(await Promise.resolve("hers"))).toBe("hers");
  expect(sameSession.isOver(new Error("503"))).toBe(false);

  signIn("boris");
  expect(() => sameSession("hers")).toThrow(StaleSessionError);
  // The same ordinary error counted as a failure to show while Anna was signed in. Now `isOver`
  // finds her session gone, whatever the error is.
  expect(sameSession.isOver(new Error("503"))).toBe(true);
});
