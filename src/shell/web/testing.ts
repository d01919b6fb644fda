/*
 * Supplies a ready session and a QR reader that checks a matrix as it decodes it. readQrMatrix
 * takes the mask from the format, compares the version signs, collects the unmasked codewords,
 * sorts them back into blocks and turns their data into text. The first mismatch throws through
 * `must`, naming the part that failed.
 */
import type { WebSession } from "./auth";

/* What the tests of the web sign-in need. No part of the app imports it. */

export const SESSION: WebSession = {
  accessToken: "token",
  expiresIn: 3600,
  user: { id: 1, first_name: "Анна" },
  profileExists: true,
  profile: { id: "3f1f4a52-8f5e-4c39-9d4e-000000000001", status: "active", locale: "ru" },
};

/** Blocks of level M, versions 1 to 10: how many, their data codewords, and all their codewords. */
const BLOCKS: [count: number, data: number, all: number][][] = [
  [[1, 16, 26]],
  [[1, 28, 44]],
  [[1, 44, 70]],
  [[2, 32, 50]],
  [[2, 43, 67]],
  [[4, 27, 43]],
  [[4, 31, 49]],
  [
    [2, 38, 60],
    [2, 39, 61],
  ],
  [
    [3, 36, 58],
    [2, 37, 59],
  ],
  [
    [4, 43, 69],
    [1, 44, 70],
  ],
];
/**
 * The same list serves for rows and columns; version 1 has no alignment patterns.
 */
const ALIGNMENT = [
  [],
  [6, 18],
  [6, 22],
  [6, 26],
  [6, 30],
  [6, 34],
  [6, 22, 38],
  [6, 24, 42],
  [6, 26, 46],
  [6, 28, 50],
];
/** The format of level M with each mask, as the standard lists them. */
const FORMATS = [0x5412, 0x5125, 0x5e7c, 0x5b4b, 0x45f9, 0x40ce, 0x4f97, 0x4aa0];
/** The version's own sign, from version 7 on. */
const VERSION_SIGNS = [0x07c94, 0x085bc, 0x09a99, 0x0a4d3];

/**
 * Reads a QR code by the standard, without a line of the encoder's. It mends nothing: the codes of tests
 * are whole, and one wrong module should be noticed.
 */
export function readQrMatrix(dark: readonly (readonly boolean[])[]): string {
  const side = dark.length;
  // A side of 21 gives version 1, and 57 gives version 10.
  const version = (side - 17) / 4;
  const bit = (row: number, column: number) => (dark[row]?.[column] ? 1 : 0);
  // The first module is the highest bit: dark, light, dark reads as 5.
  const number = (modules: [number, number][]) =>
    modules.reduce((value, [row, column]) => 2 * value + bit(row, column), 0);

  // Both lists step over index 6, where the timing lines run.
  const nearFinder = number([
    ...[0, 1, 2, 3, 4, 5, 7, 8].map((column): [number, number] => [8, column]),
    ...[7, 5, 4, 3, 2, 1, 0].map((row): [number, number] => [row, 8]),
  ]);
  // The column stops seven modules from the bottom, because the eighth is the dark module checked
  // below.
  const farFinders = number([
    ...[1, 2, 3, 4, 5, 6, 7].map((up): [number, number] => [side - up, 8]),
    ...[8, 7, 6, 5, 4, 3, 2, 1].map((left): [number, number] => [8, side - left]),
  ]);
  const mask = FORMATS.indexOf(nearFinder);
  must(mask >= 0 && farFinders === nearFinder, "format");
  must(bit(side - 8, 8) === 1, "dark module");
  if (version >= 7) {
    // From 17 down, so that the highest bit is read first. In version 7 the side is 45, and place
    // 17 lies at row 5, column 36; the other copy swaps the two.
    const places = Array.from({ length: 18 }, (_, index) => 17 - index);
    const sign = VERSION_SIGNS[version - 7];
    const near = (place: number) => Math.floor(place / 3);
    const far = (place: number) => side - 11 + (place % 3);
    must(number(places.map((place) => [near(place), far(place)])) === sign, "version, top right");
    must(number(places.map((place) => [far(place), near(place)])) === sign, "version, bottom left");
  }

  const codewords = readCodewords(side, version, (row, column) =>
    isMasked(mask, row, column) ? 1 - bit(row, column) : bit(row, column),
  );
  return readText(dataOf(codewords, version), version);
}

function must(holds: boolean, part: string): asserts holds {
  if (!holds) throw new Error(`unreadable: ${part}`);
}

function isMasked(mask: number, i: number, j: number): boolean {
  const conditions = [
    (i + j) % 2,
    i % 2,
    j % 3,
    (i + j) % 3,
    (Math.trunc(i / 2) + Math.trunc(j / 3)) % 2,
    ((i * j) % 2) + ((i * j) % 3),
    (((i * j) % 2) + ((i * j) % 3)) % 2,
    (((i + j) % 2) + ((i * j) % 3)) % 2,
  ];
  return conditions[mask] === 0;
}

function isFunctionModule(side: number, version: number, row: number, column: number): boolean {
  // The corners take in the finders, their light borders and the format. Beside the far finders
  // one side is 8 modules and not 9.
  const isInCorner =
    (row < 9 && column < 9) || (row < 9 && column >= side - 8) || (row >= side - 8 && column < 9);
  const isVersion =
    version >= 7 && ((row < 6 && column >= side - 11) || (column < 6 && row >= side - 11));
  const centres = ALIGNMENT[version - 1] ?? [];
  // A pattern reaches two modules from its centre, and the centres are at least 12 apart, so no
  // more than one can match.
  const centreNear = (place: number) => centres.find((centre) => Math.abs(centre - place) <= 2);
  const [y, x] = [centreNear(row), centreNear(column)];
  const last = side - 7;
  const isInFinder = (y === 6 && x === 6) || (y === 6 && x === last) || (y === last && x === 6);
  const isAlignment = y !== undefined && x !== undefined && !isInFinder;
  return isInCorner || isVersion || isAlignment || row === 6 || column === 6;
}

function readCodewords(
  side: number,
  version: number,
  bit: (row: number, column: number) => number,
): number[] {
  const bits: number[] = [];
  // Column 6 is taken out before pairing, so the pair 8 and 7 is followed by 5 and 4.
  const pairs = Array.from({ length: side }, (_, column) => column)
    .filter((column) => column !== 6)
    .reverse();
  for (let pair = 0; pair < pairs.length; pair += 2) {
    for (let step = 0; step < side; step += 1) {
      // `pair` grows by 2, so every other pair runs upwards, beginning with the first.
      const row = pair % 4 === 0 ? side - 1 - step : step;
      for (const column of pairs.slice(pair, pair + 2)) {
        if (!isFunctionModule(side, version, row, column)) bits.push(bit(row, column));
      }
    }
  }
  // Bits that don't fill a codeword are left out: version 2 has 359 places, which makes 44
  // codewords and 7 spare bits.
  return Array.from({ length: bits.length >> 3 }, (_, index) =>
    Number.parseInt(bits.slice(index * 8, index * 8 + 8).join(""), 2),
  );
}

function dataOf(codewords: number[], version: number): number[] {
  const blocks = (BLOCKS[version - 1] ?? []).flatMap(([count, data, all]) =>
    Array.from({ length: count }, () => ({ data, all, read: [] as number[] })),
  );
  const rest = [...codewords];
  const longest = Math.max(...blocks.map(({ data }) => data));
  for (let column = 0; column < longest; column += 1) {
    // Shorter blocks sit out the last column: in version 8 the first two end after 38 codewords,
    // and the other two take a 39th.
    for (const block of blocks) if (column < block.data) block.read.push(rest.shift() ?? -1);
  }
  // Within a version the error correction is equally long in each block, so whole rounds are
  // enough.
  while (rest.length >= blocks.length) {
    for (const block of blocks) block.read.push(rest.shift() ?? -1);
  }
  for (const { read, data, all } of blocks) {
    must(read.length === all && isWhole(read, all - data), "error correction");
  }
  return blocks.flatMap(({ read, data }) => read.slice(0, data));
}

/** A whole block, taken as a polynomial, is zero at each of these powers of two. */
function isWhole(block: number[], correction: number): boolean {
  const powers = [1];
  while (powers.length < 255) {
    const next = (powers.at(-1) ?? 0) * 2;
    // Keeps the value within a byte: 128 doubles to 256, which becomes 29.
    powers.push(next > 255 ? next ^ 0x11d : next);
  }
  // Multiplies by adding exponents, which repeat after 255. Zero is no power of two and has to be
  // handled apart.
  const times = (value: number, power: number) =>
    value === 0 ? 0 : (powers[(powers.indexOf(value) + power) % 255] ?? 0);
  // Works the polynomial out from its highest term: multiply the sum so far, then add the next
  // codeword by XOR.
  return Array.from({ length: correction }, (_, power) =>
    block.reduce((sum, codeword) => times(sum, power) ^ codeword, 0),
  ).every((value) => value === 0);
}

function readText(data: number[], version: number): string {
  const bits = data.map((codeword) => codeword.toString(2).padStart(8, "0")).join("");
  must(bits.startsWith("0100"), "bytes");
  // Four bits of mode, then a length of 8 bits, or 16 from version 10 on.
  const start = version < 10 ? 12 : 20;
  const length = Number.parseInt(bits.slice(4, start), 2);
  const bytes = Array.from({ length }, (_, index) =>
    Number.parseInt(bits.slice(start + index * 8, start + index * 8 + 8), 2),
  );
  // With `fatal`, broken UTF-8 throws instead of turning into replacement characters.
  return new TextDecoder("utf-8", { fatal: true }).decode(new Uint8Array(bytes));
}
