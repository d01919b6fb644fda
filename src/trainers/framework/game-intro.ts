import type { TrainerHue } from "../../ui/trainer-hue";
import type { GAME_INTRO_NO_START_ON_LEAVE } from "../../ui/trainer-tables";
import { HUE_PALETTES } from "./palette";

/** Whose intro the server can switch on. The text coach has two. */
export type IntroKey = keyof typeof GAME_INTRO_NO_START_ON_LEAVE;

/** Paths of a picture and of the one that takes its place when it doesn't come. */
export interface IntroArt {
  src: string;
  fallback: string;
}

/** What a round is about, shown large before it begins. */
export interface GameIntroScene {
  hero: IntroArt;
  /** The hero in a circle. */
  round?: boolean;
  /** Uses the width of the screen. */
  wide?: boolean;
  kicker?: string;
  /** Comes word by word. */
  line?: string;
  sub?: string;
  /** A small picture or a letter at the hero's edge. */
  badge?: { art: IntroArt } | { letter: string };
  /** Somebody who says something. */
  talk?: { art: IntroArt; name: string; bubble: string };
  /** The colour of the line. */
  hue?: string;
  /** In place of the time that the words take to read. */
  sceneMs?: number;
}

const HUES: Record<IntroKey, TrainerHue> = {
  impromptu: "impromptu",
  self_presentation: "speech-analysis",
  persuasion: "persuasion",
  retell: "retell",
  diction: "diction",
  voice: "voice-warmup",
  erudition: "erudition",
};

export const GAME_INTRO_HUES = Object.fromEntries(
  Object.entries(HUES).map(([key, hue]) => [key, HUE_PALETTES[hue].deep]),
) as Record<IntroKey, string>;
