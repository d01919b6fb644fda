import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { BUILD_TARGETS } from "./scripts/check-floor.ts";
import { warnOfLargeFiles } from "./scripts/large-files.ts";
import { leanFonts } from "./scripts/lean-fonts.ts";
import { shipLicences } from "./scripts/licences.ts";
import { compileStartAhead, startChunks } from "./scripts/start-chunks.ts";
import { startPage } from "./scripts/start-page.ts";

/** Style sheets name pictures that `art/` draws beside the build, so the bundler finds no file for them. */
const DRAWN_PICTURES = /^\/[\w/-]+\.webp$/;

export default defineConfig({
  plugins: [
    react(),
    leanFonts(),
    startPage(),
    compileStartAhead(),
    shipLicences(),
    warnOfLargeFiles(),
  ],
  build: {
    target: BUILD_TARGETS,
    outDir: "dist",
    rolldownOptions: { external: DRAWN_PICTURES, output: { codeSplitting: startChunks() } },
  },
});
