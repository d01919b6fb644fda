/*
 * Translates a draw with paired columns into the rules the reel engine works by. The callbacks
 * close over the columns given here, so changed offers need a new reel, which the engine tells
 * apart by `poolKey` and `memoryKey`.
 */
import type { EntryDraw, EntryFromDraw, EntryReel } from "./props";
import { entryChooseValue, entryColumnItems, entryDrawValues, entryValuesValid } from "./reels";

/** Lets the machine show the draw that the classic entry shows. */
export function entryReelFromDraw(draw: EntryDraw, fromDraw: EntryFromDraw): EntryReel {
  const { columns, memoryKey, initial, onValues } = draw;
  const { kinds = [], label, art } = fromDraw;

  return {
    columns: columns.map((column, index) => ({
      label: column.label,
      items: column.items,
      kind: kinds[index] ?? "cover",
    })),
    draw(values, first) {
      // One empty column makes a full set impossible; on null the engine keeps what it shows, or
      // starts without reels.
      if (columns.length === 0 || columns.some(({ items }) => items.length === 0)) return null;
      return first === undefined
        ? entryDrawValues(columns, values)
        : entryChooseValue(columns, entryDrawValues(columns), 0, first);
    },
    valid: (values) => entryValuesValid(columns, values),
    firstOptions: columns[0]?.items ?? [],
    options: (index, values) => entryColumnItems(columns, index, values),
    choose: (values, index, value) => entryChooseValue(columns, values, index, value),
    label,
    art,
    poolKey: columns.map(({ label, items }) => `${label}:${items.join("|")}`).join("‖"),
    memoryKey,
    initial,
    onValues,
    pickTitle: columns[0]?.label,
  };
}
