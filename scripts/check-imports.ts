/**
 * Keeps the plan of the house: imports point downwards only, a feature's subfolders are its own, features
 * import each other one way, what tests need stays with tests, the server takes only the client's lowest
 * layers, and no two files differ in upper and lower case alone. Cycles between single files are Biome's business.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join, posix, sep } from "node:path";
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

/** Both paths are relative to `src/`. */
function clientFault(from: string, to: string): string | undefined {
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

/** What the server may take from the client. */
const SERVER_MAY_IMPORT = ["core", "api", "voice"];

const isTest = (file: string) => /\.test(\.tsx?)?$/.test(file);
const isForTests = (file: string) => isTest(file) || /\/(testing|fake-[^/.]+)(\.tsx?)?$/.test(file);

const inClient = (file: string) =>
  file.startsWith("src/") ? file.slice("src/".length) : undefined;

/** Says what is wrong with one import, both paths from the project's root; undefined when nothing is. */
export function importFault(from: string, to: string): string | undefined {
  if (isForTests(to) && !isForTests(from)) return "product code imports what is for tests";

  const target = inClient(to);
  if (target === undefined) return undefined;
  const source = inClient(from);
  if (source !== undefined) return isTest(from) ? undefined : clientFault(source, target);

  if (SERVER_MAY_IMPORT.includes(target.split("/")[0] ?? "")) return undefined;
  return `the server may import only the client's ${SERVER_MAY_IMPORT.join(", ")}`;
}

/**
 * A wing's loose files have nothing in common but their folder, so each stands for itself: one may serve
 * the wing's features while another builds on them.
 */
function featureOf(file: string): string | undefined {
  const path = inClient(file)?.replace(/\.tsx?$/, "");
  if (!path || isForTests(file) || !FEATURES.includes(path.split("/")[0] ?? "")) return undefined;
  const room = roomOf(path);
  return WINGS.includes(room) ? path : room;
}

export type Import = readonly [from: string, to: string];

/** Each circle between features, as one import for each of its steps. Types and late imports count too. */
export function findCircles(imports: readonly Import[]): Import[][] {
  const steps = new Map<string, Map<string, Import>>();
  for (const step of imports) {
    const [from, to] = step.map(featureOf);
    if (!from || !to || from === to) continue;
    steps.set(from, (steps.get(from) ?? new Map()).set(to, step));
  }

  const circles: Import[][] = [];
  const seen = new Set<string>();
  function walk(feature: string, way: readonly Import[]) {
    const start = way.findIndex(([from]) => featureOf(from) === feature);
    if (start >= 0) circles.push(way.slice(start));
    if (seen.has(feature)) return;
    seen.add(feature);
    for (const [next, step] of steps.get(feature) ?? []) walk(next, [...way, step]);
  }
  for (const feature of steps.keys()) walk(feature, []);
  return circles;
}

const IMPORT =
  /(?:^|\n)\s*(?:import|export)\s[^"';]*?from\s*["'](\.[^"']+)["']|import\(?\s*["'](\.[^"']+)["']/g;

const listFiles = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: "utf8" }).map((file) =>
    join(folder, file).split(sep).join("/"),
  );

const readImports = (folder: string) =>
  listFiles(folder)
    .filter((file) => /\.tsx?$/.test(file))
    .flatMap((from) =>
      [...readFileSync(from, "utf8").matchAll(IMPORT)].map(
        (match): Import => [from, posix.join(posix.dirname(from), match[1] ?? match[2] ?? "")],
      ),
    );

function findFaults(imports: readonly Import[]): string[] {
  const show = (step: Import) => step.join(" -> ");
  const single = imports.flatMap((step) => {
    const fault = importFault(...step);
    return fault ? [`${show(step)}: ${fault}`] : [];
  });
  const circles = findCircles(imports).map((circle) =>
    ["features import each other in a circle:", ...circle.map(show)].join("\n  "),
  );
  return [...single, ...circles];
}

/** Files that an import can't tell apart where case means nothing to the disk, as on Macs and Windows. */
export function findTwins(files: readonly string[]): string[] {
  const known = new Map<string, string>();
  return files.flatMap((file) => {
    const name = file.replace(/\.tsx?$/, "");
    const twin = known.get(name.toLowerCase());
    known.set(name.toLowerCase(), name);
    return twin && twin !== name ? [`${twin} and ${name}: one name to a Mac or Windows`] : [];
  });
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) {
  const faults = [
    ...findFaults(["src", "server"].flatMap(readImports)),
    ...findTwins(["src", "server", "standins", "e2e", "art"].flatMap(listFiles)),
  ];
  for (const fault of faults) console.error(fault);
  process.exitCode = faults.length > 0 ? 1 : 0;
}
