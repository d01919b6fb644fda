/*
 * Describes each brand icon as data: where its files lie, its size, the time of its movement and
 * its stack of layers. Small builders make the layers, `family` binds a directory and a size, and
 * BRAND_ICONS is written with both. BRAND_ICONS_V2 is derived from it with other layers for some
 * ids, and brandIconSpec chooses between the two. The address functions read the same layers, so a
 * file named in a layer is also found in the list of addresses. The tables are built once, when
 * the module loads, and are shared by all callers.
 */
import type { BrandIconId } from "./brand-icon-id";

/** Left, top, right and bottom edge, in percent of the icon. */
type Rect = readonly [number, number, number, number];

/** A rectangle, or a polygon as CSS writes it. */
export type Clip = Rect | `polygon(${string})`;

/** One sheet of an icon. `cls` names it for the style sheet that moves it. */
export type BrandIconLayer =
  | { kind: "img"; file: string; cls: string; clip?: Clip }
  /** An image with a frame of its own, over which a glint may pass. */
  | { kind: "box"; file: string; cls: string; clip?: Clip; sheen?: boolean }
  /** A window in which the image appears from left to right. */
  | {
      kind: "wipe";
      file: string;
      /**
       * Edges, not a width and a height; those are worked out when the icon is drawn.
       */
      box: Rect;
      ms: number;
      /**
       * Delay and `ms` together stay within the `ms` of the whole icon: the last window of
       * row-speech ends at 320 + 200 = 520 of 540.
       */
      delay: number;
      /**
       * Goes on the image inside the window, whereas `wrap` names an extra sheet around the
       * window.
       */
      imgCls?: string;
      wrap?: string;
    }
  /** Drawn by the style sheet alone. */
  | { kind: "fx"; cls: string }
  | { kind: "group"; cls: string; children: BrandIconLayer[] };

/**
 * With `ms` at 0 the icon stands still, as those of the `status` family do.
 */
export interface BrandIconSpec {
  /**
   * Written without a slash at either end, since brandIconImageUrl puts them in.
   */
  dir: string;
  /** In pixels, where the caller names none. */
  size: number;
  /** How long its movement takes. */
  ms: number;
  /** From the bottom up. */
  layers: BrandIconLayer[];
}

/**
 * Without a clip the key is left out altogether, rather than set to undefined.
 */
const img = (file: string, cls: string, clip?: Clip): BrandIconLayer => ({
  kind: "img",
  file,
  cls,
  ...(clip && { clip }),
});
/**
 * This object and `move` stand in the lists of many icons at once, so changing one in place would
 * change all of them. They name no icon; the id joins the file name only when the address is
 * built.
 */
const base = img("base", "b");
const move = img("move", "m");

const box = (
  file: string,
  cls: string,
  more: { clip?: Clip; sheen?: boolean } = {},
): BrandIconLayer => ({ kind: "box", file, cls, ...more });

const wipe = (
  file: string,
  rect: Rect,
  ms: number,
  delay: number,
  more: { imgCls?: string; wrap?: string } = {},
): BrandIconLayer => ({ kind: "wipe", file, box: rect, ms, delay, ...more });

const group = (cls: string, ...children: BrandIconLayer[]): BrandIconLayer => ({
  kind: "group",
  cls,
  children,
});

/**
 * Works in two steps: first the directory and size that a set of icons shares, then the time and
 * layers of a single icon. Without layers an icon gets `base` with `move` on top, so result(600)
 * for row-facts needs the files row-facts-base and row-facts-move. An icon with only one of the
 * two must name it, as row-share does, or the other file would be asked for as well.
 */
const family =
  (dir: string, size: number) =>
  (ms: number, ...layers: BrandIconLayer[]): BrandIconSpec => ({
    dir,
    size,
    ms,
    layers: layers.length > 0 ? layers : [base, move],
  });

const result = family("result", 32);
const ceremony = family("rituals", 180);
const mark = family("rituals", 96);
const reader = family("materials/reader", 24);
const dictionMode = family("diction/modes-v3", 64);
const selfRating = family("diction/self-rating", 52);
const dictionButton = family("diction/actions", 20);
const more = family("trainers/modes", 40);
const eruditionMode = family("trainers/erudition/modes", 44);
const stage = family("trainers/stages", 112);
const microphone = family("firstrun/mic", 180);
const faq = family("support", 40);
const status = family("support", 24);

/**
 * The halves meet at 50 and don't overlap. Drawing one file twice, once with each, lets its two
 * sides move apart from each other.
 */
const LEFT_HALF: Rect = [0, 0, 50, 100];
const RIGHT_HALF: Rect = [50, 0, 100, 100];

/**
 * The Record type makes a forgotten id a type error. Where one file is cut into parts,
 * neighbouring clips share an edge: the windows of row-speech run from 37.8 to 45, on to 51.6 and
 * then to 58.8. Move such an edge in both neighbours, or a strip goes missing or is drawn twice.
 * Directory, size and time given here also hold for the second edition.
 */
export const BRAND_ICONS: Record<BrandIconId, BrandIconSpec> = {
  "row-numbers": result(700, base, img("move", "n")),
  "row-facts": result(600),
  "row-speech": result(
    540,
    base,
    wipe("move", [30.5, 37.8, 65, 45], 200, 120),
    wipe("move", [30.5, 45, 65, 51.6], 200, 220),
    wipe("move", [30.5, 51.6, 65, 58.8], 200, 320),
  ),
  "row-compare": result(
    640,
    img("base", "l", LEFT_HALF),
    img("move", "a"),
    // The right half but for what stands in its middle, which is wiped in after it.
    box("base", "r", {
      clip: "polygon(evenodd, 50% 0, 100% 0, 100% 100%, 50% 100%, 50% 0, 56% 38%, 81% 38%, 81% 63%, 56% 63%, 56% 38%)",
    }),
    wipe("base", [56, 38, 81, 63], 200, 440),
  ),
  "row-details": result(700),
  "row-examples": result(700, base, img("glow", "g"), img("glow", "g2")),
  "row-prep": result(700),
  "row-rate": result(680),
  "row-share": result(600, move),
  "row-save": result(560, move),
  "row-listen": result(
    700,
    base,
    img("glow", "al", LEFT_HALF),
    img("glow", "ar", RIGHT_HALF),
    img("glow", "el", LEFT_HALF),
    img("glow", "er", RIGHT_HALF),
  ),
  "row-path": result(860, wipe("base", [9, 38, 82, 91.5], 340, 0), img("move", "f")),
  "row-guest": result(700, base, wipe("move", [22, 41, 36.5, 53.5], 240, 260, { imgCls: "c" })),

  listen: ceremony(320, img("glow", "g"), base),
  "analysis-papers": ceremony(
    1000,
    img("base", "bk", "polygon(0 0, 35% 0, 33% 100%, 0 100%)"),
    img("base", "fr", "polygon(34.6% 0, 100% 0, 100% 100%, 32.6% 100%)"),
    wipe("move", [31, 66, 78, 96], 420, 560, { wrap: "wv" }),
  ),
  "analysis-ready": ceremony(1140, img("v3-glow", "g"), base, { kind: "fx", cls: "fil" }),
  "achievement-medal": ceremony(
    1240,
    img("glow", "g"),
    img("base", "rb", [0, 0, 100, 31]),
    box("base", "md", { clip: [0, 30, 100, 100], sheen: true }),
  ),
  "new-level": ceremony(
    1160,
    img("move", "st", "polygon(0 0, 80% 0, 80% 42%, 100% 42%, 100% 100%, 0 100%)"),
    img("move", "fl", [80, 20, 100, 42]),
    base,
  ),
  "weekly-confetti": ceremony(
    1300,
    img("move", "q q1", [0, 0, 50, 50]),
    img("move", "q q2", [50, 0, 100, 50]),
    img("move", "q q3", [0, 50, 50, 100]),
    img("move", "q q4", [50, 50, 100, 100]),
  ),
  "passed-stamp": mark(830, { kind: "fx", cls: "ink" }, move),
  "streak-halo": mark(1080, img("glow", "g"), img("glow", "g2"), base),

  "reading-fullscreen": reader(
    320,
    img("base", "p1", LEFT_HALF),
    img("base", "p2", RIGHT_HALF),
    img("move", "p3", LEFT_HALF),
    img("move", "p4", RIGHT_HALF),
  ),
  "reading-exit": reader(320),
  "reading-scale": reader(320),
  "reading-scale-out": reader(320),

  "diction-mode-simple": dictionMode(620),
  "diction-mode-tongue": dictionMode(620),
  "diction-mode-all": dictionMode(620),
  "diction-mode-complex": dictionMode(
    880,
    img("base", "gc", [0, 0, 50.5, 100]),
    img("base", "gb", [50.5, 0, 100, 100]),
    move,
  ),
  "diction-mode-texts": dictionMode(
    1020,
    base,
    img("move", "p p1", [38.6, 49, 46.2, 72]),
    img("move", "p p2", [46.2, 49, 53.8, 72]),
    img("move", "p p3", [53.8, 49, 61.6, 72]),
  ),
  "self-rating-clean": selfRating(
    600,
    base,
    wipe("move", [66, 65, 97, 90], 220, 160, { imgCls: "c" }),
  ),
  "self-rating-broken": selfRating(560),
  "self-rating-blur": selfRating(600, move, base),
  "diction-read-aloud": family("diction/actions", 28)(
    740,
    base,
    img("move-1", "m1"),
    img("move-2", "m2"),
    img("move-3", "m3"),
  ),
  "diction-record-listen": dictionButton(560),
  "diction-share": dictionButton(520),

  "more-all-modes": more(560),
  "more-today": more(520),
  "more-example": more(640),
  "more-levels": more(560),
  "more-favorites": more(520),
  goal: family("trainers/persuasion", 24)(520),
  reading: family("trainers/retell", 48)(520),
  "erudition-mode-synonyms": eruditionMode(560),
  "erudition-mode-tale": eruditionMode(560),
  "rec-mic": family("trainers/erudition", 24)(520),

  "stage-identity": stage(1280, box("base", "b", { sheen: true }), img("glow", "g")),
  "stage-hand": stage(960),
  "stage-proof": stage(
    760,
    base,
    img("move", "p p1", [31, 37, 43.5, 77]),
    img("move", "p p2", [43.5, 37, 52.5, 77]),
    img("move", "p p3", [52.5, 37, 67, 77]),
  ),
  "stage-sign": stage(960),
  "stage-book": stage(940),
  "stage-hide": stage(1020),
  "stage-speech": stage(
    800,
    base,
    img("move", "d1", [30, 38, 43.3, 55]),
    img("move", "d2", [43.3, 38, 56.2, 55]),
    img("move", "d3", [56.2, 38, 69.6, 55]),
  ),
  "stage-position": stage(1180),
  "stage-reason": stage(
    800,
    base,
    img("move", "lo", [0, 48, 100, 100]),
    img("move", "hi", [0, 0, 100, 48]),
  ),
  "stage-objection": stage(800),
  "stage-agreement": stage(960),
  "stage-breath": stage(960, base),
  "stage-resonance": stage(780, base, wipe("move", [44, 35.5, 87, 54], 520, 220, { wrap: "wv" })),
  "stage-range": stage(1120),

  "onboarding-mic-permission": microphone(1140, base, box("move", "m", { sheen: true })),
  "onboarding-mic-denied": microphone(1120),
  "faq-contact": faq(320),
  "faq-home-screen": faq(320),
  "support-hero": family("support", 96)(320, base, move, img("glow", "g")),
  "status-wait": status(0, base),
  "status-answer": status(0, base),
  "status-turn": status(0, base),
  "status-closed": status(0, base),
  "status-cancel": status(0, base),
};

/**
 * Both microphone icons use this one group, yet each loads frames of its own, because the id is
 * part of the address: onboarding-mic-denied-v2-mascot-f01 for the first frame of the denied one.
 */
const mascotFrames = group(
  "ms",
  img("mascot-f01", "f1"),
  img("mascot-f02", "f2"),
  img("mascot-f03", "f3"),
);

/** The second edition of some icons: redrawn in layers of their own, and otherwise the same. */
const REDRAWN_LAYERS: { [Id in BrandIconId]?: BrandIconLayer[] } = {
  "analysis-ready": [img("v3-glow", "g"), base, img("filament-lit", "fl")],
  "streak-halo": [img("glow", "g"), img("glow", "g2"), base],
  "achievement-medal": [
    img("glow", "g"),
    group("md", img("ring-back", "rg"), box("medal-front", "fr", { sheen: true })),
    img("ribbon", "rb"),
  ],
  "stage-proof": [base, img("bar-1", "p p1"), img("bar-2", "p p2"), img("bar-3", "p p3")],
  "stage-speech": [base, img("dot-1", "d1"), img("dot-2", "d2"), img("dot-3", "d3")],
  "stage-reason": [
    base,
    img("block-left", "lo"),
    img("block-right", "lo2"),
    img("block-top", "hi"),
  ],
  "diction-mode-texts": [
    base,
    img("pause-1", "p p1"),
    img("pause-2", "p p2"),
    img("pause-3", "p p3"),
  ],
  "onboarding-mic-permission": [img("base", "p"), mascotFrames],
  "onboarding-mic-denied": [img("base", "p"), mascotFrames],
  "stage-position": [
    base,
    group(
      "m",
      img("pole", "pl"),
      img("cloth-f01", "c1"),
      img("cloth-f02", "c2"),
      img("cloth-f03", "c3"),
      img("cloth-f04", "c4"),
    ),
  ],
};

/**
 * Each entry is a new object, so it is never identical to the one in BRAND_ICONS, even where size
 * and time are equal. The check in brandIconImageUrls rests on that.
 */
export const BRAND_ICONS_V2: { [Id in BrandIconId]?: BrandIconSpec } = Object.fromEntries(
  Object.entries(REDRAWN_LAYERS).map(([id, layers]) => [
    id,
    { ...BRAND_ICONS[id as BrandIconId], layers },
  ]),
);

/** Not to be shown for now: whoever would show one takes a still picture or a line icon instead. */
const WITHHELD = new Set<BrandIconId>([
  "onboarding-mic-permission",
  "onboarding-mic-denied",
  "listen",
  "new-level",
  "stage-identity",
  "passed-stamp",
  "diction-mode-simple",
]);

/**
 * Only answers the question. brandIconSpec and brandIconImageUrls treat a withheld icon like any
 * other, so whoever shows one has to ask here first.
 */
export const isWithheldBrandIcon = (id: BrandIconId): boolean => WITHHELD.has(id);

/**
 * Without a second edition, or with the art off, this gives the very object from BRAND_ICONS and
 * not a copy, so a caller can tell the edition by comparing the two.
 */
export const brandIconSpec = (id: BrandIconId, isBrandArtOn: boolean): BrandIconSpec =>
  (isBrandArtOn && BRAND_ICONS_V2[id]) || BRAND_ICONS[id];

/**
 * `isRedrawn` says that this icon has a second edition in use, not merely that the art is on. For
 * row-rate, which has none, a true would ask for row-rate-v2-base, which no layer list stands for.
 */
export function brandIconImageUrl(
  id: BrandIconId,
  file: string,
  scale: 2 | 3,
  isRedrawn: boolean,
): string {
  // These files were redrawn before the others, under a name that says so itself.
  const edition = isRedrawn && !file.startsWith("v3-") ? "-v2" : "";
  return `/${BRAND_ICONS[id].dir}/${id}${edition}-${file}@${scale}x.webp`;
}

/** Every file of the icon once, for both densities: 2x, 3x, 2x, 3x, … */
export function brandIconImageUrls(id: BrandIconId, isBrandArtOn = false): string[] {
  const spec = brandIconSpec(id, isBrandArtOn);
  // Compares the objects instead of trusting the flag, so an icon that was not redrawn keeps its
  // plain file names while the art is on.
  const isRedrawn = spec !== BRAND_ICONS[id];
  // Doubles are dropped before the addresses are built, and a Set keeps the order of first sight.
  // The four layers of row-speech name base, move, move and move; that leaves two files and four
  // addresses.
  return [...new Set(spec.layers.flatMap(filesOf))].flatMap((file) => [
    brandIconImageUrl(id, file, 2, isRedrawn),
    brandIconImageUrl(id, file, 3, isRedrawn),
  ]);
}

/**
 * Gives the bare file names of a layer, without id or density, and may repeat them; the caller
 * removes doubles.
 */
function filesOf(layer: BrandIconLayer): string[] {
  // A group has no file itself, so its children are searched, however deep they lie.
  if (layer.kind === "group") return layer.children.flatMap(filesOf);
  // An fx layer has no image and so adds nothing to load.
  return layer.kind === "fx" ? [] : [layer.file];
}
