/**
 * Wraps ready H.264 pictures into an MP4 file made of nested boxes, each a length, a name and a
 * content. The file is laid out as `ftyp`, then `mdat` with all the pictures, then `moov`, whose
 * tables tell a player how long each picture is, which are whole and where the first begins. Time
 * runs in units of one second and each frame lasts one, so the number of frames is the duration.
 */
interface Film {
  width: number;
  height: number;
  /** How the decoder is to be set up. */
  settings: { sequence: Buffer; picture: Buffer };
  /** H.264 pictures, one a second. Players can begin at those that are whole. */
  frames: { bytes: Buffer; isWhole: boolean }[];
}

const u16 = (...values: number[]) => {
  const bytes = Buffer.alloc(2 * values.length);
  for (const [index, value] of values.entries()) bytes.writeUInt16BE(value, 2 * index);
  return bytes;
};
const u32 = (...values: number[]) => {
  const bytes = Buffer.alloc(4 * values.length);
  for (const [index, value] of values.entries()) bytes.writeUInt32BE(value, 4 * index);
  return bytes;
};
/**
 * The length counts its own four bytes and the four of the name, hence the 8.
 */
const box = (name: string, ...parts: (Buffer | string)[]): Buffer => {
  const content = Buffer.concat(parts.map((part) => Buffer.from(part)));
  return Buffer.concat([u32(8 + content.length), Buffer.from(name), content]);
};

const UNTURNED = u32(0x10000, 0, 0, 0, 0x10000, 0, 0, 0, 0x40000000);

/** Puts pictures into an MP4 file that counts its time in seconds. */
export function wrapFilm({ width, height, settings, frames }: Film): Buffer {
  // Each picture follows its length in four bytes, and the sizes in `stsz` include those four.
  const samples = frames.map(({ bytes }) => Buffer.concat([u32(bytes.length), bytes]));
  // Samples are numbered from 1 in `stss`.
  const entries = frames.flatMap(({ isWhole }, index) => (isWhole ? [index + 1] : []));
  const duration = frames.length;
  const start = box("ftyp", "isom", u32(0x200), "isomavc1");
  const { sequence, picture } = settings;

  const decoder = box(
    "avcC",
    Buffer.from([1, ...sequence.subarray(1, 4), 0xff, 0xe1]),
    u16(sequence.length),
    sequence,
    Buffer.from([1]),
    u16(picture.length),
    picture,
  );
  const description = box(
    "avc1",
    u16(0, 0, 0, 1, ...Array(8).fill(0), width, height),
    u32(0x480000, 0x480000, 0),
    u16(1, ...Array(16).fill(0), 24, 0xffff),
    decoder,
  );
  // All pictures form one chunk. It begins after `ftyp` and the 8 bytes that open `mdat`, at 24 +
  // 8 = 32, so nothing may come between those two boxes.
  const table = box(
    "stbl",
    box("stsd", u32(0, 1), description),
    box("stts", u32(0, 1, duration, 1)),
    box("stss", u32(0, entries.length, ...entries)),
    box("stsc", u32(0, 1, 1, frames.length, 1)),
    box("stsz", u32(0, 0, frames.length, ...samples.map(({ length }) => length))),
    box("stco", u32(0, 1, start.length + 8)),
  );
  const media = box(
    "mdia",
    box("mdhd", u32(0, 0, 0, 1, duration, 0x55c40000)),
    box("hdlr", u32(0, 0), "vide", u32(0, 0, 0), "\0"),
    box(
      "minf",
      box("vmhd", u32(1, 0, 0)),
      box("dinf", box("dref", u32(0, 1), box("url ", u32(1)))),
      table,
    ),
  );
  const track = box(
    "trak",
    box("tkhd", u32(3, 0, 0, 1, 0, duration, 0, 0, 0, 0), UNTURNED, u32(width << 16, height << 16)),
    media,
  );
  const header = u32(0, 0, 0, 1, duration, 0x10000, 0x1000000, 0, 0);
  const movie = box("moov", box("mvhd", header, UNTURNED, u32(0, 0, 0, 0, 0, 0, 2)), track);
  return Buffer.concat([start, box("mdat", ...samples), movie]);
}
