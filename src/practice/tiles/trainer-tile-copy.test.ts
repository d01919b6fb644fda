/*
 * Checks where long words get soft hyphens, shown here as plain ones; shorter words, such as
 * "готовы", stay whole.
 */
import { expect, test } from "vitest";
import { hyphenateLongWords } from "./trainer-tile-copy";

test.each([
  ["К собеседованию готовы", "К собе-се-до-ва-нию готовы"],
  ["Первый эксперимент", "Первый экспе-ри-мент"],
  ["Сто скороговорок", "Сто ско-ро-го-во-рок"],
])("in a narrow tile %s breaks between syllables, and leaves no letter alone", (title, broken) => {
  expect(hyphenateLongWords(title).replaceAll("\u00ad", "-")).toBe(broken);
});
