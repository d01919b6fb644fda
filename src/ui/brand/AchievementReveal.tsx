/*
 * Shows an award either as a stack of separate images that the stylesheet can move or as one
 * single picture. The stack needs an unlocked award, the `layered` flag and layer sources for its
 * code; if one of these is missing, or an image fails to load, the single picture is drawn
 * instead. A failure is kept in state, and the parent hears of it through an effect.
 */
import { type CSSProperties, useEffect, useEffectEvent, useState } from "react";
import { mascotLayerSources } from "./achievement-art";
import { ProfileAchievementMark } from "./ProfileAchievementMark";
import "./AchievementReveal.css";

interface AchievementRevealProps {
  code: string;
  imageUrl?: string | null;
  unlocked: boolean;
  /** The screen moves the layers of awards that have them. */
  layered?: boolean;
  /** A layer didn't load, and the single picture stands in for them all. */
  onFallback?: () => void;
}

/** An award in the moment in which it is opened. */
export function AchievementReveal({
  code,
  imageUrl,
  unlocked,
  layered = false,
  onFallback,
}: AchievementRevealProps) {
  // Stays set while the component is mounted, so one broken layer ends the stack for good.
  const [hasFailed, setFailed] = useState(false);
  // Calls the latest callback without being a dependency, so a parent that passes a new function
  // in each render isn't told again.
  const tellFallback = useEffectEvent(() => onFallback?.());
  useEffect(() => {
    if (hasFailed) tellFallback();
  }, [hasFailed]);

  const layers = layered && unlocked && !hasFailed ? mascotLayerSources(code) : null;
  if (!layers) {
    return (
      <div
        className={`achievement-reveal achievement-reveal--${unlocked ? "earned" : "locked"}`}
        aria-hidden="true"
      >
        <div className="achievement-reveal__character">
          <ProfileAchievementMark code={code} imageUrl={imageUrl} unlocked={unlocked} eager />
        </div>
      </div>
    );
  }

  const { feetY, feetYAir, fxAnchor, fxMotion } = layers;
  // The sources give fractions of the picture, and the stylesheet needs percentages: 0.9 becomes
  // 90%.
  const place = {
    "--feet-y": `${feetY * 100}%`,
    "--feet-y-air": `${feetYAir * 100}%`,
    "--fx-x": `${fxAnchor[0] * 100}%`,
    "--fx-y": `${fxAnchor[1] * 100}%`,
  } as CSSProperties;
  // The order here is the order of the images in the page, and each key ends the class name of its
  // image.
  const images = {
    stage: layers.stage,
    "hero-air": layers.heroAir,
    hero: layers.hero,
    fx: layers.fx,
  };
  return (
    <div
      className={`achievement-reveal achievement-reveal--earned achievement-reveal--layered achievement-reveal--fx-${fxMotion}`}
      data-art="mascot-v2"
      style={place}
      aria-hidden="true"
    >
      {Object.entries(images).map(([layer, src]) => (
        <img
          key={layer}
          className={`achievement-reveal__${layer}`}
          src={src}
          alt=""
          width={960}
          height={960}
          decoding="async"
          onError={() => setFailed(true)}
        />
      ))}
    </div>
  );
}
