/** Draws picture files, and keeps them in a folder outside git until their drawing changes. */
import { createHash, randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { mkdir, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { fileURLToPath } from "node:url";
import sharp from "sharp";
import { draw, sheetOf } from "./draw";
import { PICTURE_FILES, type PictureFile } from "./files";
import { findDrawing } from "./find";
import { PIECES, type PieceName } from "./pieces";
import { PIECES_PACKAGE } from "./printed-piece";

const FOLDER = fileURLToPath(new URL("../.local/pictures/", import.meta.url));

/** What else decides how a picture looks, besides its drawing. */
const PRESS = [
  JSON.stringify(sharp.versions),
  readFileSync(PIECES_PACKAGE, "utf8"),
  ...["./draw.ts", "./printed-piece.ts", "./print.ts"].map((module) =>
    readFileSync(new URL(module, import.meta.url), "utf8"),
  ),
].join();

/** Which emoji a drawing's pieces are; the others may change without it. */
const emojiIn = (svg: string) =>
  Array.from(svg.matchAll(/piece:([\w-]+)/g), ([, name]) => PIECES[name as PieceName]).join();

export interface StudioPicture {
  format: PictureFile["format"];
  /** Changes whenever the picture does. */
  name: string;
  /** Draws it, unless it is there already. */
  data(): Promise<Buffer>;
}

/** Pictures that were asked for since the start, or are being drawn right now. */
const drawn = new Map<string, Promise<Buffer>>();

export function pictureOf(file: PictureFile): StudioPicture {
  const found = findDrawing(file.path);
  if (!found) throw new Error(`art/pictures has no line for ${file.path}`);
  const sheet = sheetOf(found.drawing, file);
  const hash = createHash("sha1").update(PRESS).update(file.format).update(sheet.svg);
  hash.update(emojiIn(sheet.svg));
  const name = hash.digest("hex").slice(0, 20);

  async function drawOnce(): Promise<Buffer> {
    const kept = await readFile(FOLDER + name).catch(() => undefined);
    if (kept) return kept;
    const data = await draw(sheet, file);
    // One that can't be kept is drawn again next time.
    await keep(name, data).catch(() => {});
    return data;
  }

  function data(): Promise<Buffer> {
    const picture = drawn.get(name) ?? drawOnce();
    drawn.set(name, picture);
    picture.catch(() => drawn.delete(name));
    return picture;
  }
  return { format: file.format, name, data };
}

/** Another process may be at the same picture: it must never read half of one. */
async function keep(name: string, data: Buffer): Promise<void> {
  const unfinished = `${FOLDER}${name}-${randomUUID()}`;
  await mkdir(FOLDER, { recursive: true });
  await writeFile(unfinished, data);
  await rename(unfinished, FOLDER + name);
}

export function pictureAt(path: string): StudioPicture | undefined {
  const file = PICTURE_FILES.get(path);
  return file && pictureOf(file);
}

/** Throws away what no file shows any more. */
export async function tidyStudio(names: ReadonlySet<string>): Promise<void> {
  const kept = await readdir(FOLDER).catch(() => []);
  const idle = kept.filter((name) => !names.has(name) && !name.includes("-"));
  await Promise.all(idle.map((name) => rm(FOLDER + name, { force: true })));
}
