const RATE = 8000;
const VOWELS = [..."ауоыэяюёие"];
const SYLLABLE_SEC = 0.22;
const PAUSE_SEC = 0.4;

/** Each vowel is a soft tone with a height of its own; all else is a breath. */
const TONES = new Map(VOWELS.map((vowel, index) => [vowel, tone(150 + 8 * index)]));
const BREATH = Buffer.alloc(PAUSE_SEC * RATE, 128);

function tone(hertz: number): Buffer {
  const samples = Buffer.alloc(SYLLABLE_SEC * RATE);
  return samples.map((_, index) => {
    const turn = (2 * Math.PI * hertz * index) / RATE;
    const wave = Math.sin(turn) + Math.sin(2 * turn) / 2 + Math.sin(3 * turn) / 4;
    return 128 + 28 * wave * Math.sin((Math.PI * index) / samples.length) ** 2;
  }) as Buffer;
}

const soundsOf = (text: string) => text.toLowerCase().match(/[ауоыэяюёие]|[,.:?!]/g) ?? ["о"];

/** How long it takes to hum a text once. */
export const humSeconds = (text: string): number =>
  soundsOf(text).reduce((sum, sound) => sum + (TONES.has(sound) ? SYLLABLE_SEC : PAUSE_SEC), 0);

/** A WAV file in which somebody hums a text, over and over until the time is over. */
export function hum(text: string, durationSec: number): Buffer {
  const samples = Buffer.alloc(Math.round(durationSec * RATE), 128);
  const sounds = soundsOf(text);
  for (let start = 0, index = 0; start < samples.length; index += 1) {
    const sound = TONES.get(sounds[index % sounds.length] ?? "") ?? BREATH;
    sound.copy(samples, start);
    start += sound.length;
  }
  return Buffer.concat([describe(samples.length), samples]);
}

/** The head of the file: one channel with eight bits a sample. */
function describe(length: number): Buffer {
  const head = Buffer.alloc(44);
  head.write("RIFF    WAVEfmt ", "latin1");
  head.writeUInt32LE(36 + length, 4);
  head.writeUInt32LE(16, 16);
  head.writeUInt16LE(1, 20);
  head.writeUInt16LE(1, 22);
  head.writeUInt32LE(RATE, 24);
  head.writeUInt32LE(RATE, 28);
  head.writeUInt16LE(1, 32);
  head.writeUInt16LE(8, 34);
  head.write("data", 36, "latin1");
  head.writeUInt32LE(length, 40);
  return head;
}
