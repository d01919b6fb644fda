/**
 * Keeps the plan of the house: imports point downwards only, and a feature's subfolders are its own.
 * Import cycles are Biome's business.
 */
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative, resolve, sep } from "node:path";
import { pathToFileURL } from "node:url";

const FEATURES = [
  "home",
  "practice",
  "trainers",
  "onboarding",
  "learn",
  "profile",
  "support",
  "shell",
];
const LAYERS = [
  ["core"],
  ["api"],
  ["ui"],
  ["voice"],
  ["results"],
  FEATURES,
  ["app"],
  ["boot"],
  ["dev"],
];

/** Features of several parts, each of which keeps its subfolders to itself. */
const WINGS = ["trainers", "practice", "onboarding", "learn", "support", "shell"];

/** The folder that shares its insides: `home`, `trainers/impromptu`, … */
function roomOf(file: string): string {
  const [first = "", second = "", third] = file.split("/");
  return WINGS.includes(first) && third ? `${first}/${second}` : first;
}

const layerOf = (file: string) =>
  LAYERS.findIndex((folders) => folders.includes(file.split("/")[0] ?? ""));

/** Says what is wrong with one import, both paths relative to `src/`; undefined when nothing is. */
export function importFault(from: string, to: string): string | undefined {
  const fromLayer = layerOf(from);
  const toLayer = layerOf(to);
  if (fromLayer < 0 || toLayer < 0) return undefined;
  if (toLayer > fromLayer) return "a lower layer imports from an upper one";
  // The developers' pages show everybody's insides.
  if (from.startsWith("dev/")) return undefined;

  const room = roomOf(to);
  const hasOwnRooms = FEATURES.includes(to.split("/")[0] ?? "");
  const isInside = to.slice(room.length + 1).includes("/");
  if (!hasOwnRooms || !isInside || room === roomOf(from)) return undefined;
  if (room === "trainers/framework" && from.startsWith("trainers/")) return undefined;
  return "reaches into another feature's subfolder";
}

const IMPORT =
  /(?:^|\n)\s*(?:import|export)\s[^"';]*?from\s*["'](\.[^"']+)["']|import\(?\s*["'](\.[^"']+)["']/g;

function findFaults(root: string): string[] {
  const files = readdirSync(root, { recursive: true, encoding: "utf8" });
  return files
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.tsx?$/.test(file))
    .flatMap((file) => {
      const from = file.split(sep).join("/");
      const source = readFileSync(join(root, file), "utf8");
      return [...source.matchAll(IMPORT)].flatMap((match) => {
        const target = resolve(root, dirname(file), match[1] ?? match[2] ?? "");
        const to = relative(root, target).split(sep).join("/");
        const fault = importFault(from, to);
        return fault ? [`src/${from} -> ${to}: ${fault}`] : [];
      });
    });
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) {
  const faults = findFaults(resolve("src"));
  for (const fault of faults) console.error(fault);
  process.exitCode = faults.length > 0 ? 1 : 0;
}
