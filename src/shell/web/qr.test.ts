/*
 * Checks the QR encoder by reading its matrices back with a separate reader, then the mask penalty
 * and the SVG path on tiny patterns that can be worked out by hand.
 */
import { expect, test } from "vitest";
import { encodeQrMatrix, qrMaskPenalty, qrSvgPath } from "./qr";
import { readQrMatrix } from "./testing";

// Pairs such as 14 and 15 or 180 and 181 stand on both sides of a step in size; 213 bytes is the
// most that fits.
test.each([
  [0, 21],
  [14, 21],
  [15, 25],
  [26, 25],
  [42, 29],
  [62, 33],
  [84, 37],
  [106, 41],
  [122, 45],
  [152, 49],
  [180, 53],
  [181, 57],
  [213, 57],
])("%i bytes fill %i modules a side, and can be read back", (length, side) => {
  // Six repeats of 36 characters make 216, enough for the longest case.
  const text = "https://t.me/sanvel_bot?start=login_".repeat(6).slice(0, length);
  const matrix = encodeQrMatrix(text);
  expect([matrix.length, matrix[0]?.length]).toEqual([side, side]);
  expect(readQrMatrix(matrix)).toBe(text);
});

test("letters count by their bytes, and what is longer has no code", () => {
  expect(readQrMatrix(encodeQrMatrix("Голос"))).toBe("Голос");
  // A Cyrillic letter takes two bytes: seven make 14 and still fit the smallest size, eight make
  // 16 and don't.
  expect(encodeQrMatrix("г".repeat(7))).toHaveLength(21);
  expect(encodeQrMatrix("г".repeat(8))).toHaveLength(25);
  expect(() => encodeQrMatrix("a".repeat(214))).toThrow("QR_TOO_LONG");
});

// Five rows and five columns make the 10 runs, and a side of 5 holds 4 × 4 overlapping two-by-two
// blocks. A run of 5 costs 3, one of 6 costs 4.
test.each([
  ["checked", (row: number, column: number) => (row + column) % 2 === 0, 5, 0],
  ["all dark: 10 runs of 5, 16 blocks", () => true, 5, 10 * 3 + 16 * 3 + 90],
  ["all light: 12 runs of 6, 25 blocks", () => false, 6, 12 * 4 + 25 * 3 + 90],
])("a pattern that is %s", (_, isDark, side, penalty) => {
  const places = [...Array(side).keys()];
  const matrix = places.map((row) => places.map((column) => isDark(row, column)));
  expect(qrMaskPenalty(matrix)).toBe(penalty);
});

test("each dark module is one square of the path", () => {
  // The margin of 2 shifts the corner module from 0,0 to 2,2.
  const path = qrSvgPath(
    [
      [true, false],
      [false, true],
    ],
    2,
  );
  expect(path).toBe("M2 2h1v1h-1zM3 3h1v1h-1z");
});
