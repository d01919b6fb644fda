/*
 * Runs the essay path from draft to review against a test server, then checks the answer rules and
 * the status loader by themselves. openEssay signs in, stores the course, and joins a draft
 * controller to real bindings, so a submit travels through actual fetch calls. Tests move the
 * server's clock to bring a submission to its next status, and read the outcome from the returned
 * value, the collected submissions, the notices and the server's own list.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { parseCourseQuestion } from "../../../api/schemas/questions";
import { signInToTestServer } from "../../../api/testing";
import { ApiRequestError } from "../../../core/api/errors";
import {
  type AssessmentSubmission,
  listAssessmentSubmissions,
  mapCourseAssessmentSubmissions,
} from "../assessment-api";
import { createCourseAssessmentStatusLoader } from "../assessment-status-loader";
import {
  createCourseAssessmentRuntimeScopeController,
  createCourseEssayRuntimeBindings,
} from "../essay-bindings";
import { type CourseEssayQuestion, validateEssayAnswer } from "../essay-rules";
import { createEssayDraftController } from "./draft-controller";

/**
 * Serves twice: parsed as QUESTION for the client, and raw as a checkpoint of the stored lesson,
 * so both sides know the same id and limits.
 */
const RAW = {
  id: "plan",
  type: "essay",
  atSec: 0,
  question: "Пришлите план речи",
  minWords: 2,
  allowAttachment: true,
  points: 5,
};
const QUESTION = parseCourseQuestion(RAW) as CourseEssayQuestion;
const LESSON = { id: "talk", title: "Речь", ordinal: 1, checkpoints: [RAW] };
const COURSE = {
  id: "course",
  title: "Курс",
  modules: [{ id: "m", title: "Модуль", ordinal: 1, lessons: [LESSON] }],
};

/**
 * The default "abc" is three bytes, which gives the byteSize of 3 and the SHA-256 checksum
 * expected in the upload request.
 */
const textFile = (text = "abc", type = "text/plain") => new File([text], "план.txt", { type });

/** Somebody before an essay, with everything behind it that a page would connect. */
async function openEssay() {
  const server = await signInToTestServer();
  await server.send("PUT /local/content/courses", { items: [COURSE] });
  const { token } = server;
  const submissions: AssessmentSubmission[] = [];
  const notify = vi.fn();
  const scopes = createCourseAssessmentRuntimeScopeController();
  const scope = scopes.activate(COURSE.id, LESSON.id);
  const bindings = createCourseEssayRuntimeBindings({
    token,
    courseId: COURSE.id,
    lessonId: LESSON.id,
    onSubmission: (submission) => submissions.push(submission),
    notify,
    // Asked again whenever the bindings need it, so activating another lesson later turns this
    // answer to false for work already under way.
    isCurrent: () => scope !== null && scopes.isCurrent(scope),
  });
  const draft = createEssayDraftController("", {
    onUploadAttachment: (file) => bindings.upload(QUESTION, file),
    onSubmit: (body) => bindings.submit(QUESTION, body),
  });
  const submit = (status?: AssessmentSubmission["status"]) =>
    draft.submit(QUESTION, LESSON.id, status);
  const later = (minutes: number) =>
    server.send("POST /local/clock", { advanceMs: minutes * 60_000 });
  const list = () => listAssessmentSubmissions(token, COURSE.id, { fresh: true });
  return { draft, submit, later, list, submissions, notify, scopes };
}

test("a file goes to the storage by its own key, and the answer names it", async () => {
  const { draft, submit, submissions, notify } = await openEssay();
  // The spy starts after openEssay, so the requests for signing in and storing the course aren't
  // among the calls.
  const calls = vi.spyOn(globalThis, "fetch");
  draft.setFile(textFile());

  expect(await submit()).toMatchObject({ kind: "submitted", submission: { status: "pending" } });
  // One send with a file makes its requests in this order: ask for a place, store the bytes there,
  // submit the answer.
  const [asked, stored, submitted] = calls.mock.calls.map(([address, init]) => ({
    url: new URL(String(address), "http://local"),
    headers: new Headers(init?.headers),
    body: init?.body,
  }));
  const request = JSON.parse(String(asked?.body));
  expect(request).toEqual({
    lessonId: "talk",
    questionId: "plan",
    mimeType: "text/plain",
    byteSize: 3,
    checksumSha256: "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad",
    fileName: "план.txt",
  });
  expect(stored?.url.searchParams.get("token")).toBeTruthy();
  expect(Object.fromEntries(stored?.headers ?? [])).toEqual({
    "content-type": "text/plain",
    "x-upsert": "false",
  });
  // The draft has no text, so the body has no text field, and the asset id is the last part of the
  // address that the file was stored at.
  expect(JSON.parse(String(submitted?.body))).toEqual({
    lessonId: "talk",
    questionId: "plan",
    attachmentAssetId: stored?.url.pathname.split("/").at(-1),
  });
  expect(submissions).toHaveLength(1);
  expect(notify).toHaveBeenCalledExactlyOnceWith("success");
});

test("an answer that comes back is sent again, and then accepted", async () => {
  const { draft, submit, later, list, notify } = await openEssay();
  draft.setText(" Одна мысль ");
  await submit();
  await later(2);
  expect(await list()).toMatchObject([{ status: "in_review" }]);
  // The lock comes from the status passed in. The controller doesn't ask the server for it, and
  // returns before any callback runs.
  expect(await submit("in_review")).toEqual({ kind: "locked" });
  await later(5);
  expect(await list()).toMatchObject([{ status: "needs_changes", reviewerComment: /./ }]);

  expect(await submit("needs_changes")).toMatchObject({ submission: { status: "pending" } });
  // Two sends went through the bindings and gave one notice; the locked try between them never
  // reached them.
  expect(notify).toHaveBeenCalledOnce();
  await later(6);
  expect(await list()).toMatchObject([{ status: "approved", points: 5 }]);
});

test("a press too many sends nothing, and a failure leaves the draft as it was", async () => {
  const { draft, submit, submissions } = await openEssay();
  draft.setText("Одна мысль");
  // The first call runs up to its first await before the second begins, so the second finds
  // submitting already true.
  const [, second] = await Promise.all([submit(), submit()]);
  expect(second).toEqual({ kind: "duplicate" });
  expect(submissions).toHaveLength(1);

  draft.setText("Другая мысль");
  draft.setFile(textFile());
  // Only the next request fails. With a file in the draft that is the upload's, so the answer
  // itself isn't sent.
  vi.spyOn(globalThis, "fetch").mockRejectedValueOnce(new TypeError("offline"));
  expect(await submit()).toMatchObject({ kind: "error" });
  expect(draft.snapshot()).toMatchObject({
    text: "Другая мысль",
    file: { name: "план.txt" },
    error: "Не удалось отправить ответ. Попробуйте ещё раз.",
    submitting: false,
  });
});

test("an essay whose answer was lost on its way counts as sent at the next try", async () => {
  const { draft, submit, submissions, notify } = await openEssay();
  draft.setText("Одна мысль");
  await submit();
  // Emptied so that the count below covers the second try alone. No status is passed either, so
  // nothing locks that try.
  submissions.length = 0;
  // As far as this page knows, nothing has been sent.
  expect(await submit()).toMatchObject({ kind: "submitted", submission: { status: "pending" } });
  expect(submissions).toHaveLength(1);
  expect(notify).toHaveBeenCalledOnce();
});

test("an upload that ends after its lesson was left is sent nowhere", async () => {
  const { draft, submit, submissions, list, scopes } = await openEssay();
  draft.setFile(textFile());
  // Not awaited: the upload has begun but not ended when the scope changes in the next step.
  const sending = submit();
  scopes.activate(COURSE.id, "another lesson");
  expect(await sending).toMatchObject({ kind: "error" });
  expect(submissions).toEqual([]);
  // The server's list is checked too, since an empty local array alone would not show that nothing
  // arrived.
  expect(await list()).toEqual([]);
});

// Some rows break more than one rule and so fix the order of the checks: four words make 23
// characters, over both limits, and the word limit is the one reported. The row after it has three
// words and 12 + 9 = 21 characters, so only the limit of 20 is broken. A file with no text passes
// although two words are the minimum.
test.each([
  ["", undefined, "Добавьте ответ или файл."],
  ["Мысль", textFile("", "text/plain"), "Файл не поддерживается или слишком большой."],
  ["Мысль", textFile("abc", "text/html"), "Файл не поддерживается или слишком большой."],
  [" Мысль ", undefined, "Минимум слов: 2."],
  ["Мысль мысль мысль мысль", undefined, "Максимум слов: 3."],
  ["Мысль ".repeat(2) + "и".repeat(9), undefined, "Максимум символов: 20."],
  ["", textFile(), null],
  ["Мысль одна", textFile("abc", "TEXT/PLAIN"), null],
])("%j with %o: %s", (text, file, fault) => {
  const question = { ...QUESTION, maxWords: 3, maxChars: 20 };
  expect(validateEssayAnswer(question, text, file)).toBe(fault);
});

describe("the statuses of a course", () => {
  // Only the two ids that make up the map key "l:q" are filled in; the cast stands for the rest.
  const submission = { lessonId: "l", questionId: "q" } as AssessmentSubmission;
  const told = vi.fn();
  beforeEach(() => told.mockReset());
  // Sends the three callbacks into one spy, each with its own tag, so a test can compare the whole
  // list of calls and notice an extra one.
  const refresh = (
    loader: ReturnType<typeof createCourseAssessmentStatusLoader>,
    course = "course",
  ) =>
    loader.refresh(
      "token",
      course,
      (list) => told("loaded", [...mapCourseAssessmentSubmissions(list).keys()]),
      () => told("failed"),
      (code) => told("locked", code),
    );

  test("are asked for once at a time, and a newer wish wins", async () => {
    const load = vi.fn(async () => [submission]);
    const loader = createCourseAssessmentStatusLoader(load);
    // Both wishes are for the same course, so they share one load and the result is told once.
    await Promise.all([refresh(loader), refresh(loader)]);
    expect(load).toHaveBeenCalledOnce();
    expect(told.mock.calls).toEqual([["loaded", ["l:q"]]]);

    // The second wish names another course while the first is still loading. The older promise
    // then resolves to false instead of rejecting.
    const older = refresh(loader);
    const newer = refresh(loader, "another");
    expect(await Promise.all([older, newer])).toEqual([false, true]);
    const cancelled = refresh(loader);
    loader.cancel();
    expect(await cancelled).toBe(false);
  });

  test.each([
    [new ApiRequestError(403, "no", "COURSE_LOCKED"), ["locked", "COURSE_LOCKED"]],
    [new ApiRequestError(500, "no"), ["failed"]],
  ])("%o is told as %j", async (error, outcome) => {
    // The await must not throw: a failed load is told through a callback. The 403 with a code goes
    // to the locked one, and the 500 to the failed one.
    await refresh(createCourseAssessmentStatusLoader(() => Promise.reject(error)));
    expect(told.mock.calls).toEqual([outcome]);
  });
});
