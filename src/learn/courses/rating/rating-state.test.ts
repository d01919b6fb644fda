/*
 * Checks the rating reducer and the submit routine without any interface. States are built by
 * running real actions from "loading", so each case also covers the path that leads there. The
 * submit helper stands in for the store: its dispatch folds actions into a local state, which the
 * cases then inspect along with the result.
 */
import { expect, test, vi } from "vitest";
import type { CourseRating, CourseRatingSaved } from "../../../api/schemas/course-rating";
import { ApiRequestError } from "../../../core/api/errors";
import {
  type CourseRatingAction,
  type CourseRatingState,
  courseRatingPayload,
  reduceCourseRating,
  submitCourseRating,
} from "./rating-state";

const RATING: CourseRating = {
  score: 4,
  comment: null,
  source: "course_page",
  editCount: 0,
  createdAt: "2026-03-09T10:00:00Z",
  updatedAt: "2026-03-09T10:00:00Z",
};
const saved: CourseRatingState = { phase: "saved", saved: RATING, announce: false };
/**
 * The least permissive answer; each case below overrides just the fields it is about.
 */
const eligibility = { canRate: false, reason: "ok", rating: null } as const;

const live = (...actions: CourseRatingAction[]) =>
  actions.reduce(reduceCourseRating, { phase: "loading" } as CourseRatingState);

test("what the server says decides whether there is something to fill in", () => {
  const loaded = (answer: object) =>
    live({ type: "loaded", eligibility: { ...eligibility, ...answer } });
  // The order of checks matters: a disabled feature hides even an existing rating, and an existing
  // rating shows although `canRate` is false.
  expect(loaded({ reason: "feature_disabled", rating: RATING })).toEqual({ phase: "hidden" });
  expect(loaded({ rating: RATING })).toEqual(saved);
  expect(loaded({ canRate: true })).toEqual({
    phase: "selecting",
    draft: { score: 0, comment: "" },
  });
  expect(loaded({})).toEqual({ phase: "not_allowed" });
  expect(live({ type: "load_failed" })).toMatchObject({ phase: "selecting" });
});

test("a change can be given up, but not while it is being saved", () => {
  const editing = reduceCourseRating(saved, { type: "edit" });
  // The saved comment is null, but the form needs text, so the draft has an empty string.
  expect(editing).toMatchObject({ phase: "editing", draft: { score: 4, comment: "" } });
  const changed = reduceCourseRating(editing, { type: "select", score: 2 });
  expect(reduceCourseRating(changed, { type: "cancel" })).toEqual(saved);

  const saving = reduceCourseRating(changed, { type: "submit" });
  expect(saving).toMatchObject({ phase: "saving", draft: { score: 2 }, saved: RATING });
  for (const type of ["cancel", "submit"] as const) {
    // `toBe` asks for the very same object: an ignored action must return the state untouched, not
    // an equal copy.
    expect(reduceCourseRating(saving, { type })).toBe(saving);
  }
  expect(reduceCourseRating(saving, { type: "select", score: 5 })).toBe(saving);
});

async function submit(save: () => Promise<CourseRatingSaved>, { isOnline = true, score = 5 } = {}) {
  // A failed load is the shortest way to an open form. With a score of 0 the select action is
  // ignored, and the form stays unfilled.
  let state = live({ type: "load_failed" }, { type: "select", score });
  const dispatch = (action: CourseRatingAction) => {
    state = reduceCourseRating(state, action);
  };
  const draft = { score, comment: "Спасибо" };
  const isSaved = await submitCourseRating({
    draft,
    source: "course_page",
    save,
    dispatch,
    isOnline: () => isOnline,
  });
  return { isSaved, state };
}

const NETWORK = "Не получилось сохранить. Проверьте интернет и попробуйте ещё раз.";

// The first row is recognised by its code, the second by its status alone, and the third falls
// through to the general message.
test.each([
  ["COURSE_NOT_COMPLETED", 403, "Оценить курс можно после последнего урока."],
  [undefined, 429, "Слишком много попыток. Попробуйте через минуту."],
  [undefined, 500, NETWORK],
])("a save refused with %s, %i keeps the draft and says why", async (code, status, message) => {
  const end = await submit(async () => {
    throw new ApiRequestError(status, "no", code);
  });
  expect(end).toMatchObject({ isSaved: false, state: { phase: "error", message } });
  expect(end.state).toMatchObject({ draft: { score: 5 } });
});

test("without a network or a score nothing is sent", async () => {
  const save = vi.fn(async () => ({ rating: RATING, created: true, summary: null }));
  const offline = await submit(save, { isOnline: false });
  expect(offline.state).toMatchObject({ phase: "offline", message: NETWORK });
  // An invalid score stops before the first dispatch, so the phase stays "selecting". Offline, by
  // contrast, passes through "saving" to reach its message.
  expect((await submit(save, { score: 0 })).state).toMatchObject({ phase: "selecting" });
  expect(save).not.toHaveBeenCalled();
  // Must come after the check that nothing was sent, because this call does reach `save`.
  expect((await submit(save)).state).toEqual({ phase: "saved", saved: RATING, announce: true });
});

test("a comment is cut to what the server takes, and blanks are none", () => {
  const comment = (text: string) => courseRatingPayload(5, text, "course_page", " ").comment;
  expect(comment("   ")).toBeNull();
  // The leading blank is trimmed before the cut, so it takes none of the 1000 characters.
  expect(comment(` ${"я".repeat(1200)}`)).toHaveLength(1000);
  expect(courseRatingPayload(5, "", "course_page", " 0.5 ")).toEqual({
    score: 5,
    comment: null,
    source: "course_page",
    appVersion: "0.5",
  });
});
