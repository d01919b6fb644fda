import { createHash } from "node:crypto";
import { createElement } from "react";
import { renderToStaticMarkup } from "react-dom/server";
import { type Plugin, type Rollup, runnerImport } from "vite";

const PLACE = "<!-- The first frame stands here. -->";

/** Without a build, style sheets stand in the order in which their code happens to arrive. */
const GROUND_FIRST =
  '<script type="module">import "/src/ui/tokens.css"; import "/src/ui/base.css";</script>';

/**
 * Completes index.html, so that people see the boot stage before any script or style sheet has come:
 * the stage is drawn into the page by the component itself, as the app draws it first and then takes it
 * over. A build also leaves its name in the page, and asks at once for the code that draws the app.
 */
export function startPage(): Plugin {
  return {
    name: "sanvel-start-page",
    transformIndexHtml: {
      order: "post",
      async handler(html, { bundle }) {
        if (!html.includes(PLACE)) return html;
        const page = await withSiteCalls(html.replace(PLACE, await drawFirstFrame()));
        if (!bundle) return page.replace("</head>", `${GROUND_FIRST}</head>`);
        return withBuildId(withPreloads(withoutUnusedTokens(page), bundle), Object.keys(bundle));
      },
    },
  };
}

let firstFrame: Promise<string> | undefined;

function drawFirstFrame(): Promise<string> {
  firstFrame ??= importSource<typeof import("../src/ui/boot/BootStage.tsx")>(
    "/src/ui/boot/BootStage.tsx",
  ).then(({ BootStage }) =>
    renderToStaticMarkup(createElement(BootStage, { step: "signin", edgeProgress: true })),
  );
  return firstFrame;
}

/** The page's first calls go where the app's own go, under the same name. */
async function withSiteCalls(html: string): Promise<string> {
  const { apiOrigin } = await importSource<typeof import("../src/core/api/origins.ts")>(
    "/src/core/api/origins.ts",
  );
  const { resolveClientHeader } = await importSource<
    typeof import("../src/core/api/client-header.ts")
  >("/src/core/api/client-header.ts");
  const client = await resolveClientHeader();
  return html.replace("%API_ORIGIN%", apiOrigin()).replace("%CLIENT_HEADER%", client ?? "");
}

async function importSource<Module>(path: string) {
  const NO_STYLES = "\0no-styles";
  const { module } = await runnerImport<Module>(path, {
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
  });
  return module;
}

/** Where the app notes who has signed in on this device (`core/session/data-owner.ts`). */
const OWNER_KEY = "sanvel.data.owner";

/**
 * Style sheets too are only fetched ahead: linked, they would keep the page from being painted. Home is
 * asked for where somebody lives, or as soon as the site says so, and needn't wait until the entry has run.
 */
function withPreloads(html: string, bundle: Rollup.OutputBundle): string {
  const links = linksTo(filesOf(bundle, "draw")).join("\n    ");
  const home = linksTo(
    ["both", "calls", "member", "home"].flatMap((name) => filesOf(bundle, name)),
  );
  const script = `(() => {
        const fetchHome = () =>
          document.head.insertAdjacentHTML("beforeend", ${JSON.stringify(home.join(""))});
        const asked = window.__sanvelAsked;
        try {
          if (localStorage.getItem("${OWNER_KEY}")) return fetchHome();
        } catch {
          // Without a memory only the site can tell.
        }
        if (!asked) return;
        asked.refresh
          .then((turn) => turn && turn.answer)
          .then((answer) => {
            if (!answer || !answer.ok) return;
            asked.isSignedIn = true;
            fetchHome();
          })
          .catch(() => {});
      })();`;
  return html.replace(
    "</head>",
    `  ${links}\n    <script>\n      ${script}\n    </script>\n  </head>`,
  );
}

/** The code of that name, and its style sheets. */
function filesOf(bundle: Rollup.OutputBundle, name: string): string[] {
  const code = Object.values(bundle).find((file) => file.type === "chunk" && file.name === name);
  if (code?.type !== "chunk") throw new Error(`The build has no file "${name}".`);
  return [code.fileName, ...(code.viteMetadata?.importedCss ?? [])];
}

const linksTo = (files: string[]) =>
  files.map((file) =>
    file.endsWith(".css")
      ? `<link rel="preload" as="style" crossorigin href="/${file}">`
      : `<link rel="modulepreload" crossorigin href="/${file}">`,
  );

/** The first frame needs two dozen of all design tokens. The app's style sheet brings the others. */
const withoutUnusedTokens = (html: string) =>
  html.replace(/(?<=<style>).*?(?=<\/style>)/s, dropUnusedTokens);

function dropUnusedTokens(css: string): string {
  const used = new Set(css.match(/(?<=var\()--[\w-]+/g));
  const rest = css
    .replace(/(?<=[{;])(--sv-[\w-]+):[^;}]*;?/g, (token, name) => (used.has(name) ? token : ""))
    .replace(/[^{};]+\{\}/g, "");
  // A token that only others used is unused now.
  return rest === css ? css : dropUnusedTokens(rest);
}

/** File names carry hashes of what is in them, so equal builds have equal names. */
function withBuildId(html: string, files: string[]): string {
  const id = createHash("sha256").update(files.sort().join()).digest("hex").slice(0, 10);
  return html.replace("</title>", `</title>\n    <meta name="sanvel-build" content="${id}" />`);
}
