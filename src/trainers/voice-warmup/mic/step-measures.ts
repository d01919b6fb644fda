import { createStore } from "../../../core/store";
import { isVoiced, meterLevel } from "../measure/frame-loudness";
import { detectPitch, rangeFromPitches } from "../measure/pitch";
import {
  steadinessFromRms,
  TRACE_BLOCK_FRAMES,
  type TracePoint,
  tracePoints,
} from "../measure/steadiness";
import type { MicStep } from "./silence-watcher";

const RANGE_BLOCK_PITCHES = 4;

export type StepMeasures = ReturnType<typeof createStepMeasures>;

/** What one step has heard. Each figure has a store of its own, so a frame redraws only what shows it. */
export function createStepMeasures(step: MicStep) {
  const loudness: number[] = [];
  const pitches: number[] = [];
  const level = createStore(0);
  const pitchHz = createStore<number | null>(null);
  const trace = createStore<readonly TracePoint[]>([]);
  /** The steadiness or the range so far. */
  const soFar = createStore<number | null>(null);

  const result = () =>
    step === "resonance" ? steadinessFromRms(loudness) : rangeFromPitches(pitches);

  function addLoudness(rms: number) {
    if (loudness.push(rms) % TRACE_BLOCK_FRAMES !== 0) return;
    trace.set(tracePoints(loudness));
    soFar.set(result());
  }

  function addPitch(pitch: number | null) {
    if (pitch === null) return;
    pitchHz.set(Math.round(pitch));
    if (pitches.push(pitch) % RANGE_BLOCK_PITCHES === 0) soFar.set(result());
  }

  return {
    level,
    pitchHz,
    trace,
    soFar,
    result,
    addFrame(samples: Float32Array, sampleRate: number, rms: number) {
      level.set(meterLevel(rms));
      if (step === "resonance") addLoudness(rms);
      else if (isVoiced(rms)) addPitch(detectPitch(samples, sampleRate));
    },
    /** For a stream that begins: what the last one measured stays. */
    clearLive() {
      level.set(0);
      pitchHz.set(null);
    },
  };
}
