/*
 * Connects the rating block to the server, the store and the kept draft. On mount it asks what
 * this person may do, unless the store is already past loading, and feeds the answer through the
 * reducer. User actions take the same dispatch, which also keeps or drops the unfinished text.
 * Submitting hands the current draft to submitCourseRating, which reports back through dispatch.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type {
  CourseRatingEligibility,
  CourseRatingSaved,
} from "../../../api/schemas/course-rating";
import { APP_VERSION } from "../../../core/app-version";
import { hapticNotify } from "../../../core/bridge/haptics";
import { createStore, type Store, useStore } from "../../../core/store";
import { markCourseRatedThisLaunch } from "../../../ui/survey/survey-launch";
import type { CourseRatingPayload } from "../courses-api";
import { CourseRatingBlock } from "./CourseRatingBlock";
import { keepOpinion, withKeptOpinion } from "./kept-opinion";
import {
  type CourseRatingAction,
  type CourseRatingState,
  courseRatingDraft,
  reduceCourseRating,
  submitCourseRating,
} from "./rating-state";

export interface CourseRatingControllerProps {
  courseId: string;
  source: CourseRatingPayload["source"];
  load: () => Promise<CourseRatingEligibility>;
  save: (payload: CourseRatingPayload) => Promise<CourseRatingSaved>;
  onSaved?: (saved: CourseRatingSaved) => void;
  appVersion?: string;
  className?: string;
  /** Held by whoever takes the block off the page for a while: what was written in it stays. */
  held?: Store<CourseRatingState>;
}

export const newCourseRating = () => createStore<CourseRatingState>({ phase: "loading" });

/** What somebody thinks of a course: asked, saved and changed in one place. */
export function CourseRatingController({
  courseId,
  source,
  load,
  save,
  onSaved,
  appVersion = APP_VERSION,
  className,
  held,
}: CourseRatingControllerProps) {
  // Read at the first render only: a different `held` store passed later isn't picked up.
  const [rating] = useState(() => held ?? newCourseRating());
  const state = useStore(rating);
  // A kept draft is added before reducing, and keeping comes after, since it stores the draft from
  // the new state. The function is made once and holds the first `courseId`, so another course
  // needs a new mount.
  const [dispatch] = useState(() => (action: CourseRatingAction) => {
    rating.set(reduceCourseRating(rating.get(), withKeptOpinion(courseId, action)));
    keepOpinion(courseId, action, rating.get());
  });
  // Lets the effect call the latest `load` without running again when its identity changes.
  const loadOnce = useEffectEvent(load);

  useEffect(() => {
    // A held store that already has an answer or a draft must not be overwritten by a second load.
    if (rating.get().phase !== "loading") return undefined;
    let isAwaited = true;
    loadOnce().then(
      (eligibility) => isAwaited && dispatch({ type: "loaded", eligibility }),
      () => isAwaited && dispatch({ type: "load_failed" }),
    );
    // An answer that comes after unmounting is ignored. A held store then still says "loading",
    // and the next mount asks again.
    return () => {
      isAwaited = false;
    };
  }, [rating, dispatch]);

  async function submit() {
    // Read from the store, not from the rendered state, so a second click before the next render
    // already finds "saving".
    const draft = courseRatingDraft(rating.get());
    if (!draft || rating.get().phase === "saving") return;
    await submitCourseRating({
      draft,
      source,
      appVersion,
      save,
      dispatch,
      isOnline: () => navigator.onLine !== false,
      onSaved(saved) {
        hapticNotify("success");
        markCourseRatedThisLaunch();
        onSaved?.(saved);
      },
    });
  }

  return (
    <CourseRatingBlock state={state} onAction={dispatch} onSubmit={submit} className={className} />
  );
}
