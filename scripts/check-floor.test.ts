/*
 * Feeds short snippets to findTooNew and compares only the line numbers it reports, for scripts
 * and stylesheets alike.
 */
import { expect, test } from "vitest";
import { findTooNew } from "./check-floor";

test.each([
  ["a.ts", "text.split(/(?<=\\.) /);", [1]],
  ["a.ts", '// Old phones: nothing.\nconst START = "(?<![a-z])";', [2]],
  ["a.ts", "const NAMED = /(?<word>a)(?!b)/u;", []],
  ["a.ts", "const LETTER = /[\\p{L}--a]/v;", [1]],
  ["a.ts", 'fetch("https://a.example/*", { signal: AbortSignal.timeout(5) }); /* */', [1]],
  ["a.ts", "/** Not\n list.with(0, 1) */\nlist.with(0, 1);", [3]],
  ["a.ts", "box.checkVisibility?.();\nbox.checkVisibility();", [2]],
  ["a.ts", 'if (typeof requestIdleCallback === "function")\n  requestIdleCallback(run);', []],
  ["a.css", "a {\n  top: 0;\n\n  scale: 2;\n  height: 40dvh;\n}", [5, 4]],
  ["a.css", "a {\n  transform: scale(2);\n  height: 40vh;\n}", []],
  ["a.css", "@supports (top: 1dvh) {\n  a {\n    top: 1dvh;\n  }\n}\na:has(b) {\n}", [6]],
  ["a.css", "/* Old phones: no dot. */\na:has(b) {\n}\ni:has(b) {\n}", [4]],
])("%s with %j is refused in lines %j", (file, text, lines) => {
  // A fault begins with file:line:, so the second piece between colons is the line.
  expect(findTooNew(file, text).map((fault) => Number(fault.split(":")[1]))).toEqual(lines);
});
