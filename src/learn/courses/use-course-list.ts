import { useEffect, useEffectEvent, useRef, useState } from "react";
import {
  type CourseSummary,
  listCourses,
  peekCourses,
  refreshCourses,
} from "../../api/learn/courses";
import { useLiveState } from "../../core/live-reducer";
import { useNews } from "../../core/news";
import { takePendingCourseId } from "../../core/pending-intent";
import { settleInSession } from "../../core/session/hold-session";

interface CourseListOptions {
  token: string;
  /** The tab is to be seen. */
  isActive: boolean;
  refreshNonce: number;
  /** A link to a course, by id or slug, and the number of the request: the same may come twice. */
  slug: string | null;
  slugNonce: number;
  /** Resolves when the course has come or failed. */
  onOpen: (courseId: string) => Promise<void>;
  /** The course on the page, which is to be loaded anew with the list. */
  openCourseId: string | null;
}

/** Why a link led to no course. */
type LinkError = "missing" | "failed";

/** The list of courses, and the courses that links ask for. */
export function useCourseList({
  token,
  isActive,
  refreshNonce,
  slug,
  slugNonce,
  onOpen,
  openCourseId,
}: CourseListOptions) {
  const [courses, live] = useLiveState<CourseSummary[]>(() => peekCourses(token) ?? []);
  const [isLoading, setLoading] = useState(courses.length === 0);
  const [hasFailed, setFailed] = useState(false);
  const [linkError, setLinkError] = useState<LinkError | null>(null);
  const seenNonce = useRef(0);
  const renewals = useRef(0);
  /** Numbers of requests: the one being served, the last that asked for the list, the last that was met. */
  const link = useRef({ nonce: 0, fetched: 0, opened: 0 });

  const loadList = useEffectEvent(async (isWanted: () => boolean) => {
    const isRefresh = refreshNonce > seenNonce.current;
    seenNonce.current = refreshNonce;
    const wasEmpty = live.get().length === 0;
    if (wasEmpty) setLoading(true);
    setFailed(false);
    const end = await settleInSession(token, () =>
      isRefresh ? refreshCourses(token) : listCourses(token),
    );
    if (!isWanted() || !end) return;
    if (end.stage === "ready") {
      live.set(end.data);
      await openWanted(end.data, isRefresh);
    } else if (wasEmpty) setFailed(true);
    if (isWanted()) setLoading(false);
  });

  async function openWanted(list: CourseSummary[], isRefresh: boolean) {
    const find = (wanted: string) => list.find(({ id, slug }) => id === wanted || slug === wanted);
    if (isRefresh && openCourseId && find(openCourseId)) return onOpen(openCourseId);
    const pendingId = takePendingCourseId();
    if (!pendingId) return;
    const pending = find(pendingId);
    if (pending) return onOpen(pending.id);
    setLinkError("missing");
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them is a reason to look again
  useEffect(() => {
    let isWanted = true;
    void loadList(() => isWanted);
    return () => {
      isWanted = false;
    };
  }, [token, refreshNonce]);

  async function renew() {
    renewals.current += 1;
    const own = renewals.current;
    const end = await settleInSession(token, () => listCourses(token));
    if (end?.stage === "ready" && own === renewals.current) live.set(end.data);
  }

  async function retry() {
    setFailed(false);
    setLoading(true);
    const end = await settleInSession(token, () => refreshCourses(token));
    if (end?.stage === "ready") {
      live.set(end.data);
      await openWanted(end.data, false);
    } else if (end) setFailed(true);
    setLoading(false);
  }

  const news = useNews();
  const heardNews = useRef(news);
  const followNews = useEffectEvent(() => void (hasFailed ? retry() : renew()));
  const isSeen = isActive && openCourseId === null;
  useEffect(() => {
    if (!isSeen || heardNews.current === news) return;
    heardNews.current = news;
    followNews();
  }, [isSeen, news]);

  async function openLinked(wanted: string, nonce: number): Promise<void> {
    const isOver = () => link.current.nonce !== nonce || link.current.opened === nonce;
    const find = () => live.get().find(({ id, slug }) => id === wanted || slug === wanted);
    if (isOver()) return;
    if (!find()) {
      if (link.current.fetched === nonce) {
        // While there is no list at all, it may still come.
        if (live.get().length > 0) setLinkError("missing");
        return;
      }
      link.current.fetched = nonce;
      const isShown = live.get().length > 0;
      const end = await settleInSession(token, () =>
        isShown ? refreshCourses(token) : listCourses(token),
      );
      if (!end || isOver()) return;
      if (end.stage === "failed") {
        setLinkError("failed");
        return;
      }
      live.set(end.data);
      setFailed(false);
    }
    const course = find();
    if (!course) {
      setLinkError("missing");
      return;
    }
    setLinkError(null);
    link.current.opened = nonce;
    await onOpen(course.id);
  }

  const serveLink = useEffectEvent(() => {
    if (!slug || !slugNonce) return;
    if (link.current.nonce !== slugNonce) {
      link.current.nonce = slugNonce;
      setLinkError(null);
    }
    void openLinked(slug, slugNonce);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a course may be in the next list
  useEffect(serveLink, [slug, slugNonce, token, courses]);

  return {
    courses,
    isLoading,
    hasFailed,
    linkError,
    /** Somebody has chosen a course: the link has nothing more to say. */
    forgetLink() {
      link.current.opened = link.current.nonce;
      setLinkError(null);
    },

    retryLink: slug
      ? () => {
          setLinkError(null);
          link.current.fetched = 0;
          void openLinked(slug, link.current.nonce);
        }
      : undefined,

    retry,
    /** Takes the newest list, when something has changed that only the server can word. */
    renew,

    /** Shows at once what has changed in one of them. */
    change(courseId: string, update: (course: CourseSummary) => CourseSummary) {
      live.set(live.get().map((course) => (course.id === courseId ? update(course) : course)));
    },
  };
}
