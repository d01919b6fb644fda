/*
 * Waits a moment, then scrolls the drawn row into view, and tries again on style changes of the
 * surface while the answer is "locked". A new `subject` starts this over, and the cleanup drops
 * the timer and the observer of the run before.
 */
import { type RefObject, useEffect, useRef } from "react";
import { motionReduced } from "../../../../core/device/motion";
import { scrollSurfaceOf } from "../scroll-surface";
import { revealLitRow } from "./reveal-lit-row";

const OPENING_DELAY_MS = 320;

/** Brings the drawn row into view whenever something else was drawn; `subject` says what. */
export function useLitRow(section: RefObject<HTMLElement | null>, subject: string | null): void {
  const isOpen = useRef(false);

  useEffect(() => {
    if (subject === null) return undefined;
    let observer: MutationObserver | undefined;

    function reveal() {
      isOpen.current = true;
      if (!section.current) return;
      if (revealLitRow(section.current, motionReduced()) !== "locked") {
        observer?.disconnect();
        return;
      }
      const surface = scrollSurfaceOf(section.current);
      // `reveal` is the observer's callback as well, so a further locked try keeps the observer
      // that already watches.
      if (observer || !surface || typeof MutationObserver === "undefined") return;
      observer = new MutationObserver(reveal);
      observer.observe(surface, { attributeFilter: ["style"] });
    }
    const timer = setTimeout(reveal, isOpen.current ? 0 : OPENING_DELAY_MS);
    return () => {
      clearTimeout(timer);
      observer?.disconnect();
    };
  }, [section, subject]);
}
