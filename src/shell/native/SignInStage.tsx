/*
 * Frames the sign-in actions in the welcome stage and lets it emerge in the way that
 * launchRevealMode names. In "full" mode the mark flies in; in "static" mode a veil covers the
 * stage for a moment. After mounting it reports that the launch is ready and has been revealed.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { WelcomeStage } from "../../onboarding/shared/WelcomeStage";
import { LaunchVeil } from "../../ui/boot/LaunchVeil";
import { classNames } from "../../ui/class-names";
import {
  flyMarkIn,
  launchRevealMode,
  markLaunchRevealed,
  signalLaunchReady,
} from "./launch-reveal";
import { SIGN_IN_COPY } from "./sign-in-copy";
import "./SignInStage.css";

interface SignInStageProps {
  /** The form for reviewers is open, and needs the room. */
  review?: boolean;
  title?: string;
  gold?: string;
  lead?: string;
  guestWelcome?: boolean;
  /** The actions. */
  children: ReactNode;
}

/** The first thing on a phone that nobody is signed in on. It comes out of the launch picture. */
export function SignInStage({
  review = false,
  title = SIGN_IN_COPY.title,
  gold = SIGN_IN_COPY.gold,
  lead,
  guestWelcome = false,
  children,
}: SignInStageProps) {
  // Kept from the first render, because the effect below marks the launch as revealed and this
  // screen must not change its mode halfway.
  const [mode] = useState(launchRevealMode);
  const stage = useRef<HTMLDivElement>(null);
  const isVeiled = useVeil(mode === "static");

  useEffect(() => {
    signalLaunchReady();
    markLaunchRevealed();
  }, []);
  // A layout effect runs before the browser paints, so the mark isn't seen at rest before its
  // flight.
  useLayoutEffect(() => {
    const mark = stage.current?.querySelector<HTMLElement>(".sv-welcome__mark");
    return mode === "full" && mark ? flyMarkIn(mark) : undefined;
  }, [mode]);

  return (
    <div
      ref={stage}
      className={classNames(
        "sv-plum-stage native-entry",
        `is-reveal-${mode}`,
        review && "is-review",
        guestWelcome && "is-guest-welcome",
      )}
      data-reveal={mode}
    >
      <WelcomeStage platform="ios" title={title} gold={gold} actions={children}>
        {lead && <p className="sv-welcome__lead">{lead}</p>}
      </WelcomeStage>
      {isVeiled && <LaunchVeil mark still />}
    </div>
  );
}

const VEIL_MS = 320;

function useVeil(isWanted: boolean): boolean {
  const [isVeiled, setVeiled] = useState(isWanted);
  useEffect(() => {
    // Runs without a veil too; setting false again then changes nothing.
    const timer = setTimeout(() => setVeiled(false), VEIL_MS);
    return () => clearTimeout(timer);
  }, []);
  return isVeiled;
}
