/*
 * QR codes for links: text as bytes, error correction level M, versions 1 to 10. Coordinates are
 * [row, column] from the top left, and true is a dark module.
 */

export type QrMatrix = boolean[][];

/** By version: error correction codewords in each block, and the number of blocks. */
const BLOCKS = [
  [10, 1],
  [16, 1],
  [26, 1],
  [18, 2],
  [24, 2],
  [16, 4],
  [18, 4],
  [22, 4],
  [22, 5],
  [26, 5],
] as const;

const MASKS: ((row: number, column: number) => boolean)[] = [
  (row, column) => (row + column) % 2 === 0,
  (row) => row % 2 === 0,
  (_, column) => column % 3 === 0,
  (row, column) => (row + column) % 3 === 0,
  (row, column) => (Math.floor(row / 2) + Math.floor(column / 3)) % 2 === 0,
  (row, column) => ((row * column) % 2) + ((row * column) % 3) === 0,
  (row, column) => (((row * column) % 2) + ((row * column) % 3)) % 2 === 0,
  (row, column) => (((row + column) % 2) + ((row * column) % 3)) % 2 === 0,
];

/** Throws "QR_TOO_LONG" for more than 213 bytes. */
export function encodeQrMatrix(text: string): QrMatrix {
  const bytes = new TextEncoder().encode(text);
  const index = BLOCKS.findIndex((_, place) => fits(bytes.length, place + 1));
  if (index < 0) throw new Error("QR_TOO_LONG");
  const version = index + 1;

  const { matrix, isReserved } = drawPatterns(version);
  placeCodewords(matrix, isReserved, interleave(dataCodewords(bytes, version), version));

  let best: { matrix: QrMatrix; penalty: number } | undefined;
  for (const mask of MASKS.keys()) {
    const masked = applyMask(matrix, isReserved, mask);
    const penalty = qrMaskPenalty(masked);
    if (!best || penalty < best.penalty) best = { matrix: masked, penalty };
  }
  return best?.matrix ?? matrix;
}

/** One unit square for each dark module, with `margin` units of light around them all. */
export const qrSvgPath = (matrix: QrMatrix, margin: number): string =>
  matrix
    .flatMap((row, y) =>
      row.map((isDark, x) => (isDark ? `M${x + margin} ${y + margin}h1v1h-1z` : "")),
    )
    .join("");

const sideOf = (version: number) => 4 * version + 17;
const countBits = (version: number) => (version < 10 ? 8 : 16);
const fits = (length: number, version: number) =>
  4 + countBits(version) + 8 * length <= 8 * dataCapacity(version);

/** In codewords; what the patterns leave, less the error correction. */
function dataCapacity(version: number): number {
  const [correction, blocks] = blocksOf(version);
  return Math.floor(freeModules(version) / 8) - correction * blocks;
}

const blocksOf = (version: number) => BLOCKS[version - 1] ?? BLOCKS[0];

const freeModules = (version: number) =>
  drawPatterns(version)
    .isReserved.flat()
    .filter((reserved) => !reserved).length;

function dataCodewords(bytes: Uint8Array, version: number): number[] {
  const bits: number[] = [];
  const write = (value: number, length: number) => {
    for (let place = length - 1; place >= 0; place -= 1) bits.push((value >> place) & 1);
  };
  const capacity = dataCapacity(version);
  write(0b0100, 4);
  write(bytes.length, countBits(version));
  for (const byte of bytes) write(byte, 8);
  write(0, Math.min(4, 8 * capacity - bits.length));
  write(0, -bits.length & 7);
  for (let pad = 0xec; bits.length < 8 * capacity; pad ^= 0xec ^ 0x11) write(pad, 8);
  return Array.from({ length: capacity }, (_, index) =>
    bits.slice(8 * index, 8 * index + 8).reduce((byte, bit) => 2 * byte + bit, 0),
  );
}

/** Damage to one spot then hits every block a little, and none beyond repair. */
function interleave(data: number[], version: number): number[] {
  const [correction, count] = blocksOf(version);
  const shortLength = Math.floor(data.length / count);
  const shortBlocks = count - (data.length % count);
  const generator = generatorOf(correction);

  let start = 0;
  const blocks = Array.from({ length: count }, (_, index) => {
    const end = start + shortLength + (index < shortBlocks ? 0 : 1);
    const block = data.slice(start, end);
    start = end;
    return block;
  });
  const columnwise = (rows: number[][]) =>
    Array.from({ length: Math.max(...rows.map(({ length }) => length)) }, (_, column) =>
      rows.flatMap((row) => row[column] ?? []),
    ).flat();
  return [...columnwise(blocks), ...columnwise(blocks.map((block) => remainder(block, generator)))];
}

/** A product in the field of 256 elements that the error correction counts in. */
function multiply(a: number, b: number): number {
  let product = 0;
  for (let place = 7; place >= 0; place -= 1) {
    product = (product << 1) ^ ((product >> 7) * 0x11d);
    product ^= ((b >> place) & 1) * a;
  }
  return product;
}

/** The product of (x - 2^0) to (x - 2^(length - 1)), without its leading 1. */
function generatorOf(length: number): number[] {
  let factors = [1];
  let root = 1;
  for (let degree = 0; degree < length; degree += 1) {
    const shifted = [...factors, 0];
    factors = shifted.map((factor, index) => factor ^ multiply(factors[index - 1] ?? 0, root));
    root = multiply(root, 2);
  }
  return factors.slice(1);
}

function remainder(data: number[], generator: number[]): number[] {
  return data.reduce(
    ([first = 0, ...rest], codeword) => {
      const factor = codeword ^ first;
      return generator.map((one, index) => (rest[index] ?? 0) ^ multiply(one, factor));
    },
    generator.map(() => 0),
  );
}

/** Everything that isn't data, and which modules that takes. The format comes with the mask. */
function drawPatterns(version: number) {
  const side = sideOf(version);
  const grid = () => Array.from({ length: side }, () => Array<boolean>(side).fill(false));
  const matrix: QrMatrix = grid();
  const isReserved: QrMatrix = grid();
  const draw = (row: number, column: number, isDark: boolean) => {
    if (matrix[row]?.[column] === undefined) return;
    set(matrix, row, column, isDark);
    set(isReserved, row, column, true);
  };
  /** Rings around a middle; the one at `light` is light. */
  const drawRings = (row: number, column: number, radius: number, light: number[]) => {
    for (let y = -radius; y <= radius; y += 1) {
      for (let x = -radius; x <= radius; x += 1) {
        const ring = Math.max(Math.abs(x), Math.abs(y));
        draw(row + y, column + x, !light.includes(ring));
      }
    }
  };

  for (let place = 0; place < side; place += 1) {
    draw(6, place, place % 2 === 0);
    draw(place, 6, place % 2 === 0);
  }
  const centres = alignmentCentres(version);
  const last = centres.length - 1;
  for (const [i, row] of centres.entries()) {
    for (const [j, column] of centres.entries()) {
      const isInFinder = i + j === 0 || (i === 0 && j === last) || (i === last && j === 0);
      if (!isInFinder) drawRings(row, column, 2, [1]);
    }
  }
  for (const [row, column] of [
    [3, 3],
    [3, side - 4],
    [side - 4, 3],
  ] as const) {
    drawRings(row, column, 4, [2, 4]);
  }
  drawFormat(draw, side, 0);
  if (version >= 7) drawVersion(draw, side, version);
  return { matrix, isReserved };
}

const set = (matrix: QrMatrix, row: number, column: number, isDark: boolean) => {
  const line = matrix[row];
  if (line) line[column] = isDark;
};

type Draw = (row: number, column: number, isDark: boolean) => void;

/** From the far edge inwards in equal steps; the first stands in the timing row. */
function alignmentCentres(version: number): number[] {
  if (version === 1) return [];
  const end = sideOf(version) - 7;
  return version < 7 ? [6, end] : [6, (6 + end) / 2, end];
}

/** A number and the rest of its division by a polynomial, so that readers can mend it. */
function withCheck(value: number, generator: number, length: number): number {
  let rest = value << length;
  for (let place = 31 - Math.clz32(rest); place >= length; place -= 1) {
    if ((rest >> place) & 1) rest ^= generator << (place - length);
  }
  return (value << length) | rest;
}

function drawFormat(draw: Draw, side: number, mask: number): void {
  const format = withCheck(mask, 0x537, 10) ^ 0x5412; // level M is 00, before the mask
  for (let place = 0; place < 15; place += 1) {
    const isDark = ((format >> place) & 1) === 1;
    // Around the first finder, stepping over the timing lines
    if (place < 8) draw(place < 6 ? place : place + 1, 8, isDark);
    else draw(8, place === 8 ? 7 : 14 - place, isDark);
    // Beside the other two
    if (place < 8) draw(8, side - 1 - place, isDark);
    else draw(side - 15 + place, 8, isDark);
  }
  draw(side - 8, 8, true);
}

function drawVersion(draw: Draw, side: number, version: number): void {
  const bits = withCheck(version, 0x1f25, 12);
  for (let place = 0; place < 18; place += 1) {
    const isDark = ((bits >> place) & 1) === 1;
    const far = side - 11 + (place % 3);
    const near = Math.floor(place / 3);
    draw(near, far, isDark);
    draw(far, near, isDark);
  }
}

/** In columns of two from the right, up and down in turn, past the timing column. */
function placeCodewords(matrix: QrMatrix, isReserved: QrMatrix, codewords: number[]): void {
  const side = matrix.length;
  let place = 0;
  let isUpward = true;
  for (let right = side - 1; right > 0; right -= right === 8 ? 3 : 2) {
    for (let step = 0; step < side; step += 1) {
      const row = isUpward ? side - 1 - step : step;
      for (const column of [right, right - 1]) {
        if (isReserved[row]?.[column]) continue;
        const codeword = codewords[place >> 3] ?? 0;
        set(matrix, row, column, ((codeword >> (7 - (place & 7))) & 1) === 1);
        place += 1;
      }
    }
    isUpward = !isUpward;
  }
}

function applyMask(matrix: QrMatrix, isReserved: QrMatrix, mask: number): QrMatrix {
  const isFlipped = MASKS[mask] ?? (() => false);
  const masked = matrix.map((line, row) =>
    line.map((isDark, column) =>
      isReserved[row]?.[column] ? isDark : isDark !== isFlipped(row, column),
    ),
  );
  drawFormat((...module) => set(masked, ...module), matrix.length, mask);
  return masked;
}

/** How hard the pattern is on a reader: long runs, blocks of one colour, too much dark or light. */
export function qrMaskPenalty(matrix: QrMatrix): number {
  const columns = matrix.map((_, column) => matrix.map((row) => row[column] === true));
  const runs = [...matrix, ...columns].reduce((sum, line) => sum + runPenalty(line), 0);

  let blocks = 0;
  for (const [row, line] of matrix.entries()) {
    const above = matrix[row - 1];
    for (const [column, isDark] of line.entries()) {
      if (!above || column === 0) continue;
      const others = [line[column - 1], above[column], above[column - 1]];
      if (others.every((other) => other === isDark)) blocks += 3;
    }
  }

  const total = matrix.length ** 2;
  const dark = matrix.flat().filter(Boolean).length;
  const balance = 10 * (Math.ceil(Math.abs(20 * dark - 10 * total) / total) - 1);
  return runs + blocks + balance;
}

function runPenalty(line: boolean[]): number {
  let penalty = 0;
  let length = 0;
  for (const [index, isDark] of line.entries()) {
    length = isDark === line[index - 1] ? length + 1 : 1;
    if (length === 5) penalty += 3;
    else if (length > 5) penalty += 1;
  }
  return penalty;
}
