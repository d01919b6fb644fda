/*
 * Holds the words for takes without scores: title and picture by kind, advice by kind and hue, and
 * the clamping of the reason. Advice for a take that wasn't heard depends on the device instead of
 * the hue; off the topic, a missing hue gets the same advice as persuasion.
 */
import { isComputer } from "../../../core/host/kind";
import { EMPTY_FOCUS } from "../../../voice/feedback/focus";
import type { FocusFeedback } from "../../../voice/feedback/focus-feedback";
import type { CoachHue, CoachMissProps } from "./props";

type MissKind = CoachMissProps["kind"];

export const MISS_STATES: Readonly<Record<MissKind, { title: string; art: string }>> = {
  "not-heard": { title: "Не расслышали", art: "/states/not-heard.webp" },
  "off-topic": { title: "Не по теме", art: "/states/off-topic.webp" },
};

/** What to do so that the next take counts. */
export function missAdvice(kind: MissKind, hue?: CoachHue): FocusFeedback {
  if (kind === "not-heard") {
    return {
      ...EMPTY_FOCUS,
      doIt: isComputer()
        ? "Говорите в 20–30 см от микрофона, в полный голос — как будто слушатель сидит напротив."
        : "Держите телефон в 20–30 см от лица и говорите в полный голос — как будто слушатель сидит напротив.",
      note: "Если вокруг шумно, отойдите в тихое место.",
    };
  }
  return {
    ...EMPTY_FOCUS,
    doIt:
      hue === "speech-analysis"
        ? "Начните с главного: кто вы и чем полезны этому слушателю. Затем один пример из опыта."
        : "Скажите свою позицию, приведите одно доказательство и предложите следующий шаг.",
  };
}

const REASON_MAX_CHARS = 90;

/** The server's reason on two or three lines: longer ones end at a word. */
export function clampMissReason(reason: string): string {
  // Runs of spaces and line breaks become one space before measuring, so they don't use up the
  // limit.
  const text = reason.replace(/\s+/g, " ").trim();
  if (text.length <= REASON_MAX_CHARS) return text;
  const cut = text.slice(0, REASON_MAX_CHARS);
  const lastSpace = cut.lastIndexOf(" ");
  // A space in the first half is ignored, as ending there would lose too much: with the last one
  // at 80 the text keeps 80 characters, with the last one at 20 it is cut at 90, inside a word.
  const whole = lastSpace > REASON_MAX_CHARS / 2 ? cut.slice(0, lastSpace) : cut;
  // Drops punctuation left at the cut, so that no comma or dash stands before the ellipsis.
  return `${whole.replace(/[\s,.;:!?—-]+$/, "")}…`;
}
