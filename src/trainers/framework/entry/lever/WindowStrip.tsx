import { type CSSProperties, memo } from "react";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { classNames } from "../../../../ui/class-names";
import { BoundText, bindWords } from "../../../../ui/kit/BoundText";
import { MovingStrip } from "../parts/MovingStrip";
import { type ENTRY3_CELL, entry3StripOffset } from "./cell";

/** It overshoots slightly. */
const EASING = "cubic-bezier(0.32, 0.1, 0.2, 1.05)";

/** Takes three lines in a narrow window. */
const LONG = 22;

/** The rest passes by too fast for its pictures. */
const SEEN_CELLS = 8;

interface StripCellsProps<Cell> {
  cells: readonly Cell[];
  /** The cell that it begins with, and the one it comes to rest on. */
  from: number;
  target: number;
  /** The words and the picture of a cell. The same list of cells always looks the same. */
  read: (cell: Cell) => { label: string; art?: string | null };
}

interface WindowStripProps<Cell> extends StripCellsProps<Cell> {
  isHeld?: boolean;
  durationMs: number;
  token: number;
  size: typeof ENTRY3_CELL;
}

/** What passes by in a window of the machine. */
export const WindowStrip = <Cell,>({
  cells,
  read,
  from,
  target,
  size,
  ...movement
}: WindowStripProps<Cell>) => (
  <MovingStrip
    {...movement}
    className="sv-reel-strip"
    placeOf={(index) => `translateY(${entry3StripOffset(index, size)}px)`}
    from={from}
    target={target}
    easing={EASING}
  >
    <StripCells
      cells={cells}
      from={from}
      target={target}
      read={read as StripCellsProps<unknown>["read"]}
    />
  </MovingStrip>
);

/** There may be hundreds of them on a screen: they are drawn once for each spin, not at every turn of it. */
const StripCells = memo(
  ({ cells, from, target, read }: StripCellsProps<unknown>) =>
    cells.map((cell, index) => {
      const { label, art } = read(cell);
      const isSeen = index <= from + 1 || index > target - SEEN_CELLS;
      const { text, longest } = wordsIn(label);
      const place = placeIn(index, target, from);
      return (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: a cell may pass by several times
          key={index}
          className={classNames("sv-reel-cell", place, label.length > LONG && "is-long")}
          style={{ "--longest": longest } as CSSProperties}
        >
          {isSeen && art && <img src={resolveArtFallback(art)} alt="" draggable={false} />}
          <span>{text}</span>
        </span>
      );
    }),
  (before, after) => before.cells === after.cells && before.target === after.target,
);

/** Only the neighbours of a row at rest stand aside; the others pass by as they are. */
function placeIn(index: number, target: number, from: number): string {
  if (index === target) return "is-target";
  if (index === target - 1 || index === from - 1) return "is-above";
  return index === target + 1 || index === from + 1 ? "is-below" : "is-passing";
}

/** Longer ones rather part than shrink. */
const LONGEST_BOUND = 12;

/** Its words as they may stand in a narrow window, and the letters of the longest, which set the size. */
function wordsIn(label: string) {
  const longestOf = (words: string[]) => Math.max(...words.map(({ length }) => length));
  const bound = longestOf(bindWords(label));
  if (bound <= LONGEST_BOUND) return { text: <BoundText text={label} />, longest: bound };
  return { text: label, longest: longestOf(label.split(/[\s-]+/)) };
}
