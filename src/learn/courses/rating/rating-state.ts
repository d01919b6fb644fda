/*
 * Holds the rules of rating a course: which phases exist, how actions move between them, and how a
 * save is carried out. The reducer is pure and returns the same state for an action that doesn't
 * apply. submitCourseRating does the asynchronous part and speaks to the reducer through dispatch
 * alone: first "submit", then success or failure. A saved rating travels along through editing,
 * saving and errors, so that a change can still be given up.
 */
import {
  type CourseRating,
  type CourseRatingEligibility,
  type CourseRatingSaved,
  RATING_APP_VERSION_MAX,
} from "../../../api/schemas/course-rating";
import { RATING_COMMENT_MAX } from "../../../api/text-limits";
import { isApiError } from "../../../core/api/errors";
import type { CourseRatingPayload } from "../courses-api";
import { COURSE_RATING_COPY } from "./rating-copy";

export const COURSE_RATING_SCORES = [1, 2, 3, 4, 5];

export interface CourseRatingDraft {
  /** 0 while nothing is chosen. */
  score: number;
  comment: string;
}

export type CourseRatingState =
  | { phase: "loading" | "hidden" | "not_allowed" }
  | { phase: "selecting"; draft: CourseRatingDraft }
  | { phase: "saving"; draft: CourseRatingDraft; saved: CourseRating | null }
  /** `announce` follows a save; whoever comes back to a rating knows it already. */
  | { phase: "saved"; saved: CourseRating; announce: boolean }
  | { phase: "editing"; draft: CourseRatingDraft; saved: CourseRating }
  | {
      phase: "error" | "offline";
      draft: CourseRatingDraft;
      saved: CourseRating | null;
      message: string;
    };

interface CourseRatingFailure {
  kind: "not_completed" | "rate_limited" | "feature_disabled" | "network" | "offline";
  message: string;
}

export type CourseRatingAction =
  /** `draft` is what was begun before. */
  | { type: "loaded"; eligibility: CourseRatingEligibility; draft?: CourseRatingDraft }
  | { type: "load_failed"; draft?: CourseRatingDraft }
  | { type: "select"; score: number }
  | { type: "comment"; comment: string }
  | { type: "submit" }
  | { type: "save_succeeded"; rating: CourseRating }
  | { type: "save_failed"; failure: CourseRatingFailure }
  | { type: "edit"; draft?: CourseRatingDraft }
  | { type: "cancel" };

/**
 * Shared between states, which works because the reducer copies a draft instead of changing it.
 */
const EMPTY_DRAFT: CourseRatingDraft = { score: 0, comment: "" };

export const isCourseRatingScore = (score: number) => COURSE_RATING_SCORES.includes(score);

export const courseRatingDraft = (state: CourseRatingState) =>
  "draft" in state ? state.draft : undefined;

export const courseRatingSaved = (state: CourseRatingState) =>
  "saved" in state ? state.saved : null;

export function reduceCourseRating(
  state: CourseRatingState,
  action: CourseRatingAction,
): CourseRatingState {
  const draft = courseRatingDraft(state);
  const saved = courseRatingSaved(state);

  switch (action.type) {
    case "loaded": {
      // Checked from strongest to weakest: a disabled feature hides everything, an existing rating
      // is shown even to someone who may not rate, and only then does permission count.
      const { canRate, reason, rating } = action.eligibility;
      if (reason === "feature_disabled") return { phase: "hidden" };
      if (rating) return { phase: "saved", saved: rating, announce: false };
      if (!canRate) return { phase: "not_allowed" };
      return { phase: "selecting", draft: action.draft ?? EMPTY_DRAFT };
    }
    case "load_failed":
      // The server will say whether this person may rate when they try.
      if (state.phase !== "loading") return state;
      return { phase: "selecting", draft: action.draft ?? EMPTY_DRAFT };
    case "save_succeeded":
      return { phase: "saved", saved: action.rating, announce: true };
    case "save_failed": {
      // A failure means something only while a save is running; otherwise it would replace a state
      // it doesn't belong to.
      if (state.phase !== "saving") return state;
      const { kind, message } = action.failure;
      if (kind === "feature_disabled") return { phase: "hidden" };
      const phase = kind === "offline" ? "offline" : "error";
      return { phase, draft: state.draft, saved, message };
    }
    case "edit":
      if (state.phase !== "saved") return state;
      // Text begun earlier wins over the saved rating, so a change interrupted by a reload goes on
      // where it stopped.
      return {
        phase: "editing",
        saved: state.saved,
        draft: action.draft ?? { score: state.saved.score, comment: state.saved.comment ?? "" },
      };
  }

  // While a save runs, the draft must stay what was sent, so user actions stop here. The outcome
  // of the save is handled in the switch above and still gets through.
  if (state.phase === "saving") return state;
  if (action.type === "cancel") {
    // There is something to go back to only if a rating was saved before. During a first rating,
    // cancel changes nothing.
    return saved && state.phase !== "saved" ? { phase: "saved", saved, announce: false } : state;
  }
  if (!draft) return state;
  switch (action.type) {
    case "select":
      if (!isCourseRatingScore(action.score)) return state;
      // The rest of the state is copied, phase included, so after an error the message stays while
      // the draft is being corrected.
      return { ...state, draft: { ...draft, score: action.score } } as CourseRatingState;
    case "comment":
      return { ...state, draft: { ...draft, comment: action.comment } } as CourseRatingState;
    case "submit":
      // `saved` goes along, null for a first rating, so a failed change can still be cancelled.
      return isCourseRatingScore(draft.score) ? { phase: "saving", draft, saved } : state;
  }
}

/**
 * Builds what is sent. The comment is trimmed, cut, then trimmed again because the cut may fall
 * just after a blank; if nothing remains it becomes null. A missing or blank version leaves its
 * field out entirely.
 */
export function courseRatingPayload(
  score: number,
  comment: string,
  source: CourseRatingPayload["source"],
  appVersion?: string | null,
): CourseRatingPayload {
  const version = appVersion?.trim().slice(0, RATING_APP_VERSION_MAX);
  return {
    score,
    comment: comment.trim().slice(0, RATING_COMMENT_MAX).trim() || null,
    source,
    ...(version && { appVersion: version }),
  };
}

function courseRatingFailure(error: unknown, isOnline: boolean): CourseRatingFailure {
  const { notCompleted, rateLimited, network } = COURSE_RATING_COPY;
  if (isApiError(error, { code: "COURSE_NOT_COMPLETED" })) {
    return { kind: "not_completed", message: notCompleted };
  }
  // Either sign is enough, since a 429 may come without the code.
  if (isApiError(error, { code: "RATE_LIMITED" }) || isApiError(error, { status: 429 })) {
    return { kind: "rate_limited", message: rateLimited };
  }
  if (isApiError(error, { code: "FEATURE_DISABLED" })) {
    // This message isn't shown: the reducer hides the block for this kind.
    return { kind: "feature_disabled", message: network };
  }
  // Both kinds carry the same text; the kind only decides between the "offline" and "error"
  // phases.
  return { kind: isOnline ? "network" : "offline", message: network };
}

interface CourseRatingSubmit {
  draft: CourseRatingDraft;
  source: CourseRatingPayload["source"];
  appVersion?: string | null;
  save: (payload: CourseRatingPayload) => Promise<CourseRatingSaved>;
  dispatch: (action: CourseRatingAction) => void;
  isOnline?: () => boolean;
  onSaved?: (saved: CourseRatingSaved) => void;
}

/** True once the server has the rating. */
export async function submitCourseRating({
  draft: { score, comment },
  source,
  appVersion,
  save,
  dispatch,
  isOnline = () => true,
  onSaved,
}: CourseRatingSubmit): Promise<boolean> {
  // Nothing is dispatched for an invalid score, so the form stays as it was.
  if (!isCourseRatingScore(score)) return false;
  // Comes before the network check, because the reducer accepts "save_failed" only while saving.
  dispatch({ type: "submit" });
  const fail = (error?: unknown) => {
    // The network is asked about again at this point, so a connection lost during the request is
    // told as offline.
    dispatch({ type: "save_failed", failure: courseRatingFailure(error, isOnline()) });
    return false;
  };
  if (!isOnline()) return fail();

  let saved: CourseRatingSaved;
  // Covers the request alone. An exception from `dispatch` or `onSaved` further down must not be
  // reported as a failed save, as the server has the rating by then.
  try {
    saved = await save(courseRatingPayload(score, comment, source, appVersion));
  } catch (error) {
    return fail(error);
  }
  dispatch({ type: "save_succeeded", rating: saved.rating });
  onSaved?.(saved);
  return true;
}
