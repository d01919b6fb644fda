/*
 * Films in H.264, which every browser and phone plays, without an encoder: the standard lets a picture
 * be stored as its plain samples, and the next one say "as before".
 */

export const WIDTH = 768;
export const HEIGHT = 432;

/** Bits as they are written in the standard: "1" and "0", and whole numbers in their variable length. */
const number = (value: number) => {
  const digits = (value + 1).toString(2);
  return "0".repeat(digits.length - 1) + digits;
};
const toBytes = (bits: string) => {
  const whole = bits.padEnd(Math.ceil(bits.length / 8) * 8, "0");
  return Buffer.from(whole.match(/.{8}/g)?.map((byte) => Number.parseInt(byte, 2)) ?? []);
};

/** What holds for all pictures: the plainest profile, no filters, a size in blocks of 16 × 16. */
const sequence = [
  number(0), // its id
  number(0), // frame numbers of 4 bits
  number(2), // pictures are shown in the order in which they come
  `${number(1)}0`, // each may repeat the one before
  number(WIDTH / 16 - 1),
  number(HEIGHT / 16 - 1),
  "1100", // whole frames, uncropped, no further wishes
];
const picture = [
  number(0) + number(0), // its id, and that of the sequence
  "00", // variable lengths instead of arithmetic coding
  number(0) + number(0) + number(0),
  "000",
  number(0) + number(0) + number(0),
  "100", // each picture says that it wants no smoothing
];
/** How a decoder is to be set up. */
export const SETTINGS = {
  sequence: Buffer.concat([Buffer.from([0x67, 66, 0xc0, 31]), toBytes(`${sequence.join("")}1`)]),
  picture: Buffer.concat([Buffer.from([0x68]), toBytes(`${picture.join("")}1`)]),
};

/** A picture of its own, from red, green and blue. `second` tells it from the others. */
export function storePicture(rgb: Buffer, second: number): Buffer {
  const header = [
    number(0) + number(7) + number(0), // from the first block on, all stored
    "0000",
    number(second), // no two of them may be the same
    "00",
    number(0) + number(1), // no smoothing
  ];
  const stored = number(25);
  const chunks: Buffer[] = [Buffer.from([0x65]), toBytes(header.join("") + stored)];
  const following = toBytes(stored);
  for (let y = 0; y < HEIGHT; y += 16) {
    for (let x = 0; x < WIDTH; x += 16) {
      if (x + y > 0) chunks.push(following);
      chunks.push(blockAt(rgb, x, y));
    }
  }
  return Buffer.concat([...chunks, Buffer.from([0x80])]);
}

/** The picture before, once more: the first, second … time since a stored one. */
export function repeatPicture(time: number): Buffer {
  const bits = [
    number(0) + number(5) + number(0), // from the first block on, after an earlier picture
    (time % 16).toString(2).padStart(4, "0"),
    "000",
    number(0) + number(1), // no smoothing
    number((WIDTH * HEIGHT) / 256), // so many blocks stay as they are
  ];
  return Buffer.concat([Buffer.from([0x41]), toBytes(`${bits.join("")}1`)]);
}

/** 16 × 16 samples of light, then 8 × 8 of each colour difference. */
function blockAt(rgb: Buffer, left: number, top: number): Buffer {
  const block = Buffer.alloc(384);
  for (let place = 0; place < 256; place += 1) {
    const x = place % 16;
    const y = place >> 4;
    const at = 3 * ((top + y) * WIDTH + left + x);
    const red = rgb[at] ?? 0;
    const green = rgb[at + 1] ?? 0;
    const blue = rgb[at + 2] ?? 0;
    block[place] = 16 + 0.257 * red + 0.504 * green + 0.098 * blue;
    if (x % 2 === 0 && y % 2 === 0) {
      const half = 256 + 8 * (y / 2) + x / 2;
      block[half] = 128 - 0.148 * red - 0.291 * green + 0.439 * blue;
      block[half + 64] = 128 + 0.439 * red - 0.368 * green - 0.071 * blue;
    }
  }
  return block;
}
