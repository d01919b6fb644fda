/*
 * Runs the sign-out hook in a real browser page and checks when it leaves at once and when it asks
 * first. Each test fills the device's storage through the app's own writers, presses the button,
 * and then reads the dialog or the spy that stands for leaving. The last test follows a confirmed
 * sign-out down to the emptied storage.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { reportTrainerRound } from "../../api/trainers/rounds";
import { dropReportsOfLeaver } from "../../api/trainers/unsent-reports";
import { fakeNetwork } from "../../core/api/testing";
import { registerSignOutTask, runSignOutTasks } from "../../core/bridge/sign-out";
import { tokenSubject } from "../../core/token-subject";
import { signIn } from "../../core/util/testing";
import { writeDraft } from "../../practice/own/own-storage";
import { writeSupportNewDraft, writeSupportThreadDraft } from "../../support/tickets/drafts";
import { saveTextCoachResult } from "../../trainers/coach/results-store";
import { dropTakesOfLeaver } from "../../voice/offline/offline-take-flush";
import { readQueuedTakeIds } from "../../voice/offline/offline-take-list";
import { keepTake, offlineTakeStore } from "../../voice/offline/offline-takes";
import { useSignOut } from "./use-sign-out";

/**
 * The exact match tells the dialog's «Выйти» from «Выйти из аккаунта».
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });

/**
 * The smallest host for the hook: it has to draw `question`, or no dialog could appear.
 */
function WayOut(props: { accessToken: string; onWebSignOut: () => void }) {
  const { signOut, question } = useSignOut(props);
  return (
    <>
      <button type="button" onClick={signOut}>
        Выйти из аккаунта
      </button>
      {question}
    </>
  );
}

async function pressWayOut(accessToken: string) {
  // The spy still runs the real tasks, so a confirmed sign-out really clears what they clear.
  const leave = vi.fn(runSignOutTasks);
  const { unmount } = await render(<WayOut accessToken={accessToken} onWebSignOut={leave} />);
  await button("Выйти из аккаунта").click();
  return { leave, unmount };
}

test("whoever loses nothing leaves at once, and a guest is told what would be lost", async () => {
  const anna = await pressWayOut(signIn("anna"));
  expect(anna.leave).toHaveBeenCalledOnce();
  // Two mounted hosts would give two buttons of the same name, and the next click could not
  // choose.
  await anna.unmount();

  const { leave } = await pressWayOut(signIn("guest", { guest: true }));
  // The dot in the pattern takes an ordinary or a no-break space alike.
  await expect.element(page.getByRole("alertdialog")).toHaveTextContent(/серия и.разборы пропадут/);
  await button("Остаться").click();
  expect(leave).not.toHaveBeenCalled();
});

test("only a training that the server's history lacks is a reason to ask", async () => {
  const token = signIn("vera");
  const training = { draft: "Моя речь", rewrite: "Моя новая речь", score: 70 };
  // With an analysis the result is no reason to ask; the same training saved below with `analysis:
  // null` is.
  saveTextCoachResult(token, { ...training, analysis: { scores: {} } } as never);
  const first = await pressWayOut(token);
  expect(first.leave).toHaveBeenCalledOnce();
  await first.unmount();

  saveTextCoachResult(token, { ...training, analysis: null } as never);
  await pressWayOut(token);
  await expect.element(page.getByRole("alertdialog")).toHaveTextContent(/новые версии речей:.1\./);
});

test("a form that was opened, or emptied again, is no draft", async () => {
  const token = signIn("clara");
  // Three ways to be blank: an empty new form, a thread reply of one space, and an empty practice
  // step.
  writeSupportNewDraft({ kind: "bug", text: "" });
  writeSupportThreadDraft("1", " ");
  writeDraft("run", "step", "");
  const first = await pressWayOut(token);
  expect(first.leave).toHaveBeenCalledOnce();
  await first.unmount();

  // The same form with words in it now counts as one draft, while the other two stay blank.
  writeSupportNewDraft({ kind: "bug", text: "Нет звука" });
  await pressWayOut(token);
  await expect.element(page.getByRole("alertdialog")).toHaveTextContent(/черновики:.1\./);
});

test("what still waits on the device goes with its speaker, after a yes", async () => {
  const token = signIn("boris");
  // Leaving runs only registered tasks, so the two that clear takes and reports are added here.
  // Each registration returns its remover, called at the end to keep other tests unaffected.
  const removeTasks = [dropTakesOfLeaver, dropReportsOfLeaver].map(registerSignOutTask);
  // Without a network the round's report stays unsent on the device.
  fakeNetwork(() => "offline");
  const round = { topicId: "1", mode: "speech", speakElapsedSec: 40, clientRoundId: "1" } as const;
  await reportTrainerRound(token, { ...round, topicTitle: "Мой развод" });
  await keepTake(
    token,
    { clientSessionId: "one", scenarioId: "raise" } as never,
    { clientSessionId: "one" } as never,
  );
  const account = tokenSubject(token) ?? "";
  const { leave } = await pressWayOut(token);
  await expect
    .element(page.getByRole("alertdialog"))
    .toHaveTextContent(/удалятся неотправленные записи:.1, неотправленные занятия:.1\./);
  // Asking alone removes nothing; the take is still queued until the yes.
  expect(readQueuedTakeIds(account)).toEqual(["one"]);

  await button("Выйти").click();
  // The clearing may finish after the click, hence the wait.
  await vi.waitFor(() => expect(readQueuedTakeIds(account)).toEqual([]));
  expect(await offlineTakeStore()?.list(account)).toEqual([]);
  expect(JSON.stringify(localStorage)).not.toContain("Мой развод");
  expect(leave).toHaveBeenCalledOnce();
  for (const removeTask of removeTasks) removeTask();
});
