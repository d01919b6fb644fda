/*
 * Checks the pure functions behind the reels: pairing, drawing, strips and shuffling.
 */
import { expect, test } from "vitest";
import type { ReelColumn } from "./props";
import {
  entryChooseValue,
  entryColumnItems,
  entryDrawValues,
  entryStrip,
  entryValuesValid,
  shuffled,
} from "./reels";

const COLUMNS: ReelColumn[] = [
  { label: "Ситуация", items: ["Питч", "Созвон", "Нетворкинг"] },
  {
    label: "Слушатель",
    items: ["Клиент", "Инвестор", "Партнёр"],
    pairedWith: { Питч: ["Инвестор"], Созвон: ["Партнёр", "Клиент"] },
  },
];

test("a value follows only those it is paired with", () => {
  // The order is the column's own, not that of the pairing list.
  expect(entryColumnItems(COLUMNS, 1, ["Созвон"])).toEqual(["Клиент", "Партнёр"]);
  expect(entryColumnItems(COLUMNS, 1, ["Нетворкинг"])).toHaveLength(3);
  expect(entryColumnItems(COLUMNS, 2, ["Созвон", "Клиент"])).toEqual([]);
  expect(entryValuesValid(COLUMNS, ["Созвон", "Инвестор"])).toBe(false);
  expect(entryValuesValid(COLUMNS, ["Созвон"])).toBe(false);

  expect(entryChooseValue(COLUMNS, ["Созвон", "Партнёр"], 0, "Питч")).toEqual(["Питч", "Инвестор"]);
  expect(entryChooseValue(COLUMNS, ["Созвон", "Партнёр"], 0, "Нетворкинг")[1]).toBe("Партнёр");
});

test("every draw fits together, and changes what it can", () => {
  let shown = entryDrawValues(COLUMNS);
  for (let turn = 0; turn < 200; turn += 1) {
    const next = entryDrawValues(COLUMNS, shown);
    expect(entryValuesValid(COLUMNS, next)).toBe(true);
    // The first column has three items and nothing before it to narrow them, so another value is
    // within reach each turn. The second may have to repeat.
    expect(next[0]).not.toBe(shown[0]);
    shown = next;
  }
  expect(entryDrawValues([{ label: "Текст", items: [] }])).toEqual([""]);
});

test("a strip ends with its value between the neighbours, however long the column is", () => {
  const items = Array.from({ length: 40 }, (_, index) => `${index}`);
  const still = entryStrip(items, "0", false);
  expect(still).toEqual({ cells: ["39", "0", "1"], target: 1, durationMs: 0 });

  const moving = entryStrip(items, "39", true);
  // One neighbour, three passes cut to 12 cells each, the value and its other neighbour: 1 + 36 +
  // 2 = 39.
  expect(moving.cells).toHaveLength(39);
  expect(moving.cells.slice(-3)).toEqual(["38", "39", "0"]);
  expect(entryStrip(["Один"], "Один", true).cells).toEqual(["", "Один", ""]);
});

test("a shuffle keeps every item and follows the random numbers", () => {
  // With 0 each step swaps with the first item: а б в becomes в б а, then б в а.
  expect(shuffled(["а", "б", "в"], () => 0)).toEqual(["б", "в", "а"]);
});
