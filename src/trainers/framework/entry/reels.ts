import type { ReelColumn } from "./props";

/** One row of a classic reel in pixels; its window shows three. */
export const ENTRY_REEL_ROW = 56;

const PASSES = 3;
/** However long a column is, its strip stays short. */
const PASS_LENGTH = 12;

/** What one column shows: the cells that pass by, and the one it comes to rest on. */
export interface ReelStrip {
  /** From top to bottom. */
  cells: readonly string[];
  /** Always the last but one: its neighbour shows below it. */
  target: number;
  /** 0 stands still. */
  durationMs: number;
}

/** The items of a column that may follow the value of the column before it. */
export function entryColumnItems(
  columns: readonly ReelColumn[],
  index: number,
  values: readonly string[],
): readonly string[] {
  const column = columns[index];
  if (!column) return [];
  const previous = values[index - 1];
  const { pairedWith = {} } = column;
  const allowed =
    previous !== undefined && Object.hasOwn(pairedWith, previous) && pairedWith[previous];
  return allowed ? column.items.filter((item) => allowed.includes(item)) : column.items;
}

export const entryValuesValid = (
  columns: readonly ReelColumn[],
  values: readonly string[] | null | undefined,
): values is readonly string[] =>
  values?.length === columns.length &&
  values.every((value, index) => entryColumnItems(columns, index, values).includes(value));

/** Puts a value in its column. Later values that may not follow it give way to the first that may. */
export function entryChooseValue(
  columns: readonly ReelColumn[],
  values: readonly string[],
  index: number,
  value: string,
): string[] {
  const chosen = [...values];
  chosen[index] = value;
  for (let later = index + 1; later < columns.length; later += 1) {
    const items = entryColumnItems(columns, later, chosen);
    if (!items.includes(chosen[later] ?? "")) chosen[later] = items[0] ?? "";
  }
  return chosen;
}

/** Each column takes something new where it can, so that every spin is seen to change things. */
export function entryDrawValues(
  columns: readonly ReelColumn[],
  current?: readonly string[] | null,
  random: () => number = Math.random,
): string[] {
  const drawn: string[] = [];
  for (const index of columns.keys()) {
    const items = entryColumnItems(columns, index, drawn);
    const others = items.filter((item) => item !== current?.[index]);
    const pool = others.length > 0 ? others : items;
    drawn.push(pool[Math.floor(random() * pool.length)] ?? "");
  }
  return drawn;
}

/** A column's cells around `value`, with a shuffled run-up when it is to spin. */
export function entryStrip(
  items: readonly string[],
  value: string,
  animate: boolean,
  shuffle: (items: readonly string[]) => string[] = shuffled,
): ReelStrip {
  const position = Math.max(0, items.indexOf(value));
  const neighbour = (step: number) =>
    items.length > 1 ? (items.at((position + step) % items.length) ?? "") : "";
  const runUp =
    animate && items.length > 1
      ? Array.from({ length: PASSES }, () => shuffle(items).slice(0, PASS_LENGTH)).flat()
      : [];
  // It comes to rest between its neighbours, as if the reel had always turned.
  if (runUp.length > 0) runUp[runUp.length - 1] = neighbour(-1);
  const cells = [neighbour(-1), ...runUp, value, neighbour(1)];
  return { cells, target: cells.length - 2, durationMs: 0 };
}

/** In a fresh random order; the list itself stays as it is. */
export function shuffled<Item>(items: readonly Item[], random: () => number = Math.random): Item[] {
  const mixed = [...items];
  for (let left = mixed.length - 1; left > 0; left -= 1) {
    const other = Math.floor(random() * (left + 1));
    [mixed[left], mixed[other]] = [mixed[other] as Item, mixed[left] as Item];
  }
  return mixed;
}
