/*
 * Judges one frame's loudness: silent or voiced, and how full the meter stands.
 */
import { clamp } from "../../../core/util/clamp";
import { meanSquare } from "../../../voice/measure/loudness";

const SILENCE_RMS = 0.01;
const METER_FULL_RMS = 0.25;

export const frameRms = (samples: ArrayLike<number>) => Math.sqrt(meanSquare(samples));

/**
 * NaN and Infinity count as silence.
 */
export const isVoiced = (rms: number) => Number.isFinite(rms) && rms >= SILENCE_RMS;

/**
 * 0.125 fills half, and anything from 0.25 up fills it.
 */
export const meterLevel = (rms: number) => clamp(rms / METER_FULL_RMS, 0, 1);
