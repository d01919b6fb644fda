/*
 * Turns the loosely shaped config of the home layout's start-now block into a complete, typed one.
 * The block's raw config is looked up by its key, and each trainer then begins from built-in texts
 * and palette, with the entries of the same id laid over it one after another. So the result
 * follows the order of the key list, not that of the entries, and entries with an unknown id are
 * ignored. Colours and links that can't be used become null.
 */
import { sixDigitColour } from "../../core/hex-colour";
import type { TrainerKey } from "../../core/trainer-key";
import type { HomeLayoutBlock } from "../home/home";
import { asRecord, listOf, oneOf, trimmedValue } from "../readers";

/** The trainers that the server names and orders, in the order of their tiles. */
export const BASE_TRAINER_KEYS = [
  "tongue",
  "trainer",
  "diagnosis",
  "situation",
  "speech",
] as const satisfies TrainerKey[];
export type BaseTrainerKey = (typeof BASE_TRAINER_KEYS)[number];

const PALETTES = ["primary", "secondary", "blend", "ink", "warm", "white", "custom"] as const;

export interface StartNowAction {
  id: BaseTrainerKey;
  title: string;
  description: string;
  enabled: boolean;
  coverUrl: string | null;
  practiceCoverUrl: string | null;
  palette: (typeof PALETTES)[number];
  /**
   * Can stand beside a named palette too; what parsing ensures is the reverse, that "custom" never
   * comes without a colour.
   */
  paletteColor: string | null;
  titleColor: string | null;
}

export interface StartNowConfig {
  title: string;
  caption: string;
  actions: StartNowAction[];
}

const DEFAULTS: Record<
  BaseTrainerKey,
  Pick<StartNowAction, "title" | "description" | "palette">
> = {
  tongue: {
    title: "Тренажер на дикцию",
    description: "От простого к сложному",
    palette: "primary",
  },
  trainer: {
    title: "Экспромт на случайную тему",
    description: "Формулирование мыслей",
    palette: "secondary",
  },
  diagnosis: {
    title: "AI разбор речи",
    description: "Минута о себе - оценка речи",
    palette: "blend",
  },
  situation: {
    title: "AI тренировка убедительности",
    description: "Ситуации в общении, аргументы, защита позиции",
    palette: "ink",
  },
  speech: {
    title: "Подготовка структуры к выступлению с AI-помощником",
    description: "Телесуфлёр",
    palette: "warm",
  },
};

const defaultAction = (id: BaseTrainerKey): StartNowAction => ({
  id,
  ...DEFAULTS[id],
  enabled: true,
  coverUrl: null,
  practiceCoverUrl: null,
  paletteColor: null,
  titleColor: null,
});

const colourOf = (value: unknown) => sixDigitColour(value) ?? null;

function linkOf(value: unknown) {
  const link = trimmedValue(value);
  // Only absolute http or https links pass: "/covers/a.png" becomes null.
  return link && /^https?:\/\//i.test(link) ? link : null;
}

/** What an entry doesn't name stays as it was; what it names wrongly goes. */
function changedAction(action: StartNowAction, entry: Record<string, unknown>): StartNowAction {
  // Goes by whether the key is present, not by its value: a coverUrl that can't be read clears the
  // cover of an earlier entry, while an entry without the key leaves that cover in place.
  const own = <Name extends "coverUrl" | "practiceCoverUrl" | "paletteColor" | "titleColor">(
    name: Name,
    read: (value: unknown) => string | null,
  ) => (Object.hasOwn(entry, name) ? read(entry[name]) : action[name]);

  // An unknown palette name counts as none given, so the palette reached so far stays.
  const palette = oneOf(entry.palette, PALETTES) ?? action.palette;
  // Read before the result is built, as the palette depends on it: "custom" without a usable
  // colour, whether new or carried over, falls back to "white".
  const paletteColor = own("paletteColor", colourOf);
  return {
    id: action.id,
    title: trimmedValue(entry.label) ?? action.title,
    description: trimmedValue(entry.description) ?? action.description,
    enabled: entry.enabled !== false,
    coverUrl: own("coverUrl", linkOf),
    practiceCoverUrl: own("practiceCoverUrl", linkOf),
    palette: palette === "custom" && !paletteColor ? "white" : palette,
    paletteColor,
    titleColor: own("titleColor", colourOf),
  };
}

/** Always has all five trainers, whatever the server sent of them. */
export function parseStartNowConfig(config: unknown): StartNowConfig {
  const { title, caption, actions } = asRecord(config);
  const entries = listOf(actions, asRecord);
  return {
    title: trimmedValue(title) ?? "Начни сейчас",
    caption: trimmedValue(caption) ?? "Практика на сегодня — выберите тренажёр",
    actions: BASE_TRAINER_KEYS.map((id) =>
      entries.filter((entry) => entry.id === id).reduce(changedAction, defaultAction(id)),
    ),
  };
}

/**
 * Undefined when there are no blocks or none has this key; parsing that gives the defaults.
 */
export const startNowWidgetConfig = (blocks: readonly HomeLayoutBlock[] | undefined) =>
  blocks?.find(({ key }) => key === "start_now")?.config;
