/*
 * Draws a trainer as one button with an optional pin, level, badge, mascot, status chip and
 * progress bar. The look comes from class names built out of the trainer's hue, the layout and the
 * state flags, plus two inline colour properties when there is a custom palette. Whatever isn't a
 * drawing prop is a press callback and goes to useTilePress, which returns the button's handlers.
 * The flight code finds tiles by these class names and by data-trainer, and copies the inline
 * colours, so markup and flight must change together.
 */
import { type CSSProperties, memo, type ReactNode } from "react";
import type { TrainerKey } from "../../core/trainer-key";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import "../../ui/patterns/TrainerTile.css";
import { derivePalette } from "../../trainers/framework/palette";
import type { QuotaTileStatus } from "../../trainers/framework/quota";
import type { TileLevelInfo } from "../../trainers/levels/TileLevelsSource";
import { percentOf } from "../../trainers/levels/texts";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import {
  hyphenateTileTitle,
  TILE_COPY,
  tileLevelSentence,
  tileNextLine,
} from "./trainer-tile-copy";
import { type TilePress, useTilePress } from "./use-tile-press";

/**
 * The chip's colour class and icon follow the kind, and the text is shown as it is given and also
 * spoken in the button's label.
 */
export interface TileStatus {
  /** "left" says how many uses there are, or what the level asks for. */
  kind: QuotaTileStatus["kind"] | "left";
  text: string;
}

/**
 * The component is memoized, so a callback or level object made anew on each render of the parent
 * makes the tile render again.
 */
export interface TrainerTileProps extends TilePress {
  trainer: TrainerKey;
  title: string;
  subtitle?: string;
  mascotSrc?: string | null;
  status?: TileStatus | null;
  recommended?: boolean;
  /** It can't be used now. */
  muted?: boolean;
  layout?: "grid" | "carousel" | "wide";
  /** In place of the trainer's own. */
  customColor?: string | null;
  /** For the pictures that are seen first. */
  eagerImage?: boolean;
  pinned?: boolean;
  /**
   * Null or absent leaves out the level mark, the line and the bar.
   */
  level?: TileLevelInfo | null;
}

/**
 * Side of the square mascot in pixels, by layout. It's set as width and height, so the browser
 * knows the picture's proportions before it loads.
 */
const MASCOT_SIZE = { grid: 68, carousel: 84, wide: 88 };

/** A trainer to press: on home, in the practice tab, and where it flies from into its own screen. */
export const TrainerTile = memo(function TrainerTile({
  trainer,
  title,
  subtitle,
  mascotSrc,
  status,
  recommended = false,
  muted = false,
  layout = "grid",
  customColor,
  eagerImage = false,
  pinned = false,
  level,
  ...press
}: TrainerTileProps) {
  // Without a palette no inline style is set, and the hue class alone gives the colour.
  const palette = derivePalette(customColor);
  const size = MASCOT_SIZE[layout];
  const className = classNames(
    `sv-trainer-tile sv-trainer-tile--${TRAINER_HUE[trainer]} sv-trainer-tile--${layout}`,
    recommended && "is-recommended",
    muted && "is-muted",
    palette?.onLight && "is-on-light",
    level && "has-level",
  );
  // The label replaces the button's inner text for screen readers, so level, status and marks must
  // be listed here to be heard. Parts that are false, null or empty drop out before the join: a
  // tile with a title alone is called just by its title.
  const name = [
    title,
    level && tileLevelSentence(level),
    status?.text,
    recommended && TILE_COPY.recommended,
    pinned && TILE_COPY.pinned,
  ];
  // The carousel shows no badge, but keeps the is-recommended class and the spoken word.
  const hasBadge = recommended && layout !== "carousel";

  return (
    <button
      type="button"
      className={className}
      style={palette ? hueStyle(palette) : undefined}
      data-trainer={trainer}
      aria-label={name.filter(Boolean).join(". ")}
      {...useTilePress(press)}
    >
      {pinned && <Icon name="pin" size={16} className="sv-trainer-tile__pin" />}
      {(level || hasBadge) && (
        <span className="sv-trainer-tile__head">
          {level && (
            <span className="sv-trainer-tile__level">
              {level.emblem}
              {TILE_COPY.level(level.level)}
            </span>
          )}
          {hasBadge && <span className="sv-trainer-tile__badge">{TILE_COPY.recommended}</span>}
        </span>
      )}
      {mascotSrc && (
        <img
          className="sv-trainer-tile__mascot"
          src={mascotSrc}
          alt=""
          width={size}
          height={size}
          draggable={false}
          decoding="async"
          loading={eagerImage ? "eager" : "lazy"}
        />
      )}
      <b className="sv-trainer-tile__title">{hyphenateTileTitle(title)}</b>
      {subtitle && <small className="sv-trainer-tile__subtitle">{subtitle}</small>}
      {status && <StatusChip {...status} />}
      {level && <LevelLine level={level} />}
    </button>
  );
});

/**
 * The cast is needed because CSSProperties knows no custom properties. tile-ghost.ts reads the
 * same two names from the tile's style.
 */
const hueStyle = ({ base, deep }: { base: string; deep: string }) =>
  ({ "--sv-tile-hue": base, "--sv-tile-deep": deep }) as CSSProperties;

/**
 * Kinds that aren't here show their text without an icon.
 */
const STATUS_ICONS: Partial<Record<TileStatus["kind"], ReactNode>> = {
  done: <Icon name="check" size={14} />,
  net: <Icon name="offline" size={14} />,
};

const StatusChip = ({ kind, text }: TileStatus) => (
  <span className={`sv-trainer-tile__status sv-trainer-tile__status--${kind}`}>
    {STATUS_ICONS[kind]}
    {text}
  </span>
);

function LevelLine({ level }: { level: TileLevelInfo }) {
  // With no next level the progress isn't looked at and the bar is full; otherwise 0.256 gives 26,
  // and the bar gets "26%".
  const percent = level.next === null ? 100 : percentOf(level.progress);
  return (
    <>
      <span className="sv-trainer-tile__next">{tileNextLine(level)}</span>
      <span className="sv-trainer-tile__bar" style={{ "--v": `${percent}%` } as CSSProperties} />
    </>
  );
}
