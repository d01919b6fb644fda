import { readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import { run } from "./run.ts";

const changedAt = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;

function isBuildStale() {
  const sources = ["src", "art"].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: "utf8" }).map((file) => join(folder, file)),
  );
  const builtAt = changedAt("dist/index.html");
  return [...sources, "index.html", "vite.config.ts"].some((path) => changedAt(path) > builtAt);
}

/** Builds the client when its sources are newer than `dist/`, and ends the process when that fails. */
export async function buildIfStale(): Promise<void> {
  if (isBuildStale() && !(await run("tsx", ["scripts/build.ts", "--quiet"]))) process.exit(1);
}
