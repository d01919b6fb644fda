import { readFileSync } from "node:fs";
import { createRequire } from "node:module";

/** A TrueType font, as far as a page of text needs to know it. */
export interface Font {
  bytes: Buffer;
  /** 0 for what the font can't write. */
  glyphOf(character: string): number;
  /** In thousandths of the text's size. */
  widthOf(glyph: number): number;
}

/** The project's two: the serif speaks, the sans explains. */
const FACES = {
  title: "source-serif-4/600SemiBold/SourceSerif4",
  plain: "source-sans-3/400Regular/SourceSans3",
  italic: "source-sans-3/400Regular_Italic/SourceSans3",
  semiBold: "source-sans-3/600SemiBold/SourceSans3",
  bold: "source-sans-3/700Bold/SourceSans3",
  extraBold: "source-sans-3/800ExtraBold/SourceSans3",
};
type FontFace = keyof typeof FACES;

/** The client's own font files are packed for browsers, and can't be read here. */
export function fontPath(face: FontFace): string {
  const [family, cut, name] = FACES[face].split("/");
  const file = `@expo-google-fonts/${family}/${cut}/${name}_${cut}.ttf`;
  return createRequire(import.meta.url).resolve(file);
}

export function readFont(face: FontFace): Font {
  const bytes = readFileSync(fontPath(face));
  const tables = new Map<string, number>();
  for (let index = 0; index < bytes.readUInt16BE(4); index += 1) {
    const entry = 12 + 16 * index;
    tables.set(bytes.toString("latin1", entry, entry + 4), bytes.readUInt32BE(entry + 8));
  }
  const table = (name: string) => tables.get(name) ?? 0;

  const unitsPerEm = bytes.readUInt16BE(table("head") + 18);
  /** The last of these widths holds for all later glyphs. */
  const widths = bytes.readUInt16BE(table("hhea") + 34);
  const widthOf = (glyph: number) => {
    const entry = table("hmtx") + 4 * Math.min(glyph, widths - 1);
    return Math.round((1000 * bytes.readUInt16BE(entry)) / unitsPerEm);
  };
  return { bytes, widthOf, glyphOf: readGlyphs(bytes, table("cmap")) };
}

/** Finds glyphs in a character map of format 4, which lists stretches of the alphabet. */
function readGlyphs(bytes: Buffer, cmap: number): Font["glyphOf"] {
  const map = cmap + bytes.readUInt32BE(cmap + 8);
  const twice = bytes.readUInt16BE(map + 6);
  const ends = map + 14;
  const starts = ends + twice + 2;
  return (character) => {
    const code = character.charCodeAt(0);
    let segment = 0;
    while (bytes.readUInt16BE(ends + segment) < code) segment += 2;
    const start = bytes.readUInt16BE(starts + segment);
    if (code < start) return 0;
    const delta = bytes.readUInt16BE(starts + twice + segment);
    const place = starts + 2 * twice + segment;
    const offset = bytes.readUInt16BE(place);
    const glyph = offset ? bytes.readUInt16BE(place + offset + 2 * (code - start)) : code;
    return glyph && (glyph + delta) & 0xffff;
  };
}
