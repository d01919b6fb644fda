import * as v from "valibot";
import { SPEECH_MARK_KINDS } from "../schemas/speech-metrics";

const onAtFirst = v.optional(v.boolean(), true);
const from = (least: number, most: number, initially: number) =>
  v.optional(v.pipe(v.number(), v.minValue(least), v.maxValue(most)), initially);

const speechMarksSettingsSchema = v.object({
  /** So many fillers in 100 words, and the result shows a card about them. */
  fillerCardPer100: from(0.5, 30, 3),
  longPauseSec: from(1, 10, 3),
  categories: v.optional(
    v.object(v.entriesFromList([...SPEECH_MARK_KINDS, "pause"] as const, onAtFirst)),
    {},
  ),
});
export type SpeechMarksSettings = v.InferOutput<typeof speechMarksSettingsSchema>;
export const DEFAULT_SPEECH_MARKS_SETTINGS = v.parse(speechMarksSettingsSchema, {});

const trainerUiSettingsSchema = v.object({
  spin: onAtFirst,
  retake: onAtFirst,
  timer: onAtFirst,
  prep: onAtFirst,
  research: onAtFirst,
  record: onAtFirst,
  analysis: onAtFirst,
  categories: onAtFirst,
  share: onAtFirst,
  speechMarks: v.optional(speechMarksSettingsSchema, {}),
});
/** What a trainer's screen offers. */
export type TrainerUiSettings = v.InferOutput<typeof trainerUiSettingsSchema>;

const ALL_ON = v.parse(trainerUiSettingsSchema, {});
const ALL_OFF: TrainerUiSettings = {
  spin: false,
  retake: false,
  timer: false,
  prep: false,
  research: false,
  record: false,
  analysis: false,
  categories: false,
  share: false,
  speechMarks: DEFAULT_SPEECH_MARKS_SETTINGS,
};

/** Reads the flag "trainer_ui_config" and its config. One wrong value, and the config counts for nothing. */
export function trainerUiSettings({
  enabled,
  config,
}: {
  enabled: boolean;
  config?: unknown;
}): TrainerUiSettings {
  if (!enabled) return ALL_OFF;
  const parsed = v.safeParse(trainerUiSettingsSchema, config ?? {});
  return parsed.success ? parsed.output : ALL_ON;
}
