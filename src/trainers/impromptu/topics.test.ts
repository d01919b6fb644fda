/*
 * Holds the built-in catalogue to fixed counts and ids, and checks how topics from the server mix
 * with it. The tests go through the same module-wide store as the app, so what one of them applies
 * would reach the next without the reset below.
 */
import { afterEach, expect, test } from "vitest";
import {
  applyServerTopics,
  categoriesOf,
  categoryLabelWithEmoji,
  defaultCategoryId,
  findTopic,
  IMPROMPTU_CATEGORIES,
  IMPROMPTU_TOPICS,
  pickRandomTopic,
  resolveChosenTopic,
  stripLeadingEmoji,
  type TopicMode,
  type TrainerTopic,
  topicsOf,
} from "./topics";

// Empty lists set both halves of the store to null, which brings the built-in topics back.
afterEach(() => applyServerTopics({ items: [], categories: [] }));

const sentTopics = (count: number): TrainerTopic[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `sent_${index}`,
    title: `Тема ${index}`,
    categoryId: "fresh",
    mode: "cuff",
  }));

test("the built-in topics can be told apart, and none is empty or too long for the screen", () => {
  expect(IMPROMPTU_TOPICS).toHaveLength(614);
  expect(new Set(IMPROMPTU_TOPICS.map(({ id }) => id)).size).toBe(614);
  expect(topicsOf("research")).toHaveLength(151);
  // The order is that of the categories: the first ten are "cuff" and add up to 463, the other
  // nine are "research" and add up to 151.
  expect(IMPROMPTU_CATEGORIES.map(({ id, mode }) => topicsOf(mode, id).length)).toEqual([
    62, 37, 79, 48, 34, 51, 39, 35, 44, 34, 10, 37, 10, 10, 20, 10, 10, 10, 34,
  ]);
  const lengths = IMPROMPTU_TOPICS.map(({ title }) => title.length);
  expect([Math.min(...lengths), Math.max(...lengths)]).toEqual([3, 104]);
  // Links that people have sent each other name these.
  expect(findTopic("res_paradox_34")?.categoryId).toBe("paradoxes");
  expect(findTopic("cuff_general_62")?.mode).toBe("cuff");
});

test("the server's topics take the place of the built-in ones, mode by mode, from ten on", () => {
  // Nine is one too few, so the whole answer is dropped and the 614 - 151 built-in topics remain.
  applyServerTopics({ items: sentTopics(9), categories: [] });
  expect(topicsOf("cuff")).toHaveLength(463);

  const categories = [{ id: "fresh", label: "Свежее", mode: "cuff" }] as const;
  applyServerTopics({ items: sentTopics(10), categories: [...categories] });
  expect(topicsOf("cuff")).toHaveLength(10);
  // Nothing was sent for this mode, so it falls back by itself.
  expect(topicsOf("research")).toHaveLength(151);
  expect(categoriesOf("cuff")).toEqual(categories);
  // Sent categories replace the built-in list for both modes at once. None is left for "research",
  // so its default comes from the fixed fallback id.
  expect([defaultCategoryId("cuff"), defaultCategoryId("research")]).toEqual([
    "fresh",
    "cognition",
  ]);
  // No longer offered for drawing, yet still found, because the lookup ends with the built-in
  // topics.
  expect(findTopic("cuff_general_01")).not.toBeNull();
});

test("a topic doesn't come again for eight draws, where the sphere has that many", () => {
  const drawAll = (mode: TopicMode, categoryId: string, times: number) => {
    const drawn: string[] = [];
    for (let draw = 0; draw < times; draw += 1) {
      // A random value of 0 takes the first topic not among the last eight, which makes the draws
      // predictable.
      const topic = pickRandomTopic({ mode, categoryId, recentIds: drawn, random: () => 0 });
      drawn.push(topic?.id ?? "");
    }
    return new Set(drawn).size;
  };
  expect(drawAll("research", "econ", 9)).toBe(9);
  // The "work" topics only lift the answer over the minimum of ten. "fresh" itself has eight, so
  // at the ninth draw all are recent and the first one comes again.
  applyServerTopics({ items: [...sentTopics(8), ...topicsOf("cuff", "work")], categories: [] });
  expect(drawAll("cuff", "fresh", 9)).toBe(8);
  // An empty sphere lends from the others.
  expect(pickRandomTopic({ mode: "cuff", categoryId: "none", recentIds: [] })).not.toBeNull();
});

test("a chosen topic counts only in its own sphere", () => {
  const id = "cuff_work_03";
  expect(resolveChosenTopic("cuff", "work", id)?.id).toBe(id);
  expect(resolveChosenTopic("cuff", "general", id)).toBeNull();
  expect(resolveChosenTopic("cuff", "work", null)).toBeNull();
});

// In turn: a label with its own pictograph stays as it is, a known id gets its picture from the
// table, and an unknown one gets the sparkles.
test.each([
  { id: "paradoxes", label: "♾\uFE0F Парадоксы", bare: "Парадоксы", full: "♾\uFE0F Парадоксы" },
  { id: "tech", label: "Техника", bare: "Техника", full: "⚙\uFE0F Техника" },
  { id: "new", label: "Новое", bare: "Новое", full: "✨ Новое" },
])("the sphere $label has its picture or goes without", ({ bare, full, ...category }) => {
  expect(stripLeadingEmoji(category.label)).toBe(bare);
  expect(categoryLabelWithEmoji(category)).toBe(full);
});
