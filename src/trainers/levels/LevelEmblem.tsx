import type { CSSProperties } from "react";
import { clamp } from "../../core/util/clamp";
import { classNames } from "../../ui/class-names";
import "../../ui/patterns/Emblem.css";
import { TOP_LEVEL } from "../../api/trainers/level-keys";
import { giveUpLevelArt, levelArtPath, useLevelArt } from "./level-art";
import { DrawnMedal } from "./parts/DrawnMedal";

export interface LevelEmblemProps {
  level: number;
  /** In px. */
  size?: number;
  /** Still to be reached. */
  ahead?: boolean;
  className?: string;
}

/** The medal of a level: its picture, or a drawn one until that is here. The text beside it names it. */
export function LevelEmblem({ level, size = 40, ahead = false, className }: LevelEmblemProps) {
  const shown = clamp(Math.round(level), 1, TOP_LEVEL);
  const art = useLevelArt(levelArtPath(shown, size, ahead));
  const frame = {
    className: classNames("sv-emblem", className),
    style: { "--size": `${size}px` } as CSSProperties,
    "data-level": shown,
    "data-ahead": ahead || undefined,
  };

  if (art) {
    return (
      <img
        {...frame}
        src={art}
        alt=""
        width={size}
        height={size}
        draggable={false}
        onError={() => giveUpLevelArt(art)}
      />
    );
  }
  return (
    <svg {...frame} aria-hidden="true" viewBox="0 0 64 64">
      <DrawnMedal level={shown} ahead={ahead} isCompact={size < 32} />
    </svg>
  );
}
