/*
 * Holds the characters a person may face and the level at which each situation opens. The two
 * scales are independent: a character has its own minLevel, and a situation gets its level through
 * a lookup by id that defaults to 1.
 */
import type { SituationKey } from "../../../api/trainers/trainer-constants";

/** Whom one has to persuade. */
export interface PersuasionCharacter {
  id: string;
  title: string;
  /** How they begin. */
  line: string;
  /**
   * Compared with the person's level when the reel is built; the library passes it on unfiltered.
   */
  minLevel: number;
}

/**
 * Reel and library keep this order, which runs from level 1 up to level 4.
 */
export const PERSUASION_CHARACTERS: readonly PersuasionCharacter[] = [
  {
    id: "friendly",
    title: "Дружелюбный",
    line: "Здравствуйте. Рассказывайте, я никуда не спешу.",
    minLevel: 1,
  },
  {
    id: "hurry",
    title: "Спешит",
    line: "У меня три минуты, и одна уже прошла.",
    minLevel: 2,
  },
  {
    id: "numbers",
    title: "Считает цифры",
    line: "Слова я прочту потом. Сначала цифры.",
    minLevel: 2,
  },
  {
    id: "doubt",
    title: "Сомневается",
    line: "Не знаю, не знаю… Попробуйте меня убедить.",
    minLevel: 3,
  },
  {
    id: "silent",
    title: "Молчит",
    line: "Угу. Я вас слушаю.",
    minLevel: 3,
  },
  {
    id: "interrupts",
    title: "Перебивает",
    line: "Погодите, погодите. А суть-то в чём?",
    minLevel: 3,
  },
  {
    id: "tough",
    title: "Жёсткий",
    line: "Скажу прямо: лёгкого разговора не будет.",
    minLevel: 4,
  },
  {
    id: "decided",
    title: "Уже решил",
    line: "Вообще-то ответ у меня уже есть. Но говорите.",
    minLevel: 4,
  },
];

/**
 * Typed by SituationKey, so a new key without a level fails to compile. The lookup below widens
 * the type to accept other ids.
 */
const PERSUASION_SITUATION_LEVELS: Readonly<Record<SituationKey, number>> = {
  "new-contact": 1,
  "presentation-opening": 1,
  "job-interview": 2,
  "deadline-request": 2,
  "difficult-question": 3,
  "disagree-with-manager": 3,
  "salary-negotiation": 4,
};

/** Situations that the server adds are open to all. */
export const persuasionMinLevel = (situationId: string): number =>
  (PERSUASION_SITUATION_LEVELS as Partial<Record<string, number>>)[situationId] ?? 1;
