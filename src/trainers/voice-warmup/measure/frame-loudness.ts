import { clamp } from "../../../core/util/clamp";

const SILENCE_RMS = 0.01;
const METER_FULL_RMS = 0.25;

export function frameRms(samples: ArrayLike<number>): number {
  let sum = 0;
  for (let index = 0; index < samples.length; index += 1) {
    const sample = samples[index] as number;
    sum += sample * sample;
  }
  return samples.length > 0 ? Math.sqrt(sum / samples.length) : 0;
}

export const isVoiced = (rms: number) => Number.isFinite(rms) && rms >= SILENCE_RMS;

export const meterLevel = (rms: number) => clamp(rms / METER_FULL_RMS, 0, 1);
