/** What a style sheet imports or shows, but for pictures: `art/` draws those, and they have no file. */
const importsOf = (css: string) =>
  [...css.matchAll(/@import "([^"]+)"|url\("(@[^"]+)"\)/g)]
    .map(([, sheet, font]) => `import "${sheet ?? font}";`)
    .join("\n");

/** Finds what nothing reaches: a forgotten call, or a thing to delete. Tests count as users. */
export default {
  entry: [
    "src/boot/main.tsx",
    "src/ui/font-stand-ins.css", // in index.html
    "src/dev/*/main.tsx",
    "art/draw-all.ts",
    "bench/*/main.{ts,tsx}",
    "standins/{messenger/bridge,shell/plugins,frame/frame}.ts",
    "e2e/**/*.{journey,walk}.ts",
  ],
  project: ["{src,server,standins,art,e2e,bench,scripts}/**/*.{ts,tsx,css}"],
  compilers: { css: importsOf },
  // Their files are read by path, and a machine without a browser gets one.
  ignoreDependencies: ["@expo-google-fonts/*", "@lobehub/fluent-emoji-3d", "axe-core"],
  ignoreBinaries: ["apt-get"],
  playwright: { config: ["e2e/playwright.config.ts", "e2e/shots/playwright.config.ts"] },
};
