/**
 * How fast the built client is on a slow phone, next to a bare React page of one heading that the same
 * tools build and the same server sends. `--quick` takes the client in `dist/` as it is and measures
 * everything once on an unslowed page, to see that the bench itself works; `--client FOLDER` takes
 * another build; `--only work,diction` measures those groups alone.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { loadavg, tmpdir } from "node:os";
import { join } from "node:path";
import { parseArgs } from "node:util";
import react from "@vitejs/plugin-react";
import { type Browser, chromium } from "playwright";
import { build } from "vite";
import { measureCardSwipe } from "../bench/diction.ts";
import { measureFirstPage, measureReading } from "../bench/pdf.ts";
import { IS_QUICK, openSlowPage } from "../bench/phone.ts";
import { measurePracticeTab } from "../bench/practice-tab.ts";
import { measurePrompter } from "../bench/prompter.ts";
import { goRound, measureScreens } from "../bench/screens.ts";
import { measureLeftovers, measureSmoothness, visitImpromptu } from "../bench/smoothness.ts";
import { measureVisits, type Start } from "../bench/starts.ts";
import { measureCoachOrb, measureLongTalk } from "../bench/talks.ts";
import { measureTyping } from "../bench/typing.ts";
import { measureOrb } from "../bench/voice-warmup.ts";
import type { Work } from "../bench/work/measures.ts";
import { type RunningServer, startServer } from "../server/start.ts";
import { findChromium } from "./chromium.ts";
import { run } from "./run.ts";

/**
 * `quick` has to be listed although the code below reads IS_QUICK instead: parseArgs throws on an
 * option it wasn't told of.
 */
const { values: options } = parseArgs({
  options: {
    quick: { type: "boolean", default: false },
    client: { type: "string" },
    only: { type: "string" },
  },
});
const RUNS = IS_QUICK ? 1 : 7;
/**
 * The first and last visit between which the heap is compared; the same pair also goes into the
 * row's title, as "from visit 5 to 50".
 */
const VISITS: [from: number, to: number] = IS_QUICK ? [1, 2] : [5, 50];
const ROUNDS: [from: number, to: number] = IS_QUICK ? [1, 2] : [3, 20];
/** Each opens every screen on a phone of its own. */
const SCREEN_RUNS = IS_QUICK ? 1 : 3;

type Visits = Awaited<ReturnType<typeof measureVisits>>;

/**
 * Sorts a copy, so the caller's order survives. Of seven figures it takes the fourth; of an even
 * number, the upper of the middle two, so 10 and 20 give 20. The list must not be empty.
 */
const median = (figures: number[]) =>
  [...figures].sort((a, b) => a - b)[Math.floor(figures.length / 2)] as number;

/** Measures again and again; of each figure, the middle one counts. */
async function medians<Name extends string>(measure: () => Promise<Record<Name, number>>) {
  // The first run is made before the loop because its keys name the figures, so every run has to
  // return the same ones. Runs follow one another and never overlap. Each figure gets its own
  // median: runs of {a: 1, b: 9}, {a: 2, b: 7} and {a: 3, b: 8} give a = 2 and b = 8, which come
  // from different runs.
  const runs = [await measure()];
  while (runs.length < RUNS) runs.push(await measure());
  const names = Object.keys(runs[0] ?? {}) as Name[];
  const figures = names.map((name) => [name, median(runs.map((run) => run[name]))]);
  return Object.fromEntries(figures) as Record<Name, number>;
}

/**
 * Leaves the project's own Vite configuration out, so the plugins and target given here are what
 * counts. The root is relative, so the bench must be started in the repository's top folder. As
 * `outDir` lies outside that root, Vite would not empty it unless told to.
 */
async function buildPage(name: "bare" | "work" | "pdf-alone", outDir: string) {
  await build({
    configFile: false,
    root: `bench/${name}`,
    logLevel: "warn",
    plugins: [react()],
    build: { target: "es2022", outDir, emptyOutDir: true },
  });
}

/**
 * Adds an account through the server's local route and returns the link that signs it in. Callers
 * ask for a new one before each measurement, so no run inherits what an earlier one left in its
 * account.
 */
async function addMember(server: RunningServer): Promise<string> {
  const answer = await fetch(`${server.url}/local/accounts`, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify({ name: "Анна", onboarded: true }),
  });
  return (await answer.json()).signInUrl;
}

/** How each start is measured: what people come for. */
const MAIN_BUTTON = {
  bare: "h1",
  guest: ".sv-web-sign-in__card button",
  member: ".home-v3-today .sv-button-primary",
  newcomer: ".sv-welcome__title",
};

/**
 * Measures all four kinds of visitor within each run, one after another, so that a ratio compares
 * figures taken close together in time. The rows are made only after the last run, from the same
 * collected visits.
 */
async function compareStarts(browser: Browser, client: RunningServer, bare: RunningServer) {
  const runs: Record<keyof typeof MAIN_BUTTON, Visits>[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    const measure = (who: keyof typeof MAIN_BUTTON, url: string, signInUrl?: string) =>
      measureVisits(browser, { url, wanted: MAIN_BUTTON[who], signInUrl });
    // Every run has an id of its own, 800,000 to 800,006 in a full bench, so nobody comes back as
    // the person of an earlier run.
    const messenger = `${client.url}/local/messenger/app?telegramId=${800_000 + run}&name=Вера`;
    runs.push({
      bare: await measure("bare", bare.url),
      guest: await measure("guest", client.url),
      member: await measure("member", client.url, await addMember(client)),
      newcomer: await measure("newcomer", messenger),
    });
  }
  /** The middle one of the ratios counts, since machines have slower and faster minutes. */
  const row = (
    what: string,
    goal: number,
    who: "guest" | "member" | "newcomer",
    visit: keyof Visits = "first",
    figure: keyof Start = "usable",
  ) =>
    timesBare(
      what,
      runs.map((run) => [run[who][visit][figure], run.bare[visit][figure]]),
      goal,
    );
  // Rows that name no visit or figure take the first visit and `usable`. Each is set against the
  // same visit and the same figure of the bare page, so bytes are divided by bytes and second
  // visits by second visits.
  return [
    row("second visit: the day's button, ms", 1.5, "member", "second"),
    row("a member's new device: the day's button, ms", 2.5, "member"),
    row("a newcomer in the messenger: the welcome's button, ms", 1.8, "newcomer"),
    row("first visit: the site's sign-in, ms", 1.4, "guest"),
    row("first visit: something of ours painted, ms", 0.5, "guest", "first", "painted"),
    row("first visit: bytes until the sign-in", 2.2, "guest", "first", "bytes"),
    row("first visit: long tasks until the sign-in, ms", 2.5, "guest", "first", "longTasks"),
  ];
}

async function measureWork(browser: Browser, url: string) {
  const context = await browser.newContext();
  const { page } = await openSlowPage(context, { slowNetwork: false });
  await page.goto(url);
  // The page's script puts `work` on the window; a call made before that would find nothing there.
  await page.waitForFunction(() => "work" in window);
  // The function runs in the page and can't see this scope, so name and amount travel as one
  // argument, a pair. The type ties the name to the methods of Work, and the result to what that
  // method returns.
  const call = <Name extends keyof Work>(name: Name, amount: number) =>
    page.evaluate(([name, amount]) => (window as unknown as { work: Work }).work[name](amount), [
      name,
      amount,
    ] as const) as Promise<ReturnType<Work[Name]>>;
  const marks = await call("markTranscripts", 20_000);
  const tick = await call("measureTake", IS_QUICK ? 10 : 180);
  const pitch = await call("measurePitch", 1200);
  const match = await call("matchPhrases", 1400);
  const score = await call("scoreMinute", 150);
  await context.close();
  // The spread brings in `first` and `next`, the two costs of marking, so that `medians` finds
  // flat numbers by name.
  return { ...marks, tick, pitch, match, score };
}

type Figure = ReturnType<typeof figure>;

/**
 * Turns the number into text, so medians and ratios must be worked out before this. The goal is
 * printed beside the figure and not compared with it.
 */
const figure = (what: string, value: number, unit: string, goal: number) => ({
  what,
  figure: `${value.toFixed(2)} ${unit}`,
  goal: `${goal} ${unit}`,
});

/** Next to the bare page in the same run. */
function timesBare(what: string, runs: [ours: number, bare: number][], goal: number): Figure {
  const ours = Math.round(median(runs.map(([ours]) => ours)));
  const bare = Math.round(median(runs.map(([, bare]) => bare)));
  // The median of the ratios, not the ratio of the medians. Runs of 300 to 100, 500 to 250 and 400
  // to 100 have the ratios 3, 2 and 4, so the row says 3.00 times, while the medians in its
  // brackets are 400 and 100.
  const ratio = median(runs.map(([ours, bare]) => ours / bare)).toFixed(2);
  return { what, figure: `${ratio} times (${ours} to ${bare})`, goal: `${goal} times` };
}

/**
 * Builds the three pages for comparison, starts a server for each and one for the client, launches
 * two browsers, then runs the chosen groups one by one. The caller owns `folder` and may delete it
 * only when this has ended, since the servers send files from it.
 */
async function measureEverything(folder: string) {
  const bareFolder = join(folder, "bare");
  const workFolder = join(folder, "work");
  const pdfFolder = join(folder, "pdf-alone");
  await Promise.all([
    buildPage("bare", bareFolder),
    buildPage("work", workFolder),
    buildPage("pdf-alone", pdfFolder),
  ]);

  const serve = (folder?: string) => startServer({ port: 0, client: "built", folder });
  // The order has to match the names in the destructuring below. Without `--client` the first
  // entry is undefined, and `startServer` gets no folder.
  const servers = await Promise.all([options.client, bareFolder, workFolder, pdfFolder].map(serve));
  type Four = [RunningServer, RunningServer, RunningServer, RunningServer];
  const [client, bare, work, pdfAlone] = servers as Four;
  // Sound may start without a press, and a page that asks for the microphone gets a made-up device
  // with no prompt, so no run waits for a person.
  const launch = (...args: string[]) =>
    chromium.launch({
      executablePath: findChromium(),
      args: [
        "--autoplay-policy=no-user-gesture-required",
        "--use-fake-ui-for-media-stream",
        "--use-fake-device-for-media-stream",
        ...args,
      ],
    });
  const browser = await launch();
  // Machine code, which a browser makes of whatever runs often, would look like a heap that grows.
  const interpreter = await launch("--js-flags=--jitless");
  // For measurements that begin with a sign-in link: each repetition gets a new member, added
  // before the measuring starts.
  const asMember = <Name extends string>(
    measure: (browser: Browser, signInUrl: string) => Promise<Record<Name, number>>,
  ) => medians(async () => measure(browser, await addMember(client)));

  // The keys are the names that `--only` accepts, and their order is that of the full table.
  // Nothing is measured until the loop below calls a group.
  const groups: Record<string, () => Promise<Figure[]>> = {
    start: () => compareStarts(browser, client, bare),
    async screens() {
      const runs: Awaited<ReturnType<typeof measureScreens>>[] = [];
      while (runs.length < SCREEN_RUNS) {
        runs.push(await measureScreens(browser, bare.url, () => addMember(client)));
      }
      /** The slowest of them counts. */
      const row = (what: string, time: "first" | "later", goal: number) => {
        // Runs are joined by place, not by name, so `measureScreens` must list the screens in the
        // same order each time. A screen with the ratios 0.8, 1.1 and 0.9 counts as 0.9.
        const all = (runs[0] ?? []).map(({ name }, place) => ({
          name,
          ratio: median(runs.map((run) => run[place]?.[time] ?? Number.NaN)),
        }));
        // Compares the medians, so one slow moment in a single run doesn't decide which screen is
        // named. Of two equal ones the earlier stays. An empty list would make `reduce` throw.
        const worst = all.reduce((one, other) => (other.ratio > one.ratio ? other : one));
        return figure(`from a press on home to ${what}: ${worst.name}`, worst.ratio, "times", goal);
      };
      return [
        row("the slowest screen's button, the first time", "first", 1),
        row("the slowest screen's button, later", "later", 0.3),
      ];
    },
    async work() {
      const cost = await medians(() => measureWork(browser, work.url));
      return [
        figure("loudness, each tick", cost.tick, "ms", 1),
        figure("pitch, each frame of sound", cost.pitch, "ms", 2),
        figure("20,000 characters marked, the first time", cost.first, "ms", 50),
        figure("20,000 characters marked, later", cost.next, "ms", 50),
        figure("a heard phrase matched, at worst in 1,400 words", cost.match, "ms", 5),
        figure("the synonyms in a minute of speech", cost.score, "ms", 20),
      ];
    },
    async smoothness() {
      const { sheet, reels, tabs } = await asMember(measureSmoothness);
      return [
        figure("frames missed: dragging a sheet", sheet, "%", 2),
        figure("frames missed: spinning the reels", reels, "%", 2),
        figure("frames missed: changing tabs", tabs, "%", 2),
      ];
    },
    async practice() {
      // This measurement takes the server's address instead of a sign-in link, so it goes to
      // `medians` directly and not through `asMember`.
      const { flight, flightWithScreen, history } = await medians(() =>
        measurePracticeTab(browser, client.url),
      );
      return [
        figure("frames missed: a tile's flight", flight, "%", 2),
        figure("frames missed: that flight with its change of screen", flightWithScreen, "%", 2),
        figure("frames missed: a history of 500 rows", history, "%", 2),
      ];
    },
    async diction() {
      const { card } = await asMember(measureCardSwipe);
      return [figure("frames missed: swiping a diction card", card, "%", 2)];
    },
    async prompter() {
      // Once: it is two minutes of frames.
      const { slow, fast } = await measurePrompter(browser, await addMember(client));
      return [
        figure("frames missed: the prompter at its lowest speed", slow, "%", 2),
        figure("frames missed: the prompter at its top speed", fast, "%", 2),
      ];
    },
    async warmup() {
      const { orb } = await asMember(measureOrb);
      return [figure("frames missed: the breathing orb", orb, "%", 2)];
    },
    async mentor() {
      const { coachOrb } = await asMember(measureCoachOrb);
      return [figure("frames missed: the mentor's orb", coachOrb, "%", 2)];
    },
    async talk() {
      // Uses the browser without machine code, as the heap group does, because the figure is
      // growth of memory and not speed. It is taken once, with no median.
      const growth = await measureLongTalk(interpreter, await addMember(client));
      return [figure("heap after an hour of live talk", growth, "%", 5)];
    },
    async typing() {
      const { answer, rewrite } = await asMember(measureTyping);
      return [
        figure("a key in a first answer of 6,000 characters", answer, "ms", 50),
        figure("a key in a new version of 6,000 characters", rewrite, "ms", 50),
      ];
    },
    async pdf() {
      const { app, renderer } = await asMember((browser, signInUrl) =>
        measureFirstPage(browser, signInUrl, pdfAlone.url),
      );
      // Once: it is a whole book.
      const { growth, zoom } = await measureReading(browser, await addMember(client));
      // Both sides are medians already, so this is a ratio of medians, unlike the rows of
      // `timesBare`: 1,300 ms in the app against 1,000 ms alone would give 1.30 times.
      return [
        figure("first page of a PDF, against the renderer alone", app / renderer, "times", 1.3),
        figure("memory from page 20 to the last page of a PDF", growth, "%", 20),
        figure("frames missed: pinching and moving a page", zoom, "%", 2),
      ];
    },
    async heap() {
      // Each of the two measurements signs in a member of its own, so the rounds through all
      // screens don't start with the account that made the visits.
      const measure = async (rounds: typeof ROUNDS, go: typeof goRound) =>
        measureLeftovers(interpreter, await addMember(client), rounds, go);
      const visits = await measure(VISITS, visitImpromptu);
      const all = await measure(ROUNDS, goRound);
      // Timers and microphones are read after the rounds through all screens; from the visits to
      // the trainer only the growth is used.
      return [
        figure(`heap from visit ${VISITS.join(" to ")} of the trainer`, visits.growth, "%", 5),
        figure(`heap from round ${ROUNDS.join(" to ")} through all screens`, all.growth, "%", 5),
        figure("timers that still run after them, each ten seconds", all.ticks, "calls", 0),
        figure("microphones that are still open", all.microphones, "", 0),
      ];
    },
  };

  try {
    const names = Object.keys(groups);
    const figures: Figure[] = [];
    // Groups run strictly in turn, so they don't compete for the processor. Names are split at the
    // comma and not trimmed: "work,diction" fits, but a space after the comma would make an
    // unknown name.
    for (const name of options.only?.split(",") ?? names) {
      const measure = groups[name];
      if (!measure) throw new Error(`No group "${name}". There are: ${names.join(", ")}.`);
      figures.push(...(await measure()));
    }
    // Printed after the last group, so a group that throws leaves no table. The load that follows
    // is the average of the last minute and helps to judge whether other work disturbed the
    // figures.
    console.table(figures);
    console.log(`Load of this machine: ${loadavg()[0]?.toFixed(1)}`);
  } finally {
    // The browsers go first, so that no open page still talks to a server that is closing. This
    // also runs when a group has thrown.
    await Promise.all([browser.close(), interpreter.close()]);
    await Promise.all(servers.map((server) => server.close()));
  }
}

/**
 * The build runs only when neither `--quick` nor `--client` is given, since both measure a client
 * that exists already. If it fails, the process ends before a temporary folder is made.
 */
const isBuilt = IS_QUICK || options.client || (await run("tsx", ["scripts/build.ts"]));
if (!isBuilt) process.exit(1);
const folder = mkdtempSync(join(tmpdir(), "sanvel-bench-"));
try {
  await measureEverything(folder);
} finally {
  rmSync(folder, { recursive: true, force: true });
}
