/*
 * Chooses between the large intro edition of a picture and its ordinary one, and loads pictures
 * ahead, so that a scene can wait for them before it starts.
 */
import { isImagePrimed, primeImage } from "../../../ui/brand/load-ahead";
import type { IntroArt } from "../game-intro";

/** Pictures that have a large edition for intros. */
const INTRO_ART_NAMES = [
  "listener-new-team",
  "listener-colleagues",
  "listener-client",
  "listener-mentor",
  "listener-recruiter",
  "listener-investor",
  "listener-jury",
  "listener-stranger",
  "listener-organizer",
  "listener-manager",
  "listener-audience",
  "listener-hr-director",
  "listener-partner",
  "listener-host",
  "mood-friendly",
  "mood-hurry",
  "mood-numbers",
  "mood-silent",
  "mood-interrupts",
  "mood-tough",
  "mood-doubt",
  "mood-decided",
  "voice-resonance-base@2x",
];

/**
 * "mood-hurry" is listed and gives /trainers/intro/mood-hurry.webp; a name outside the list gets
 * the fallback as its source too.
 */
export const introArtSource = (name: string, fallback: string): IntroArt => ({
  src: INTRO_ART_NAMES.includes(name) ? `/trainers/intro/${name}.webp` : fallback,
  fallback,
});

/**
 * The fallback is requested after the first picture has been tried and isn't there, which spares a
 * second download.
 */
async function preloadArt({ src, fallback }: IntroArt) {
  await primeImage(src);
  if (!isImagePrimed(src)) await primeImage(fallback);
}

/** Settles once every picture can be shown, or never will. */
export const preloadIntroArts = async (arts: readonly IntroArt[]): Promise<void> =>
  void (await Promise.all(arts.map(preloadArt)));
