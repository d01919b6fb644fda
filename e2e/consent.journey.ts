/*
 * Checks when a person in the phone shell is asked to allow the analysis, and what leaves the
 * device before and after the answer. Both tests open the shell's page for a fresh account, draw
 * an impromptu topic and press the start button, which brings up the question. The first refuses,
 * then allows and records, reading the server's calls and the shell's keep-awake calls on the way.
 * The second cuts the network just before the press.
 */
import type { Page } from "@playwright/test";
import { hearing } from "./fake-voice.ts";
import { drawTopic, openImpromptu, skipPreparation } from "./impromptu-steps.ts";
import { awardOf, expect, type LocalServer, test } from "./journey.ts";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

/**
 * The dialog is found by its name, so an award or another sheet on the page isn't taken for the
 * question.
 */
const question = (page: Page) => page.getByRole("dialog", { name: "Перед первым разбором" });
const startButton = (page: Page) => page.getByRole("button", { name: "Начать · 1 минута" });

/** Without the other documents, which the app accepts by itself at its first start. */
async function sentConsents(server: LocalServer) {
  // The body is searched as text, so the consent is found wherever the request holds it. An empty
  // list means that no such consent was sent.
  const calls: { body: unknown }[] = await server.readCalls("/v1/native/me/consents", "POST");
  return calls.filter(({ body }) => JSON.stringify(body).includes("ai_processing"));
}

/** What the page has told the shell's switch so far. */
const keptAwake = (page: Page) =>
  page.evaluate(() =>
    window.sanvelStandin?.desk.callsOf("SanvelNativeShell.setKeepAwake").map(({ args }) => args[0]),
  );

test("in the phone shell a person is asked once, speaks with the screen on, and reads the analysis", async ({
  page,
  server,
}) => {
  // The account and its flags are set before the page opens, so the app's first requests already
  // find them.
  const { accountId } = await server.addAccount({ onboarded: true });
  await server.setFlags({ accountId, flags: { impromptu_one_tap_v1: false } });
  await server.steerTakes({ queuedMs: 1000, scores: { specificity: 40 } });
  // An award may come up at any step and cover the button to be pressed. The handler closes it
  // when it gets in the way of an action.
  await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
  await page.clock.install();
  await page.goto(`/local/shell/app?accountId=${accountId}`);
  await openImpromptu(page);
  await drawTopic(page);

  await startButton(page).click();
  await question(page).getByRole("button", { name: "Не сейчас" }).click();
  await expect(page.getByText("Разбор начнётся, когда вы разрешите.")).toBeVisible();
  // After a refusal neither the consent nor any sound may have been sent.
  expect(await sentConsents(server)).toEqual([]);
  expect(await server.readCalls("/v1/speech/analyze", "POST")).toEqual([]);

  // A refusal isn't kept as a final answer: the next press asks again, and this time the recording
  // follows.
  await startButton(page).click();
  await question(page).getByRole("button", { name: "Разрешить" }).click();
  await skipPreparation(page);
  // Only the latest call matters, as it decides the state of the screen. If the shell's object
  // were absent, the value would be undefined and the check would fail.
  expect((await keptAwake(page))?.at(-1)).toEqual({ enabled: true });
  // Lets 12 seconds of speech pass on the page's clock at once.
  await page.clock.fastForward(12_000);
  await page.getByRole("button", { name: "Готово" }).click();

  // The take first waits in the server's queue, so this gets a longer limit than other steps. The
  // limit is counted in real time, not on the page's clock.
  await expect(page.getByText("Главная точка роста")).toBeVisible({ timeout: 20_000 });
  // One consent for two showings of the question: only the allowing press sends it.
  expect(await sentConsents(server)).toHaveLength(1);
  // The screen must be released once the recording is over, or the phone would stay lit.
  expect((await keptAwake(page))?.at(-1)).toEqual({ enabled: false });
});

test("in the phone shell the question comes also when the line has gone before the first take", async ({
  page,
  context,
  server,
}) => {
  const { accountId } = await server.addAccount({ onboarded: true });
  await server.setFlags({ accountId, flags: { impromptu_one_tap_v1: false } });
  await page.addLocatorHandler(awardOf(page), (award) => award.press("Escape"));
  await page.goto(`/local/shell/app?accountId=${accountId}`);
  await openImpromptu(page);
  await drawTopic(page);
  // The app has to finish loading what it needs while the line is still there. Cut earlier, a
  // missing piece of the page could fail the test instead of the question.
  await page.waitForLoadState("networkidle");

  // Takes the whole context offline, so the question has to appear without any answer from the
  // server.
  await context.setOffline(true);
  await startButton(page).click();
  await expect(question(page)).toBeVisible();
});
