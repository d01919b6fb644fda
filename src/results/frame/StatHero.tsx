/*
 * Draws the head of a result that is a count: a number with its "of" part, or a picture when there
 * is no number, followed by the optional lines of text. The verdict's element depends on the
 * heading context, and an animated number is left to `CountedValue`, which holds the state of the
 * count.
 */
import { useEffect, useState } from "react";
import { resolveArtFallback } from "../../ui/art-fallback";
import { countUp } from "../../ui/kit/count-up";
import { useResultHeadingRef } from "./result-heading";
import "./StatHero.css";

export interface StatHeroProps {
  value?: number | null;
  /** What the value counts: "из 3". */
  of?: string | null;
  caption?: string | null;
  /** Becomes the page's heading when the frame's `headingInHero` is on. */
  verdict?: string | null;
  meta?: string | null;
  /** A picture's path, shown when there is no value. */
  art?: string;
  animate?: boolean;
}

/** For results that are a count, not a score. */
export function StatHero({
  value = null,
  of,
  caption,
  verdict,
  meta,
  art,
  animate = false,
}: StatHeroProps) {
  // With a ref from the frame the verdict is an `h2` that code can focus; without one it is a
  // plain paragraph.
  const headingRef = useResultHeadingRef();
  return (
    <div className="sv-stat-hero">
      {value === null && art && (
        <img src={resolveArtFallback(art)} alt="" width={56} height={56} draggable={false} />
      )}
      {value !== null && (
        <p className="sv-stat-hero__value">
          <b>{animate ? <CountedValue value={value} /> : value}</b>
          {of && ` ${of}`}
        </p>
      )}
      <div>
        {caption && <p className="sv-stat-hero__caption">{caption}</p>}
        {verdict &&
          (headingRef ? (
            <h2 className="sv-stat-hero__verdict" ref={headingRef} tabIndex={-1}>
              {verdict}
            </h2>
          ) : (
            <p className="sv-stat-hero__verdict">{verdict}</p>
          ))}
        {meta && <p className="sv-stat-hero__meta">{meta}</p>}
      </div>
    </div>
  );
}

/**
 * A component of its own, so that the state and the effect exist only while the value is animated.
 */
function CountedValue({ value }: { value: number }) {
  const [counted, setCounted] = useState(0);
  // What `countUp` returns serves as the effect's cleanup, so a new value ends the running count
  // and starts again from 0.
  useEffect(() => countUp({ from: 0, to: value, onUpdate: setCounted }), [value]);
  return counted;
}
