import { PICTURE_FILES } from "../../../art/files";
import { findDrawing } from "../../../art/find";

/** A file as large as the screen shows it. */
export interface Shown {
  path: string;
  width: number;
  height: number;
  layer: string;
  /** Its place among the layers, from back to front. */
  depth: number;
}

/** What each family stands on in the app; the others stand on the app's ground. */
export const GROUNDS: Record<string, "paper" | "tint" | "dark" | "wine"> = {
  award: "paper",
  brand: "dark",
  "course-art": "wine",
  "dialog-cover": "paper",
  league: "paper",
  "mascot-scene": "paper",
  menu: "paper",
  rank: "dark",
  "role-portrait": "paper",
  scene: "paper",
  "step-layer": "tint",
  "topic-cover": "paper",
  "trainer-mascot": "tint",
};

/** The same picture comes in more than one density; the sharpest stands for all. */
function hasSharperTwin(path: string): boolean {
  const sharper = path.replace(/@(\d)x/, (_, density) => `@${Number(density) + 1}x`);
  return sharper !== path && PICTURE_FILES.has(sharper);
}

/** All pictures whose path holds the text: by family, and the layers of one picture together. */
export function familiesWith(text: string): Map<string, Map<string, Shown[]>> {
  const families = new Map<string, Map<string, Shown[]>>();
  for (const { path, family, density, ...size } of PICTURE_FILES.values()) {
    if (!path.includes(text) || hasSharperTwin(path)) continue;
    const { layer = "", stack } = findDrawing(path) ?? {};
    const depth = Object.keys(stack?.layers ?? {}).indexOf(layer);
    const shown = {
      path,
      layer,
      depth,
      width: size.width / density,
      height: size.height / density,
    };
    const name = path.replace(/(@\dx)?\.\w+$/, "").slice(0, -layer.length || undefined);

    const pictures = families.get(family) ?? new Map<string, Shown[]>();
    const ofSameSize = `${name} ${shown.width}`;
    families.set(family, pictures);
    pictures.set(ofSameSize, [...(pictures.get(ofSameSize) ?? []), shown]);
  }
  return families;
}

/** Layers as they lie over each other at rest; none where they replace each other. */
export function atRest(layers: Shown[]): Shown[] {
  const isChoice = layers.some(({ layer }) => /^(active|normal|idle)$/.test(layer));
  if (isChoice || layers.length < 2) return [];
  const isLight = ({ layer }: Shown) => Number(layer.endsWith("glow"));
  return layers
    .filter(({ layer }) => !/-f0[2-9]$/.test(layer)) // of a movement's frames one is enough
    .sort((a, b) => isLight(b) - isLight(a) || a.depth - b.depth);
}
