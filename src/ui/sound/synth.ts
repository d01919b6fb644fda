export type SoundCue = "recordStart" | "recordStop" | "step" | "good" | "land" | "reward";

/** Each cue from a moment of the context's clock on. Everything in it stops by itself. */
export const CUES: Record<SoundCue, (audio: BaseAudioContext, at: number) => void> = {
  recordStart: (audio, at) => sweep(audio, 392, 587, { at, peak: 0.12, decay: 0.07 }),
  recordStop: (audio, at) => sweep(audio, 587, 392, { at, peak: 0.1, decay: 0.12 }),
  step: (audio, at) => chime(audio, 523, { at, peak: 0.1, decay: 0.3 }),
  good(audio, at) {
    chime(audio, 392, { at, peak: 0.15, decay: 0.42 });
    chime(audio, 523, { at: at + 0.09, peak: 0.16, decay: 0.5 });
  },
  land(audio, at) {
    sweep(audio, 330, 262, { at, peak: 0.1, decay: 0.12 });
    chime(audio, 523, { at: at + 0.04, peak: 0.08, decay: 0.3 });
  },
  reward(audio, at) {
    pad(audio, [262, 392], { at, peak: 0.025, decay: 1.4 });
    for (const [index, hz] of [262, 330, 392, 523].entries()) {
      chime(audio, hz, { at: at + index * 0.075, peak: 0.15, decay: 0.5 });
    }
    bell(audio, 1047, { at: at + 0.34, peak: 0.045, decay: 1.2 });
  },
};

/** How loud a sound is over time: up to `peak` and down again. In seconds. */
interface Shape {
  at: number;
  peak: number;
  decay: number;
  attack?: number;
}

/** Exponential curves, which is how loudness is heard, can't start or end at nothing. */
const SILENCE = 0.0001;

function tone(audio: BaseAudioContext, hz: number, shape: Shape, type: OscillatorType = "sine") {
  const { at, peak, decay, attack = 0.004 } = shape;
  const loudness = audio.createGain();
  loudness.gain.setValueAtTime(SILENCE, at);
  loudness.gain.exponentialRampToValueAtTime(peak, at + attack);
  loudness.gain.exponentialRampToValueAtTime(SILENCE, at + attack + decay);
  loudness.connect(outputOf(audio).bus);

  const oscillator = audio.createOscillator();
  oscillator.type = type;
  oscillator.frequency.setValueAtTime(hz, at);
  oscillator.connect(loudness);
  oscillator.start(at);
  oscillator.stop(at + attack + decay + 0.02);
  return oscillator;
}

function sweep(audio: BaseAudioContext, fromHz: number, toHz: number, shape: Shape) {
  const { frequency } = tone(audio, fromHz, { ...shape, attack: 0.003 });
  frequency.exponentialRampToValueAtTime(toHz, shape.at + shape.decay / 2);
}

/** A struck bar: its note, a short high partial, and the click of the mallet. */
function chime(audio: BaseAudioContext, hz: number, shape: Shape) {
  tone(audio, hz, shape);
  tone(audio, hz * 3.93, { ...shape, peak: shape.peak * 0.28, decay: 0.07 });

  const { bus, noise } = outputOf(audio);
  const click = audio.createBufferSource();
  const band = audio.createBiquadFilter();
  const loudness = audio.createGain();
  click.buffer = noise;
  band.type = "bandpass";
  band.frequency.value = 2400;
  band.Q.value = 0.9;
  loudness.gain.value = shape.peak * 0.25;
  click.connect(band).connect(loudness).connect(bus);
  click.start(shape.at);
}

function bell(audio: BaseAudioContext, hz: number, shape: Shape) {
  const { at, decay } = shape;
  const { frequency } = tone(audio, hz, { ...shape, attack: 0.006 });
  const modulator = audio.createOscillator();
  const depth = audio.createGain();
  modulator.frequency.value = hz * 3.5;
  depth.gain.setValueAtTime(hz * 2.2, at);
  depth.gain.exponentialRampToValueAtTime(1, at + 0.45);
  modulator.connect(depth).connect(frequency);
  modulator.start(at);
  modulator.stop(at + decay + 0.1);
}

function pad(audio: BaseAudioContext, chord: number[], shape: Shape) {
  const attack = 0.09;
  for (const hz of chord) {
    tone(audio, hz, { ...shape, attack, decay: shape.decay - attack }, "triangle");
  }
}

interface Output {
  /** Everything goes through it: soft on top, and never louder than the room allows. */
  bus: AudioNode;
  noise: AudioBuffer;
}
const outputs = new WeakMap<BaseAudioContext, Output>();

/** A new compressor needs a moment; the first sound through it would be far too soft. */
export function outputOf(audio: BaseAudioContext): Output {
  const known = outputs.get(audio);
  if (known) return known;

  const bus = audio.createGain();
  const warmth = audio.createBiquadFilter();
  const compressor = audio.createDynamicsCompressor();
  bus.gain.value = 0.9;
  warmth.type = "lowpass";
  warmth.frequency.value = 5200;
  warmth.Q.value = 0.4;
  compressor.threshold.value = -18;
  compressor.ratio.value = 3;
  compressor.attack.value = 0.003;
  compressor.release.value = 0.2;
  bus.connect(warmth).connect(compressor).connect(audio.destination);

  const noise = audio.createBuffer(1, Math.ceil(audio.sampleRate * 0.02), audio.sampleRate);
  const samples = noise.getChannelData(0);
  for (let i = 0; i < samples.length; i++) {
    samples[i] = (Math.random() * 2 - 1) * (1 - i / samples.length);
  }
  const output = { bus, noise };
  outputs.set(audio, output);
  return output;
}
