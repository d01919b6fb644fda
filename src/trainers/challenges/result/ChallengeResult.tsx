/*
 * Shows a finished challenge as a modal dialog over the page, with one of two bodies: the ritual
 * if the level was raised, the plain verdict if not. The verdict object passes whole to that body,
 * and both leave through the same close. Haptics and sound belong to this shell, which times them
 * to the reveal.
 */
import { useEffect, useState } from "react";
import { createPortal } from "react-dom";
import { hapticNotify } from "../../../core/bridge/haptics";
import { motionReduced } from "../../../core/device/motion";
import { useOnce } from "../../../core/util/use-once";
import { classNames } from "../../../ui/class-names";
import { useModal } from "../../../ui/sheet/use-modal";
import { playRewardSound } from "../../../ui/sound/cues";
import { readTrainerPrefs } from "../../../ui/state/trainers/trainer-prefs";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import type { ChallengeVerdict } from "../attempt";
import { CHALLENGE_COPY, challengeEyebrow } from "../challenge-copy";
import { Ritual } from "./Ritual";
import { Verdict } from "./Verdict";
import "./ChallengeResult.css";

/** When the emblem turns in; the styles wait as long. */
const REVEAL_MS = 1480;

interface ChallengeResultProps {
  verdict: ChallengeVerdict;
  /** Called once, however it is left. */
  onDone: () => void;
}

/** The verdict, or the ceremony of the level that it has brought. */
export function ChallengeResult({ verdict, onDone }: ChallengeResultProps) {
  const { launch, finish, totals } = verdict;
  const { outcome } = finish.attempt;
  const { raised } = finish.transition;
  const [isStill, setStill] = useState(motionReduced);

  const close = useOnce(onDone);
  const panel = useModal(close);

  // Keeps the value of the first render. With isStill as the dependency, a press to skip would run
  // the effect again, and one after the reveal would celebrate a second time.
  const [startsStill] = useState(isStill);
  useEffect(() => {
    if (!raised) return hapticNotify(outcome === "passed" ? "success" : "warning");
    const celebrate = () => {
      hapticNotify("success");
      playRewardSound(readTrainerPrefs().soundEnabled);
    };
    // Without motion there is no reveal to wait for, so the delay is 0 and not 1480 ms.
    const timer = setTimeout(celebrate, startsStill ? 0 : REVEAL_MS);
    // Leaving before the emblem turns in cancels the haptic and the sound.
    return () => clearTimeout(timer);
  }, [raised, outcome, startsStill]);

  return createPortal(
    // biome-ignore lint/a11y/useKeyWithClickEvents: a press only skips the motion; keys have the button
    <section
      ref={panel}
      className={classNames(
        "sv-challenge-result",
        raised && "is-ritual sv-ceremony",
        isStill && "is-still",
      )}
      role="dialog"
      aria-modal="true"
      aria-label={raised ? CHALLENGE_COPY.newLevel : challengeEyebrow(launch.name)}
      tabIndex={-1}
      data-hue={TRAINER_HUE[launch.trainer]}
      data-challenge-result={outcome}
      data-challenge-raised={raised || undefined}
      data-challenge-summary={totals?.allComplete ? "all" : undefined}
      onClick={() => {
        // A press anywhere in the ritual ends its motion, and nothing turns it back on.
        if (raised) setStill(true);
      }}
    >
      {raised ? (
        <Ritual verdict={verdict} isStill={isStill} onNext={close} />
      ) : (
        <Verdict verdict={verdict} onNext={close} />
      )}
    </section>,
    document.body,
  );
}
