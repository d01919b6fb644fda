/*
 * Walks a member through the program on its seventh day: two spoken minutes are analysed through
 * the API, six days apart on the server's clock, and the app then compares them. After that a step
 * of day 2 is opened and must count once on the way back. The order matters, since the program
 * starts from the first minute and the comparison needs the id of the second.
 */
import { DAY_MS } from "../src/core/app-day.ts";
import { expect, test } from "./journey.ts";
import { openProgram } from "./program.ts";

test("day 7 compares two minutes, and a step counts on the way back from its trainer", async ({
  page,
  server,
}) => {
  const { accessToken, signInUrl } = await server.addAccount({ onboarded: true });
  const headers = { authorization: `Bearer ${accessToken}` };
  // Calls the API as the member, outside the page, and gives the parsed answer.
  const post = async (path: string, data: object) =>
    (await page.request.post(path, { headers, data })).json();

  async function sayMinute([goalFit, clarity, structure, specificity, vocabulary]: number[]) {
    // Fixes the scores of the coming analysis, so the comparison can be told in advance. The text
    // is the same both times.
    await server.steerTakes({
      scores: { goalFit, clarity, structure, specificity, vocabulary },
      stages: [],
    });
    const { sessionId } = await post("/v1/speech/analyze", {
      mode: "text",
      scenarioId: "diagnosis-self-intro",
      scenarioTitle: "Минута о себе",
      scenarioPrompt: "Расскажите о себе",
      targetOutcome: "",
      text: "Меня зовут Вера, я пять лет проектирую мосты и учу этому других.",
      saveToHistory: true,
      clientSessionId: crypto.randomUUID(),
    });
    // Stops here if the analysis gave no id, as the later steps are built on it.
    expect(sessionId).toBeTruthy();
    return sessionId;
  }

  // Started 6 days ago, the program is at day 7 today: the first day counts as 1.
  await server.setClock({ now: new Date(Date.now() - 6 * DAY_MS).toISOString() });
  await post("/v1/me/program", { sessionId: await sayMinute([60, 62, 58, 66, 66]) });
  await server.setClock({ now: new Date().toISOString() });
  const sessionId = await sayMinute([70, 62, 66, 68, 68]);
  const { events } = await (
    await page.request.get("/v1/me/achievement-events", { headers })
  ).json();
  // Acknowledges the events of the two minutes before the app opens, so it doesn't meet them as
  // new.
  for (const { id } of events) await post(`/v1/me/achievement-events/${id}/ack`, {});

  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.goto(signInUrl);
  await openProgram(page, { source: "repeat", repeatDone: { day: 7, sessionId } });
  const comparison = page.getByRole("region", { name: "Было → стало" });
  // The mean of the first scores is 312 / 5 = 62.4, of the second 334 / 5 = 66.8; rounded they
  // give 62, 67 and +5.
  await expect(comparison).toContainText("62 → 67 +5");
  await expect(comparison).toContainText("Балл вырос на 5");

  await page.getByRole("button", { name: "День 2", exact: true }).click();
  const diction = page.getByRole("listitem").filter({ hasText: "Дикция" });
  // A double press must not count the step twice.
  await diction.getByRole("button", { name: "Открыть" }).dblclick();
  await page.getByRole("button", { name: "Назад" }).first().click();
  await expect(diction).toContainText("Сделано");
  // An array has to match in length, too, so a second call to complete would fail here.
  expect(await server.readCalls("*/complete")).toMatchObject([
    { path: "/v1/me/program/days/2/steps/0/complete" },
  ]);

  await page.getByRole("button", { name: "На главную" }).click();
  await expect(page.locator(".bottom-nav")).toBeVisible();
});
