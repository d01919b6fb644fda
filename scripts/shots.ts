/**
 * Photographs and checks the states of `e2e/shots/walks/`, and lays them out on sheets.
 *
 *     npm run shots -- home door-mail    files or single walks; without a name, all
 *       --sizes=small,wide,large         in place of phone,small
 *       --whole                          also the full length of what scrolls
 *       --meanwhile                      no pictures: the line drops, the token is renewed and the page
 *                                        hidden in each state, and all must be as it was
 *       --readme                         draws the picture that the README opens with
 */
import { rmSync } from "node:fs";
import { parseArgs } from "node:util";
import { SHOTS_FOLDER } from "../e2e/shots/record.ts";
import { drawMainScreens, drawSheets, MAIN_WALKS, readRecords } from "../e2e/shots/sheet.ts";
import type { Size } from "../e2e/shots/sizes.ts";
import { buildIfStale } from "./fresh-build.ts";
import { run } from "./run.ts";

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    sizes: { type: "string", default: "phone,small" },
    whole: { type: "boolean" },
    meanwhile: { type: "boolean" },
    readme: { type: "boolean" },
  },
});
const names = values.readme ? MAIN_WALKS : positionals;
const sizes = values.readme ? ["phone" as const] : (values.sizes.split(",") as Size[]);

await buildIfStale();

if (!values.meanwhile) rmSync(SHOTS_FOLDER, { recursive: true, force: true });
const projects = values.meanwhile ? ["meanwhile"] : sizes;
const passed = await run(
  "playwright",
  [
    "test",
    "--config=e2e/shots/playwright.config.ts",
    "--reporter=list",
    "--retries=0",
    `--workers=${names.length > 0 ? 2 : 4}`,
    ...projects.map((name) => `--project=${name}`),
  ],
  { SHOTS_WALKS: names.join("|"), SHOTS_WHOLE: values.whole ? "1" : "" },
);

process.exitCode = passed ? 0 : 1;
if (values.meanwhile) process.exit();

const records = readRecords();
const faulty = records.filter(({ faults }) => faults.length > 0);
console.log(`${records.length} views, ${faulty.length} with faults; each alone in ${SHOTS_FOLDER}`);
for (const path of await drawSheets(records, sizes)) console.log(path);
if (values.readme && passed) console.log(await drawMainScreens());
