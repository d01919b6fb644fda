import type { Drawing, Stack } from "./canvases";
import { PICTURES } from "./pictures";

export interface Found {
  drawing: Drawing;
  /** The stack that the drawing is a layer of. */
  stack?: Stack;
  layer?: string;
}

/** What a file's name says about its size alone: one drawing serves all of them. */
const SIZE = /(?:-(?:sm|160|108|72))?(?:@[123]x)?\.\w+$/;

/** Files that share the drawing of another name. */
const SHARED: [RegExp, string][] = [
  [/^\/trainers\/(?:library|reel|topic|intro)\/(cover|scene|role|mood|listener)-/, "$1/"],
  [/^\/diction\/modes-v3\/diction-mode-(\w+-(?:sounds|texts|twisters))$/, "cover/diction-$1"],
  [/^cover\/diction-(simple|complex)$/, "cover/diction-$1-sounds"],
  [/^cover\/diction-tongue$/, "cover/diction-tongue-twisters"],
  [/^cover\/diction-texts$/, "cover/diction-complex-texts"],
  [
    /^\/highlights\/stories-v3\/covers\/faq_(knowledge|practice|remind|streak)$/,
    "/highlights/faq-$1-cover",
  ],
];

/** The drawing that a file shows: a picture of its name, or a layer of one, which ends the name. */
export function findDrawing(path: string): Found | undefined {
  const name = SHARED.reduce(
    (name, [pattern, shared]) => name.replace(pattern, shared),
    path.replace(SIZE, ""),
  );
  const picture = PICTURES.get(name);
  if (picture && "svg" in picture) return { drawing: picture };

  for (let dash = name.lastIndexOf("-"); dash > 0; dash = name.lastIndexOf("-", dash - 1)) {
    const stack = PICTURES.get(name.slice(0, dash));
    if (!stack || !("layers" in stack)) continue;
    const layer = name.slice(dash + 1);
    const drawing = stack.layers[layer];
    if (drawing) return { drawing, stack, layer };
  }
  return undefined;
}
