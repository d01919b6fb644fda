/*
 * Takes one essay through its whole life: a failed sending, a reload, a return with remarks and
 * the acceptance. The course has one lesson with one checkpoint, so whatever holds the lesson open
 * can be this essay alone. The server's clock is moved by hand, and the page learns of a new
 * status by asking again.
 */
import { expect, test } from "./journey.ts";

const FILM = "/media/courses/talk.mp4";
const COURSE = {
  id: "0f3b7c52-91f4-4d5e-8a53-2f6f0b7f5f10",
  title: "Говорить коротко",
  modules: [
    {
      id: "one",
      title: "Начало",
      ordinal: 1,
      lessons: [
        {
          id: "talk",
          title: "Речь",
          ordinal: 1,
          videoUrl: FILM,
          checkpoints: [
            {
              id: "plan",
              type: "essay",
              atSec: 1,
              question: "Пришлите план речи",
              minWords: 4,
              points: 5,
            },
          ],
        },
      ],
    },
  ],
};
/**
 * Four words, exactly the minWords of the checkpoint.
 */
const TEXT = "Одна мысль, один слушатель";

test("an essay survives a lost network and a reload, comes back from the expert, and holds its lesson until it is accepted", async ({
  page,
  server,
}) => {
  const press = (name: string | RegExp) => page.getByRole("button", { name }).last().click();
  const later = async (minutes: number) => {
    // Moves the server's clock only: later(6) adds 360,000 ms there, and the press then fetches
    // what has changed.
    await server.setClock({ advanceMs: minutes * 60_000 });
    await press("Обновить статус проверки");
  };
  const completed = async () =>
    (await server.readCalls("*/progress", "POST")).filter(
      ({ body }: { body: { status: string } }) => body.status === "completed",
    );
  // A locator looks its element up at each use, so this one still works after the reload.
  const film = page.locator("video");
  async function openLesson() {
    await press("Курсы");
    await press(/Говорить коротко/);
    await film.evaluate((video: HTMLVideoElement) => video.play());
  }

  const media = [{ url: FILM, mimeType: "video/mp4", durationSec: 3, description: "Зал" }];
  await server.setContent("courses", { items: [COURSE], media });
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  const { signInUrl } = await server.addAccount({ onboarded: true });
  await page.goto(signInUrl);
  await openLesson();

  const answer = page.getByLabel("Ответ на задание");
  await answer.fill(TEXT);
  // Aborted in the browser, so the first answer never reaches the server.
  await page.route("**/assessment-submissions", (route) => route.abort());
  await press("Отправить на проверку");
  await expect(page.getByText("Не удалось отправить ответ. Попробуйте ещё раз.")).toBeVisible();
  await page.unroute("**/assessment-submissions");
  // The route is lifted first, and the text has to come back from what was kept before the reload.
  await page.reload();
  await openLesson();
  await expect(answer).toHaveValue(TEXT);
  await press("Отправить на проверку");
  await expect(page.getByText("Ответ ожидает проверки.")).toBeVisible();

  await press("Продолжить видео");
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.ended)).toBe(true);
  // The film has run to its end, yet the lesson isn't reported as completed while the essay waits.
  expect(await completed()).toEqual([]);

  await later(6);
  await expect(page.getByText("Допишите, пожалуйста")).toBeVisible();
  await press("Отправить повторно");
  await expect(page.getByText("Ответ отправлен и ожидает проверки.")).toBeVisible();
  await later(6);
  await expect(page.getByText("Ответ принят. Начислено баллов: 5.")).toBeVisible();
});
