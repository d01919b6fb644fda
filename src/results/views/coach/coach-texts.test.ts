/*
 * Checks the short texts around a coach's result at their limits: the caption of the closed
 * details, the clamped reason of a miss, and the summary next to what was already said.
 */
import { expect, test } from "vitest";
import { analysisWith } from "../../../voice/testing";
import { readAnalysis } from "./coach-reading";
import { detailsRowCaption } from "./detail-rows";
import { clampMissReason } from "./miss";

// 48 letters still fit. The last text has 52 characters, so it is cut, and at the end of a word:
// after its 46 letters.
test.each([
  [null, "5 оценок · советы · вариант коуча"],
  ["Ясный тезис!", "5 оценок · получилось: ясный тезис"],
  ["а".repeat(48), `5 оценок · получилось: ${"а".repeat(48)}`],
  [`${"а".repeat(46)} и ещё`, `5 оценок · получилось: ${"а".repeat(46)}…`],
])("the closed details say what went well: %j", (got, caption) => {
  expect(detailsRowCaption(got)).toBe(caption);
});

test("a long reason ends at a word, and a short one stays whole", () => {
  const words = "слово ".repeat(40);
  // The first 90 characters are 15 words of five letters, each with a space. The cut falls on the
  // last space, at index 89, which leaves 15 whole words.
  expect(clampMissReason(`  ${words}`)).toBe(`${"слово ".repeat(14)}слово…`);
  // Without a space there is no word to end at, so the cut stays at 90 characters.
  expect(clampMissReason("а".repeat(200))).toBe(`${"а".repeat(90)}…`);
  expect(clampMissReason("б".repeat(90))).toBe("б".repeat(90));
});

test("a summary that repeats what was said is left out, and swear words are masked", () => {
  const said = { strengths: ["Ясный тезис."], summary: "ясный тезис" };
  // The full stop and the capital letter don't make the summary new.
  expect(readAnalysis(analysisWith(said))).toMatchObject({ got: "ясный тезис.", digest: null });
  const swearing = analysisWith({ summary: "Вы сказали: «блядь»." });
  expect(readAnalysis(swearing).digest).toBe("Вы сказали: «б***».");
});
