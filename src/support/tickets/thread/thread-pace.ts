/*
 * Decides how often a thread is polled and when the typing row shows. A new thread, a noted reply,
 * a change of the assistant mode or of the page's visibility all end in adjust, which works both
 * out anew from the closure's state. start returns the function that stops it again.
 */
import { serverNow } from "../../../core/server-time";
import { parseTimeMs } from "../../../ui/state/support/support-tickets";
import type { SupportThread } from "../thread-api";
import { assistantTyping } from "./thread-model";

const FAST_POLL_MS = 2000;
const SLOW_POLL_MS = 15_000;
/** How long the assistant is awaited after a message, and the longest stretch of fast polls. */
const RECENT_WINDOW_MS = 30_000;

interface PaceListener {
  poll(): void;
  onTyping(isTyping: boolean): void;
}

/** When a thread is read again: often while the assistant types, never while the page is hidden. */
export function createThreadPace({ poll, onTyping }: PaceListener) {
  let thread: SupportThread | null = null;
  let isAssistantAwaited = false;
  let lastReplyAt = 0;
  let typingSince: number | null = null;
  let intervalMs: number | null = null;
  let pollTimer: ReturnType<typeof setInterval> | undefined;
  let changeTimer: ReturnType<typeof setTimeout> | undefined;

  function adjust() {
    const now = serverNow();
    const createdAt = thread ? parseTimeMs(thread.ticket.createdAt) : 0;
    // With no reply noted yet, the ticket's age counts: one created 10 s ago leaves 20 s of
    // waiting.
    const recentUntil = (lastReplyAt || createdAt) + RECENT_WINDOW_MS;
    const isTyping =
      isAssistantAwaited && thread !== null && assistantTyping(thread, now < recentUntil);
    if (isTyping !== (typingSince !== null)) {
      typingSince = isTyping ? now : null;
      onTyping(isTyping);
    }
    const fastUntil = typingSince === null ? 0 : typingSince + RECENT_WINDOW_MS;

    clearTimeout(changeTimer);
    const changesAt = [recentUntil, fastUntil].filter((time) => time > now);
    if (isTyping && changesAt.length > 0) {
      // Wakes adjust at the next limit, since these windows end by time alone.
      changeTimer = setTimeout(adjust, Math.min(...changesAt) - now);
    }

    const pace = now < fastUntil ? FAST_POLL_MS : SLOW_POLL_MS;
    const next = thread && document.visibilityState !== "hidden" ? pace : null;
    // An unchanged pace keeps the running timer; restarting it at each adjust would push the next
    // poll back.
    if (next === intervalMs) return;
    intervalMs = next;
    clearInterval(pollTimer);
    if (next !== null) pollTimer = setInterval(poll, next);
  }

  function onVisibilityChange() {
    const wasStopped = intervalMs === null;
    adjust();
    // A new interval first fires after its full length, so a page that returns is read at once.
    if (wasStopped && intervalMs !== null) poll();
  }

  /** Null while there is no thread on screen. */
  function follow(shown: SupportThread | null) {
    thread = shown;
    adjust();
  }

  return {
    follow,
    start() {
      document.addEventListener("visibilitychange", onVisibilityChange);
      return () => {
        document.removeEventListener("visibilitychange", onVisibilityChange);
        // No thread means no typing and no pace, which clears both timers.
        follow(null);
      };
    },
    awaitAssistant(isAwaited: boolean) {
      isAssistantAwaited = isAwaited;
      adjust();
    },
    noteReply() {
      lastReplyAt = serverNow();
      adjust();
    },
  };
}
