import { clamp } from "../../../core/util/clamp";

/* How long an intro stays, so that its words can be read without haste. */

const GAME_INTRO_MIN_MS = 3000;
export const SPEECH_INTRO_MIN_MS = 3500;

const LONGEST_MS = 6000;
const FIRST_LOOK_MS = 2000;
const WORD_MS = 300;

type Texts = readonly (string | null | undefined)[];

const introWordCount = (texts: Texts): number =>
  texts
    .filter(Boolean)
    .join(" ")
    .split(/\s+/)
    .filter((word) => word !== "").length;

export const introReadingTime = (texts: Texts, floorMs: number): number =>
  clamp(FIRST_LOOK_MS + WORD_MS * introWordCount(texts), floorMs, LONGEST_MS);

export const introSceneTime = (texts: Texts): number => introReadingTime(texts, GAME_INTRO_MIN_MS);
