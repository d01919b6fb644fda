import { expect, test } from "vitest";
import type { GamificationAchievement } from "../../../api/account/profile";
import { visibleAchievements } from "../../visible-achievements";
import { achievementStatusText, groupAchievements, nearestAchievements } from "./shelf";

const award = (code: string, fields: Partial<GamificationAchievement> = {}) =>
  ({
    code,
    title: "",
    description: "",
    category: "practice",
    sortOrder: 0,
    ...fields,
  }) as GamificationAchievement;
const codes = (awards: GamificationAchievement[]) => awards.map(({ code }) => code);

test("the nearest come by share, then by what is left, then in their own order", () => {
  const ways = { far: [1, 9], long: [5, 10], b: [1, 2], a: [1, 2], reached: [3, 3], soon: [8, 9] };
  const progress = new Map(
    Object.entries(ways).map(([code, [value = 0, target = 1]]) => [code, { code, value, target }]),
  );
  const awards = [
    award("far"),
    award("long"),
    award("b", { sortOrder: 2 }),
    award("a", { sortOrder: 1 }),
    award("reached"),
    award("soon", { comingSoon: true }),
  ];
  const near = nearestAchievements(awards, progress, 3);
  expect(codes(near.map(({ achievement }) => achievement))).toEqual(["a", "b", "long"]);
  expect(awards.slice(3).map((one) => achievementStatusText(one, progress))).toEqual([
    "1 из 2",
    "Ещё впереди",
    "Скоро появится",
  ]);
});

test("the shelf leaves out what the app doesn't show, and ends with unknown categories", () => {
  const awards = [
    award("explorer", { category: "general" }),
    award("xp_100"),
    award("veteran", { description: "Новый ранг" }),
    award("practice_day_3"),
    award("first", { category: "ai" }),
  ];
  expect(visibleAchievements(awards, { showXp: true })).toHaveLength(4);
  const groups = groupAchievements(visibleAchievements(awards, { showXp: false }));
  expect(groups.map(({ label, items }) => [label, codes(items)])).toEqual([
    ["Разбор речи", ["first"]],
    ["Другое", ["explorer"]],
  ]);
});
