/*
 * Lets people set a reel's window by hand from a list of values. The sheet holds only which window
 * is being edited; the drawn values stay with the owner, and a choice goes back through `onChoose`
 * with the window's index. Tabs for switching windows appear when the reel has `options`, more
 * than one column and no `only`.
 */
import { useState } from "react";
import { resolveArtFallback } from "../../../../ui/art-fallback";
import { Icon } from "../../../../ui/icons/Icon";
import { Sheet } from "../../../../ui/sheet/Sheet";
import type { EntryReel } from "../props";
import { optionsFor } from "../reel-engine";
import "../../../../ui/patterns/Filters.css";
import "../../../../ui/kit/Row.css";
import "./EntrySheet.css";

interface PickSheetProps {
  reel: EntryReel;
  values: readonly string[];
  /** Picks for this window alone. */
  only?: number;
  className: string;
  onChoose: (index: number, value: string) => void;
  onClose: () => void;
}

/** Everything that the reels could draw, to pick from by hand. */
export function PickSheet({ reel, values, only, className, onChoose, onClose }: PickSheetProps) {
  // `only` is read on mount alone, so a sheet kept mounted would not follow a later change of it.
  const [index, setIndex] = useState(only ?? 0);
  const { columns, label = (value: string) => value } = reel;
  const isPortrait = columns[index]?.kind === "portrait";

  return (
    <Sheet open title={titleOf(reel, only)} className={className} onClose={onClose}>
      {only === undefined && reel.options && columns.length > 1 && (
        <fieldset className="sv-filters sv-entry-sheet__windows">
          <legend className="sv-sr-only">Окно</legend>
          {columns.map((column, position) => (
            <button
              key={column.label}
              type="button"
              className="sv-filter"
              aria-pressed={position === index}
              onClick={() => setIndex(position)}
            >
              {column.label}
            </button>
          ))}
        </fieldset>
      )}
      {optionsFor(reel, index, values).map((value) => {
        // Pictures are asked for in portrait windows only; other kinds list text.
        const art = isPortrait && reel.art?.(index, value);
        return (
          <button
            key={value}
            type="button"
            className="sv-row sv-row-tappable sv-entry-option"
            aria-pressed={value === values[index]}
            onClick={() => {
              // The choice is reported before closing, while the owner still has the sheet open.
              onChoose(index, value);
              onClose();
            }}
          >
            {art && <img src={resolveArtFallback(art)} alt="" width={32} height={32} />}
            <span className="sv-row-text">
              <b>{label(value)}</b>
            </span>
            {value === values[index] && <Icon name="check" size={20} />}
          </button>
        );
      })}
    </Sheet>
  );
}

/**
 * With `options`, an `only` of 1 and a second column labelled "Город", the title is "Выбрать:
 * город". Several windows without `only` get the general title, as the tabs name them.
 */
function titleOf({ options, columns, pickTitle = "Выбрать" }: EntryReel, only?: number): string {
  if (!options) return pickTitle;
  return only === undefined && columns.length > 1
    ? "Выбрать самому"
    : `Выбрать: ${columns[only ?? 0]?.label.toLowerCase()}`;
}
