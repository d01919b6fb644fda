/*
 * Shows a chosen phrasing with its name and a reminder to use one's own words. ChosenVariant wraps
 * VariantText, which marks the gap, and takes the reminder from ownWords.
 */
import type { PhrasingVariantCard } from "../after/model/variants";
import "../../../ui/kit/Card.css";
import "./VariantText.css";

export const ownWords = (isWritten: boolean) =>
  isWritten
    ? "Не нужно повторять слово в слово — напишите своими словами."
    : "Не нужно читать слово в слово — скажите своими словами.";

/** A phrasing, with the place for one's own case marked. */
export function VariantText({ card: { text, gap } }: { card: PhrasingVariantCard }) {
  // The gap's start is included and its end is not: in "abcdef" a gap of 2 to 4 marks "cd" between
  // "ab" and "ef". Without a gap the text is returned whole.
  if (!gap) return text;
  return (
    <>
      {text.slice(0, gap.start)}
      <mark className="sv-t10-gap">{text.slice(gap.start, gap.end)}</mark>
      {text.slice(gap.end)}
    </>
  );
}

/** Stays in view while the take is made. */
export const ChosenVariant = ({
  card,
  isWritten = false,
}: {
  card: PhrasingVariantCard;
  isWritten?: boolean;
}) => (
  <>
    <p className="sv-eyebrow">Ваш вариант: {card.name}</p>
    <p className="sv-t10-variant__text">
      <VariantText card={card} />
    </p>
    <p className="sv-small">{ownWords(isWritten)}</p>
  </>
);
