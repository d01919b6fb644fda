import { classNames } from "../class-names";
import { trainerArtSources } from "./art-sources";
import "./LayeredScene.css";

/** From the bottom up. */
const SCENE_LAYERS = {
  guru: ["glow", "steps", "mascot", "wreath"],
  "course-complete": ["books", "mascot", "scroll", "scroll-open", "cap"],
} as const;

type Scene = keyof typeof SCENE_LAYERS;

interface LayeredSceneProps {
  scene: Scene;
  layers?: readonly string[];
  className?: string;
}

/** A picture for a great moment, which comes together piece by piece. `--scene-delay` holds it back. */
export function LayeredScene({
  scene,
  layers = SCENE_LAYERS[scene],
  className = "",
}: LayeredSceneProps) {
  return (
    <span className={classNames("sv-scene", `sv-scene--${scene}`, className)}>
      {layers.map((layer) => (
        <img
          key={layer}
          {...trainerArtSources(`/rituals/layers/${scene}/${scene}-${layer}`)}
          className={`sv-scene__layer sv-scene__${layer}`}
          alt=""
          decoding="async"
        />
      ))}
    </span>
  );
}
