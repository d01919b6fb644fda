/** Turns a drawing into the bytes of a picture file. */
import sharp, { type Sharp } from "sharp";
import type { Drawing } from "./canvases";
import type { PictureFile } from "./files";
import { definitionsFor } from "./light";
import type { PieceName } from "./pieces";
import { printedPiece } from "./printed-piece";

// Many pictures are drawn side by side; each is quickest on one thread and without a memory of its own.
sharp.cache(false);
sharp.concurrency(1);

/** Where light is nearly gone, one colour serves for all, and the file is half as large. */
const FAINT = { alpha: 40, red: 0xf2, green: 0xd0, blue: 0x86 };

interface Sheet {
  /** A whole SVG, in which `piece:name` still stands for a packaged piece. */
  svg: string;
  /** How many pixels around the picture are cut off after drawing. */
  bleed: number;
}

/** The drawing at the size of its file, as the text that decides how the picture looks. */
export function sheetOf(drawing: Drawing, { width, height }: PictureFile): Sheet {
  const isLandscape = width > height * 1.3;
  const { svg, canvas, bleed = 0 } = (isLandscape && drawing.wide) || drawing;
  const unit = width / canvas[0];
  const margin = Math.round(bleed * unit);
  const size = `width="${width + 2 * margin}" height="${height + 2 * margin}"`;
  const frame = [
    -margin / unit,
    -margin / unit,
    canvas[0] + (2 * margin) / unit,
    canvas[1] + (2 * margin) / unit,
  ];
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" ${size} viewBox="${frame.join(" ")}">${definitionsFor(svg)}${svg}</svg>`,
    bleed: margin,
  };
}

async function withPieces(svg: string, size: "small" | "large"): Promise<string> {
  // Every other part of the split is a piece's name.
  const parts = svg.split(/piece:([\w-]+)/);
  const filled = parts.map(async (part, index) =>
    index % 2 ? (await printedPiece(part as PieceName))[size] : part,
  );
  return (await Promise.all(filled)).join("");
}

async function asWebp(image: Sharp, { width }: PictureFile, isLight: boolean) {
  if (!isLight) {
    const quality = width > 400 ? 84 : 86;
    return image.webp({ quality, alphaQuality: 82, effort: 3 }).toBuffer();
  }
  const { data, info } = await image.ensureAlpha().raw().toBuffer({ resolveWithObject: true });
  const { alpha, red, green, blue } = FAINT;
  for (let at = 0; at < data.length; at += 4) {
    if ((data[at + 3] ?? 0) >= alpha) continue;
    data[at] = red;
    data[at + 1] = green;
    data[at + 2] = blue;
  }
  return sharp(data, { raw: info }).webp({ quality: 84, alphaQuality: 76, effort: 5 }).toBuffer();
}

export async function draw(sheet: Sheet, file: PictureFile): Promise<Buffer> {
  const { width, height, format } = file;
  const svg = Buffer.from(await withPieces(sheet.svg, width < 400 ? "small" : "large"));
  if (format === "svg") return svg;

  const image = sharp(svg);
  if (sheet.bleed) image.extract({ left: sheet.bleed, top: sheet.bleed, width, height });
  if (format === "jpg") {
    return image.flatten({ background: "#fbf1e3" }).jpeg({ quality: 84, mozjpeg: true }).toBuffer();
  }
  if (format === "png") return image.png({ palette: true }).toBuffer();
  const isLight = sheet.svg.includes("url(#halo)") || file.path.includes("-glow");
  return asWebp(image, file, isLight);
}
