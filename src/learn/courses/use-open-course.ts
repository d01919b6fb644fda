import { useEffect, useState } from "react";
import { useLiveState } from "../../core/live-reducer";
import { settleInSession } from "../../core/session/hold-session";
import { reportError } from "../../core/telemetry/issues";
import {
  type CourseLoadFailureKind,
  courseLoadFailureKind,
  getCourseDetail,
  withCourseLoadTimeout,
} from "./courses-api";
import type { CourseDetail } from "./records";
import { createViewReportSession } from "./view-reports";

interface OpenCourse {
  /** Another number is another opening, which begins anew. */
  opening: number;
  /** The course that is open or on its way; null while there is none. */
  id: string | null;
  course: CourseDetail | null;
  loading: boolean;
  failure: CourseLoadFailureKind | null;
}

const CLOSED: OpenCourse = { opening: 0, id: null, course: null, loading: false, failure: null };

/** The course on the page. Whatever comes back for another one is dropped. */
export function useOpenCourse(token: string) {
  const [open, live] = useLiveState(() => CLOSED);

  async function load(id: string): Promise<void> {
    const before = live.get();
    const own = before.id === id ? before : { ...CLOSED, id, opening: before.opening + 1 };
    live.set({ ...own, loading: true, failure: null });
    const end = await settleInSession(token, () =>
      withCourseLoadTimeout(getCourseDetail(token, id), "course detail"),
    );
    if (!end || live.get().id !== id) return;
    const loaded = { ...live.get(), loading: false };
    if (end.stage === "ready") {
      live.set({ ...loaded, course: end.data });
      return;
    }
    const failure = courseLoadFailureKind(end.error);
    if (failure === "network") {
      reportError({
        error: end.error,
        code: "section_blank",
        source: "miniapp",
        screen: "courses/open",
        fallbackMessage: "course did not open",
        context: { courseId: id },
      });
    }
    // A lesson that somebody is in stays, with what they have written, when only its renewal failed.
    const course = failure === "network" ? loaded.course : null;
    live.set({ ...loaded, course, failure: course ? null : failure });
  }

  return {
    open,
    load,
    close: () => live.set({ ...CLOSED, opening: live.get().opening }),
    /** Takes what the page itself has changed. False when it was closed meanwhile. */
    update(course: CourseDetail): boolean {
      const isOpen = live.get().id === course.id;
      if (isOpen) live.set({ ...live.get(), course });
      return isOpen;
    },
  };
}

/** Reports the course while it is to be seen. */
export function useCourseViews(
  token: string,
  target: string | null,
  shown: CourseDetail | null,
): void {
  const [views] = useState(() => createViewReportSession("course"));
  const isShown = shown !== null && shown.id === target;
  const look = () =>
    views.configure(token, target, null, isShown && document.visibilityState === "visible");
  look();

  useEffect(() => {
    views.attach();
    return () => views.detach();
  }, [views]);
  // After every render: what is shown may have changed with any of them.
  useEffect(() => {
    function report() {
      const current = look();
      if (isShown) views.observe(current, shown?.viewContext);
      views.resume();
    }
    report();
    document.addEventListener("visibilitychange", report);
    return () => document.removeEventListener("visibilitychange", report);
  });
}
