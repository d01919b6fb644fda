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
  "n/a",
  "null",
  "undefined",
  "lorem",
  "as an ai",
  "language model",
];

/** What such a sentence says can't be acted on by itself. */
const GENERIC_ADVICE_PHRASES = [
  "ошибка",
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

const SENTENCES = /.+?(?:[.!?…]+(?=\s|$)|$)/gsu;

const holdsNone = (phrases: readonly string[]) => (sentence: string) => {
  const lower = sentence.toLowerCase();
  return !phrases.some((phrase) => lower.includes(phrase));
};

/** Without the sentences that came out broken; null when no other one can be acted on. */
function usableAdvice(text: string): string | null {
  if (/[{}[\]<>|]|\b(?:return|function)\b/.test(text)) return null;
  const whole = (text.match(SENTENCES) ?? []).filter(holdsNone(BROKEN_ADVICE_PHRASES));
  const useful = whole.filter(holdsNone(GENERIC_ADVICE_PHRASES)).join("").trim();
  return useful.length >= MIN_LENGTH && /\p{L}{3}/u.test(useful) ? whole.join("").trim() : null;
}

export function adviceOrStructure(text: string | null | undefined): AdviceChoice {
  const advice = usableAdvice(text ?? "");
  return advice ? { kind: "advice", text: advice } : { kind: "structure", steps: SELF_INTRO_STEPS };
}
