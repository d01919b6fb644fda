/*
 * Turns what a trainer has drawn into the scene its intro shows: a large picture, a few short
 * texts, a hue and sometimes a badge or a speech bubble. The builders only assemble data; picture
 * paths come from the art helpers, and names without a picture of their own get a general cover.
 * Builders whose subject may not be drawn yet return null, and the intro hook then begins the
 * round at once.
 */
import { countWithPluralRu } from "../../../core/plural-ru";
import { ENTRY_REEL_ART, libraryToTopicPath, reelCoverPath, topicCoverPath } from "../art";
import type { PersuasionCharacter } from "../catalog/persuasion";
import { GAME_INTRO_HUES, type GameIntroScene, type IntroArt } from "../game-intro";
import { introArtSource } from "./art";

/* What each trainer's intro shows. Null: there is nothing to show yet. */

interface Titled {
  id: string;
  title: string;
}

/**
 * There is one edition of these covers, so the fallback is the same path.
 */
const topicArt = (name: string): IntroArt => {
  const path = topicCoverPath(name);
  return { src: path, fallback: path };
};

/** A small cover, and the large one of the same name. */
const enlarged = (cover: string): IntroArt => ({ src: libraryToTopicPath(cover), fallback: cover });

/**
 * An empty topic counts as none, just like null.
 */
export const impromptuIntroScene = ({
  sphere,
  topic,
  cover,
}: {
  sphere: string;
  topic: string | null;
  cover: string;
}): GameIntroScene | null =>
  topic
    ? { hero: enlarged(cover), kicker: sphere, line: topic, hue: GAME_INTRO_HUES.impromptu }
    : null;

/**
 * The situation gives the large picture and the listener the small one in the badge. The portrait
 * falls back to its reel cover.
 */
export function selfIntroIntroScene({
  situation,
  listener,
}: {
  situation: Titled;
  listener: Titled;
}): GameIntroScene {
  const portrait = ENTRY_REEL_ART.listener(listener.id);
  return {
    hero: topicArt(ENTRY_REEL_ART.selfSituation(situation.id) ?? "cover-self-introduction"),
    kicker: situation.title,
    line: `Слушатель: ${listener.title}`,
    badge: { art: introArtSource(portrait, reelCoverPath(portrait)) },
    hue: GAME_INTRO_HUES.self_presentation,
  };
}

/**
 * With a mood picture the character speaks: the line goes into a bubble beside the name, and the
 * scene has no main line. Without one the line itself is the main line and the name isn't shown.
 */
export function persuasionIntroScene({
  situation,
  character,
}: {
  situation: Titled;
  character: Pick<PersuasionCharacter, "id" | "title" | "line">;
}): GameIntroScene {
  const { title: name, line } = character;
  const mood = ENTRY_REEL_ART.mood(character.id);
  return {
    hero: topicArt(ENTRY_REEL_ART.persuasionSituation(situation.id) ?? "cover-persuasion-manager"),
    kicker: situation.title,
    ...(mood
      ? { talk: { art: introArtSource(mood, reelCoverPath(mood)), name, bubble: line } }
      : { line }),
    hue: GAME_INTRO_HUES.persuasion,
  };
}

/**
 * The kicker depends on whether retellSec was passed at all, so 0 would still count as a time. A
 * readSec of 21 alone gives «21 секунда на чтение»; 20 with a retellSec of 30 gives «Чтение 20 с ·
 * пересказ 30 с».
 */
export const retellIntroScene = ({
  level,
  readSec,
  retellSec,
  title,
  words,
}: {
  level: number;
  readSec: number;
  retellSec?: number;
  title: string;
  words: number;
}): GameIntroScene => ({
  hero: topicArt(ENTRY_REEL_ART.retellLevel(level) ?? "cover-retell-level-1"),
  kicker:
    retellSec === undefined
      ? `${countWithPluralRu(readSec, "секунда", "секунды", "секунд")} на чтение`
      : `Чтение ${readSec} с · пересказ ${retellSec} с`,
  line: title,
  sub: countWithPluralRu(words, "слово", "слова", "слов"),
  hue: GAME_INTRO_HUES.retell,
  sceneMs: 2000, // there is enough to read after it
});

/**
 * The tempo is put in lower case because it follows the mode in one phrase: «Скороговорки» and
 * «Обычный» become «Скороговорки · обычный».
 */
export const dictionIntroScene = ({
  card,
  mode,
  tempo,
  cover,
}: {
  card: string | null;
  mode: string;
  tempo: string;
  cover: string;
}): GameIntroScene | null =>
  card
    ? {
        hero: enlarged(cover),
        kicker: `${mode} · ${tempo.toLowerCase()}`,
        line: card,
        hue: GAME_INTRO_HUES.diction,
      }
    : null;

/**
 * round gives the hero its own class; the exercise is the main line, and without one there is no
 * scene.
 */
export const voiceIntroScene = ({
  exercise,
}: {
  exercise: string | null;
}): GameIntroScene | null =>
  exercise
    ? {
        hero: introArtSource(
          "voice-resonance-base@2x",
          "/achievements/mascot-v1/breath_resonance.webp",
        ),
        round: true,
        kicker: "Резонанс сегодня",
        line: exercise,
        hue: GAME_INTRO_HUES.voice,
      }
    : null;

/**
 * The badge holds the letter itself, so this scene has just its hero to load.
 */
export const eruditionIntroScene = ({
  word,
  letter,
}: {
  word: string;
  letter: string;
}): GameIntroScene => ({
  hero: topicArt(ENTRY_REEL_ART.eruditionWord(word) ?? "cover-erudition-walk"),
  kicker: `Синонимы · на букву ${letter}`,
  line: `«${word}»`,
  badge: { letter },
  hue: GAME_INTRO_HUES.erudition,
});
