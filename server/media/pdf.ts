/*
 * Builds a PDF from a title and pages of light markup. Lines are first broken and written as
 * drawing commands, one string for each sheet, while the pens note the glyphs they put down. The
 * objects are assembled only afterwards, because the fonts' widths and letter tables come from
 * those notes. Widths are in thousandths of the text size, and `top` is measured downwards from
 * the upper edge, while PDF counts upwards from the lower one.
 */
import { deflateSync } from "node:zlib";
import { type Font, readFont } from "./font";

/** Pages that are easy to read on a phone, in points. */
const PAGE = { width: 420, height: 595, margin: 40 };
const TEXT_SIZE = 12;
const TITLE_SIZE = 18;
const STRESS = "\u0301";

type FontStyle = "title" | "plain" | "bold" | "italic";

interface Run {
  style: FontStyle;
  text: string;
}

/** A font together with the letters that were written in it. */
class Pen {
  /**
   * From a glyph to the letter it stands for. A pen with nothing in here is left out of the
   * document.
   */
  readonly written = new Map<number, string>();

  constructor(readonly font: Font) {}

  widthOf(text: string): number {
    const letters = [...text].filter((letter) => letter !== STRESS);
    return letters.reduce((sum, letter) => sum + this.font.widthOf(this.font.glyphOf(letter)), 0);
  }

  /** The text as glyphs. Where the font has no stress mark, an accent moves over the letter. */
  write(text: string): string {
    const put = (letter: string, meaning = letter) => {
      const glyph = this.font.glyphOf(letter);
      this.written.set(glyph, meaning);
      return `<${hex(glyph)}>`;
    };
    return [...text]
      .map((letter, index, letters) => {
        if (letter !== STRESS) return put(letter);
        const under = this.widthOf(letters[index - 1] ?? "");
        const accent = this.widthOf("´");
        // A number between glyphs moves the pen back. After a letter of 500 and with an accent of
        // 300, it goes back 400, draws the accent from 100 to 400, over the letter's middle, then
        // moves on by 100 and is at 500 again.
        return `${(under + accent) / 2}${put("´", STRESS)}${(accent - under) / 2} `;
      })
      .join("");
  }
}

/**
 * Four digits, as the fonts' encoding takes two bytes a glyph: 65 becomes 0041.
 */
const hex = (code: number) => code.toString(16).padStart(4, "0");

/** A document of pages in light markup: **bold**, *italic* and plain lines. */
export function writePdf(title: string, pages: string[]): Buffer {
  // Pens are new for each document, or its fonts would list letters of earlier ones.
  const pens = {
    title: new Pen(readFont("title")),
    plain: new Pen(readFont("plain")),
    bold: new Pen(readFont("bold")),
    italic: new Pen(readFont("italic")),
  };
  const sheets: string[] = [];
  let top = 0;

  function writeLine(runs: Run[], size: number): void {
    // The bottom margin begins at 555, so a line of size 12 goes to a new sheet once `top` is past
    // 537.
    if (top + 1.5 * size > PAGE.height - PAGE.margin) startSheet();
    top += 1.4 * size;
    const texts = runs.map(
      ({ style, text }) => `/${style} ${size} Tf[${pens[style].write(text)}]TJ`,
    );
    const place = `${PAGE.margin} ${(PAGE.height - top).toFixed(1)} Td`;
    sheets.push(`${sheets.pop()}BT ${place} ${texts.join(" ")} ET\n`);
  }

  function startSheet(): void {
    sheets.push("");
    top = PAGE.margin;
  }

  /** Breaks a line where it would leave the page. */
  function writeText(runs: Run[], size: number): void {
    // At size 12, the 340 points between the margins are about 28333 units.
    const room = (1000 * (PAGE.width - 2 * PAGE.margin)) / size;
    let line: Run[] = [];
    let width = 0;
    for (const { style, text } of runs) {
      // Each word keeps the space after it, which is left out when testing the fit but counted for
      // what follows. A word wider than the page is not cut: it gets a line of its own, since only
      // a line with something in it is broken.
      for (const word of text.split(/(?<= )/)) {
        if (line.length > 0 && width + pens[style].widthOf(word.trimEnd()) > room) {
          writeLine(line, size);
          line = [];
          width = 0;
        }
        line.push({ style, text: word });
        width += pens[style].widthOf(word);
      }
    }
    writeLine(line, size);
  }

  for (const [index, page] of pages.entries()) {
    startSheet();
    if (index === 0) {
      writeText([{ style: "title", text: title }], TITLE_SIZE);
      top += TEXT_SIZE;
    }
    for (const line of page.split("\n")) {
      if (line) writeText(readMarkup(line), TEXT_SIZE);
      else top += TEXT_SIZE / 2;
    }
  }
  return assemble(title, sheets, pens);
}

/**
 * The brackets keep the marked parts in the split: "a **b** c" gives "a ", "**b**" and " c". Two
 * stars are tried before one, so that bold isn't taken for italic.
 */
const readMarkup = (line: string): Run[] =>
  line
    .split(/(\*\*[^*]+\*\*|\*[^*]+\*)/)
    .filter(Boolean)
    .map((part) => {
      if (!/^\*.*\*$/.test(part)) return { style: "plain", text: part };
      return { style: part.startsWith("**") ? "bold" : "italic", text: part.replaceAll("*", "") };
    });

/**
 * Latin-1 writes one byte a character, where UTF-8 would take two for the accented ones in the
 * file's head.
 */
const toBytes = (part: string | Buffer) =>
  typeof part === "string" ? Buffer.from(part, "latin1") : part;

/** Puts the objects of a document one after another, with the table by which readers find them. */
function assemble(title: string, sheets: string[], pens: Record<FontStyle, Pen>): Buffer {
  const objects: Buffer[] = [];
  // Objects are numbered from 1 in the order of adding, and the answer is the reference by which
  // later ones point here.
  const add = (...parts: (string | Buffer)[]) => {
    objects.push(Buffer.concat(parts.map(toBytes)));
    return `${objects.length} 0 R`;
  };
  const addStream = (content: string | Buffer, more = "") => {
    const packed = deflateSync(content);
    const head = `<</Filter/FlateDecode/Length ${packed.length}${more}>>stream\n`;
    return add(head, packed, "\nendstream");
  };

  function addFont([name, { font, written }]: [string, Pen]): string {
    const glyphs = [...written.keys()];
    const widths = glyphs.map((glyph) => `${glyph}[${font.widthOf(glyph)}]`).join("");
    const letters = [...written].map(
      ([glyph, letter]) => `1 beginbfchar<${hex(glyph)}><${hex(letter.charCodeAt(0))}>endbfchar`,
    );
    const file = addStream(font.bytes, `/Length1 ${font.bytes.length}`);
    const descriptor = add(
      `<</Type/FontDescriptor/FontName/Source-${name}/Flags 4/FontBBox[-644 -324 2274 1010]`,
      `/ItalicAngle 0/Ascent 1024/Descent -400/CapHeight 660/StemV 80/FontFile2 ${file}>>`,
    );
    const glyphFont = add(
      `<</Type/Font/Subtype/CIDFontType2/BaseFont/Source-${name}/CIDToGIDMap/Identity`,
      "/CIDSystemInfo<</Registry(Adobe)/Ordering(Identity)/Supplement 0>>",
      `/FontDescriptor ${descriptor}/W[${widths}]>>`,
    );
    // For those who search in the text, copy it or have it read to them.
    const toUnicode = addStream(
      `/CIDInit/ProcSet findresource begin 12 dict begin begincmap/CMapType 2 def
1 begincodespacerange<0000><ffff>endcodespacerange ${letters.join("\n")} endcmap end end`,
    );
    return `/${name} ${add(
      `<</Type/Font/Subtype/Type0/BaseFont/Source-${name}/Encoding/Identity-H`,
      `/DescendantFonts[${glyphFont}]/ToUnicode ${toUnicode}>>`,
    )}`;
  }

  const used = Object.entries(pens).filter(([, { written }]) => written.size > 0);
  const fonts = used.map(addFont).join("");
  const contents = sheets.map((sheet) => addStream(sheet));
  // Pages name their parent before it exists, so its number is worked out ahead: with 20 objects
  // and 3 sheets, the pages become 21 to 23 and the parent 24. Nothing else may be added in
  // between.
  const parent = `${objects.length + sheets.length + 1} 0 R`;
  const pages = contents.map((content) =>
    add(`<</Type/Page/Parent ${parent}/Contents ${content}/Resources<</Font<<${fonts}>>>>>>`),
  );
  const box = `[0 0 ${PAGE.width} ${PAGE.height}]`;
  add(`<</Type/Pages/Kids[${pages.join(" ")}]/Count ${pages.length}/MediaBox${box}>>`);
  const root = add(`<</Type/Catalog/Pages ${parent}/Lang(ru)>>`);
  const name = [...title].map((letter) => hex(letter.charCodeAt(0))).join("");
  const info = add(`<</Title<feff${name}>>>`);

  let length = 0;
  const chunks: Buffer[] = [];
  const write = (chunk: string | Buffer) => {
    const bytes = toBytes(chunk);
    chunks.push(bytes);
    length += bytes.length;
  };
  write("%PDF-1.7\n%âãÏÓ\n");
  // Readers need the byte at which each object begins; the first stands at 15. An entry must be
  // exactly 20 bytes long, so the space before its line break counts.
  const places = objects.map((object, index) => {
    const place = length;
    write(`${index + 1} 0 obj\n`);
    write(object);
    write("\nendobj\n");
    return `${String(place).padStart(10, "0")} 00000 n \n`;
  });
  const table = length;
  write(`xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join("")}`);
  write(`trailer<</Size ${objects.length + 1}/Root ${root}/Info ${info}>>\n`);
  write(`startxref\n${table}\n%%EOF\n`);
  return Buffer.concat(chunks);
}
