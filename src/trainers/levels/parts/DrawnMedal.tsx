/*
 * Draws a medal as bare SVG shapes, for a parent that supplies the svg element. The reached top
 * level goes to TopMedal and the rest to Medal, which picks its colours by level, or the grey set
 * while the level lies ahead. Both pile up hexagons from the widest to the narrowest, since SVG
 * paints later shapes over earlier ones, and put the numeral on top. The points of hexagons and
 * stars alike come from corners.
 */
import { type ReactNode, useId } from "react";
import { MASTER_LEVEL, TOP_LEVEL } from "../../../api/trainers/level-keys";

interface DrawnMedalProps {
  /** From 1 to 6. */
  level: number;
  /**
   * True while the level isn't reached yet. It turns the medal grey and takes away the crown, but
   * leaves the stars.
   */
  ahead: boolean;
  /** Too small for stars and a crown. */
  isCompact: boolean;
}

/** The inside of a medal, on 64 by 64. Above the master it has a look of its own once it is reached. */
export const DrawnMedal = ({ level, ahead, isCompact }: DrawnMedalProps) =>
  level === TOP_LEVEL && !ahead ? (
    <TopMedal isCompact={isCompact} />
  ) : (
    <Medal level={Math.min(MASTER_LEVEL, level)} ahead={ahead} isCompact={isCompact} />
  );

interface Metal {
  light: string;
  dark: string;
  inner: string;
  face: string;
  numeral: string;
  outline: string;
  star: string;
}

const CREAM_FACE = {
  face: "#f6ecd9",
  numeral: "#6b1f2a",
  outline: "#c9a24a",
  star: "#c9a24a",
};
const GOLD = { light: "#f1d58f", dark: "#a8802e" };
const WINE_FACE = {
  inner: "#4a0f1a",
  face: "#7a1f2e",
  numeral: "#e2c27a",
  outline: "#3f0f15",
  star: "#f6ecd9",
};

/**
 * A later spread or key wins, so the order counts: level 4 takes the cream face but keeps a star
 * colour of its own, and level 5 has the gold rim around the wine face.
 */
const METALS: Record<1 | 2 | 3 | 4 | 5, Metal> = {
  1: { light: "#c4c8cd", dark: "#7d838b", inner: "#9aa0a7", ...CREAM_FACE },
  2: { light: "#d9a071", dark: "#8a5129", inner: "#b07445", ...CREAM_FACE },
  3: { light: "#eef1f4", dark: "#98a1ab", inner: "#c9a24a", ...CREAM_FACE },
  4: { ...GOLD, inner: "#d8b460", ...CREAM_FACE, star: "#fff4d6" },
  5: { ...GOLD, ...WINE_FACE },
};

const LOCKED: Metal = {
  light: "#e4e4e7",
  dark: "#a1a1aa",
  inner: "#c4c4ca",
  face: "#f4f4f5",
  numeral: "#a1a1aa",
  outline: "#d4d4d8",
  star: "#d4d4d8",
};

/** Corners around (x, y) with the first one on top, alternating between the radii. */
function corners(x: number, y: number, count: number, ...radii: [number, ...number[]]): string {
  return Array.from({ length: count }, (_, index) => {
    // The quarter turn back puts index 0 on top, as y grows downwards in SVG: around (32, 32) with
    // radius 29 it gives 32.00,3.00.
    const angle = (index / count) * 2 * Math.PI - Math.PI / 2;
    // One radius makes an even polygon. Two take turns, so ten corners with 2 and 0.9 make a star
    // of five points. The count has to be a multiple of the number of radii, or the pattern breaks
    // where the outline closes.
    const radius = radii[index % radii.length] ?? radii[0];
    const at = (centre: number, part: number) => (centre + radius * part).toFixed(2);
    return `${at(x, Math.cos(angle))},${at(y, Math.sin(angle))}`;
  }).join(" ");
}

const Hexagon = ({ radius, fill }: { radius: number; fill: string }) => (
  <polygon points={corners(32, 32, 6, radius)} fill={fill} />
);

function MetalHexagon({ radius, light, dark }: { radius: number; light: string; dark: string }) {
  // Ids are shared by the whole page, so each instance needs its own, or one medal could be filled
  // with another's gradient.
  const id = useId();
  return (
    <>
      <linearGradient id={id} x1="0" y1="0" x2="0" y2="1">
        <stop stopColor={light} />
        <stop offset="1" stopColor={dark} />
      </linearGradient>
      <Hexagon radius={radius} fill={`url(#${id})`} />
    </>
  );
}

interface NumeralProps {
  metal: Pick<Metal, "numeral" | "outline">;
  size: number;
  /**
   * TopMedal relies on the default, while Medal passes a width of its own for either size.
   */
  stroke?: number;
  children: ReactNode;
}

const Numeral = ({ metal, size, stroke = 0.5, children }: NumeralProps) => (
  <text
    x="32"
    y="32.5"
    fontSize={size}
    fill={metal.numeral}
    stroke={metal.outline}
    strokeWidth={stroke}
  >
    {children}
  </text>
);

function Medal({ level, ahead, isCompact }: DrawnMedalProps) {
  // The cast hides the range from the compiler. A reached level must be whole and from 1 to 5
  // here: another has no metal, and reading its colours would throw.
  const metal = ahead ? LOCKED : METALS[level as keyof typeof METALS];
  const isCrowned = level === MASTER_LEVEL && !ahead && !isCompact;
  return (
    <>
      <MetalHexagon radius={29} light={metal.light} dark={metal.dark} />
      <Hexagon radius={isCompact ? 23 : 21} fill={metal.inner} />
      <Hexagon radius={isCompact ? 17.5 : 16} fill={metal.face} />
      {isCrowned && (
        <polygon
          className="sv-emblem__crown"
          points="25,10.5 26.4,3.6 29.4,6.8 32,1.6 34.6,6.8 37.6,3.6 39,10.5"
          fill="#c9a24a"
          stroke="#8a6a24"
          strokeWidth="0.6"
        />
      )}
      <Numeral metal={metal} size={isCompact ? 26 : 22} stroke={isCompact ? 0.6 : 0.5}>
        {level}
      </Numeral>
      {!isCompact &&
        Array.from({ length: level }, (_, index) => {
          // Centres the row on 32 with 4.4 between neighbours: level 3 gives 27.6, 32 and 36.4.
          // The values differ within a row, so they can serve as keys.
          const x = 32 + (index - (level - 1) / 2) * 4.4;
          return (
            <polygon
              key={x}
              className="sv-emblem__star"
              points={corners(x, 55, 10, 2, 0.9)}
              fill={metal.star}
            />
          );
        })}
    </>
  );
}

/** Above the master: wine and gold in a dashed frame. */
const TopMedal = ({ isCompact }: { isCompact: boolean }) => (
  <>
    <polygon
      points={corners(32, 32, 6, 31)}
      fill="none"
      stroke="#c9a24a"
      strokeWidth="1.4"
      strokeDasharray="3 2.4"
    />
    <MetalHexagon radius={27} {...GOLD} />
    <Hexagon radius={isCompact ? 21 : 20} fill={WINE_FACE.inner} />
    <Hexagon radius={isCompact ? 16.5 : 15} fill={WINE_FACE.face} />
    <Numeral metal={WINE_FACE} size={isCompact ? 25 : 21}>
      {TOP_LEVEL}
    </Numeral>
  </>
);
