import { createHash } from "node:crypto";
import { createElement } from "react";
import { renderToStaticMarkup } from "react-dom/server";
import { type Plugin, type Rollup, runnerImport } from "vite";

const NEXT_FILES = "{/* in a build: by who it is, the files that come next */}";
const PLACE = "<!-- The first frame stands here. -->";

/**
 * Completes index.html, so that people see the boot stage before any script or style sheet has come:
 * the stage is drawn into the page by the component itself, as the app draws it first and then takes it
 * over, and the style sheets, which would keep the page from being painted, move behind it. A build also leaves its name in the page, and the files that
 * somebody who isn't signed in needs next.
 */
export function startPage(): Plugin {
  return {
    name: "sanvel-start-page",
    transformIndexHtml: {
      order: "post",
      async handler(html, { bundle }) {
        if (!html.includes(PLACE)) return html;
        const page = html.replace(PLACE, await drawFirstFrame());
        if (!bundle) return page;
        const files = { door: listFiles(bundle, "door"), home: listFiles(bundle, "home") };
        const complete = withBuildId(
          page.replace(NEXT_FILES, JSON.stringify(files)),
          Object.keys(bundle),
        );
        return paintFirst(complete);
      },
    },
  };
}

let firstFrame: Promise<string> | undefined;

function drawFirstFrame(): Promise<string> {
  firstFrame ??= importBootStage().then(({ BootStage }) =>
    renderToStaticMarkup(createElement(BootStage, { step: "signin", edgeProgress: true })),
  );
  return firstFrame;
}

async function importBootStage() {
  const NO_STYLES = "\0no-styles";
  const { module } = await runnerImport<typeof import("../src/ui/boot/BootStage.tsx")>(
    "/src/ui/boot/BootStage.tsx",
    {
      configFile: false,
      logLevel: "error",
      plugins: [
        {
          name: "no-styles",
          enforce: "pre",
          resolveId: (id) => (id.endsWith(".css") ? NO_STYLES : undefined),
          load: (id) => (id === NO_STYLES ? "" : undefined),
        },
      ],
    },
  );
  return module;
}

/** A chunk of `startChunks` with all that it imports, but for what the page loads anyway. */
function listFiles(bundle: Rollup.OutputBundle, chunkName: "door" | "home"): string[] {
  const files = new Set<string>();
  function add(name: string) {
    const chunk = bundle[name];
    if (chunk?.type !== "chunk" || chunk.name === "page" || files.has(name)) return;
    files.add(name);
    for (const sheet of chunk.viteMetadata?.importedCss ?? []) files.add(sheet);
    chunk.imports.forEach(add);
  }
  for (const [name, chunk] of Object.entries(bundle)) {
    if (chunk.type === "chunk" && chunk.name === chunkName) add(name);
  }
  return [...files].map((name) => `/${name}`);
}

function paintFirst(html: string): string {
  const sheets: string[] = [];
  const rest = html.replace(/\s*<link rel="stylesheet"[^>]*>/g, (sheet) => {
    sheets.push(sheet);
    return "";
  });
  return rest.replace(/\s*<\/body>/, (end) => sheets.join("") + end);
}

/** File names carry hashes of what is in them, so equal builds have equal names. */
function withBuildId(html: string, files: string[]): string {
  const id = createHash("sha256").update(files.sort().join()).digest("hex").slice(0, 10);
  return html.replace("</title>", `</title>\n    <meta name="sanvel-build" content="${id}" />`);
}
