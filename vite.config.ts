import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { compileStartAhead, startChunks } from "./scripts/start-chunks.ts";
import { startPage } from "./scripts/start-page.ts";

export default defineConfig({
  plugins: [react(), startPage(), compileStartAhead()],
  build: {
    target: "es2022",
    outDir: "dist",
    rolldownOptions: { output: { codeSplitting: startChunks() } },
  },
});
