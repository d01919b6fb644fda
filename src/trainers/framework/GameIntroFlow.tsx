import { useState } from "react";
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

/** Before a round: what it is about, and a moment to breathe in. */
export function GameIntroFlow({
  scene,
  countdown,
  onStart,
  onCancel,
  onLeave,
}: GameIntroFlowProps) {
  const [isCounting, setCounting] = useState(false);
  if (isCounting) return <PrompterCountdown premium onDone={onStart} onCancel={onCancel} />;
  return (
    <GameIntroSceneView
      scene={scene}
      onDone={countdown ? () => setCounting(true) : onStart}
      onLeave={countdown ? undefined : onLeave}
      onBack={onCancel}
    />
  );
}
