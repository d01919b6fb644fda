import { clamp } from "../../core/util/clamp";

/** A voice is heard only when its loudest place is this loud … */
export const SPEECH_PEAK_DBFS = -38;
/** … and this much louder than the quietest: an even hum is no speech. */
export const SPEECH_RANGE_DB = 10;

const SILENCE_DBFS = -100;

/** The mean of the squares; 0 for an empty block. */
export function meanSquare(samples: ArrayLike<number>): number {
  let sum = 0;
  for (let index = 0; index < samples.length; index += 1) {
    const sample = samples[index] as number;
    sum += sample * sample;
  }
  return samples.length > 0 ? sum / samples.length : 0;
}

/** Null for a block that is empty or broken. */
export function measureRmsDbfs(samples: ArrayLike<number>): number | null {
  const power = meanSquare(samples);
  // One sample that isn't finite makes the whole sum so.
  if (samples.length === 0 || !Number.isFinite(power)) return null;
  return Math.max(SILENCE_DBFS, 10 * Math.log10(Math.max(1e-10, power)));
}

/** As meters show it: 0 from -60 dBFS down, 1 from -10 dBFS up. */
export const dbfsToLevel = (dbfs: number) => clamp((dbfs + 60) / 50, 0, 1);

/** Tells a voice from the room it is in, whatever the microphone's level. */
export interface AdaptiveFloor {
  readonly minDb: number;
  readonly maxDb: number;
  readonly threshold: number;
  /** True while somebody speaks. */
  push(level: number): boolean;
  /** Counts as silence again, until the next loud level. */
  release(): void;
}

export const HYSTERESIS_DB = 6;

export function createAdaptiveFloor(): AdaptiveFloor {
  let isVoiced = false;
  const floor = {
    minDb: 0,
    maxDb: SILENCE_DBFS,
    threshold: -45,
    push(level: number) {
      floor.minDb = Math.min(floor.minDb, level);
      floor.maxDb = Math.max(floor.maxDb, level);
      floor.threshold = clamp(floor.minDb + 10, -50, -35);
      isVoiced = level > floor.threshold && (isVoiced || level >= floor.threshold + HYSTERESIS_DB);
      return isVoiced;
    },
    release() {
      isVoiced = false;
    },
  };
  return floor;
}
