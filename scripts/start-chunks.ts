import type { Rollup } from "vite";

type CodeSplitting = Exclude<Rollup.OutputOptions["codeSplitting"], boolean | undefined>;

/** By what the page runs first, and what follows for whom. */
const STARTS = {
  // Whether somebody is signed in on the site is asked while the code of its door is still on its way.
  page: ["/src/boot/main.tsx", "/src/shell/web-door.ts"],
  door: ["/src/shell/WebSiteSignIn.tsx"],
  member: [
    "/src/app/boot/arrival.ts",
    "/src/app/MemberApp.tsx",
    "/src/home/HomePremium.tsx",
    "/src/home/v3/HomeV3.tsx",
  ],
};

/**
 * A bundler cuts the code wherever two late pieces share something, which makes some sixty small files for
 * one home screen. Here whatever a start needs together comes together: one file for the site's door, one
 * for a member's home, and one for what both use.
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
        // The sets are complete by themselves, but for the page's own code, which is there before them.
        includeDependenciesRecursively: false,
      },
    ],
  };
}

type GetModuleInfo = (id: string) => { importedIds: string[] } | null;

function findChunks(getModuleInfo: GetModuleInfo): Map<string, string> {
  const root = new URL("..", import.meta.url).pathname.replace(/\/$/, "");
  const [page, door, member] = Object.values(STARTS).map((files) => {
    const found = new Set<string>();
    const add = (id: string) => {
      if (found.has(id)) return;
      found.add(id);
      getModuleInfo(id)?.importedIds.forEach(add);
    };
    for (const file of files) add(root + file);
    return found;
  }) as [Set<string>, Set<string>, Set<string>];

  const chunks = new Map<string, string>();
  for (const id of page) chunks.set(id, "page");
  for (const id of new Set([...door, ...member])) {
    if (page.has(id)) continue;
    chunks.set(id, !member.has(id) ? "door" : !door.has(id) ? "home" : "both");
  }
  return chunks;
}
