import type { AudioFeatures } from "../../api/schemas/speech-metrics";

/** Twenty seconds, fifteen of them spoken, with pauses of these lengths. */
export const measuredTake = (pausesSec: number[]): AudioFeatures => ({
  version: "audio-features-v1",
  source: "local-rms",
  captureDurationSec: 20,
  observedDurationSec: 20,
  audibleDurationSec: 15,
  interrupted: false,
  reliability: "measured",
  thresholdDbfs: -45,
  hysteresisDb: 6,
  minIntervalMs: 500,
  lowVolume: {
    count: pausesSec.length,
    totalDurationSec: pausesSec.reduce((sum, seconds) => sum + seconds, 0),
    longestDurationSec: Math.max(0, ...pausesSec),
    intervals: pausesSec.map((durationSec, index) => ({ startSec: index * 5, durationSec })),
  },
});
