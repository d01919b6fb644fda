/*
 * Drives challenge runs in a real browser and checks what happens to a take when its sheet is
 * closed, its sending fails or its author throws it away. `record` brings a run to the point where
 * the upload is on its way and hands back `give`, so each test decides what happens before the
 * server answers. `Verdict` turns the hold on the level ceremony into text that can be waited for.
 * Later requests get a new fake network in the tests that send again.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { fakeNetwork, type Outcome } from "../../../core/api/testing";
import { pause } from "../../../core/util/pause";
import { signIn, slowAnswer } from "../../../core/util/testing";
import { readChromeHide } from "../../../ui/state/chrome-hide";
import {
  type ChallengeLaunch,
  setLevelChallengesEnabled,
  startChallengeLaunch,
  useLevelCeremonyHold,
} from "../../../ui/state/levels/challenge";
import { popOverlay } from "../../../ui/state/overlay-stack";
import { launchOf } from "../../../ui/state/testing";
import { ChallengeRun } from "./ChallengeRun";

const READING = launchOf("speech", "a", {
  speech: [
    {
      takeId: "a-1",
      lines: ["Добрый вечер"],
      sceneId: "",
      role: "Ведущий",
      topic: "",
      view: "full",
      ordinarySec: 10,
    },
  ],
});
const CARDS = launchOf("tongue", "a", {
  cards: [{ takeId: "a-1", cardId: "", text: "Карл у Клары", repetitions: 1 }],
});
const QUESTION = launchOf("trainer", "a", {
  challengeId: "trainer.3",
  takeIds: ["a-1", "a-2"],
  ownScreen: true,
});

// The switch is shared by the whole module, so it is put back after each test.
beforeEach(() => setLevelChallengesEnabled(true));
afterEach(() => setLevelChallengesEnabled(false));

const button = (name: RegExp) => page.getByRole("button", { name });
const Verdict = () => <output>{useLevelCeremonyHold() ? "Ждём вердикт" : "Играем"}</output>;

/** A take that is recorded, and whose answer takes its time. */
async function record(launch: ChallengeLaunch, start: RegExp, stop: RegExp) {
  // The upload stays open until `give` is called. Other requests get "not_recorded", which lets a
  // run with a question start at its first take.
  const { answer, give } = slowAnswer<Outcome>();
  const calls = fakeNetwork(({ url }) =>
    /challenge-take|analyze/.test(url) ? answer : Response.json({ status: "not_recorded" }),
  );
  await render(
    <>
      <ChallengeRun trainer={launch.trainer} accessToken={signIn("anna")} />
      <Verdict />
    </>,
  );
  startChallengeLaunch(launch);
  await button(start).click();
  await expect.element(button(stop)).toBeVisible();
  // On a busy machine the microphone has heard nothing yet.
  await pause(300);
  await button(stop).click();
  // Until the request is out, closing the sheet would throw the recording away instead of letting
  // it arrive.
  await vi.waitFor(() => expect(calls.some(({ url }) => /take|analyze/.test(url))).toBe(true));
  return { give, calls };
}
const READ = [READING, /^Начать запись/, /^Готово · /] as const;
const CARD = [CARDS, /^Записать/, /^Стоп/] as const;

test.each([READ, CARD])(
  "a last take that is heard after its sheet was closed has its verdict: %#",
  async (...take) => {
    const { give } = await record(...take);
    await userEvent.keyboard("{Escape}");
    await expect.element(page.getByText("Играем")).toBeVisible();
    // The answer comes after Escape, so the verdict can't come from a sheet that somebody is still
    // reading.
    give(Response.json({ measured: true, heardShare: 0.9, readToEnd: true }));
    await expect.element(page.getByText("Ждём вердикт")).toBeVisible();
  },
);

// Neither answer may close this run or ask for a new recording: both leave the button for sending
// again.
test.each([
  [403, {}],
  [422, { error: "COACH_AUDIO_TOO_SHORT" }],
])("a reading refused with %i is kept for another try", async (status, body) => {
  const { give } = await record(...READ);
  give(Response.json(body, { status }));
  await expect.element(page.getByRole("alert")).toHaveTextContent("Не отправилось");
  await expect.element(button(/^Отправить ещё раз/)).toBeVisible();
});

test.each(["×", "back", "back from the trainer"])(
  "a reading that wasn't sent isn't lost unasked: %s",
  async (way) => {
    const { give } = await record(...READ);
    // In this case the sheet is closed while the take is still being sent, and the failure has to
    // bring it back.
    if (way === "back from the trainer") await userEvent.keyboard("{Escape}");
    give(500);
    const dialog = page.getByRole("alertdialog");
    // A sheet that was closed meanwhile is there again: it lies over the trainer's own way back.
    await expect.element(button(/^Отправить ещё раз/)).toBeVisible();
    // The sheet's own button and the overlay stack are two separate ways out, and both have to ask
    // first.
    const leave = () =>
      way === "×"
        ? page.getByRole("button", { name: "Закрыть", exact: true }).last().click()
        : popOverlay();
    await leave();
    await expect.element(dialog).toHaveTextContent("Удалить запись?");
    // Keeping comes before deleting: the second `leave` shows that the question is asked again and
    // that the recording was still there.
    await dialog.getByRole("button", { name: "Оставить" }).click();
    await expect.element(dialog).not.toBeInTheDocument();
    await leave();
    await dialog.getByRole("button", { name: "Удалить" }).click();
    await expect.element(button(/^Отправить ещё раз/)).not.toBeInTheDocument();
    // With the recording gone, nothing may keep the tabs hidden.
    await expect.poll(() => readChromeHide().tabs).toBe(false);
  },
);

test("a reading that is thrown away while it is sent again isn't asked about any more", async () => {
  const { give } = await record(...READ);
  give(500);
  // A second open answer holds the new sending in the air, so the recording can be deleted in the
  // middle of it.
  const again = slowAnswer<Outcome>();
  fakeNetwork(() => again.answer);
  await button(/^Отправить ещё раз/).click();
  await expect.element(button(/^Слушаем запись/)).toBeVisible();
  popOverlay();
  await page.getByRole("alertdialog").getByRole("button", { name: "Удалить" }).click();
  await expect.poll(() => readChromeHide().tabs).toBe(false);
  // False means that the stack is empty: no leftover entry would swallow the next step back.
  expect(popOverlay()).toBe(false);

  // The failure comes after the deletion. It must not turn into an error stage, which would open
  // the sheet again.
  again.give(500);
  // The button is gone already, so the check means something only after the late failure has had
  // time to act.
  await pause(300);
  await expect.element(button(/^Отправить ещё раз/)).not.toBeInTheDocument();
});

test("a first answer that failed after its sheet was closed is sent again, and gets its question", async () => {
  const { give } = await record(QUESTION, /^Записать/, /^Стоп/);
  await userEvent.keyboard("{Escape}");
  give(500);
  await expect.element(button(/^Отправить ещё раз/)).toBeVisible();
  // The 409 says that the first upload did arrive. The run takes it as sent and goes on to the
  // question, which is still "waiting".
  fakeNetwork(({ url }) =>
    url.includes("analyze")
      ? Response.json({ code: "COACH_SESSION_ALREADY_EXISTS" }, { status: 409 })
      : Response.json({ status: "waiting" }),
  );
  await button(/^Отправить ещё раз/).click();
  await expect.element(page.getByText("Слушатель придумывает вопрос")).toBeVisible();
});

test("whoever leaves while the first answer is sent isn't followed by its question", async () => {
  const { give, calls } = await record(QUESTION, /^Записать/, /^Стоп/);
  await userEvent.keyboard("{Escape}");
  // Counted before the upload is answered, so whatever comes after this index was caused by that
  // answer.
  const before = calls.length;
  give(Response.json({ code: "COACH_SESSION_ALREADY_EXISTS" }, { status: 409 }));
  await new Promise((resolve) => setTimeout(resolve, 300));
  // The slice is compared with an empty list, so a failing run shows which requests were made.
  expect(calls.slice(before)).toEqual([]);
});
