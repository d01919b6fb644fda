/*
 * Presents the route worked out from the quiz and leads to the first practice. It keeps no state:
 * the parent says whether the answers are being saved or have arrived, and is told when the person
 * goes on.
 */
import type { CSSProperties } from "react";
import type { OnboardingTrajectory } from "../../api/onboarding/onboarding";
import { hapticImpact } from "../../core/bridge/haptics";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Card } from "../../ui/kit/Card";
import { Chip } from "../../ui/kit/Chip";
import "../../ui/patterns/Steps.css";
import "./quiz.css";

interface TrajectoryProps {
  trajectory: OnboardingTrajectory;
  /**
   * Puts the button in its loading state.
   */
  saving: boolean;
  /** The server has the answers. */
  ready: boolean;
  onContinue: () => void;
}

/** What the quiz comes to: a focus, a daily rhythm and three steps. */
export function Trajectory({ trajectory, saving, ready, onContinue }: TrajectoryProps) {
  // Going on doesn't wait for ready; that flag changes just the chip's icon and words.
  function goOn() {
    // The button's own haptic is turned off below, so a press is felt once, and as a medium
    // impact.
    hapticImpact("medium");
    onContinue();
  }

  const action = (
    <Button full size="lg" icon="arrowRight" haptic={false} loading={saving} onClick={goOn}>
      Перейти к первой практике
    </Button>
  );
  // Steps are keyed by their text, so two in one route must not be the same. Each also hands its
  // index to the styles as --i: 0, 1, 2.
  return (
    <DetailFrame
      className="sv-quiz"
      eyebrow="Ваш маршрут"
      title={<BoundText text={`Ваш фокус — ${trajectory.focus}`} />}
      lead="Первые изменения дают точные повторения."
      action={action}
    >
      <Card tone="inverse" className="sv-quiz__route">
        <p>
          Ритм <b>{trajectory.duration}</b>
        </p>
        <ol className="sv-guide">
          {trajectory.steps.map((step, index) => (
            <li key={step} style={{ "--i": index } as CSSProperties}>
              {step}
            </li>
          ))}
        </ol>
      </Card>
      <p role="status">
        <Chip icon={ready ? "check" : "clock"}>
          {ready ? "Ответы сохранены" : "Синхронизируем ответы в фоне"}
        </Chip>
      </p>
    </DetailFrame>
  );
}
