import * as v from "valibot";
import type { CourseViewContext, LessonViewContext } from "../../api/schemas/course-views";
import { isApiError, isTurnedAway } from "../../core/api/errors";
import {
  assertSessionScope,
  isGuestSession,
  onSessionChange,
  resolveSession,
  type SessionRecord,
} from "../../core/session/scope";
import { randomUuid } from "../../core/util/random-uuid";
import { recordCourseView, recordLessonView } from "./courses-api";
import { viewContextIdentity } from "./presentation";

/*
 * Tells the server that a course was looked at, or a lesson's film watched: once for each visit,
 * only while it really shows, and without a word to anybody when it fails.
 */

type Kind = "course" | "lesson";
type ViewContext = CourseViewContext | LessonViewContext;
type ViewPayload = Readonly<ViewContext & { visitId: string }>;

export interface ViewVisit {
  visitId: string;
  courseId: string;
  lessonId?: string;
  /** Whose visit it is. */
  scope: SessionRecord;
}

interface Report {
  payload: ViewPayload;
  identity: string;
  status: "suspended" | "pending" | "waiting" | "acknowledged" | "terminal" | "rejected409";
  failures: number;
}

interface ViewReportOptions {
  /** A further reason not to send. */
  isCurrent?: () => boolean;
  send?: (
    token: string,
    visit: ViewVisit,
    payload: ViewPayload,
    signal: AbortSignal,
  ) => Promise<unknown>;
  uuid?: () => string;
}

/** Before the second and the third attempt; there is no fourth. */
const RETRY_DELAYS_MS = [750, 2000];

const SENDERS: Record<Kind, NonNullable<ViewReportOptions["send"]>> = {
  course: (token, { courseId }, payload, signal) =>
    recordCourseView(token, courseId, payload, signal),
  lesson: (token, { courseId, lessonId = "" }, payload, signal) =>
    recordLessonView(token, courseId, lessonId, payload as never, signal),
};

export function createViewReportSession(
  kind: Kind,
  { isCurrent, send = SENDERS[kind], uuid = randomUuid }: ViewReportOptions = {},
) {
  let visit: ViewVisit | null = null;
  let report: Report | null = null;
  let token = "";
  let eligible = false;
  let call: AbortController | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let unsubscribe: (() => void) | null = null;

  function stopTimer() {
    clearTimeout(timer);
    timer = undefined;
  }

  function stopSending() {
    stopTimer();
    call?.abort();
    call = null;
  }

  function retire() {
    stopSending();
    visit = null;
    report = null;
    eligible = false;
  }

  /** A visit ends with the account that made it. */
  function holdsScope(): boolean {
    try {
      assertSessionScope(visit?.scope);
      return visit !== null;
    } catch {
      retire();
      return false;
    }
  }

  const maySend = () =>
    unsubscribe !== null &&
    eligible &&
    visit !== null &&
    !isGuestSession() &&
    isCurrent?.() !== false &&
    holdsScope();

  async function sendReport() {
    if (!visit || !report || !maySend()) return;
    if (report.status !== "waiting" && report.status !== "suspended") return;
    stopTimer();
    const sent = report;
    const ownCall = new AbortController();
    call = ownCall;
    sent.status = "pending";
    /** Whoever has called this one off has dealt with the report already. */
    const isOver = () => call !== ownCall || report !== sent || !holdsScope();
    try {
      const answer = await send(token, visit, sent.payload, ownCall.signal);
      if (isOver()) return;
      const { recorded } = (answer ?? {}) as { recorded?: unknown };
      sent.status = typeof recorded === "boolean" ? "acknowledged" : "terminal";
    } catch (error) {
      if (!isOver()) noteFailure(sent, error);
    }
  }

  function noteFailure(failed: Report, error: unknown) {
    if (isApiError(error, { status: 409 })) {
      failed.status = "rejected409";
      return;
    }
    const isFinal = error instanceof v.ValiError || isTurnedAway(error);
    const delayMs = isFinal ? undefined : RETRY_DELAYS_MS[failed.failures];
    failed.failures += 1;
    if (delayMs === undefined) {
      failed.status = "terminal";
      return;
    }
    failed.status = "waiting";
    if (!maySend()) return;
    timer = setTimeout(() => {
      timer = undefined;
      void sendReport();
    }, delayMs);
  }

  const isAnotherVisit = (session: SessionRecord, courseId: string, lessonId?: string) =>
    visit?.courseId !== courseId ||
    visit.lessonId !== lessonId ||
    visit.scope.epoch !== session.epoch ||
    visit.scope.accountId !== session.accountId ||
    visit.scope.provider !== session.provider;

  return {
    /** Says what is on the screen, and whether it really shows. Gives the visit that this belongs to. */
    configure(
      nextToken: string,
      courseId: string | null | undefined,
      lessonId: string | null | undefined,
      isEligible: boolean,
    ): ViewVisit | null {
      let session: SessionRecord | null = null;
      try {
        session = resolveSession(nextToken);
      } catch {
        // Its account has left.
      }
      if (!session || isGuestSession() || !courseId || (kind === "lesson" && !lessonId)) {
        retire();
        return null;
      }
      const ownLessonId = kind === "lesson" ? (lessonId ?? undefined) : undefined;
      if (isAnotherVisit(session, courseId, ownLessonId)) {
        retire();
        visit = { visitId: uuid(), courseId, lessonId: ownLessonId, scope: session };
      }
      token = nextToken;
      eligible = isEligible;
      return visit;
    },

    /** Offers what the view is to be counted for. A visit is reported once. */
    observe(seen: ViewVisit | null, context: ViewContext | null | undefined) {
      if (!seen || !context || !maySend() || seen !== visit) return;
      if (kind === "lesson" && !("mediaKey" in context)) return;
      const identity = viewContextIdentity(context);
      // The film was replaced meanwhile: the new one counts.
      const isRenewed =
        kind === "lesson" && report?.status === "rejected409" && report.identity !== identity;
      if (!report || isRenewed) {
        const payload = Object.freeze({ ...context, visitId: seen.visitId });
        report = { payload, identity, status: "suspended", failures: 0 };
      }
      if (report.status === "suspended") void sendReport();
    },

    /** Sends what was held back, unless its next attempt is planned already. */
    resume() {
      if (timer === undefined) void sendReport();
    },

    attach() {
      unsubscribe ??= onSessionChange(holdsScope);
      void sendReport();
    },

    detach() {
      unsubscribe?.();
      unsubscribe = null;
      stopSending();
      if (report?.status === "pending") report.status = "suspended";
    },

    retire,
  };
}
