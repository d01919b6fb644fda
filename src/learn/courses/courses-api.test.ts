/*
 * Runs the course calls against the test server and checks what they return, refuse, keep for
 * later and drop from the cache. Each test signs in and works with its own token. Where an odd
 * answer is needed, a post to `/local/faults` first sets the body that a matching path will give,
 * so the order is always fault, then call. The offline test replaces `fetch` itself instead.
 */
import { expect, test, vi } from "vitest";
import { listCourses, peekCourses } from "../../api/learn/courses";
import { getKnowledgeItems } from "../../api/learn/knowledge";
import { markKnowledgeProgress } from "../../api/learn/knowledge-items";
import { signInToTestServer } from "../../api/testing";
import { reportUnsentPractice } from "../../api/trainers/rounds";
import { countUnsentReports } from "../../api/trainers/unsent-reports";
import {
  courseLoadFailureKind,
  getAttachmentDownloadUrl,
  getCourseDetail,
  getCourseLessonMedia,
  markLessonProgress,
  recordLessonView,
  saveCourseRating,
  submitDiplomaApplication,
  withCourseLoadTimeout,
} from "./courses-api";

const SLUG = "bolshoe-vystuplenie";

// Both kinds of session must give the same course, although the native one also passes through the
// strict shape checks.
test.each(["telegram", "native"] as const)(
  "a course comes as the server has it, and goes on lesson by lesson: %s",
  async (provider) => {
    const { token, sent } = await signInToTestServer({ provider });
    const list = await listCourses(token);
    const { id = "" } = list.find(({ slug }) => slug === SLUG) ?? {};
    const course = await getCourseDetail(token, id);
    const [first, second, third] = course.modules;
    expect(course.modules.map(({ lessons }) => lessons.length)).toEqual([5, 3, 3, 3]);
    // An open module has no `locked` at all, so undefined is expected here and not false.
    expect([first?.locked, second?.locked, third?.locked]).toEqual([undefined, undefined, true]);
    expect(third?.lockedReason?.code).toBe("date");

    const film = first?.lessons.find(({ videoUrl }) => videoUrl);
    const media = await getCourseLessonMedia(token, id, film?.id ?? "");
    expect(media).toEqual({
      videoUrl: film?.videoUrl,
      videoViewContext: film?.videoViewContext,
    });
    // The total of 14 is the sum of the lesson counts above: 5 + 3 + 3 + 3.
    expect(await markLessonProgress(token, id, film?.id ?? "", "completed")).toMatchObject({
      status: "completed",
      progress: { completedCount: 1, totalCount: 14 },
    });
    if (provider === "telegram") {
      const answer = await sent(`GET /v1/courses/${id}`);
      expect(course.modules[0]?.lessons[1]).toMatchObject({
        title: answer.modules[0].lessons[1].title,
        body: answer.modules[0].lessons[1].body,
      });
    }
  },
);

test("an answer about another lesson counts for nothing", async () => {
  const { token, send } = await signInToTestServer();
  // One answer for each half of the check: the first has a valid status but the wrong lesson, the
  // second the right lesson but a status outside the two known ones.
  const answers = [
    { lessonId: "other", status: "completed" },
    { lessonId: "l1", status: "done" },
  ];
  for (const body of answers) {
    await send("POST /local/faults", { path: "*progress", body });
    await expect(markLessonProgress(token, "c1", "l1", "completed")).rejects.toThrow(
      "COURSE_PROGRESS_RESPONSE_INVALID",
    );
  }
});

test("what was learnt without a line reaches the server later, from any screen", async () => {
  const { token, sent } = await signInToTestServer();
  const [course] = await listCourses(token);
  const { id = "" } = course ?? {};
  const { modules } = await getCourseDetail(token, id);
  const lessonId = modules[0]?.lessons[0]?.id ?? "";
  const { items } = await sent("GET /v1/knowledge/items");
  const materialId = items[0].id;

  // The real `fetch` is kept so that it can be put back for the second half. The ids had to be
  // read before this point, while the server could still be reached.
  const { fetch } = globalThis;
  vi.stubGlobal("fetch", () => Promise.reject(new TypeError("Failed to fetch")));
  // Both calls still reject, so the caller learns that nothing was sent, yet each leaves a report
  // behind. That makes the count 2.
  await expect(markLessonProgress(token, id, lessonId, "completed")).rejects.toThrow();
  await expect(markKnowledgeProgress(token, materialId, "completed")).rejects.toThrow();
  expect(countUnsentReports(token)).toBe(2);

  vi.stubGlobal("fetch", fetch);
  await reportUnsentPractice(token);
  expect(countUnsentReports(token)).toBe(0);
  const renewed = (await listCourses(token)).find((one) => one.id === id);
  // `markLessonProgress` threw before its own cache invalidation, so this progress can't be owed
  // to that step.
  expect(renewed?.progress?.completedLessonIds).toEqual([lessonId]);
  const material = (await getKnowledgeItems(token)).find((one) => one.id === materialId);
  expect(material?.progressStatus).toBe("completed");
});

test("the list is asked for again only after a rating that was saved", async () => {
  const { token, send } = await signInToTestServer();
  const courses = await listCourses(token);
  const payload = { score: 5, comment: null, source: "course_page" } as const;
  // This body lacks the saved rating, so parsing throws before the cache is touched. `toBe`
  // compares identity: the list must be the very same object as before.
  await send("POST /local/faults", { path: "*rating", body: { ok: true } });
  await expect(saveCourseRating(token, "c1", payload)).rejects.toThrow();
  expect(peekCourses(token)).toBe(courses);

  const times = { createdAt: "2026-03-09T09:00:00Z", updatedAt: "2026-03-09T09:00:00Z" };
  const body = { rating: { ...payload, editCount: 0, ...times }, created: true, summary: null };
  await send("POST /local/faults", { path: "*rating", body });
  await saveCourseRating(token, "c1", payload);
  expect(peekCourses(token)).not.toBe(courses);
});

test("a diploma asked for twice is an update, whichever way the server says so", async () => {
  const { token, send } = await signInToTestServer();
  const request = { fullName: "А", phone: "1", email: "a@b.ru", cdekAddress: "К" };
  const ask = async (answer: object) => {
    // `answer` is spread last so that a case can also override `ok`, as the final one does.
    const body = { ok: true, ticketId: "t1", ...answer };
    await send("POST /local/faults", { path: "*diploma-applications", body });
    return submitDiplomaApplication(token, "c1", request);
  };
  // An explicit status outranks the flag, so `alreadySubmitted` comes back as false here. Without
  // a status, the flag decides and the result is an update.
  expect(await ask({ status: "created", alreadySubmitted: true })).toMatchObject({
    status: "created",
    alreadySubmitted: false,
  });
  expect(await ask({ alreadySubmitted: true })).toMatchObject({ status: "updated" });
  // The number 1 is truthy but not `true`, and only `true` is accepted.
  await expect(ask({ ok: 1 })).rejects.toThrow("DIPLOMA_APPLICATION_RESPONSE_INVALID");
});

test("a file's address must be a safe one", async () => {
  const { token, send } = await signInToTestServer();
  const ask = async (body: object) => {
    await send("POST /local/faults", { path: "*pdf-download-url", body });
    return getAttachmentDownloadUrl(token, "c1", "l1", "a1");
  };
  // The answer names no file, so the default name is filled in.
  expect(await ask({ url: "https://files.example/1" })).toEqual({
    url: "https://files.example/1",
    fileName: "sanvel.pdf",
  });
  await expect(ask({ url: "http://files.example/1" })).rejects.toThrow("PDF_DOWNLOAD_URL_INVALID");
});

test("a lesson view whose ids aren't UUIDs is not sent", async () => {
  const { token, send } = await signInToTestServer();
  // The server stands ready to accept the view, so a rejection that mentions UUID must come from
  // the check made before sending.
  await send("POST /local/faults", { path: "*views", body: { recorded: true } });
  const body = { courseVersionId: "?", mediaKey: "", visitId: "" };
  const call = recordLessonView(token, "c1", "l1", body, new AbortController().signal);
  await expect(call).rejects.toThrow(/UUID/);
});

test("a course that isn't there is told from one that doesn't come", async () => {
  const { token } = await signInToTestServer();
  // The space and the slash are escaped, so the id stays one path segment and the server can
  // answer that there is no such course.
  const missing = await getCourseDetail(token, "no such/course").catch((error) => error);
  expect(courseLoadFailureKind(missing)).toBe("not_found");

  // This promise never settles, so the 1 ms limit is what ends the wait.
  const late = withCourseLoadTimeout(new Promise(() => {}), "course detail", 1);
  const error = await late.catch((reason: unknown) => reason);
  expect(error).toMatchObject({ message: "course detail did not answer in time" });
  expect(courseLoadFailureKind(error)).toBe("network");
});
