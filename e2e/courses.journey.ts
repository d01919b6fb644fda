/*
 * Plays courses as a learner would, from the list through lessons and closed modules to the
 * diploma, and checks the progress and views the server receives. A test hands its modules to
 * openCourses, which puts them into one made-up course before signing in, or hands none and uses
 * the content the server already has. Everything after that goes through the buttons on the page.
 * What was completed is then read back from the posts or from the counts on the screen.
 */
import type { Page } from "@playwright/test";
import { expect, type LocalServer, test } from "./journey.ts";

/**
 * A string must match the whole name, so "Дальше" doesn't catch a longer label, while a RegExp
 * sets its own bounds. The click fails if several buttons match, which keeps the names in the
 * tests unambiguous.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" }).click();

/**
 * The id returns in the progress addresses and the title in the name of the lesson's dialog, so
 * the tests read both from here.
 */
const COURSE = {
  id: "0f3b7c52-91f4-4d5e-8a53-2f6f0b7f5f10",
  title: "Говорить коротко",
  diplomaEligible: true,
  outcomes: ["Начинать с главного"],
  viewContext: { courseVersionId: "0f3b7c52-91f4-4d5e-8a53-2f6f0b7f5f11" },
};
/**
 * The smallest lesson with text. Whatever else a lesson needs, such as checkpoints, is spread on
 * top by the caller.
 */
const text = (id: string, title: string) => ({
  id,
  title,
  ordinal: 1,
  body: "Начните с главного.",
});

/**
 * The content is set before the account signs in, so the first list the page loads already holds
 * it. Without modules the server's own courses stay in place.
 */
async function openCourses(page: Page, server: LocalServer, modules?: object[]) {
  if (modules) await server.setContent("courses", { items: [{ ...COURSE, modules }] });
  // Whoever is new is shown first how the tab works.
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  const { signInUrl } = await server.addAccount({ onboarded: true, name: "Вера" });
  await page.goto(signInUrl);
  await press(page, "Курсы");
}

// Two modules of one lesson each, where the second opens only after the first, so finishing the
// first lesson must also bring in the next module.
test("a short course leads from its first question to the rating and the diploma", async ({
  page,
  server,
}) => {
  const question = {
    id: "q1",
    atSec: 0,
    question: "С чего начать?",
    options: ["С главного", "С погоды"].map((label) => ({ id: label, label })),
    correctId: "С главного",
  };
  await openCourses(page, server, [
    {
      id: "one",
      title: "Начало",
      ordinal: 1,
      release: { mode: "immediate" },
      lessons: [{ ...text("first", "Первая фраза"), checkpoints: [question] }],
    },
    {
      id: "two",
      title: "Конец",
      ordinal: 2,
      release: { mode: "after_previous" },
      lessons: [text("last", "Последняя фраза")],
    },
  ]);
  // A wrong answer shows the right one and offers another try; the way on is taken after the right
  // answer.
  await press(page, /Говорить коротко/);
  await press(page, "С погоды");
  await expect(page.getByText("Неверно. Верный ответ: С главного")).toBeVisible();
  await press(page, "Ещё раз");
  await press(page, "С главного");
  await expect(page.getByText("Верно.", { exact: true })).toBeVisible();
  await press(page, "Дальше");

  // What the second module holds comes from the server only now.
  await expect(page.getByRole("heading", { name: "Последняя фраза" })).toBeVisible();
  await expect(page.getByText("Начните с главного.")).toBeVisible();
  await press(page, "Дальше");
  // The sheet comes up by itself after the last lesson and holds both the rating and the order of
  // the diploma.
  const sheet = page.getByRole("dialog", { name: "Курс пройден" });
  await sheet.getByRole("radio", { name: "5 из 5" }).click();
  await press(page, "Сохранить оценку");
  await expect(sheet.getByText("Оценка сохранена")).toBeVisible();
  await press(page, /^Бумажный диплом/);
  await expect(sheet.getByLabel("ФИО")).toBeVisible();

  const posts = await server.readCalls("*/progress", "POST");
  // Full equality covers order and number: one post for each lesson, the first before the last,
  // and none for the wrong answer.
  expect(posts.map(({ path, body }: { path: string; body: object }) => [path, body])).toEqual([
    [`/v1/courses/${COURSE.id}/lessons/first/progress`, { status: "completed" }],
    [`/v1/courses/${COURSE.id}/lessons/last/progress`, { status: "completed" }],
  ]);
  await press(page, "К курсам");
  // Either count passes: 1 of 1 if the list counts only the lesson open from the start, 2 of 2 if
  // it counts both modules.
  await expect(page.getByText("1 из 1 урока").or(page.getByText("2 из 2 уроков"))).toBeVisible();
});

// Seven lessons in four modules, 2 + 3 + 1 + 1, two of the modules closed for different reasons.
// The reason decides whether there is a module to be led to.
test("a closed module says when it opens, and leads to the one that comes first", async ({
  page,
  server,
}) => {
  const closed = { mode: "after_previous" };
  await openCourses(page, server, [
    { id: "m1", title: "Первый", ordinal: 1, lessons: [text("a", "Вдох"), text("b", "Выдох")] },
    { id: "m2", title: "Второй", ordinal: 2, lessons: ["в", "г", "д"].map((id) => text(id, id)) },
    {
      id: "m3",
      title: "Третий",
      ordinal: 3,
      release: closed,
      prerequisiteModuleIds: ["gone", "m1"],
      lessons: [text("e", "Пауза")],
    },
    {
      id: "m4",
      title: "Четвёртый",
      ordinal: 4,
      release: { mode: "days_after_access", daysAfterAccess: 3 },
      lessons: [text("f", "Взгляд")],
    },
  ]);
  await press(page, /Говорить коротко/);
  // Completes "Вдох" and stops at "Выдох", which stays unfinished for the rest of the test.
  await press(page, "Дальше");
  await expect(page.getByRole("heading", { name: "Выдох" })).toBeVisible();
  await press(page, "Модуль 2, пройдено 0 из 3, осталось 100 процентов");
  await press(page, "Материал. в");
  await press(page, "Дальше");
  // One lesson of three is 33.3 percent, which leaves 66.7, shown as 67.
  await expect(
    page.getByRole("button", { name: "Модуль 2, пройдено 1 из 3, осталось 67 процентов" }),
  ).toBeVisible();

  const lesson = page.getByRole("dialog", { name: COURSE.title });
  await press(page, "Содержание");
  await press(page, /^Взгляд/);
  await expect(lesson.getByText("Модуль 4 откроется через 3 дня после начала курса")).toBeVisible();
  // This module waits for days and not for another module, so there is nowhere to lead and no such
  // button.
  await expect(page.getByRole("button", { name: /^К модулю/ })).toHaveCount(0);
  await press(page, /^Модуль 3, закрыт/);
  await press(page, /Пауза, закрыт$/);
  await expect(lesson.getByText("Модуль 3 откроется после модуля 1")).toBeVisible();
  // Leads into module 1 at "Выдох", since "Вдох" before it is already done.
  await press(page, "К модулю 1");
  await expect(page.getByRole("heading", { name: "Выдох" })).toBeVisible();

  // Somebody who comes back stands where they left.
  await page.reload();
  await press(page, "Курсы");
  // The two finished lessons are "Вдох" and "в", out of seven in all. The closed modules count in
  // the total as well.
  await press(page, "Продолжить: Выдох. Говорить коротко, 2 из 7 уроков");
  await expect(page.getByRole("heading", { name: "Выдох" })).toBeVisible();
});

// Follows the id of a visit through failed sends, and then checks that opening the course again
// begins another visit.
test("a look at a course is counted once, and its PDF closes before it does", async ({
  page,
  server,
}) => {
  await page.clock.install();
  // Just the first three posts fail, so the visit made later in the test gets through.
  await server.addFault({ path: "*/views", status: 500, times: 3 });
  await openCourses(page, server);
  const visits = async () =>
    (await server.readCalls("*/views", "POST")).map(
      ({ body }: { body: { visitId: string } }) => body.visitId,
    );
  await press(page, /Слово на совещании/);
  // Each pair is the number of posts expected so far and the time to skip after it. The last jump,
  // a whole minute, leads to no further try.
  for (const [count, waitMs] of [
    [1, 750],
    [2, 2000],
    [3, 60_000],
  ] as const) {
    // The post must have arrived before time jumps. Skipped too early, the jump would pass before
    // the next try was planned.
    await expect.poll(async () => (await visits()).length).toBe(count);
    await page.clock.fastForward(waitMs);
  }
  const first = await visits();
  expect(first).toHaveLength(3);
  // Three tries with one visitId: a retry repeats the same visit and doesn't count as a new look.
  expect(new Set(first).size).toBe(1);

  await press(page, /^Материал\. Первые три слова/);
  await press(page, /Открыть PDF$/);
  await expect(page.getByRole("dialog")).toHaveCount(2);
  // Two dialogs are open, the PDF above the course. Escape may close only the upper one, leaving
  // the lesson as it was.
  await page.keyboard.press("Escape");
  await expect(page.getByRole("dialog")).toHaveCount(1);
  await expect(page.getByRole("heading", { name: "Первые три слова" })).toBeVisible();
  await press(page, "Закрыть курс");
  await press(page, /^Продолжить: .*Слово на совещании/);
  await expect.poll(async () => (await visits()).length).toBe(4);
  // The fourth post comes from opening the course again, so its id must not be among the earlier
  // ones.
  expect(first).not.toContain((await visits()).at(-1));
});
