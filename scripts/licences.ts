import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import type { Plugin } from "vite";

const PACKAGE_FOLDER = /^.*\/node_modules\/(?:@[^/]+\/)?[^/]+/;

/** Writes `licences/libraries.txt`: the licence of every package whose code or font is in the build. */
export const shipLicences = (): Plugin => ({
  name: "sanvel-ship-licences",
  generateBundle(_options, bundle) {
    const sources = Object.values(bundle).flatMap((file) =>
      file.type === "chunk" ? file.moduleIds : file.originalFileNames,
    );
    // The paths of fonts begin at the project's root, those of code at the disk's.
    const folders = sources.flatMap(
      (path) => path.replace(/^node_modules/, "./$&").match(PACKAGE_FOLDER) ?? [],
    );
    const assets = sources.filter((path) => path.startsWith("node_modules/"));
    const texts = new Set([
      ...[...new Set(folders)].map(readLicence),
      ...[...new Set(assets.map(dirname))].flatMap(readEnclosedLicences),
    ]);
    this.emitFile({
      type: "asset",
      fileName: "licences/libraries.txt",
      source: [...texts].sort().join(`\n\n${"-".repeat(80)}\n\n`),
    });
  },
});

function readLicence(folder: string): string {
  const read = (file: string) => readFileSync(join(folder, file), "utf8");
  const { name, version } = JSON.parse(read("package.json"));
  const file = readdirSync(folder).find((one) => /^licen[sc]e/i.test(one));
  if (!file) throw new Error(`${name} is in the build, but has no licence text to ship.`);
  return `${name} ${version}\n\n${read(file).trim()}`;
}

/** Some packages bring work of others along, with its licences beside it. */
const readEnclosedLicences = (folder: string) =>
  readdirSync(folder)
    .filter((file) => /^licen[sc]e_/i.test(file))
    .map((file) => `${join(folder, file)}\n\n${readFileSync(join(folder, file), "utf8").trim()}`);
