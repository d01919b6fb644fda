import { useEffect, useEffectEvent, useRef } from "react";
import type {
  CourseRatingEligibility,
  CourseRatingSaved,
} from "../../../api/schemas/course-rating";
import { APP_VERSION } from "../../../core/app-version";
import { hapticNotify } from "../../../core/bridge/haptics";
import { useLiveReducer } from "../../../core/live-reducer";
import { markCourseRatedThisLaunch } from "../../../ui/survey/survey-launch";
import type { CourseRatingPayload } from "../courses-api";
import { CourseRatingBlock } from "./CourseRatingBlock";
import {
  type CourseRatingState,
  courseRatingDraft,
  reduceCourseRating,
  submitCourseRating,
} from "./rating-state";

export interface CourseRatingControllerProps {
  source: CourseRatingPayload["source"];
  load: () => Promise<CourseRatingEligibility>;
  save: (payload: CourseRatingPayload) => Promise<CourseRatingSaved>;
  onSaved?: (saved: CourseRatingSaved) => void;
  appVersion?: string;
  className?: string;
}

const begin = (): CourseRatingState => ({ phase: "loading" });

/** What somebody thinks of a course: asked, saved and changed in one place. */
export function CourseRatingController({
  source,
  load,
  save,
  onSaved,
  appVersion = APP_VERSION,
  className,
}: CourseRatingControllerProps) {
  const { state, get, dispatch } = useLiveReducer(reduceCourseRating, begin);
  const isSaving = useRef(false);
  const loadOnce = useEffectEvent(load);

  useEffect(() => {
    let isAwaited = true;
    loadOnce().then(
      (eligibility) => isAwaited && dispatch({ type: "loaded", eligibility }),
      () => isAwaited && dispatch({ type: "load_failed" }),
    );
    return () => {
      isAwaited = false;
    };
  }, [dispatch]);

  async function submit() {
    const draft = courseRatingDraft(get());
    if (!draft || isSaving.current) return;
    isSaving.current = true;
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
    isSaving.current = false;
  }

  return (
    <CourseRatingBlock state={state} onAction={dispatch} onSubmit={submit} className={className} />
  );
}
