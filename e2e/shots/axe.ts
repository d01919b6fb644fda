import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import type { Page } from "@playwright/test";

const AXE = readFileSync(createRequire(import.meta.url).resolve("axe-core/axe.min.js"), "utf8");
const WCAG_AA = ["wcag2a", "wcag2aa", "wcag21a", "wcag21aa", "wcag22aa"];

/** It wants every line of a card in its name; `names.ts` asks for the beginning instead. */
const RULES = { "label-content-name-mismatch": { enabled: false } };

const FALSE_ALARMS = [
  // The chosen tab's label stands on a pill that slides behind it, which axe takes for paper.
  /^color-contrast: <span class="bottom-nav-label">.* contrast of 1\.0/,
  // A talk stands at its end, so that any line of it may lie half under the header.
  /^target-size: <button type="button" class="sv-audio-play.* partially obscured/,
];

interface Violation {
  id: string;
  nodes: { html: string; any: { message: string }[] }[];
}

/** Violations of WCAG 2.2 AA, a line for each. */
export async function runAxe(page: Page): Promise<string[]> {
  // With the browser's own timer: the page's may be held.
  await page.evaluate(`window.axe || ((setTimeout) => { ${AXE}\n })(window.ownTimeout); 0`);
  const violations: Violation[] = await page.evaluate(
    `axe.run({ runOnly: ${JSON.stringify(WCAG_AA)}, resultTypes: ["violations"], preload: false, rules: ${JSON.stringify(RULES)} })
      .then((result) => result.violations)`,
  );
  return violations
    .flatMap(({ id, nodes }) =>
      nodes.map(({ html, any }) => `${id}: ${html.slice(0, 140)} ${any[0]?.message ?? ""}`),
    )
    .filter((line) => !FALSE_ALARMS.some((alarm) => alarm.test(line)));
}
