/*
 * Checks the strips and the easing curve behind the reels, using served topics in place of the
 * real list.
 */
import { afterEach, expect, test } from "vitest";
import { applyServerTopics, type TrainerTopic } from "../topics";
import { categoryReelStrip, reelEasing, topicReelStrip } from "./reel-strips";

// Served topics outlive a test, so they are emptied after each one.
afterEach(() => applyServerTopics({ items: [], categories: [] }));

/**
 * The given titles land in "small" and ten fillers in "other", which lets a strip show whether it
 * keeps to its sphere.
 */
const serve = (...titles: string[]) =>
  applyServerTopics({
    items: [...titles, ...Array(10).fill("Другое")].map(
      (title, index): TrainerTopic => ({
        id: String(index),
        title,
        categoryId: index < titles.length ? "small" : "other",
        mode: "cuff",
      }),
    ),
    categories: [],
  });

test("the drawn title stands once on the reel, and no two neighbours are the same", () => {
  // Three equal titles among the four others make equal neighbours likely unless the strip
  // prevents them.
  serve("Дождь", "Чай", "Снег", "Чай", "Чай");
  for (let spin = 0; spin < 50; spin += 1) {
    const strip = topicReelStrip("cuff", "small", "Дождь");
    expect(strip).toHaveLength(14);
    expect(strip.indexOf("Дождь")).toBe(11);
    expect(strip.lastIndexOf("Дождь")).toBe(11);
    expect(strip.filter((title, cell) => title === strip[cell + 1])).toEqual([]);
  }
  // With no other title to pass by, the drawn one has to fill the reel.
  serve("Дождь");
  expect(new Set(topicReelStrip("cuff", "small", "Дождь"))).toEqual(new Set(["Дождь"]));
});

test("the reel follows the same curve frame by frame", () => {
  const passed = [-1, 0, 0.1, 0.25, 0.5, 0.9, 1, 2].map(reelEasing);
  expect(passed).toEqual([...passed].sort((a, b) => a - b));
  expect(passed.slice(0, 2)).toEqual([0, 0]);
  expect(passed.slice(-2)).toEqual([1, 1]);
  // The curve is steep at first: a quarter of the time gives about 0.796 of the way.
  expect(reelEasing(0.25)).toBeCloseTo(0.79, 1);
});

test("a sphere stands between its neighbours, also after a run through the others", () => {
  const ids = ["a", "b", "c"];
  expect(categoryReelStrip(ids, "a", false)).toEqual({ cells: ["c", "a", "b"], target: 1 });
  expect(categoryReelStrip(["a"], "a", true)).toEqual({ cells: ["", "a", ""], target: 1 });
  // Two passes of three ids between two neighbours and the target make nine cells, with the target
  // at index 7.
  const { cells, target } = categoryReelStrip(ids, "c", true);
  expect(cells).toHaveLength(9);
  expect([cells[0], cells[target], cells.at(-1)]).toEqual(["b", "c", "a"]);
});
