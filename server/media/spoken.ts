/*
 * Speech that can be heard: somebody hums a text, one tone for each vowel. The frames of the MP3 are
 * written straight as its spectrum, so there is nothing to encode.
 */

/** MPEG-2, layer III, one channel, 24 kHz, 8 kbit/s. */
const HEADER = [0xff, 0xf3, 0x14, 0xc0];
const FRAME_BYTES = 24;

const VOWELS = "ауоыэяюёие";
const SYLLABLE = [190, 198, 201, 202, 201, 198, 190];
const BREATH = { ",": 6, ".": 11, "?": 11, "!": 11, ":": 8, "—": 6 } as Record<string, number>;
/** A line of the spectrum is 21 Hz wide. */
const LOWEST_LINE = 6;

/** An MP3 about as long as a person needs to say the text. */
export function speak(text: string): Buffer {
  const frames: Buffer[] = [silence(), silence()];
  for (const letter of text.toLowerCase()) {
    const vowel = VOWELS.indexOf(letter);
    if (vowel >= 0) {
      const line = LOWEST_LINE + (vowel % 6);
      for (const loudness of SYLLABLE) frames.push(frame(loudness, line, frames.length));
    }
    for (let left = BREATH[letter] ?? 0; left > 0; left -= 1) frames.push(silence());
  }
  return Buffer.concat([...frames, silence(), silence()]);
}

const silence = () => frame(0, -1, 0);

/** A tone at one line of the spectrum, with its octave. */
function frame(loudness: number, line: number, index: number): Buffer {
  const sounding = line < 0 ? [] : [line, 2 * line + 1];
  let data = "";
  for (let start = 0; start <= Math.max(-1, ...sounding); start += 4) {
    const four = [start, start + 1, start + 2, start + 3];
    // Each four lines are a code of four bits, 0 where a line sounds, and then the signs of those.
    data += four.map((one) => (sounding.includes(one) ? "0" : "1")).join("");
    for (const one of four) if (sounding.includes(one)) data += signOf(one, index);
  }
  const bits = [
    [0, 8 + 1], // nothing is borrowed from the frame before
    [data.length, 12],
    [0, 9],
    [loudness, 8],
    [0, 9 + 1 + 15 + 4 + 3 + 1],
    [1, 1], // the code above
  ] as const;
  const side = bits.map(([value, width]) => value.toString(2).padStart(width, "0")).join("");
  const body = (side + data).padEnd(8 * (FRAME_BYTES - HEADER.length), "0");
  const bytes = body.match(/.{8}/g)?.map((byte) => Number.parseInt(byte, 2)) ?? [];
  return Buffer.from([...HEADER, ...bytes]);
}

/** So that a tone goes on from frame to frame without a click. */
function signOf(line: number, index: number): "0" | "1" {
  const pattern = line % 2 === 0 ? "0110" : "0011";
  return pattern[index % 4] as "0" | "1";
}
