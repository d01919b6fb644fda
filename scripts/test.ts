/**
 * Every check there is: types, lint and format, the tests of logic and components, the build, the
 * journeys through it, and the shots at the smaller size. Ends with one line that counts them.
 */
import { execFileSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, relative } from "node:path";
import { findChromium } from "./chromium.ts";
import { run } from "./run.ts";
import { findWebKit } from "./webkit.ts";

interface Tally {
  passed: number;
  failed: number;
  /** What failed, to be named once more at the end: what a machine printed before is often cut. */
  failures?: string[];
  /** Passed, but not at the first try: a retry hides exactly the races that we fear. */
  retried?: string[];
}

interface TestReport {
  numPassedTests: number;
  numFailedTests: number;
  testResults: {
    name: string;
    /** Why the whole file could not run. */
    message?: string;
    assertionResults: { fullName: string; status: string; failureMessages: string[] }[];
  }[];
}

interface JourneySuite {
  suites?: JourneySuite[];
  specs?: {
    file: string;
    title: string;
    tests: { status: string; results: { error?: { message?: string } }[] }[];
  }[];
}

const shorten = (reason = "no reason given") => `\n    ${reason.slice(0, 500)}`;

/** With the reason of the first try. A test that passed keeps the failures of its earlier tries. */
const stumbledTests = ({ testResults }: TestReport, wanted: "passed" | "failed") =>
  testResults.flatMap(({ name, message, assertionResults }) => [
    ...(wanted === "failed" && message ? [`${relative(".", name)}: ${message}`] : []),
    ...assertionResults
      .filter(({ status, failureMessages }) => status === wanted && failureMessages.length > 0)
      .map(
        ({ fullName, failureMessages }) =>
          `${relative(".", name)}: ${fullName}${shorten(failureMessages[0])}`,
      ),
  ]);

const stumbledJourneys = (suite: JourneySuite, wanted: "flaky" | "unexpected"): string[] => [
  ...(suite.specs ?? []).flatMap(({ file, title, tests }) =>
    tests
      .filter(({ status }) => status === wanted)
      .map(({ results }) => `${file}: ${title}${shorten(results[0]?.error?.message)}`),
  ),
  ...(suite.suites ?? []).flatMap((inner) => stumbledJourneys(inner, wanted)),
];

function ensureChromium(): string | undefined {
  const found = findChromium();
  if (found || process.platform !== "linux" || process.getuid?.() !== 0) return found;
  console.log("No Chromium found: installing Debian's package.");
  try {
    execFileSync("apt-get", ["update", "-qq"], { stdio: "inherit" });
    execFileSync("apt-get", ["install", "-y", "-qq", "chromium"], { stdio: "inherit" });
  } catch {
    // Said below, with what to do about it.
  }
  return findChromium();
}

async function check(name: string, passes: Promise<boolean>): Promise<Tally> {
  const passed = await passes;
  console.log(`${passed ? "ok" : "FAILED"}: ${name}`);
  return passed ? { passed: 1, failed: 0 } : { passed: 0, failed: 1, failures: [name] };
}

/** Reads a report; a run that failed without naming a failed test still counts as a failure. */
function readTally(tool: string, succeeded: boolean, read: () => Tally): Tally {
  const unnamed = { failed: 1, failures: [`${tool} itself; its output says why`] };
  try {
    const tally = read();
    return succeeded || tally.failed > 0 ? tally : { ...tally, ...unnamed };
  } catch {
    return { passed: 0, ...unnamed };
  }
}

async function runTests(reports: string): Promise<Tally> {
  const file = join(reports, "tests.json");
  const args = ["run", "--reporter=default", "--reporter=json", `--outputFile.json=${file}`];
  const succeeded = await run("vitest", args);
  return readTally("vitest", succeeded, () => {
    const report: TestReport = JSON.parse(readFileSync(file, "utf8"));
    return {
      passed: report.numPassedTests,
      failed: report.numFailedTests,
      failures: stumbledTests(report, "failed"),
      retried: stumbledTests(report, "passed"),
    };
  });
}

async function runJourneys(reports: string, ...which: string[]): Promise<Tally> {
  const file = join(reports, "journeys.json");
  const args = ["test", ...which, "--reporter=list,json"];
  rmSync(file, { force: true });
  const succeeded = await run("playwright", args, { PLAYWRIGHT_JSON_OUTPUT_FILE: file });
  return readTally("playwright", succeeded, () => {
    const report = JSON.parse(readFileSync(file, "utf8"));
    const { expected, flaky, unexpected } = report.stats;
    return {
      passed: expected + flaky,
      failed: unexpected,
      failures: stumbledJourneys(report, "unexpected"),
      retried: stumbledJourneys(report, "flaky"),
    };
  });
}

async function runEverything(): Promise<Tally[]> {
  const reports = mkdtempSync(join(tmpdir(), "sanvel-"));
  try {
    const still = await Promise.all([
      check("types", run("tsc", ["--noEmit"])),
      check("lint and format", run("biome", ["check"])),
      check("layers", run("tsx", ["scripts/check-imports.ts"])),
      check("old phones", run("tsx", ["scripts/check-floor.ts"])),
      check("nothing unused", run("knip", [])),
      check("build", run("tsx", ["scripts/build.ts"])),
    ]);
    const tests = [
      await runTests(reports),
      await runJourneys(reports, "--config=e2e/playwright.config.ts"),
      await runJourneys(reports, "--config=e2e/shots/playwright.config.ts", "--project=small"),
    ];
    return [...still, ...tests, await check("bench", run("tsx", ["scripts/bench.ts", "--quick"]))];
  } finally {
    rmSync(reports, { recursive: true, force: true });
  }
}

if (!ensureChromium()) {
  console.error("The tests need a browser: install Chromium or Chrome, or name one in CHROMIUM.");
  console.log("0 passed, 1 failed");
  process.exit(1);
}

const tallies = await runEverything();
const passed = tallies.reduce((sum, tally) => sum + tally.passed, 0);
const failed = tallies.reduce((sum, tally) => sum + tally.failed, 0);
for (const name of tallies.flatMap(({ retried = [] }) => retried)) {
  console.log(`Passed only at a later try: ${name}`);
}
for (const name of tallies.flatMap(({ failures = [] }) => failures)) {
  console.log(`Failed: ${name}`);
}
if (!findWebKit()) console.log("Left out: the journeys in WebKit. `.ci/run` names its packages.");
console.log(`${passed} passed, ${failed} failed`);
process.exitCode = failed > 0 ? 1 : 0;
