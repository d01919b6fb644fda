/*
 * Draws the pieces that the section outlines are put together from. Bars and blocks turn their
 * props into inline styles, and the larger pieces combine them at fixed sizes. All are spans, so
 * they can nest in the span around a section.
 */
import { type CSSProperties, createContext, useContext } from "react";
import { classNames } from "../class-names";
import type { TrainerHue } from "../trainer-hue";
import "./Skeleton.css";

/** One line of text. */
export function SkeletonBar({ width, height = 14 }: { width?: Size; height?: number }) {
  return <span className="sv-skel-bar" style={{ width, height }} />;
}

/** A picture, a card, a field. */
export function SkeletonBlock({ height, width = "100%", radius, tint, wide }: SkeletonBlockProps) {
  // An undefined radius or tint sets no inline style, so the style sheet decides. A tint of
  // `diction` gives `var(--sv-trainer-diction-tint)`.
  const style: CSSProperties = {
    width,
    height,
    borderRadius: radius,
    background: tint && `var(--sv-trainer-${tint}-tint)`,
  };
  return <span className={classNames("sv-skel-block", wide && "is-wide")} style={style} />;
}

/**
 * `lines` only chooses between one bar and two: 5 still draws two.
 */
export function SkeletonCardStub({ lines = 2 }: { lines?: number }) {
  return (
    <span className="sv-skeleton-card">
      <SkeletonBlock height={76} />
      <SkeletonBar width="100%" height={13} />
      {lines > 1 && <SkeletonBar width="62%" height={13} />}
    </span>
  );
}

/** Whether the section around draws its title, or the page has one already. */
export const SkeletonTitles = createContext(true);

export function SkeletonTitle({ lead = false }: { lead?: boolean }) {
  // Without a provider above, the context's default of true applies and the title is drawn.
  if (!useContext(SkeletonTitles)) return null;
  return (
    <span className="sv-skel-col">
      <SkeletonBar width="44%" height={30} />
      {lead && <SkeletonBar width="70%" />}
    </span>
  );
}

export function SkeletonListRow() {
  return (
    <span className="sv-skel-row">
      <SkeletonBlock width={40} height={40} radius={12} />
      <span className="sv-skel-col">
        <SkeletonBar width="72%" />
        <SkeletonBar width="40%" height={10} />
      </span>
    </span>
  );
}

export function SkeletonTile() {
  return (
    <span className="sv-skel-col">
      <SkeletonBlock height={156} />
      <SkeletonBar width="80%" />
      <SkeletonBar width="48%" height={10} />
    </span>
  );
}

type Size = number | string;

interface SkeletonBlockProps {
  height: number;
  width?: Size;
  radius?: number;
  tint?: TrainerHue;
  /** Across both columns of a grid. */
  wide?: boolean;
}
