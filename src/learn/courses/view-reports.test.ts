/*
 * Drives view report sessions on a fake clock, with a sender that gives scripted answers and notes
 * each visit id it is handed. A test gets its visit from configure and passes it to observe, which
 * starts the sending; resume, detach, attach and retire then show when the same report goes out
 * again. The signed-in account is shared state outside the session, so it is set up anew before
 * each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { ApiRequestError } from "../../core/api/errors";
import { clearCurrentSession } from "../../core/session/scope";
import { signIn } from "../../core/util/testing";
import { createViewReportSession } from "./view-reports";

const COURSE = { courseVersionId: "v1" };
const film = (key: string) => ({ courseVersionId: "v1", mediaKey: key });

let token: string;
beforeEach(() => {
  vi.useFakeTimers();
  token = signIn("anna");
});

/** A session whose sends are answered by hand. */
function open(kind: "course" | "lesson", ...answers: unknown[]) {
  const visits: string[] = [];
  const signals: AbortSignal[] = [];
  let visit = 0;
  const session = createViewReportSession(kind, {
    uuid: () => `visit ${++visit}`,
    send: async (_token, _visit, payload, signal) => {
      // Noted before the answer is awaited, so an attempt counts as soon as it starts and can be
      // checked right after observe.
      visits.push(payload.visitId);
      signals.push(signal);
      // The last answer stays in the list and serves every later attempt. A number becomes an API
      // error with that status, and a promise keeps the attempt open until it settles.
      const answer = await (answers.length > 1 ? answers.shift() : answers[0]);
      if (typeof answer === "number") throw new ApiRequestError(answer, "refused");
      return answer;
    },
  });
  // A session sends nothing until it is attached.
  session.attach();
  return { session, visits, signals };
}

test("a view that can't be counted is sent three times, and anew when the course opens again", async () => {
  const { session, visits } = open("course", 500);
  // As long as course and account stay the same, configure returns the same visit object, and
  // observe accepts no other.
  const look = () => session.observe(session.configure(token, "c1", null, true), COURSE);
  look();
  await vi.advanceTimersByTimeAsync(749);
  expect(visits).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  // Looking again while a report is pending or waiting starts no extra attempt.
  look();
  expect(visits).toHaveLength(2);
  await vi.advanceTimersByTimeAsync(1999);
  expect(visits).toHaveLength(2);
  // Well past the 2000 ms delay the third attempt has failed too, which makes the report terminal:
  // neither observe nor resume can revive it.
  await vi.advanceTimersByTimeAsync(60_000);
  look();
  session.resume();
  expect(visits).toEqual(["visit 1", "visit 1", "visit 1"]);

  // Retiring forgets the visit along with its report, so the next configure draws a new id.
  session.retire();
  look();
  expect(visits.at(-1)).toBe("visit 2");
});

test("a hidden page holds its report back, also one that was to be repeated", async () => {
  const { session, visits } = open("course", 503, { recorded: true });
  const visit = session.configure(token, "c1", null, true);
  session.observe(visit, COURSE);
  // The page is hidden before the 503 is handled, so the report is left waiting without a timer.
  // That is why resume has to send it later.
  session.configure(token, "c1", null, false);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(visits).toHaveLength(1);

  session.configure(token, "c1", null, true);
  session.resume();
  await vi.advanceTimersByTimeAsync(10_000);
  session.resume();
  expect(visits).toHaveLength(2);
});

test("a refusal is final, until the lesson has another film", async () => {
  const course = open("course", 409);
  course.session.observe(course.session.configure(token, "c1", null, true), COURSE);
  const lesson = open("lesson", 409, { recorded: true });
  const watch = (key: string) =>
    lesson.session.observe(lesson.session.configure(token, "c1", "l1", true), film(key));
  watch("old");
  await vi.advanceTimersByTimeAsync(10_000);
  watch("old");
  expect([course.visits, lesson.visits]).toEqual([["visit 1"], ["visit 1"]]);
  // Another media key replaces the rejected report with a fresh one, still under the same visit
  // id. Only lessons do this; a course's 409 stays final for its visit.
  watch("new");
  expect(lesson.visits).toHaveLength(2);
});

test("a page that is left calls its report off, and sends it when it is back", async () => {
  const { session, visits, signals } = open("course", new Promise(() => {}));
  session.observe(session.configure(token, "c1", null, true), COURSE);
  // Detaching turns the pending report back into a suspended one without counting a failure, so
  // attach can send it at once, with no new observe.
  session.detach();
  expect(signals[0]?.aborted).toBe(true);
  session.attach();
  expect(visits).toEqual(["visit 1", "visit 1"]);
});

test("nothing is reported for an account that has left, nor for a guest", async () => {
  let answer: (value: unknown) => void = () => {};
  const { session, visits } = open(
    "course",
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const visit = session.configure(token, "c1", null, true);
  session.observe(visit, COURSE);
  clearCurrentSession();
  answer({ recorded: true });
  // The visit belongs to the session that was cleared, so offering it again sends nothing.
  session.observe(visit, COURSE);
  expect(visits).toHaveLength(1);
  expect(session.configure(token, "c1", null, true)).toBeNull();
  // The guest is signed in while the arguments are evaluated, so configure already finds a guest
  // session and gives no visit.
  expect(session.configure(signIn("guest", { guest: true }), "c1", null, true)).toBeNull();
});
