/*
 * The measure of reliability: a seeded random walk over the built app, under faults.
 *
 *     npm run walk -- --seed 1 --journeys 120 --minutes 20
 *
 * Journey i of a run has the seed `seed × 1000 + i`, which decides its host, preset and dice;
 * `--only <that seed>` walks it again (the same way, as far as timing allows) and prints its steps.
 * Further: `--browsers 2`, `--steps 40`, `--shots <folder>` for a picture of each violation,
 * `--verbose` for the steps of every journey.
 *
 * (a) no uncaught error, crash page, blank screen or dead end
 * (b) a take that was called saved or sent reaches the server, unless it is a day old
 * (c) nothing is counted twice
 * (d) nothing of one account is shown to another, or sent under its token
 * (e) the microphone is released and polls end
 * (f) no raw value, English server text or error code on a screen
 *
 * A feature teaches it its promises and its uploads in `features.ts`.
 *
 * One line for each violation, and the totals last. It ends with 1 when there was a violation.
 */
import { mkdirSync } from "node:fs";
import { setTimeout as wait } from "node:timers/promises";
import { parseArgs } from "node:util";
import { type Browser, chromium } from "@playwright/test";
import { buildIfStale } from "../../scripts/fresh-build.ts";
import { startServer } from "../../server/start.ts";
import { hearing } from "../fake-voice.ts";
import { Journey } from "./journey.ts";
import { pathShape, Wire } from "./wire.ts";

const text = { type: "string" } as const;
const { values: given } = parseArgs({
  options: {
    seed: text,
    journeys: text,
    minutes: text,
    browsers: text,
    steps: text,
    only: text,
    shots: text,
    verbose: { type: "boolean" },
  },
});
await buildIfStale();
const firstSeed = Number(given.seed ?? 1) * 1000;
const seeds =
  given.only?.split(",").map(Number) ??
  Array.from({ length: Number(given.journeys ?? 60) }, (_, index) => firstSeed + index);
const endsAt = Date.now() + Number(given.minutes ?? 15) * 60_000;
const LONGEST_JOURNEY_MS = 8 * 60_000;
if (given.shots) mkdirSync(given.shots, { recursive: true });

const launchOptions = hearing([
  { seconds: 0.3 },
  { seconds: 2, dbfs: -20 },
  { seconds: 0.4 },
  { seconds: 60, dbfs: -20 },
]);
// A link that leads out of the app leads nowhere.
launchOptions.args.push("--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1");
// Without a graphics card, drawing through a pretended one takes most of a journey's time.
launchOptions.args.push("--disable-gpu", "--disable-software-rasterizer");

const sums: Record<string, number> = {};
const faults: Record<string, number> = {};
const violations: Record<string, number> = {};
const places: Record<string, number> = {};
const uploads: Record<string, number> = {};
const controls = new Set<string>();
const add = (table: Record<string, number>, name: string, count: number | boolean = 1) => {
  table[name] = (table[name] ?? 0) + Number(count);
};
const listed = (table: Record<string, number>) =>
  Object.entries(table)
    .sort(([, one], [, other]) => (table === sums ? 0 : other - one))
    .map(([name, count]) => `${name} ${count}`)
    .join(", ");

function report(journey: Journey) {
  const { seed, host, preset, ledger } = journey;
  const head = `seed ${seed} ${host}/${preset}`;
  if (given.only || given.verbose) console.log(`${head}: ${ledger.steps.join(" > ")}`);
  for (const { kind, what, at } of ledger.violations) {
    console.log(
      `VIOLATION ${kind} | ${head} | ${what} | ${ledger.steps.slice(0, at + 1).join(" > ")}`,
    );
    add(violations, kind);
  }
  const takes = [...ledger.takes.values()];
  add(sums, "journeys");
  add(sums, "clean", ledger.violations.length === 0);
  add(sums, "with a take", takes.length > 0);
  add(sums, "steps", ledger.steps.filter((step) => !/^[[(]/.test(step)).length);
  add(sums, "faults", journey.faults.length);
  add(sums, "calls hit", ledger.calls.filter(({ trouble }) => trouble).length);
  add(sums, "recordings", ledger.recordings);
  add(sums, "takes", takes.length);
  add(sums, "promised", takes.filter(({ promise }) => promise).length);
  add(sums, "arrived", takes.filter(({ hasArrived }) => hasArrived).length);
  for (const kind of journey.faults) add(faults, kind);
  for (const place of journey.places) add(places, place);
  const paths = ledger.calls.flatMap(({ takeId, path }) => (takeId ? pathShape(path) : []));
  for (const path of new Set(paths)) add(uploads, path);
  for (const shape of journey.tried.keys()) controls.add(shape);
}

async function walker() {
  const server = await startServer({ port: 0, client: "built" });
  const wire = new Wire(server.url);
  await wire.open();
  let browser: Browser | undefined;
  for (let seed = seeds.shift(); seed !== undefined && Date.now() < endsAt; seed = seeds.shift()) {
    browser ??= await chromium.launch(launchOptions);
    const journey = new Journey(seed, wire, given.shots);
    const tooLong = wait(LONGEST_JOURNEY_MS, null, { ref: false }).then(() => {
      throw new Error("it took too long");
    });
    try {
      await Promise.race([journey.run(browser, Number(given.steps ?? 40)), tooLong]);
    } catch (error) {
      const last = journey.ledger.steps.slice(-8).join(" > ");
      const page = (await journey.answers()) ? "the page answers" : "the page is stuck";
      console.log(`UNFINISHED seed ${seed} | ${String(error).split("\n")[0]} | ${page} | ${last}`);
      add(sums, "unfinished");
      await browser.close();
      browser = undefined;
    } finally {
      await journey.abandon();
    }
    report(journey);
  }
  await browser?.close();
  wire.close();
  await server.close();
}

function end() {
  const count = Object.values(violations).reduce((sum, one) => sum + one, 0);
  const kinds = count ? `: ${listed(violations)}` : "";
  console.log(`faults: ${listed(faults)}`);
  console.log(`journeys that saw a screen: ${listed(places)}`);
  console.log(`journeys that sent a recording: ${listed(uploads)}`);
  console.log(
    `TOTAL ${listed(sums)}, different controls ${controls.size}; violations ${count}${kinds}`,
  );
  process.exit(count || sums.unfinished ? 1 : 0);
}

// Playwright would only close the browsers, and the walk open new ones.
process.on("SIGTERM", end);
const browsers = Math.min(Number(given.browsers ?? 2), seeds.length);
await Promise.all(Array.from({ length: browsers }, walker));
end();
