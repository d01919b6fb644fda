/*
 * Checks two things against a test server: that lists follow their content when it is swapped
 * under an account with old data, and that course modules open as lessons are completed and time
 * passes. Both tests open a server and sign up an account of their own, so they share no state.
 * Order matters inside them: the first leaves its traces before it replaces content, and the
 * second compares the same course before and after its lessons are completed.
 */
import { expect, test } from "vitest";
import { openTestServer } from "../testing";

test("every list survives that its content is replaced", async () => {
  const { send, signUp } = await openTestServer();
  const token = await signUp();
  const ask = (call: string, body?: object) => send(call, body, token);

  // What somebody has left behind in content that is gone soon.
  const [course] = (await ask("GET /v1/courses")).body.items;
  const lesson = `/v1/courses/${course.id}/lessons/kak-prohodit-potok`;
  await ask(`POST ${lesson}/progress`, { status: "in_progress" });
  const [material] = (await ask("GET /v1/knowledge/items")).body.items;
  await ask("POST /v1/knowledge/favorites", { contentUnitId: material.id });
  await ask(`POST /v1/knowledge/items/${material.id}/progress`, { status: "viewed" });
  await ask("POST /v1/calendar/efir-tost/register", {});
  await ask("POST /v1/notifications/read-all", {});
  await ask("POST /v1/my-practice/runs", { scenarioId: "say-no" });

  const mine = { id: "mine", title: "Своё" };
  const startsAt = "2026-03-09T10:00:00Z";
  // A row names the family in the PUT path, the key that holds the list in both the request and
  // the answer, the item to put there, and the calls that must then show it.
  const lists: [family: string, list: string, item: object, ...calls: string[]][] = [
    ["courses", "items", mine, "/v1/courses", "/v1/native/shared/courses"],
    ["materials", "items", mine, "/v1/knowledge/items"],
    ["diction", "items", mine, "/v1/knowledge/items?type=tongue_twister"],
    ["stories", "stories", { ...mine, sectionKey: "news" }, "/v1/stories?rail=home", "/v1/stories"],
    ["calendar", "items", { ...mine, startsAt }, "/v1/calendar?to=2026-03-10T00:00:00Z"],
    ["notifications", "notifications", { ...mine, createdAt: startsAt }, "/v1/notifications"],
    ["home", "items", { key: "greeting" }, "/v1/home/layout"],
    ["topics", "items", mine, "/v1/trainer/topics"],
    ["legal", "items", { ...mine, locale: "ru" }, "/v1/legal?locale=ru"],
    ["own-practice", "scenarios", { id: "mine", name: "Своё" }, "/v1/my-practice"],
  ];
  for (const [family, list, item, ...calls] of lists) {
    // The empty list comes last on purpose: it leaves these families without content, which the
    // checks after the loop rely on.
    for (const content of [[item], []]) {
      await send(`PUT /local/content/${family}`, { [list]: content });
      for (const call of calls) {
        const { body } = await ask(`GET ${call}`);
        // Putting the call into the compared value makes a failure name it. Items may carry more
        // fields than expected, but array lengths must agree, so [] really asks for an empty list.
        expect([call, body[list]]).toMatchObject([call, content]);
      }
    }
  }
  // The account still holds its lesson, its favourite and its progress, but what they point to is
  // gone. Such entries have to drop out rather than fail the call.
  expect((await ask("GET /v1/me/continue")).body).toEqual({ items: [] });
  expect((await ask("GET /v1/knowledge/favorites")).body).toEqual({ items: [] });
  expect((await ask("GET /v1/me/stats")).body).toMatchObject({
    coursesTotal: 0,
    knowledgeTotal: 0,
  });

  await send("PUT /local/content/words", { items: [{ id: "slovo", word: "слово" }] });
  expect((await ask("GET /v1/word-of-day/today")).body).toMatchObject({ word: "слово" });
  await send("PUT /local/content/words", { items: [] });
  expect((await ask("GET /v1/word-of-day/today")).body).toBeNull();
});

test("a course opens module by module", async () => {
  const { send, signUp } = await openTestServer();
  const token = await signUp();
  const [cohort, , sequential] = (await send("GET /v1/courses", undefined, token)).body.items;
  const read = async ({ id }: { id: string }) =>
    (await send(`GET /v1/courses/${id}`, undefined, token)).body;
  const complete = (lesson: string) =>
    send(
      `POST /v1/courses/${sequential.id}/lessons/${lesson}/progress`,
      { status: "completed" },
      token,
    );
  const locks = ({ modules }: { modules: { locked: boolean }[] }) =>
    modules.map(({ locked }) => locked);

  // No lesson of this course is completed here, so the third module, closed now and open six days
  // later, opens by time alone.
  expect(locks(await read(cohort))).toEqual([false, false, true, true]);
  const before = await read(sequential);
  expect(locks(before)).toEqual([false, true, true]);
  expect(before.modules[1]).toMatchObject({
    lockedReason: { code: "previous_module", message: "Сначала пройдите «Слышать себя»" },
    lessons: [{ id: "den-3", body: "", videoUrl: null }, {}, {}],
  });
  // The lesson sits in the second module, which stays closed until den-1 and den-2 are both
  // completed.
  expect((await complete("den-3")).body.error).toBe("LESSON_NOT_OPEN_YET");

  await complete("den-1");
  const { body } = await complete("den-2");
  expect(body.progress).toMatchObject({ completedCount: 2, resumeLessonId: "den-3" });
  const after = await read(sequential);
  expect(locks(after)).toEqual([false, false, true]);
  // The same lesson had an empty body while its module was closed.
  expect(after.modules[1].lessons[0].body).not.toBe("");
  // Opened once more, a lesson is still completed.
  const again = `POST /v1/courses/${sequential.id}/lessons/den-1/progress`;
  expect((await send(again, { status: "in_progress" }, token)).body.status).toBe("completed");

  await send("POST /local/clock", { advanceMs: 6 * 24 * 60 * 60 * 1000 });
  const renewed = (await send("POST /v1/auth/refresh", {}, token)).body.accessToken;
  const later = await send(`GET /v1/courses/${cohort.id}`, undefined, renewed);
  expect(locks(later.body)).toEqual([false, false, false, true]);
});
