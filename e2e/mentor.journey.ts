/*
 * Checks the mentor by voice and in writing, mostly by the calls that the server has recorded.
 * Both tests enter through openMentor and provoke a failed, held back or refused answer, then
 * compare what the page sent before and after it.
 */
import type { Page } from "@playwright/test";
import { hearing } from "./fake-voice.ts";
import { expect, type LocalServer, test } from "./journey.ts";
import { tellMentor } from "./mentor-steps.ts";
import { App } from "./shots/app.ts";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

async function openMentor(page: Page, server: LocalServer) {
  const app = new App(page, server, "browser");
  await app.asAnna();
  await app.tab("Практика");
  await app.press(/наставник/i, "Изменить");
  return app;
}

test("a talk: one attempt to start it, one turn for a hold, and one end once the reply was heard", async ({
  page,
  server,
}) => {
  const app = await openMentor(page, server);
  await server.addFault({ path: "/v1/speech/session/start", status: 500 });
  await app.press("Начать диалог", "Не удалось подтвердить начало диалога");
  await app.press("Начать диалог", "Говорю — можно перебить");
  const starts = await server.readCalls("/v1/speech/session/start");
  expect(starts).toHaveLength(2);
  // Equal bodies mean that the second press repeats the same attempt and does not begin another
  // talk.
  expect(starts[1].body).toEqual(starts[0].body);

  // A gate for the turn's answer: the route below holds the request until answer() is called, so
  // the end can be pressed while the reply is still due.
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route("**/v1/speech/session/*/turn", async (route) => {
    await isAnswered;
    await route.continue();
  });
  await tellMentor(app);
  await app.press("Завершить диалог", /^Дождёмся ответа на последнюю реплику/);
  answer();
  await app.see("Говорю — можно перебить");
  // The end was asked for, but may not be sent while the reply is being spoken.
  expect(await server.readCalls("/v1/speech/session/*/end")).toEqual([]);
  await app.see("Итог диалога");
  const [end, ...more] = await server.readCalls("/v1/speech/session/*/end");
  expect([end.body, more]).toEqual([{ reason: "user" }, []]);
  expect(await server.readCalls("/v1/speech/session/*/turn")).toHaveLength(1);
});

test("in writing: enough words, one attempt for the same content, and another way at the limit", async ({
  page,
  server,
}) => {
  const app = await openMentor(page, server);
  await page.getByRole("tab", { name: "Текст" }).click();
  const field = page.getByRole("textbox", { name: "Ваша ситуация" });
  const send = app.button("Получить разбор");
  // 39 letters with three spaces on either side make 45 characters. The minimum counts 39 without
  // the spaces, the limit of 6000 counts all 45, and one letter is missing for the button.
  await field.fill(`   ${"а".repeat(39)}   `);
  await app.see("39/40 минимум · 45/6000");
  await expect(send).toBeDisabled();

  await field.fill("На созвонах я молчу, а потом злюсь на себя.");
  // Ten minutes in the queue, so no analysis gets ready during the test.
  await server.steerTakes({ queuedMs: 600_000 });
  await send.click();
  await app.see("Разбор ещё готовится.");
  // The app is opened anew and the text is not typed again, so the draft has to survive.
  await openMentor(page, server);
  await send.click();
  await app.see("Разбор ещё готовится.");
  await server.addFault({
    path: "/v1/speech/analyze",
    status: 429,
    body: { error: "COACH_LIMIT_REACHED" },
  });
  // Changes what is sent, so the next press must count as a new attempt with an id of its own.
  await page.getByText("Показать разбор в профиле").click();
  await send.click();
  await app.see("Разборы закончились.");
  const ids = (await server.readCalls("/v1/speech/analyze")).map(
    ({ body }: { body: { clientSessionId: string } }) => body.clientSessionId,
  );
  // The first two sends had the same content, the third came after the change.
  const [first, second, third] = ids.slice(-3);
  expect(second).toBe(first);
  expect(third).not.toBe(first);
  await expect(send).toHaveCount(0);
  await app.press("Без подсказки");
  await expect(page.getByRole("heading", { name: "Экспромт", level: 1 })).toBeVisible();
});
