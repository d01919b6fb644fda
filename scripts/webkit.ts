import { existsSync, readdirSync } from "node:fs";

const TOOLS = ["/usr/bin/WebKitWebDriver", "/usr/bin/xvfb-run", "/usr/bin/xauth"];

/** The browser of Debian's WebKit, where all that drives it is installed; `.ci/run` names the packages. */
export function findWebKit(): string | undefined {
  if (!TOOLS.every((tool) => existsSync(tool))) return undefined;
  return readdirSync("/usr/lib")
    .flatMap((machine) =>
      ["webkit2gtk-4.1", "webkitgtk-6.0"].map((name) => `/usr/lib/${machine}/${name}/MiniBrowser`),
    )
    .find((file) => existsSync(file));
}
