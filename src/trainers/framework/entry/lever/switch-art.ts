/*
 * Holds the names, pictures and timings for both sides of the entry switch, per trainer. Paths
 * come from one helper per folder, and sides that look alike are spread from shared bases, with
 * their own fields written after the spread so that they win.
 */
import type { TrainerKey } from "../../../../core/trainer-key";
import type { TrainerExperience } from "../props";

/** A way of practising: its name, and the picture that comes to life when it is chosen. */
export interface SwitchSide {
  /**
   * Names the side for the user, so several trainers replace the shared word with one of their
   * own.
   */
  label: string;
  /** The picture at rest and the one that stays while the side is chosen. */
  art: readonly [idle: string, active: string];
  durationMs: number;
  liftPx: number;
  /** What shows on the way between the two; without it they fade into each other. */
  faces?: readonly { src: string; fromMs: number }[];
}

const artIn =
  (folder: string, density = "") =>
  (name: string) =>
    `/trainers/switch/${folder}/${name}${density}.webp`;

const impromptu = artIn("impromptu");
const diction = artIn("diction");
const selfIntro = artIn("selfpresentation");
const persuasion = artIn("persuasion", "@3x");
const retell = artIn("retell");
const voice = artIn("voice_warmup");
const erudition = artIn("erudition");

/**
 * Not a whole side yet: art is missing, and each user of it has to add its own.
 */
const GAME = { label: "Игра", durationMs: 300, liftPx: 6 };
const PRACTICE = { label: "Практика", durationMs: 250, liftPx: 3 };

/**
 * Both faces start within the 300 ms of the movement, at 90 and at 190, which leaves 110 ms for
 * the last one.
 */
const DIE: SwitchSide = {
  ...GAME,
  art: [impromptu("die-idle"), impromptu("die-active")],
  faces: [
    { src: impromptu("die-frame-090"), fromMs: 90 },
    { src: impromptu("die-frame-190"), fromMs: 190 },
  ],
};
/**
 * Has no faces, so its two pictures fade into each other.
 */
const FOLDER: SwitchSide = {
  ...PRACTICE,
  art: [impromptu("folder-idle"), impromptu("folder-active")],
};

/**
 * The Record type asks for both sides of each trainer key, so a new key doesn't compile until its
 * pictures are entered here.
 */
export const ENTRY_SWITCH_ART: Record<TrainerKey, Record<TrainerExperience, SwitchSide>> = {
  trainer: {
    game: { ...DIE, label: "Случайная тема" },
    practice: { ...FOLDER, label: "Выбрать тему" },
  },
  tongue: {
    game: {
      label: "Разминка",
      art: [diction("warmup-normal"), diction("warmup-active")],
      durationMs: 240,
      liftPx: 2,
    },
    practice: {
      label: "Выбрать карточки",
      art: [diction("cards-normal"), diction("cards-active")],
      durationMs: 280,
      liftPx: 3,
    },
  },
  diagnosis: {
    game: {
      label: "Случайные условия",
      art: [selfIntro("random-normal"), selfIntro("random-active")],
      durationMs: 320,
      liftPx: 6,
    },
    practice: {
      label: "Выбрать условия",
      art: [selfIntro("select-normal"), selfIntro("select-active")],
      durationMs: 260,
      liftPx: 3,
    },
  },
  situation: {
    game: { ...GAME, art: [persuasion("random-normal"), persuasion("random-active")] },
    practice: { ...PRACTICE, art: [persuasion("select-normal"), persuasion("select-active")] },
  },
  speech: { game: DIE, practice: FOLDER },
  retell: {
    game: { ...GAME, art: [retell("read-idle"), retell("read-active")] },
    practice: { ...PRACTICE, art: [retell("text-idle"), retell("text-active")] },
  },
  voice_warmup: {
    game: { ...GAME, art: [voice("breath-idle"), voice("breath-active")] },
    practice: { ...PRACTICE, art: [voice("list-idle"), voice("list-active")] },
  },
  erudition: {
    game: { ...GAME, art: [erudition("letters-idle"), erudition("letters-active")] },
    practice: { ...PRACTICE, art: [erudition("list-idle"), erudition("list-active")] },
  },
};
