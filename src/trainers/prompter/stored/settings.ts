/*
 * Reads and writes the speed, the settings and the text view, and words the speed for display.
 * What comes out of the storage is checked first, and an unknown value gives way to a default. The
 * speed is normalized both when it is read and when it is stored.
 */
import { asRecord } from "../../../api/readers";
import {
  readStoredJson,
  readStoredText,
  writeStoredJson,
  writeStoredText,
} from "../../../core/storage";
import { clamp } from "../../../core/util/clamp";
import { PROMPTER_BASE_WPM } from "../../../ui/kit/prompter";
import { type PrompterTextView, TEXT_VIEWS } from "../texts/text-views";

/* How the prompter shows a text. All of it belongs to the device, not to an account. */

const SPEED_KEY = "sanvel.speech.teleprompterSpeed";
const SETTINGS_KEY = "sanvel.speech.prompterV2.settings";
const VIEW_KEY = "sanvel.speech.textView";

export const SPEED_RANGE = { min: 0.5, max: 6, step: 0.25 };

export function normalizeSpeed(value: number): number {
  // 1.3 / 0.25 is 5.2, which rounds to 5 steps and gives 1.25; 9 is held at 6. NaN and infinities
  // give 1.
  const { min, max, step } = SPEED_RANGE;
  return Number.isFinite(value) ? clamp(Math.round(value / step) * step, min, max) : 1;
}

export const stepSpeed = (speed: number, direction: -1 | 1) =>
  normalizeSpeed(speed + direction * SPEED_RANGE.step);
export const speedLabel = (speed: number) => `${normalizeSpeed(speed)}×`;
export const wordsPerMinuteLabel = (speed: number) =>
  `${Math.round(speed * PROMPTER_BASE_WPM)} слов/мин`;

/**
 * The fallback acts on the text: without it an empty one would become the number 0 and then the
 * minimum of 0.5, not 1.
 */
export const readSpeed = () => normalizeSpeed(Number(readStoredText(SPEED_KEY) || 1));
export const storeSpeed = (speed: number): void =>
  void writeStoredText(SPEED_KEY, String(normalizeSpeed(speed)));

export const PROMPTER_FONTS = ["sm", "md", "lg"] as const;
export type PrompterFont = (typeof PROMPTER_FONTS)[number];

export interface PrompterSettings {
  mirror: boolean;
  countdown: boolean;
  font: PrompterFont;
}

export const DEFAULT_PROMPTER_SETTINGS: PrompterSettings = {
  mirror: false,
  countdown: false,
  font: "md",
};

function normalizePrompterSettings(value: unknown): PrompterSettings {
  // Only a real `true` switches something on; a stored "true" or 1 counts as off.
  const { mirror, countdown, font } = asRecord(value);
  return {
    mirror: mirror === true,
    countdown: countdown === true,
    font: PROMPTER_FONTS.find((known) => known === font) ?? DEFAULT_PROMPTER_SETTINGS.font,
  };
}

export const readPrompterSettings = () => readStoredJson(SETTINGS_KEY, normalizePrompterSettings);
export const storePrompterSettings = (settings: PrompterSettings): void =>
  void writeStoredJson(SETTINGS_KEY, settings);

/** Holds for this visit where the storage takes nothing. */
let lastView: PrompterTextView = "full";

/**
 * A known stored view wins; `lastView` answers when nothing is stored or the name isn't in
 * TEXT_VIEWS.
 */
export function readTextView(): PrompterTextView {
  const stored = readStoredText(VIEW_KEY);
  return TEXT_VIEWS.find((view) => view === stored) ?? lastView;
}

export function storeTextView(view: PrompterTextView): void {
  lastView = view;
  writeStoredText(VIEW_KEY, view);
}
