import { readdirSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { normalizePath, type Plugin, type Rollup } from "vite";

type CodeSplitting = Exclude<Rollup.OutputOptions["codeSplitting"], boolean | undefined>;

/** The files of a start in the order in which they run, each by the code that it is for. */
const STARTS = {
  // Signs in, and asks the site whether it's open, while all the rest is still on its way.
  index: ["/index.html"],
  draw: ["/src/boot/draw-app.tsx"],
  door: ["/src/shell/web/WebSiteSignIn.tsx"],
  calls: ["/src/app/boot/first-calls.ts", "/src/api/onboarding/quiz.ts"],
  member: ["/src/app/boot/arrival.ts", "/src/app/MemberApp.tsx"],
  // One or the other. The last file reads the answer that decides on the day's card.
  home: [
    "/src/home/HomePremium.tsx",
    "/src/home/v3/HomeV3.tsx",
    "/src/api/schemas/coach-analysis.ts",
  ],
  welcome: ["/src/onboarding/host/FirstRunV9Host.tsx"],
};

/** What the door shares with those after it. */
const BOTH = "both";

/** Where a module goes that a later start needs too, so that this one doesn't have to come for it. */
const SHARED_IN: Record<string, string> = { door: BOTH, home: "member" };

/** All screens of the first runs: none may wait for home's file. */
const FIRST_RUNS = "/src/onboarding";

/** Where a module goes that somebody needs who has passed the door, or has never seen the welcome. */
const BEFORE: Record<string, string> = { door: BOTH, welcome: "member" };

/** Only this code may come for the files of the door and of the welcome. */
const FOR_NEWCOMERS = /\/src\/(onboarding|shell)\//;

/** What comes after home. What two of these share comes in one file for each group. */
const SCREENS = {
  // Fetched as soon as home stands, so none of them may wait for the groups below.
  soon: [
    "/src/api/late-endpoints.ts",
    "/src/api/telemetry.ts",
    "/src/app/screens/section-warmup.ts",
    "/src/home/StoryViewer.tsx",
    "/src/home/day-flow.ts",
    "/src/practice/program/progress-ritual-rules.ts",
    "/src/shell/device/page-resume.ts",
    "/src/support/notifications/centre/NotificationCenter.tsx",
    "/src/support/tickets/tickets-api.ts",
    "/src/trainers/challenges/challenge-views.ts",
    "/src/trainers/league/LeagueHost.tsx",
    "/src/trainers/levels/TileLevelsSource.tsx",
    "/src/trainers/levels/level-views.ts",
    "/src/ui/gestures/gestures.ts",
  ],
  tabs: [
    "/src/practice/hub/PracticeHubV3.tsx",
    "/src/learn/courses/CoursesScreen.tsx",
    "/src/learn/library/KnowledgeScreen.tsx",
  ],
  profile: ["/src/profile/v3/ProfileV3.tsx", "/src/profile/ProfileScreen.tsx"],
  trainers: [
    "/src/trainers/framework/entry/lever/TrainerEntryV3.tsx",
    "/src/trainers/framework/entry/classic/TrainerEntryV2.tsx",
    "/src/trainers/impromptu/TrainerScreen.tsx",
    "/src/trainers/diction/TongueDeckScreen.tsx",
    "/src/trainers/prompter/SpeechTeleprompterScreen.tsx",
    "/src/trainers/retell/RetellScreen.tsx",
    "/src/trainers/voice-warmup/VoiceWarmupScreen.tsx",
    "/src/trainers/erudition/EruditionScreen.tsx",
    "/src/trainers/dialogs/DialogsApp.tsx",
    "/src/trainers/mentor/AiMentorScreen.tsx",
    "/src/trainers/live-talk/LiveTalkScreen.tsx",
  ],
  coach: ["/src/trainers/coach/TextCoachScreen.tsx"],
  results: [
    "/src/results/wait/wait-screen.ts",
    "/src/results/wait-game/wait-game.ts",
    "/src/results/result-views.ts",
  ],
};

/**
 * Groups that are always fetched as a whole, and so come in one file altogether. None but `soon` should have
 * to come for another group: what it shares with that one lies in `tabs`.
 */
const WHOLE = ["soon", "profile", "coach", "results"];

/** The bundler's own helpers would be one more request before anything runs. */
const HELPERS = "\0rolldown/runtime.js";

/**
 * A bundler cuts the code wherever two late pieces share something, which makes some sixty small files for
 * one home screen. Here whatever a start needs together comes together.
 */
export function startChunks(): CodeSplitting {
  let chunks: Map<string, string> | undefined;
  return {
    groups: [
      {
        debugName: "starts",
        name: (id, graph) => {
          chunks ??= findChunks((module) => graph.getModuleInfo(module));
          return chunks.get(id);
        },
        // The sets are complete by themselves, but for what is there before them.
        includeDependenciesRecursively: false,
      },
    ],
  };
}

/**
 * Browsers compile a function when it is first called, and the page waits meanwhile. A start calls hundreds
 * of them once. With this first line, Chromium compiles the whole file on another thread while it arrives.
 */
export const compileStartAhead = (): Plugin => ({
  name: "sanvel-compile-start-ahead",
  generateBundle: {
    order: "post",
    handler(_options, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== "chunk" || !(file.name in STARTS || file.name === BOTH)) continue;
        file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
      }
    },
  },
});

type GetModuleInfo = (id: string) => { importedIds: string[]; importers: string[] } | null;

function findChunks(getModuleInfo: GetModuleInfo): Map<string, string> {
  const root = normalizePath(fileURLToPath(new URL("..", import.meta.url))).replace(/\/$/, "");
  const chunks = new Map([[HELPERS, "index"]]);

  for (const [name, files] of Object.entries(STARTS)) {
    const add = (id: string) => {
      const former = chunks.get(id);
      const shared = former && former !== name && SHARED_IN[former];
      if (former && !shared) return;
      chunks.set(id, shared || name);
      getModuleInfo(id)?.importedIds.forEach(add);
    };
    for (const file of files) add(root + file);
  }

  const files = readdirSync(root + FIRST_RUNS, { recursive: true, encoding: "utf8" });
  const ofFirstRuns = new Set(files.map((file) => normalizePath(`${root}${FIRST_RUNS}/${file}`)));
  for (const id of ofFirstRuns) {
    if (chunks.get(id) === "home") chunks.set(id, "member");
    for (const imported of getModuleInfo(id)?.importedIds ?? []) ofFirstRuns.add(imported);
  }

  const isWantedLater = (id: string) =>
    getModuleInfo(id)?.importers.some((by) => !chunks.has(by) && !FOR_NEWCOMERS.test(by));
  function moveBefore(id: string) {
    const before = BEFORE[chunks.get(id) ?? ""];
    if (!before) return;
    chunks.set(id, before);
    getModuleInfo(id)?.importedIds.forEach(moveBefore);
  }
  [...chunks.keys()].filter(isWantedLater).forEach(moveBefore);

  return new Map([...chunks, ...findShared(root, chunks, ofFirstRuns, getModuleInfo)]);
}

/** What at least two screens need, or a whole group, of all that a start hasn't brought. */
function findShared(
  root: string,
  brought: Map<string, string>,
  ofFirstRuns: Set<string>,
  getModuleInfo: GetModuleInfo,
) {
  const firstIn = new Map<string, string>();
  const shared = new Map<string, string>();
  for (const [name, files] of Object.entries(SCREENS)) {
    for (const file of files) {
      const needed = new Set([root + file]);
      for (const id of needed) {
        if (brought.has(id)) continue;
        const first = firstIn.get(id);
        if (!first) firstIn.set(id, name);
        // First runs speak and listen too. The other files come for home's.
        if (ofFirstRuns.has(id)) {
          if (first) shared.set(id, "takes");
        } else if (first) {
          const isAnothers = first !== name && first !== "soon" && WHOLE.includes(first);
          shared.set(id, isAnothers ? "tabs" : first);
        } else if (WHOLE.includes(name)) shared.set(id, name);
        for (const imported of getModuleInfo(id)?.importedIds ?? []) needed.add(imported);
      }
    }
  }
  return shared;
}
