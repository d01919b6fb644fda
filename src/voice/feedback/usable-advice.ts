import { type RoundStep, SELF_INTRO_STEPS } from "../speaking/round-steps";

/** What to do better next time: the coach's advice, or a structure where it said nothing of use. */
export type AdviceChoice =
  { kind: "advice"; text: string } | { kind: "structure"; steps: readonly RoundStep[] };

export const STRUCTURE_FALLBACK_TITLE = "Сильная структура";
export const STRUCTURE_FALLBACK_NOTE = "Разбор вышел общим — запишите по этой структуре.";

const MIN_LENGTH = 20;

/** Something went wrong on the way, and its traces came through. */
const BROKEN_ADVICE_PHRASES = [
  "не удалось",
  "нет данных",
  "недостаточно данных",
  "ошибка",
  "n/a",
  "null",
  "undefined",
  "lorem",
  "as an ai",
  "language model",
];

/** Kind words that nobody can act on. */
const GENERIC_ADVICE_PHRASES = [
  "продолжайте",
  "так держать",
  "в том же духе",
  "всё отлично",
  "все отлично",
  "всё хорошо",
  "все хорошо",
  "молодец",
  "отличная работа",
  "хорошая работа",
  "нет замечаний",
  "без замечаний",
  "ничего менять",
  "работайте над собой",
  "тренируйтесь дальше",
  "практикуйтесь",
  "говорите лучше",
  "будьте увереннее",
];

const USELESS_PHRASES = [...BROKEN_ADVICE_PHRASES, ...GENERIC_ADVICE_PHRASES];

function isUsableAdvice(text: string | null | undefined): boolean {
  const advice = text?.trim() ?? "";
  if (advice.length < MIN_LENGTH || !/\p{L}{3}/u.test(advice)) return false;
  if (/[{}[\]<>|]|\b(?:return|function)\b/.test(advice)) return false;
  const lower = advice.toLowerCase();
  return !USELESS_PHRASES.some((phrase) => lower.includes(phrase));
}

export const adviceOrStructure = (text: string | null | undefined): AdviceChoice =>
  isUsableAdvice(text)
    ? { kind: "advice", text: (text ?? "").trim() }
    : { kind: "structure", steps: SELF_INTRO_STEPS };
