import { createHash } from "node:crypto";
import { createElement } from "react";
import { renderToStaticMarkup } from "react-dom/server";
import { type Plugin, runnerImport } from "vite";

const PLACE = "<!-- The first frame stands here. -->";

/**
 * Completes index.html, so that people see the boot stage before any script or style sheet has come:
 * the stage is drawn into the page by the component itself, and the style sheets, which would keep the
 * page from being painted, move behind it. A build also leaves its name in the page.
 */
export function startPage(): Plugin {
  return {
    name: "sanvel-start-page",
    transformIndexHtml: {
      order: "post",
      async handler(html, { bundle }) {
        if (!html.includes(PLACE)) return html;
        const page = html.replace(PLACE, await drawFirstFrame());
        return bundle ? paintFirst(withBuildId(page, Object.keys(bundle))) : page;
      },
    },
  };
}

let firstFrame: Promise<string> | undefined;

function drawFirstFrame(): Promise<string> {
  firstFrame ??= importBootStage().then(({ BootStage }) =>
    renderToStaticMarkup(createElement(BootStage, { step: "signin" })),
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
