/*
 * Turns seconds into a place in the breathing pattern, for the guide on screen and for the cycles
 * that are saved.
 */
import {
  BREATH_CYCLE_SECONDS,
  BREATH_PATTERN,
  VOICE_STEP_SECONDS,
} from "../../../api/schemas/voice-warmup";

export type BreathPhase = keyof typeof BREATH_PATTERN;

/**
 * Rounds down, so an unfinished cycle isn't counted: 27 s at 14 s each gives 1.
 */
export const breathingCyclesFor = (seconds: number) => Math.floor(seconds / BREATH_CYCLE_SECONDS);

export const STEP_CYCLES = Math.max(1, breathingCyclesFor(VOICE_STEP_SECONDS));

/** From 1. The few seconds after the last whole cycle still belong to it. */
export const currentCycleAt = (seconds: number) =>
  Math.min(STEP_CYCLES, breathingCyclesFor(seconds) + 1);

/**
 * Each phase includes its first moment and not its last. With 4 s in, 4 s held and a cycle of 14
 * s, 60 s is 4 s into the fifth: a hold with 4 s left.
 */
export function breathPhaseAt(seconds: number): { phase: BreathPhase; secondsLeft: number } {
  const { inhale, hold } = BREATH_PATTERN;
  const time = seconds % BREATH_CYCLE_SECONDS;
  if (time < inhale) return { phase: "inhale", secondsLeft: inhale - time };
  if (time < inhale + hold) return { phase: "hold", secondsLeft: inhale + hold - time };
  return { phase: "exhale", secondsLeft: BREATH_CYCLE_SECONDS - time };
}
