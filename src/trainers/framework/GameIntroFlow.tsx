import { useRef, useState } from "react";
import type { GameIntroScene } from "./game-intro";
import { GameIntroSceneView } from "./intro/GameIntroSceneView";
import { PrompterCountdown } from "./PrompterCountdown";

interface GameIntroFlowProps {
  scene: GameIntroScene;
  /** 3, 2, 1 after the scene. */
  countdown: boolean;
  onStart: () => void;
  onCancel: () => void;
  /** The scene begins to fade out and nothing comes after it. */
  onLeave?: () => void;
}

/** The countdown comes under the finger that skipped, and a press there calls the round off. */
const SECOND_PRESS_MS = 700;

/** Before a round: what it is about, and a moment to breathe in. */
export function GameIntroFlow({
  scene,
  countdown,
  onStart,
  onCancel,
  onLeave,
}: GameIntroFlowProps) {
  const [isCounting, setCounting] = useState(false);
  const pressableAt = useRef(0);
  if (isCounting)
    return (
      <PrompterCountdown
        premium
        pressableAt={pressableAt.current}
        onDone={onStart}
        onCancel={onCancel}
      />
    );
  return (
    <GameIntroSceneView
      scene={scene}
      onDone={countdown ? () => setCounting(true) : onStart}
      onLeave={countdown ? undefined : onLeave}
      onSkip={() => {
        pressableAt.current = performance.now() + SECOND_PRESS_MS;
      }}
      onBack={onCancel}
    />
  );
}
