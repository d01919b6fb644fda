/*
 * Builds the requests for a speaker's first self-introductions, spoken or written. Spoken takes go
 * through `spoken`, which adds the shared scenario and brings the duration into range; each
 * builder then lays its own prompt, outcome and first-run or training fields over that. Nothing is
 * sent or stored here, and the caller brings the `clientSessionId`.
 */
import type { T10VariantId } from "../../api/onboarding/first-run-vocabulary";
import type { AudioFeatures } from "../../api/schemas/speech-metrics";
import { SITUATION_TITLES } from "../../api/trainers/situation-titles";
import {
  FIRST_MINUTE_MAX_SEC,
  FIRST_RUN_PHRASE_MAX_SEC,
  SELF_INTRO_SCENARIO_ID,
} from "../../api/trainers/trainer-constants";
import type { AudioFormat } from "../../core/audio-format";
import { clamp } from "../../core/util/clamp";
import type { FirstRunFields, TextAnalyzeRequest, VoiceAnalyzeRequest } from "./analyze-request";

/* The first things that people say about themselves: the first run's phrase, and the first minute. */

const FIRST_RUN_PHRASE_TOPIC =
  "Как вас зовут, чем вы занимаетесь и что у вас получается лучше всего";

export const FIRST_MINUTE_TOPIC = "Расскажите, чем вы занимаетесь и чем полезны людям";
export const FIRST_MINUTE_HINTS = ["Кто я", "Чем полезен", "Пример"] as const;

/** Neither is recorded behind anybody's back. */
export const STOPPED_WHEN_HIDDEN =
  "Запись остановилась, когда приложение свернули. Запишите ещё раз.";

/** The place of a take in the two-take first run. */
export type FirstRunChain =
  { attempt: 1 } | { attempt: 2 | 3; previousSessionId: string; variant?: T10VariantId | null };

interface SpokenTake {
  clientSessionId: string;
  audioBase64: string;
  audioFormat: AudioFormat;
  audioDurationSec: number;
  audioFeatures?: AudioFeatures | null;
}

const SCENARIO = {
  scenarioId: SELF_INTRO_SCENARIO_ID,
  scenarioTitle: SITUATION_TITLES[SELF_INTRO_SCENARIO_ID],
  saveToHistory: true,
};

/**
 * `as const` keeps `firstRunPhrase` the literal `true` that `FirstRunFields` asks for; otherwise
 * it would widen to `boolean`.
 */
const PHRASE = {
  targetOutcome: "Кто я → чем занимаюсь → что получается лучше всего",
  firstRunPhrase: true,
} as const;

/**
 * Rounds before clamping, so 0.3 seconds becomes 0 and then 1, the least a request may carry, and
 * a recording that ran over is given as `maxSec`. Null `audioFeatures` are left out, because the
 * request type knows them only as set or absent.
 */
const spoken = ({ audioFeatures, audioDurationSec, ...take }: SpokenTake, maxSec: number) => ({
  ...SCENARIO,
  ...take,
  ...(audioFeatures && { audioFeatures }),
  mode: "voice" as const,
  audioDurationSec: clamp(Math.round(audioDurationSec), 1, maxSec),
  consentVersion: "voice-ai-v1" as const,
});

/**
 * A first attempt gets only the flow, since a missing `firstRunAttempt` means the first. Attempt 2
 * after session "s1" with a null variant gives the flow, 2 and "s1", and no `firstRunVariant`.
 */
function chainFields(chain?: FirstRunChain | null): FirstRunFields {
  if (!chain) return {};
  if (chain.attempt === 1) return { firstRunFlow: "t10" };
  return {
    firstRunFlow: "t10",
    firstRunAttempt: chain.attempt,
    previousSessionId: chain.previousSessionId,
    ...(chain.variant && { firstRunVariant: chain.variant }),
  };
}

/**
 * `chain` is taken out before the spread: the whole request is serialized for sending, so it would
 * otherwise travel along.
 */
export const firstRunPhraseVoiceRequest = ({
  chain,
  ...take
}: SpokenTake & { chain?: FirstRunChain | null }): VoiceAnalyzeRequest => ({
  ...spoken(take, FIRST_RUN_PHRASE_MAX_SEC),
  ...PHRASE,
  ...chainFields(chain),
  scenarioPrompt: `${FIRST_RUN_PHRASE_TOPIC}. Одна фраза до ${FIRST_RUN_PHRASE_MAX_SEC} секунд.`,
});

/**
 * Shares `PHRASE` with the spoken form, so both aim at the same outcome. `consentVersion` stays
 * unset, which a text request allows.
 */
export const firstRunPhraseTextRequest = (take: {
  clientSessionId: string;
  text: string;
  chain?: FirstRunChain | null;
}): TextAnalyzeRequest => ({
  ...SCENARIO,
  ...PHRASE,
  ...chainFields(take.chain),
  mode: "text",
  clientSessionId: take.clientSessionId,
  text: take.text.trim(),
  scenarioPrompt: `${FIRST_RUN_PHRASE_TOPIC}. Две-три фразы, написанные текстом.`,
});

/** With `firstSessionId` it is the second attempt. */
export const firstMinuteVoiceRequest = ({
  firstSessionId,
  ...take
}: SpokenTake & { firstSessionId?: string | null }): VoiceAnalyzeRequest => ({
  ...spoken(take, FIRST_MINUTE_MAX_SEC),
  scenarioPrompt: `${FIRST_MINUTE_TOPIC}. Кто я → чем полезен → пример.`,
  targetOutcome: "Кто я → чем полезен → пример",
  training: firstSessionId ? { firstSessionId } : { firstMinute: true },
});
