import { roundToTenth } from "../../../core/numbers-ru";
import { clamp } from "../../../core/util/clamp";
import { frameRms, isVoiced } from "./frame-loudness";
import { lagProducts } from "./lag-products";

const PITCH_MIN_HZ = 70;
const PITCH_MAX_HZ = 500;
const PITCH_MIN_CORRELATION = 0.6;
const PITCH_MIN_FRAME = 64;
/** Two periods fit as well as one: a shorter lag that comes this close to the best is the true one. */
const OCTAVE_SHARE = 0.9;

const RANGE_LOW_PERCENTILE = 0.05;
const RANGE_HIGH_PERCENTILE = 0.95;
const RANGE_MIN_SAMPLES = 12;

const isInBand = (hertz: number) => hertz >= PITCH_MIN_HZ && hertz <= PITCH_MAX_HZ;

/** In hertz, by the lag at which the frame is most like itself. Null for silence and noise. */
export function detectPitch(samples: ArrayLike<number>, sampleRate: number): number | null {
  if (samples.length < PITCH_MIN_FRAME || sampleRate <= 0) return null;
  if (!isVoiced(frameRms(samples))) return null;
  const shortest = Math.max(1, Math.floor(sampleRate / PITCH_MAX_HZ));
  const longest = Math.min(samples.length - 2, Math.ceil(sampleRate / PITCH_MIN_HZ));
  if (longest <= shortest) return null;

  const correlations = correlate(centred(samples), shortest - 1, longest + 1);
  const measured = (lag: number) => correlations[lag] as number;
  const at = (lag: number) => (lag < shortest || lag > longest ? 0 : measured(lag));

  let best = 0;
  for (let lag = shortest; lag <= longest; lag += 1) if (at(lag) > at(best)) best = lag;
  if (at(best) < PITCH_MIN_CORRELATION) return null;

  let peak = shortest;
  while (at(peak) < OCTAVE_SHARE * at(best)) peak += 1;
  while (at(peak + 1) > at(peak)) peak += 1;
  // A slope that the band cuts off is no peak: the hum of the mains would pass for 497 Hz.
  if (peak === shortest && measured(peak - 1) > at(peak)) return null;
  if (peak === longest && measured(peak + 1) > at(peak)) return null;

  // The true period lies between two samples: at the top of the parabola through the peak.
  const bend = at(peak - 1) - 2 * at(peak) + at(peak + 1);
  const offset = bend === 0 ? 0 : clamp((0.5 * (at(peak - 1) - at(peak + 1))) / bend, -1, 1);
  const pitch = sampleRate / (peak + offset);
  return isInBand(pitch) ? pitch : null;
}

function centred(samples: ArrayLike<number>): Float32Array {
  const frame = new Float32Array(samples.length);
  let sum = 0;
  for (let index = 0; index < frame.length; index += 1) sum += samples[index] as number;
  const mean = sum / frame.length;
  for (let index = 0; index < frame.length; index += 1) {
    frame[index] = (samples[index] as number) - mean;
  }
  return frame;
}

/** By lag, from -1 to 1; 0 below the shortest. */
function correlate(frame: Float32Array, shortest: number, longest: number): Float32Array {
  const { length } = frame;
  const energyBefore = new Float64Array(length + 1);
  let total = 0;
  for (let index = 0; index < length; index += 1) {
    const sample = frame[index] as number;
    total += sample * sample;
    energyBefore[index + 1] = total;
  }

  const products = lagProducts(frame, longest);
  const correlations = new Float32Array(longest + 1);
  for (let lag = shortest; lag <= longest; lag += 1) {
    const energy = (energyBefore[length - lag] as number) * (total - (energyBefore[lag] as number));
    if (energy > 0) correlations[lag] = (products[lag] as number) / Math.sqrt(energy);
  }
  return correlations;
}

/** In semitones, without the few lowest and highest pitches: those are mostly slips. */
export function rangeFromPitches(pitches: readonly number[]): number | null {
  const sorted = pitches.filter(isInBand).sort((a, b) => a - b);
  if (sorted.length < RANGE_MIN_SAMPLES) return null;
  const at = (share: number) => sorted[Math.round((sorted.length - 1) * share)] as number;
  return roundToTenth(12 * Math.log2(at(RANGE_HIGH_PERCENTILE) / at(RANGE_LOW_PERCENTILE)));
}
