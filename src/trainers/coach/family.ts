import { TAKE_MAX_TEXT } from "../../api/trainers/trainer-constants";
import { PERSUASION_SCENARIOS, SELF_INTRO_SCENARIO } from "./scenarios";

/* The coach is two trainers. Each goes by another name in the entry, on the server and in the pictures. */

export const SELF_PRESENTATION = {
  kind: "self",
  trainer: "diagnosis",
  /** What the server calls it in counters, histories and ratings. */
  serverKey: "diagnosis",
  introKey: "self_presentation",
  hue: "speech-analysis",
  title: "Самопрезентация",
  description:
    "Поможем рассказать о себе ясно: запишите речь, внесите правки и сравните две записи.",
  time: "1 минута",
  art: "/trainers/modes/self_presentation.webp",
  scenarios: [SELF_INTRO_SCENARIO],
} as const;

export const PERSUASION = {
  kind: "persuasion",
  trainer: "situation",
  serverKey: "persuasion",
  introKey: "persuasion",
  hue: "persuasion",
  title: "Убеждение",
  description:
    "Подготовьте убедительный ответ: выберите ситуацию, найдите аргумент и предложите следующий шаг.",
  time: `до ${TAKE_MAX_TEXT}`,
  art: "/trainers/modes/persuasion.webp",
  scenarios: PERSUASION_SCENARIOS,
} as const;

export type CoachFamily = typeof SELF_PRESENTATION | typeof PERSUASION;

export const familyOf = (lockScenario = false): CoachFamily =>
  lockScenario ? SELF_PRESENTATION : PERSUASION;
