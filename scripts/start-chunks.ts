import { fileURLToPath } from "node:url";
import { normalizePath, type Plugin, type Rollup } from "vite";

type CodeSplitting = Exclude<Rollup.OutputOptions["codeSplitting"], boolean | undefined>;

/** The files of a start in the order in which they run, each by the code that it is for. */
const STARTS = {
  // Signs in, and asks the site whether it's open, while all the rest is still on its way.
  index: ["/index.html"],
  draw: ["/src/boot/draw-app.tsx"],
  door: ["/src/shell/web/WebSiteSignIn.tsx"],
  calls: ["/src/api/start/ask-ahead.ts", "/src/api/onboarding/quiz.ts"],
  member: ["/src/app/boot/arrival.ts", "/src/app/MemberApp.tsx"],
  // One or the other.
  home: ["/src/home/HomePremium.tsx", "/src/home/v3/HomeV3.tsx"],
  welcome: ["/src/onboarding/host/FirstRunV9Host.tsx"],
};

/** What the door shares with those after it. */
const BOTH = "both";

/** Where a module goes that a later start needs too, so that this one doesn't have to come for it. */
const SHARED_IN: Record<string, string> = { door: BOTH, home: "member" };

/** The welcome of the other first run comes late, and must not wait for home's file either. */
const WITHOUT_HOME = [
  "/src/onboarding/v9-run/FirstRunV9Flow.tsx",
  "/src/onboarding/wow/WowWelcome.tsx",
];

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

type GetModuleInfo = (id: string) => { importedIds: string[] } | null;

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

  const needed = new Set(WITHOUT_HOME.map((file) => root + file));
  for (const id of needed) {
    if (chunks.get(id) === "home") chunks.set(id, "member");
    for (const imported of getModuleInfo(id)?.importedIds ?? []) needed.add(imported);
  }
  return chunks;
}
