/*
 * Holds the picture paths for these screens, keyed by the values that the screens look up.
 */
import type { T10VariantId } from "../../../../api/onboarding/first-run-vocabulary";
import { TRAINER_MASCOTS } from "../../../../ui/trainer-tables";
import type { T10OutcomeKind } from "../model/comparison";

/**
 * Builds a list of layers, in the order given: "pace-base" becomes
 * "/firstrun/observations/pace-base.webp".
 */
const observation = (...layers: string[]) =>
  layers.map((layer) => `/firstrun/observations/${layer}.webp`);

/**
 * Lists are for icons made of layers, single strings for plain images. `fillers`, `pace` and
 * `pauses` are looked up by the key of an observation.
 */
export const T10_AFTER_ART = {
  praise: ["/trainers/b10/record-done@3x.webp"],
  compare: ["/moments/voice-compare-base@3x.webp", "/moments/voice-compare-move@3x.webp"],
  award: "/achievements/mascot-v1/ai_speech.webp",
  bridge: TRAINER_MASCOTS.speechAnalysis,
  fillers: observation("fillers-base", "fillers-move"),
  pace: observation("pace-base"),
  pauses: observation("pauses-base", "pauses-move"),
};

export const T10_OUTCOME_ART: Record<T10OutcomeKind, string> = {
  better: "/states/round-done.webp",
  same: "/states/off-topic.webp",
  worse: "/states/analysis-lost.webp",
};

/**
 * The Record type makes a missing variant a type error.
 */
export const T10_VARIANT_ART: Record<T10VariantId, string> = {
  direct: "/trainers/b10/card-one@2x.webp",
  strengthFirst: "/trainers/b10/card-two@2x.webp",
  withExample: "/trainers/b10/card-three@2x.webp",
};
