/*
 * Holds the texts for each verdict on a retelling and picks the body to show. The verdict comes
 * from the caller; the number of facts changes only the wording of an incomplete one.
 */
import { RETELL_EXCELLENT_WORDS } from "../api/trainers/trainer-constants";

export const RETELL_FACT_COUNT = 3;

export const RETELL_VERDICTS = {
  excellent: {
    title: "Отлично",
    body: `Все три факта на месте, и вы уложились в ${RETELL_EXCELLENT_WORDS} слов. Так и звучит суть.`,
  },
  good: {
    title: "Хорошо",
    body: `Суть передана. В следующий раз попробуйте короче: до ${RETELL_EXCELLENT_WORDS} слов.`,
  },
  long: {
    title: "Длинно",
    body: "Факты есть, но слов слишком много. Уберите подробности и оставьте три главные мысли.",
  },
  incomplete: {
    title: "Неполно",
    body: "Одна из главных мыслей потерялась. Перечитайте образец и попробуйте ещё раз.",
  },
} as const;

/**
 * Taken from the keys above, so a new entry there extends the type by itself.
 */
export type RetellVerdict = keyof typeof RETELL_VERDICTS;

export function retellVerdictBody(verdict: RetellVerdict, factsCount: number): string {
  // The table's text for an incomplete retelling speaks of one lost idea, which fits two facts out
  // of three. None and one need their own sentences.
  if (verdict === "incomplete" && factsCount <= 0) {
    return "Главные мысли не прозвучали. Перечитайте образец и попробуйте ещё раз.";
  }
  if (verdict === "incomplete" && factsCount === 1) {
    return "Две главные мысли потерялись. Перечитайте образец и попробуйте ещё раз.";
  }
  return RETELL_VERDICTS[verdict].body;
}

/** Where the day's retellings are used up. */
export const retellGateCopy = () => ({
  title: "На сегодня пересказы закончились.",
  note: "Завтра можно продолжить.",
});
