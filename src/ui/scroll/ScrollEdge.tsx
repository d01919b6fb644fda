import { useEffect, useRef } from "react";
import { classNames } from "../class-names";
import "./ScrollEdge.css";

/** The root's edge turns it; the edges of overlays follow. */
let isOnForPage = false;

/** Where content slides under the top, it fades. The first thing in a scrolling element. */
export function ScrollEdge({ on, layer = false }: ScrollEdgeProps) {
  if (on !== undefined) isOnForPage = on;
  return isOnForPage ? <Edge layer={layer} /> : null;
}

function Edge({ layer }: { layer: boolean }) {
  const edge = useRef<HTMLDivElement>(null);
  const mark = useRef<HTMLDivElement>(null);

  // The mark is the first pixel of the content: once it is gone, the content has been scrolled.
  useEffect(() => {
    if (!mark.current || typeof IntersectionObserver === "undefined") return;
    const observer = new IntersectionObserver(
      (entries) => edge.current?.toggleAttribute("data-scrolled", !entries.at(-1)?.isIntersecting),
      { root: mark.current.parentElement },
    );
    observer.observe(mark.current);
    return () => observer.disconnect();
  }, []);

  return (
    <>
      <div
        ref={edge}
        className={classNames("sv-scroll-edge", layer && "sv-scroll-edge--in")}
        aria-hidden="true"
      />
      <div ref={mark} className="sv-scroll-edge-mark" aria-hidden="true" />
    </>
  );
}

interface ScrollEdgeProps {
  /** Set by the root alone, for the whole page. */
  on?: boolean;
  /** Inside an overlay that scrolls by itself. */
  layer?: boolean;
}
