/** Packaged pieces as they stand in a drawing: printed in our inks, and cut to what is visible. */
import { readFile } from "node:fs/promises";
import { createRequire } from "node:module";
import { dirname, join } from "node:path";
import sharp, { type Sharp } from "sharp";
import { PIECES, type PieceName } from "./pieces";
import { reprint } from "./print";

export const PIECES_PACKAGE = createRequire(import.meta.url).resolve(
  "@lobehub/fluent-emoji-3d/package.json",
);

/** The smallest frame around what is visible. */
function frameOf(pixels: Uint8ClampedArray, width: number) {
  let [left, right, top, bottom] = [width, 0, -1, 0];
  for (let at = 3; at < pixels.length; at += 4) {
    if ((pixels[at] ?? 0) <= 10) continue;
    const x = ((at - 3) / 4) % width;
    bottom = Math.floor(at / 4 / width);
    if (top < 0) top = bottom;
    left = Math.min(left, x);
    right = Math.max(right, x);
  }
  return { left, top, width: right - left + 1, height: bottom - top + 1 };
}

/** A piece as addresses for `<image>`. */
interface PrintedPiece {
  /** 256 pixels at most, as it is packaged. */
  small: string;
  /** Enlarged once, cleanly, for large pictures. */
  large: string;
}

async function asAddress(image: Sharp): Promise<string> {
  const png = await image.png({ adaptiveFiltering: true }).toBuffer();
  return `data:image/png;base64,${png.toString("base64")}`;
}

async function print(name: PieceName): Promise<PrintedPiece> {
  const code = [...PIECES[name]].map((point) => point.codePointAt(0)?.toString(16)).join("-");
  const { data, info } = await sharp(
    await readFile(join(dirname(PIECES_PACKAGE), `assets/${code}.webp`)),
  )
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  const pixels = new Uint8ClampedArray(data.buffer, data.byteOffset, data.length);
  reprint(name, pixels);

  const frame = frameOf(pixels, info.width);
  const piece = sharp(pixels, { raw: info }).extract(frame);
  const enlarged = piece
    .clone()
    .resize({ height: frame.height * 2 })
    .sharpen();
  return { small: await asAddress(piece), large: await asAddress(enlarged) };
}

const prints = new Map<PieceName, Promise<PrintedPiece>>();

export function printedPiece(name: PieceName): Promise<PrintedPiece> {
  const piece = prints.get(name) ?? print(name);
  prints.set(name, piece);
  return piece;
}
