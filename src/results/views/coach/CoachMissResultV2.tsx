/*
 * Shows a take that got no scores: picture, title and reason in the hero, advice as the focus. The
 * kind picks the title and the picture, and together with the hue it picks the advice.
 */
import { resolveArtFallback } from "../../../ui/art-fallback";
import { ResultV2 } from "../../frame/ResultV2";
import { useResultHeadingRef } from "../../frame/result-heading";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { clampMissReason, MISS_STATES, missAdvice } from "./miss";
import type { CoachMissProps } from "./props";
import "./CoachMissResultV2.css";

/** A take that gets no scores, and what to do about it. */
export function CoachMissResultV2({ hue, kind, reason, rows, primary }: CoachMissProps) {
  return (
    <ResultV2
      hue={hue}
      heading={MISS_STATES[kind].title}
      headingInHero
      hero={<MissStateHero kind={kind} reason={reason} />}
      focus={missAdvice(kind, hue)}
      rows={rows}
      primary={primary}
      autoFocus
      animate={useMotionAtMount()}
    />
  );
}

function MissStateHero({ kind, reason }: Pick<CoachMissProps, "kind" | "reason">) {
  // The heading is drawn here instead of by the frame, so it takes the frame's ref for `autoFocus`
  // to reach it. A heading can't be focused from code without a tabIndex; -1 keeps it out of the
  // tab order.
  const headingRef = useResultHeadingRef();
  const { title, art } = MISS_STATES[kind];
  return (
    <div className="sv-miss-hero">
      <img src={resolveArtFallback(art)} alt="" width={112} height={112} decoding="async" />
      <h2 ref={headingRef} tabIndex={-1}>
        {title}
      </h2>
      {reason && <p className="sv-lead">{clampMissReason(reason)}</p>}
    </div>
  );
}
