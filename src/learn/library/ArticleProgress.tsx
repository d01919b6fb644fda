/*
 * Shows how far the enclosing sheet body is scrolled. The scroll listener writes the width and the
 * ARIA value straight to the DOM, so scrolling causes no React render.
 */
import { useEffect, useRef } from "react";
import { readingProgressFraction } from "../viewers/reader-math";

/** How much of the text around it has been scrolled through. */
export function ArticleProgress() {
  const bar = useRef<HTMLDivElement>(null);

  useEffect(() => {
    const element = bar.current;
    const body = element?.closest(".sv-sheet-body");
    if (!element || !body) return undefined;
    function follow() {
      if (!element || !body) return;
      const read = readingProgressFraction(body.scrollTop, body.clientHeight, body.scrollHeight);
      element.style.transform = `scaleX(${read})`;
      // The parent is the element with the progressbar role; a fraction of 0.426 is told as 43.
      element.parentElement?.setAttribute("aria-valuenow", String(Math.round(read * 100)));
    }
    // Sets the bar before the first scroll event, which a short text may not send.
    follow();
    body.addEventListener("scroll", follow, { passive: true });
    return () => body.removeEventListener("scroll", follow);
  }, []);

  return (
    <div
      className="sv-article__progress"
      role="progressbar"
      aria-label="Прочитано"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={0}
    >
      <div ref={bar} />
    </div>
  );
}
