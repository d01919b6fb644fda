/*
 * Checks the course list from the server's answer to what a screen receives, for ordinary sessions
 * and for the phone shell. The first tests sign in to a test server and compare the client's list
 * with the raw answer, then follow that list through a renewed token, a restart and a change of
 * account. The phone tests add the strict check of the answer and the rule for courses not yet
 * begun. The last ones feed single cards straight to the reader, without a server.
 */
import { expect, test } from "vitest";
import { invalidateCache } from "../../core/api/cache";
import { setCurrentSession } from "../../core/session/scope";
import { signInToTestServer } from "../testing";
import { listCourses, normalizeCourseSummary, peekCourses, refreshCourses } from "./courses";

test("courses arrive as the server has them", async () => {
  const { token, sent } = await signInToTestServer();
  const { items } = await sent("GET /v1/courses");
  const [{ id }] = items;
  // Completed before the list is first read, so that the first card has a progress to show.
  await sent(`POST /v1/courses/${id}/lessons/kak-prohodit-potok/progress`, { status: "completed" });

  const courses = await listCourses(token);
  const answer = await sent("GET /v1/courses");
  // `curator` is taken out because the summary has no field for it. Comparing by index also proves
  // that the server's order is kept.
  for (const [index, { curator, ...card }] of answer.items.entries()) {
    // Null and false may be expressed by a missing field: `durationEstimated: false`, for one, is
    // left out of the summary. Only values that say something are compared.
    const shown = Object.entries(card).filter(([, value]) => value !== null && value !== false);
    expect(courses[index]).toMatchObject(Object.fromEntries(shown));
  }
  // One lesson of 14 is 7.14 percent, which arrives as 7.
  expect(courses[0]).toMatchObject({
    productSlug: "bolshoe-vystuplenie",
    hasAccess: true,
    progress: { completedCount: 1, totalCount: 14, percent: 7 },
    resumeLessonTitle: "Фраза для лифта",
    cohort: { number: 7 },
  });
});

test("a renewed token and a restart find the list again, another person doesn't", async () => {
  const { token, accountId } = await signInToTestServer();
  const courses = await listCourses(token);
  const session = { provider: "telegram", accountId, expiresIn: 3600 } as const;
  setCurrentSession({ ...session, accessToken: "a renewed token" });
  // `toBe` asks for the very same array: the key is made of the account and its session, not of
  // the token, so the copy in memory is found.
  expect(peekCourses("a renewed token")).toBe(courses);
  invalidateCache();
  // With memory emptied, the list is read anew from the copy on the device. It is equal but
  // another object, hence `toEqual`.
  expect(peekCourses("a renewed token")).toEqual(courses);

  // Only the account differs here, and that alone must hide both copies.
  setCurrentSession({ ...session, accountId: "somebody else", accessToken: "their token" });
  expect(peekCourses("their token")).toBeUndefined();
});

test("the phone shell takes exactly the list that it knows", async () => {
  const { token, send, sent } = await signInToTestServer({ provider: "native" });
  const courses = await listCourses(token);
  expect(courses.map(({ slug }) => slug)).toEqual([
    "bolshoe-vystuplenie",
    "slovo-na-soveshchanii",
    "yasnaya-rech",
    "pervoe-znakomstvo",
  ]);

  const { items } = await sent("GET /v1/native/shared/courses");
  // The first body has a key beside `items`, the second a card with a field that the schema
  // doesn't know. Each must fail the whole load.
  const broken = [{ items, total: 3 }, { items: [{ ...items[0], price: 5 }] }];
  for (const body of broken) {
    await send("POST /local/faults", { path: "*courses", body });
    await expect(refreshCourses(token)).rejects.toThrow();
  }
  // Refreshing emptied the memory, but a refused answer throws before it is stored, so the earlier
  // copy on the device still stands.
  expect(peekCourses(token)).toEqual(courses);
});

test("on the phone a course is gone on with, and one with a group is one's own, once it was begun", async () => {
  const { token, sent } = await signInToTestServer({ provider: "native" });
  // Reads each course as a pair: is it open, and does it show progress. It has to refresh, since
  // `listCourses` would answer from the cache.
  const own = async () => {
    const courses = await refreshCourses(token);
    return courses.map(({ hasAccess, progress }) => [hasAccess, progress !== undefined]);
  };
  const others = [true, false];
  // The first course has a group and isn't begun, so it is closed. The others are open without
  // having been begun.
  expect(await own()).toEqual([[false, false], others, others, others]);

  const [course] = await listCourses(token);
  const { modules } = await sent(`GET /v1/courses/${course?.id}`);
  const path = `/v1/courses/${course?.id}/lessons/${modules[0].lessons[0].id}/progress`;
  // Starting a lesson completes none, so it is the lesson to resume that makes the course count as
  // begun.
  await sent(`POST ${path}`, { status: "in_progress" });
  expect(await own()).toEqual([[true, true], others, others, others]);
});

/**
 * An id and a title are the least that is read as a course.
 */
const COURSE = { id: "c1", title: "Курс" };

// Each row holds a name, the fields added to `COURSE` and what they change in the result. In the
// last row, the relative address goes and the doubled one counts once; that leaves ten, of which
// the first eight stay.
test.each([
  ["ratings of few people", { rating: { average: 4.26, count: 4 } }, {}],
  [
    "a rounded rating",
    { rating: { average: 4.26, count: 5 } },
    { rating: { average: 4.3, count: 5 } },
  ],
  ["an unknown opening day", { releasePlan: { kind: "starts_later" } }, {}],
  ["half a progress", { progress: { completedCount: 1 } }, {}],
  ["a course that isn't open to all", { hasAccess: false }, { hasAccess: false }],
  [
    "a cohort of which nothing is known",
    { courseType: "cohort" },
    {
      courseType: "cohort",
      cohort: { number: 1, startsAt: null, endsAt: null, prelearnModuleId: null },
    },
  ],
  [
    "the way into the next cohort",
    { nextCohortOffer: false, waitlisted: true },
    { nextCohortOffer: false, cohortStarted: false, waitlisted: true, rollingEnrollment: false },
  ],
  [
    "pictures that are none",
    {
      galleryUrls: [
        "/a.png",
        "HTTPS://x/1",
        "HTTPS://x/1",
        ..."2345678 9".split("").map((n) => `http://x/${n}`),
      ],
    },
    { galleryUrls: ["HTTPS://x/1", ..."2345678".split("").map((n) => `http://x/${n}`)] },
  ],
])("reads %s", (_name, fields, expected) => {
  const plain = normalizeCourseSummary(COURSE);
  // The whole summary is compared, so a row also proves that its fields change nothing else.
  expect(normalizeCourseSummary({ ...COURSE, ...fields })).toEqual({ ...plain, ...expected });
});

test("a course that would be counted under a wrong version is refused", () => {
  // A `viewContext` that is there but null throws, while a card without the key is fine. A missing
  // title only makes the card null.
  expect(() => normalizeCourseSummary({ ...COURSE, viewContext: null })).toThrow();
  expect(normalizeCourseSummary({ id: "c1" })).toBeNull();
});
