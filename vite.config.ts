import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { startPage } from "./scripts/start-page.ts";

export default defineConfig({
  plugins: [react(), startPage()],
  build: { target: "es2022", outDir: "dist" },
});
