/*
 * Draws a button for each strip of the reels, and a press has the engine spin that index alone.
 * Strips and values come from `reels`, while kinds, names and art are looked up in `reel` by the
 * same index, so both must keep one order. During a spin all the windows are disabled.
 */
import { useId } from "react";
import { hapticImpact } from "../../../../core/bridge/haptics";
import type { EntryReel } from "../props";
import { STRIP_START } from "../reel-engine";
import type { useReels } from "../use-reels";
import type { ENTRY3_CELL } from "./cell";
import { WindowStrip } from "./WindowStrip";

interface ReelWindowsProps {
  reel: EntryReel;
  reels: ReturnType<typeof useReels>;
  size: typeof ENTRY3_CELL;
}

/** What the reels show. A press on a window spins it alone. */
export function ReelWindows({ reel, reels, size }: ReelWindowsProps) {
  const { engine, values, strips, spinning, spinToken } = reels;
  const { columns, options, windowLabel, pickTitle, label = (value: string) => value } = reel;
  const hintId = useId();

  // With `options` the column's label is asked first, otherwise `windowLabel`. If that gives
  // nothing, `pickTitle` follows, and the column's label comes last.
  const nameOf = (index: number) =>
    (options ? columns[index]?.label : windowLabel?.(index)) ?? pickTitle ?? columns[index]?.label;

  function spin(index: number) {
    hapticImpact("light");
    engine.spinOne(index);
  }

  return (
    <>
      {strips.map(({ cells, target, durationMs }, index) => {
        // A strip without a column of its own counts as a `cover`, so its picture is still asked
        // for; only a `tile` goes without.
        const kind = columns[index]?.kind ?? "cover";
        return (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: windows stay in their places
            key={index}
            type="button"
            className={`sv-reel sv-reel--${kind}`}
            aria-label={`${nameOf(index)}: ${label(values[index] ?? "")}`}
            aria-describedby={hintId}
            disabled={spinning}
            onClick={() => spin(index)}
          >
            <WindowStrip
              cells={cells}
              read={(value) => ({
                label: label(value),
                art: kind === "tile" ? null : reel.art?.(index, value),
              })}
              from={STRIP_START}
              target={target}
              isHeld={spinning && durationMs === 0 && target > 2 * STRIP_START}
              durationMs={durationMs}
              token={spinToken}
              size={size}
            />
          </button>
        );
      })}
      <span id={hintId} hidden>
        Касание крутит это окно
      </span>
    </>
  );
}
