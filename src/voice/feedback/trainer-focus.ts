import type { CoachAnalysis } from "../../api/schemas/coach-analysis";
import type { DictionRating } from "../../api/schemas/diction";
import { RETELL_EXCELLENT_WORDS } from "../../api/trainers/trainer-constants";
import { isAndroidShell, isComputer, runsInNativeShell } from "../../core/host/kind";
import { cleanModelText, cleanModelTexts } from "./analysis";
import { EMPTY_FOCUS } from "./focus";
import type { FocusFeedback } from "./focus-feedback";

/* What the drills and games say first: they have no criteria, only figures of their own. */

interface RetellOutcome {
  /** One for each main thought of the text. */
  factsConveyed: readonly boolean[];
  /** Details that belong to none of them. */
  extras: readonly string[];
  verdict: string;
}

const LOST_THOUGHTS = ["Одна мысль потерялась", "Две мысли потерялись", "Три мысли не прозвучали"];

export function retellFocusFeedback(
  { factsConveyed, extras, verdict }: RetellOutcome,
  text: { facts: readonly string[] },
  fillers: number,
): FocusFeedback {
  const lost = text.facts.filter((_, index) => !factsConveyed[index]).length;
  if (lost > 0) {
    return {
      ...EMPTY_FOCUS,
      title: LOST_THOUGHTS[Math.min(lost, LOST_THOUGHTS.length) - 1] ?? null,
      doIt: "Пока читаете, назовите себе три мысли текста — и перескажите их по порядку.",
    };
  }
  const [extra] = cleanModelTexts(extras);
  if (extra) {
    return {
      ...EMPTY_FOCUS,
      title: "Лишнее уводит от сути",
      quote: extra,
      note: "— этого в главных мыслях не было",
      doIt: "Держитесь трёх мыслей текста, подробности можно опустить.",
    };
  }
  if (verdict === "long") {
    return {
      ...EMPTY_FOCUS,
      title: "Все мысли на месте, но слов много",
      doIt: `Скажите то же короче: до ${RETELL_EXCELLENT_WORDS} слов.`,
    };
  }
  if (verdict === "good") {
    return {
      ...EMPTY_FOCUS,
      title: "Все три мысли на месте",
      doIt: `Для «Отлично» скажите то же короче: до ${RETELL_EXCELLENT_WORDS} слов.`,
    };
  }
  if (fillers > 0) {
    return {
      ...EMPTY_FOCUS,
      title: `Слова-паразиты: ${fillers}`,
      doIt: "Вместо «ну» и «э-э» — секунда тишины.",
    };
  }
  return { ...EMPTY_FOCUS, title: "Все три мысли на месте — держите темп" };
}

interface WarmupDay {
  today: { rangeSemitones: number | null; steadinessPercent: number | null } | null;
  tip?: { text?: string | null } | null;
}

export function unmeasuredWarmupAdvice(): string {
  const inShell = isAndroidShell() ? "настройках телефона" : "настройках iPhone";
  const where = runsInNativeShell() ? inShell : "Telegram или браузере";
  return `Проверьте доступ к микрофону в ${where} и повторите разминку. На шагах 2 и 3 говорите рядом с ${isComputer() ? "микрофоном" : "телефоном"}.`;
}

export function warmupFocusFeedback({ today, tip }: WarmupDay): FocusFeedback {
  const isUnmeasured = today?.rangeSemitones === null && today.steadinessPercent === null;
  if (!isUnmeasured) return { ...EMPTY_FOCUS, doIt: cleanModelText(tip?.text) };
  return {
    ...EMPTY_FOCUS,
    title: "Нет измерений голоса",
    doIt: unmeasuredWarmupAdvice(),
  };
}

interface StoryOutcome {
  total: number;
  /** Phrases said in time. */
  said: number;
  /** Per phrase. */
  averageSec: number | null;
}

export function storyFocusFeedback({ total, said, averageSec }: StoryOutcome): FocusFeedback {
  if (said < total) {
    return {
      ...EMPTY_FOCUS,
      doIt: "Начинайте сразу со слова на букву — продолжение придёт само.",
    };
  }
  const isSlow = averageSec !== null && averageSec > 5;
  return {
    ...EMPTY_FOCUS,
    doIt: isSlow
      ? "Попробуйте уложиться в 5 секунд на фразу."
      : "Все фразы вовремя и быстро — держите этот темп.",
  };
}

export const synonymFocusFeedback = ({
  analysis,
  verdictNote,
}: {
  analysis?: CoachAnalysis | null;
  verdictNote: string;
}): FocusFeedback => ({
  ...EMPTY_FOCUS,
  doIt: cleanModelTexts(analysis?.growthPoints)[0] ?? verdictNote,
});

/** How people rated their own cards, in the order of the cards; null for one not rated. */
export function dictionRatingTally(ratings: readonly (DictionRating | null)[]) {
  const firstHard = ratings.findIndex((rating) => rating !== null && rating !== "clean");
  return {
    clean: ratings.filter((rating) => rating === "clean").length,
    rated: ratings.filter((rating) => rating !== null).length,
    firstHard: firstHard < 0 ? null : firstHard,
  };
}

type FastTempoLine = { kind: "none" } | { kind: "open"; text: string };

/** `entry` is the mode's own in the summary. */
export const fastTempoLine = (
  entry: { fastUnlocked: boolean } | null | undefined,
  justUnlocked = false,
): FastTempoLine =>
  justUnlocked || entry?.fastUnlocked
    ? { kind: "open", text: "Быстро — открыт" }
    : { kind: "none" };

export function dictionFocusLines({
  summary,
  trouble,
}: {
  summary: { fastUnlocked: boolean } | null;
  /** The hard place. */
  trouble: string | null;
}) {
  const fast = fastTempoLine(summary);
  return {
    trouble: trouble ? `Трудное место: «${trouble}»` : null,
    fast: fast.kind === "none" ? null : fast.text,
  };
}
