/*
 * Reads the records back from SHOTS_FOLDER and lays the pictures they describe out on larger ones.
 * readRecords() gives them in walk order, and drawSheets() makes a cell for each state, with its
 * sizes side by side, and writes numbered sheets into the same folder. drawMainScreens() needs no
 * records: it takes fixed phone pictures, which must have been shot already, and writes one WebP
 * next to the code.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import sharp, { type OverlayOptions } from "sharp";
import { SHOTS_FOLDER, type ShotRecord, shotFile } from "./record.ts";
import { SIZES, type Size } from "./sizes.ts";

/** A viewer shrinks what is larger, until the small print can't be read. */
const SHEET_WIDTH = 2300;
const ROWS = 2;
const GAP = 12;
const LABEL_HEIGHT = 36;

/** What the README opens with. */
const MAIN_SCREENS = [
  { walk: "home-anna", state: "home" },
  { walk: "entry", state: "entry" },
  { walk: "round", state: "recording" },
  { walk: "round", state: "result" },
  { walk: "profile", state: "profile" },
];
/**
 * `round` gives two screens, so the Set leaves four walks to run.
 */
export const MAIN_WALKS = [...new Set(MAIN_SCREENS.map(({ walk }) => walk))];

const sum = (numbers: number[]) => numbers.reduce((total, one) => total + one, 0);

/** Everything that the last run photographed, walk by walk. */
export function readRecords(): ShotRecord[] {
  // Before the first run there is no folder, and reading it would throw.
  if (!existsSync(SHOTS_FOLDER)) return [];
  return readdirSync(SHOTS_FOLDER, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".json"))
    .map((file): ShotRecord => JSON.parse(readFileSync(join(SHOTS_FOLDER, file), "utf8")))
    .sort((a, b) => a.walk.localeCompare(b.walk) || a.order - b.order);
}

/**
 * Writes "home (2)" in red for a state with two faults. `<` and `&` would break the SVG, so they
 * become spaces.
 */
function label({ state, faults }: ShotRecord, width: number) {
  const text = faults.length > 0 ? `${state} (${faults.length})` : state;
  return Buffer.from(
    `<svg width="${width}" height="${LABEL_HEIGHT}"><text y="27" font-family="sans-serif" font-size="20"
      fill="${faults.length > 0 ? "#ff8a80" : "#fff"}">${text.replace(/[<&]/g, " ")}</text></svg>`,
  );
}

/** Lays the states out with their sizes side by side, and gives the paths of the sheets. */
export async function drawSheets(records: ShotRecord[], sizes: Size[]): Promise<string[]> {
  const keyOf = ({ walk, state }: ShotRecord) => `${walk}/${state}`;
  // A Set keeps the order of first appearance, so the cells follow the records.
  const states = [...new Set(records.map(keyOf))];
  const widths = sizes.map((size) => SIZES[size].viewport.width + GAP);
  const cellWidth = sum(widths) + GAP;
  const cellHeight = LABEL_HEIGHT + Math.max(...sizes.map((size) => SIZES[size].viewport.height));
  // With phone and small a cell is 402 + 332 + 12 = 746 wide, so three fit into 2300. All four
  // sizes make 2440, and the lower bound of one column keeps the loop below going.
  const columns = Math.max(1, Math.floor(SHEET_WIDTH / cellWidth));

  const paths: string[] = [];
  while (states.length > 0) {
    // Takes the states off the list, which is what ends the loop.
    const onSheet = states.splice(0, columns * ROWS);
    const layers = records.flatMap((record): OverlayOptions[] => {
      const place = onSheet.indexOf(keyOf(record));
      if (place < 0) return [];
      // The widths of the sizes before this one: with phone and small, a small picture starts 402
      // into its cell. Each record's size must therefore be among `sizes`.
      const inCell = sum(widths.slice(0, sizes.indexOf(record.size)));
      const left = GAP + (place % columns) * cellWidth + inCell;
      const top = Math.floor(place / columns) * cellHeight;
      return [
        { input: label(record, SIZES[record.size].viewport.width), left, top },
        { input: shotFile(record, "png"), left, top: top + LABEL_HEIGHT },
      ];
    });
    // A sheet that isn't full shrinks to what it holds: two states of 746 make 1492, even with
    // three columns.
    const width = Math.min(columns, onSheet.length) * cellWidth;
    const height = Math.ceil(onSheet.length / columns) * cellHeight + GAP;
    const path = join(SHOTS_FOLDER, `sheet-${paths.length + 1}.png`);
    await sharp({ create: { width, height, channels: 3, background: "#444" } })
      .composite(layers)
      .toFile(path);
    paths.push(path);
  }
  return paths;
}

/** Lays the main screens out in a row, and gives the picture's path. */
export async function drawMainScreens(): Promise<string> {
  const { width, height } = SIZES.phone.viewport;
  const gap = 2 * GAP;
  const layers = MAIN_SCREENS.map((screen, place) => ({
    input: shotFile({ ...screen, size: "phone" }, "png"),
    left: gap + place * (width + gap),
    top: gap,
  }));
  // Five phones give a canvas of 24 + 5 × 414 = 2094 by 844 + 48 = 892.
  const path = join(import.meta.dirname, "main-screens.webp");
  await sharp({
    create: {
      width: gap + layers.length * (width + gap),
      height: height + 2 * gap,
      channels: 3,
      background: "#444",
    },
  })
    .composite(layers)
    .webp({ quality: 80 })
    .toFile(path);
  return path;
}
