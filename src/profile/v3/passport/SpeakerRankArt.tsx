/*
 * Shows a rank's medal as a picture, with an SVG medallion drawn in code for as long as the
 * picture isn't loaded. The rank's art name and the wanted size give the picture's address, and
 * the load and error events of the image move the stage from loading to loaded or failed. While
 * loading, both the drawing and the image are in the markup, because the image has to be mounted
 * to load at all. The whole medal is hidden from screen readers, so the rank's name must stand in
 * text beside it.
 */
import { useState } from "react";
import type { SpeakerRank } from "./speaker-rank";

/**
 * Largest size in pixels that still takes the "-sm" picture: 48 does, 72 takes the full one.
 */
const RANK_ART_SMALL_MAX = 48;

/** The rank's medal. A drawn one stands in until the picture has come, and where it doesn't. */
export function SpeakerRankArt({ value: { rank }, size }: { value: SpeakerRank; size: number }) {
  const src = `/ranks/v1/${rank.art}${size <= RANK_ART_SMALL_MAX ? "-sm" : ""}.webp`;
  // The stage is kept together with the address it belongs to. When the rank or size changes the
  // address, the old entry no longer matches and the stage reads as loading at once, with no
  // effect needed to reset it.
  const [picture, setPicture] = useState<{ src: string; stage: "loaded" | "failed" }>();
  const stage = picture?.src === src ? picture.stage : "loading";
  return (
    <span
      className={`sv-rank-art is-${stage}`}
      style={{ width: size, height: size }}
      data-art={rank.art}
      aria-hidden="true"
    >
      {stage !== "loaded" && <RankMedallion step={rank.step} size={size} />}
      {stage !== "failed" && (
        <img
          key={src}
          src={src}
          alt=""
          width={size}
          height={size}
          decoding="async"
          draggable={false}
          onLoad={() => setPicture({ src, stage: "loaded" })}
          onError={() => setPicture({ src, stage: "failed" })}
        />
      )}
    </span>
  );
}

const GOLD = "#dfb162";
const CREAM = "#f6ecd9";

/** `laurel`: where leaves grow on either side, in degrees from the top. */
const MEDALLION_STYLES = {
  1: { rim: "#a9a4a6", face: "#6b1f2a", laurel: [] },
  2: { rim: "#b9733f", face: "#6b1f2a", laurel: [] },
  3: { rim: "#cfd3d8", face: "#6b1f2a", laurel: [66, 82, 98, 114] },
  4: { rim: GOLD, face: "#22101a", laurel: [98, 114, 130, 146, 162] },
  5: { rim: GOLD, face: "#22101a", laurel: [34, 50, 66, 82, 98, 114, 130, 146, 162] },
};

/**
 * Symmetrical around the tallest bar. Small medals drop the first and last, leaving five.
 */
const BAR_HEIGHTS = [10, 20, 30, 42, 30, 20, 10];

/**
 * Draws in a 100 by 100 box that the SVG scales to the given size. Below 32 pixels the glow,
 * leaves, gold bar tips and crown are left out, while the rim, face and bars remain.
 */
function RankMedallion({ step, size }: { step: keyof typeof MEDALLION_STYLES; size: number }) {
  const { rim, face, laurel } = MEDALLION_STYLES[step];
  const isOrnate = size >= 32;
  // Seven bars 7 units apart run from x = 29 to x = 71, so the fourth stands at 50, the centre.
  // The gold bar of step 1 is found by that number, so moving the start or the gap would lose it.
  const bars = BAR_HEIGHTS.map((height, index) => ({ x: 29 + index * 7, height }));
  // Each angle is mirrored to the other side, so 66 also gives -66 and the nine angles of step 5
  // give 18 leaves. The angles serve as React keys too, so 0 must not be listed: its mirror would
  // be a duplicate.
  const leaves = isOrnate ? laurel.flatMap((angle) => [angle, -angle]) : [];
  return (
    <svg viewBox="0 0 100 100" width={size} height={size} strokeLinecap="round" aria-hidden="true">
      {isOrnate && step >= 4 && <circle cx={50} cy={50} r={50} fill={GOLD} opacity={0.2} />}
      {leaves.map((angle) => (
        <ellipse
          key={angle}
          cx={50}
          cy={5}
          rx={5.5}
          ry={2.6}
          fill={rim}
          transform={`rotate(${angle} 50 50)`}
        />
      ))}
      <circle cx={50} cy={50} r={37} fill={face} stroke={rim} strokeWidth={8} />
      {step >= 2 && <circle cx={50} cy={50} r={29.5} fill="none" stroke={rim} />}
      {(isOrnate ? bars : bars.slice(1, -1)).map(({ x, height }) => (
        <g key={x} strokeWidth={4}>
          <path
            d={`M${x} ${50 - height / 2}v${height}`}
            stroke={step === 1 && x === 50 ? GOLD : CREAM}
          />
          {isOrnate && step === 3 && <path d={`M${x} ${50 - height / 2}v2`} stroke={GOLD} />}
        </g>
      ))}
      {isOrnate && step === 5 && (
        <>
          <path d="M13 50h0M87 50h0M50 87h0" stroke="#a3203a" strokeWidth={6} />
          <path d="m38 13-2-11 8 5 6-7 6 7 8-5-2 11Z" fill={GOLD} />
        </>
      )}
    </svg>
  );
}
