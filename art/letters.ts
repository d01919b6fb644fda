import { DARK_WINE, fillOf } from "./inks";
import outlines from "./letters.json" with { type: "json" };
import { type Colour, group } from "./shapes";

/** How wide each letter is, and its outline standing on y = 0. */
const OUTLINES = outlines as unknown as Record<string, [width: number, path: string] | undefined>;
/** How high a capital stands in the outlines. */
const CAPITAL = 66;

/**
 * Letters of the product's serif as shapes: x is their middle, y the line that they stand on, and
 * `size` the height of a capital.
 */
export function word(
  text: string,
  x: number,
  y: number,
  size: number,
  colour: Colour = DARK_WINE,
): string {
  let width = 0;
  const shapes = [...text].map((letter) => {
    const outline = OUTLINES[letter];
    if (!outline) throw new Error(`letters.json has no outline of "${letter}"`);
    const placed = `<path transform="translate(${width.toFixed(1)})" d="${outline[1]}"/>`;
    width += outline[0];
    return placed;
  });
  const scale = size / CAPITAL;
  const left = x - (width * scale) / 2;
  return `<g fill="${fillOf(colour)}">${group(shapes.join(""), `translate(${left.toFixed(2)} ${y.toFixed(2)}) scale(${scale.toFixed(4)})`)}</g>`;
}
