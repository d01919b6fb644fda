/*
 * Turns the state of a pull into a picture and a caption, and passes the degree of the pull to the
 * styles as --reach and --turn.
 */
import type { CSSProperties } from "react";
import { motionReduced } from "../../core/device/motion";
import type { PullState } from "../home-props";
import { HOME_V3_COPY } from "./copy";
import { PULL_RELEASE_PX, pullIndicatorState } from "./pull";
import "./HomePullIndicator.css";

const ART = "/trainers/mascot-v1/speech-analysis";

/**
 * Keyed by the state. Idle has no caption, so the component returns before the lookup.
 */
const CAPTIONS = {
  pull: HOME_V3_COPY.pull,
  release: HOME_V3_COPY.release,
  refreshing: HOME_V3_COPY.refreshing,
  done: HOME_V3_COPY.refreshed,
} as const;

/** The bird turns over as the page is pulled, and says what letting go will do. */
export function HomePullIndicator({ pull, done }: { pull: PullState; done: boolean }) {
  const state = pullIndicatorState(pull, done);
  if (state === "idle") return null;
  // Halfway to PULL_RELEASE_PX gives a reach of 0.5 and a turn of 90 degrees; a longer pull stops
  // at 1.
  const reach = state === "pull" ? Math.min(1, pull.distance / PULL_RELEASE_PX) : 1;
  // With reduced motion the picture isn't turned, though --reach still follows the pull.
  const turn = state === "pull" && !motionReduced() ? Math.round(reach * 180) : 0;
  return (
    <div
      className={`sv-home-pull is-${state}`}
      data-pull-state={state}
      style={{ "--reach": reach, "--turn": `${turn}deg` } as CSSProperties}
    >
      <img
        src={`${ART}-72.webp`}
        srcSet={`${ART}-72.webp 2x, ${ART}-108.webp 3x`}
        alt=""
        width={36}
        height={36}
      />
      <span role="status">{CAPTIONS[state]}</span>
    </div>
  );
}
