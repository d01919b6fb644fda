import { VOICE_STEP_SECONDS } from "../../../api/schemas/voice-warmup";
import { clamp } from "../../../core/util/clamp";
import { mean } from "../../../core/util/mean";
import { isVoiced } from "./frame-loudness";

const STEADY_MIN_SAMPLES = 12;
const STEADY_DETREND_HALF_WINDOW = 6;
/** A hum swells in and dies away; that is no unevenness. */
const STEADY_TRIM_FRAMES = 2;
const STEADY_DROP_SHARE = 0.1;
const STEADY_FULL_SCALE_DB = 5;

export const TRACE_BOX = { width: 300, height: 80, middle: 40, band: 10 } as const;
export const TRACE_BLOCK_FRAMES = 5;
const TRACE_DETREND_HALF_WINDOW = 2;
const TRACE_DB_PER_BAND = 2;
const TRACE_MARGIN = 2;

/** Decibels above or below the trend; null where there was no voice. */
export type TracePoint = number | null;

const toDecibels = (rms: number) => 20 * Math.log10(rms);

/** Each value less the mean of its neighbourhood. */
const detrend = (values: readonly number[], halfWindow: number) =>
  values.map(
    (value, index) =>
      value - mean(values.slice(Math.max(0, index - halfWindow), index + halfWindow + 1)),
  );

/** The stretches of voice between silences, in decibels. */
function voicedRuns(rmsValues: readonly number[]) {
  const runs: { start: number; decibels: number[] }[] = [];
  rmsValues.forEach((rms, index) => {
    if (!isVoiced(rms)) return;
    if (!isVoiced(rmsValues[index - 1] ?? 0)) runs.push({ start: index, decibels: [] });
    runs.at(-1)?.decibels.push(toDecibels(rms));
  });
  return runs;
}

/** How even the loudness of a hum is, in percent. Null when too little was heard. */
export function steadinessFromRms(rmsValues: readonly number[]): number | null {
  const deviations = voicedRuns(rmsValues)
    .map(({ decibels }) => decibels.slice(STEADY_TRIM_FRAMES, -STEADY_TRIM_FRAMES))
    .flatMap((run) => detrend(run, STEADY_DETREND_HALF_WINDOW))
    .map(Math.abs)
    .sort((a, b) => a - b);
  if (deviations.length < STEADY_MIN_SAMPLES) return null;
  const kept = deviations.slice(0, Math.ceil(deviations.length * (1 - STEADY_DROP_SHARE)));
  return Math.round(clamp(1 - mean(kept) / STEADY_FULL_SCALE_DB, 0, 1) * 100);
}

const averageBlocks = (values: readonly number[], size: number) =>
  Array.from({ length: Math.floor(values.length / size) }, (_, block) =>
    mean(values.slice(block * size, (block + 1) * size)),
  );

function detrendRuns(values: readonly number[], halfWindow: number): TracePoint[] {
  const points: TracePoint[] = values.map(() => null);
  for (const { start, decibels } of voicedRuns(values)) {
    points.splice(start, decibels.length, ...detrend(decibels, halfWindow));
  }
  return points;
}

export const tracePoints = (rmsValues: readonly number[]) =>
  detrendRuns(averageBlocks(rmsValues, TRACE_BLOCK_FRAMES), TRACE_DETREND_HALF_WINDOW);

/** The line in `TRACE_BOX`, as far to the right as the step has come. Empty without points. */
export function steadinessPath(points: readonly TracePoint[], elapsedSec: number): string {
  const { width, height, middle, band } = TRACE_BOX;
  const drawnWidth = width * clamp(elapsedSec / VOICE_STEP_SECONDS, 0, 1);
  const bottom = height - TRACE_MARGIN;
  return points
    .map((deviation, index) => {
      const x = points.length > 1 ? (index * drawnWidth) / (points.length - 1) : 0;
      const y =
        deviation === null
          ? bottom
          : clamp(middle - (deviation / TRACE_DB_PER_BAND) * band, TRACE_MARGIN, bottom);
      return `${index === 0 ? "M" : "L"}${x.toFixed(1)} ${y.toFixed(1)}`;
    })
    .join(" ");
}
