/*
 * Plays the intro scene with its countdown. t10StartScene turns a situation into the scene's data,
 * and T10Start passes that to GameIntroFlow together with both handlers, unchanged.
 */
import { useState } from "react";
import type { T10SituationKey } from "../../../api/onboarding/first-run-vocabulary";
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../../api/trainers/trainer-constants";
import { GameIntroFlow } from "../../../trainers/framework/GameIntroFlow";
import { GAME_INTRO_HUES, type GameIntroScene } from "../../../trainers/framework/game-intro";
import { t10Situation } from "../run/options";

function t10StartScene(situation: T10SituationKey | null): GameIntroScene {
  const { sceneArt, title, line } = t10Situation(situation);
  // The same picture serves as the source and as its fallback.
  return {
    hero: { src: sceneArt, fallback: sceneArt },
    wide: true,
    kicker: title,
    line,
    sub: `${FIRST_RUN_PHRASE_MAX_SEC} секунд`,
    hue: GAME_INTRO_HUES.self_presentation,
  };
}

interface T10StartProps {
  situation: T10SituationKey | null;
  onStart: () => void;
  onCancel: () => void;
}

/** The scene and the countdown, over the situation's card. */
export function T10Start({ situation, ...on }: T10StartProps) {
  // The scene is built once, on mount. A situation that changes later has no effect until the
  // component is mounted anew.
  const [scene] = useState(() => t10StartScene(situation));
  return <GameIntroFlow scene={scene} countdown {...on} />;
}
