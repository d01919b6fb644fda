/*
 * Offers the practice texts in a plain select and explains below it what the choice means or why
 * there is none. The list and the stored choice live in the texts object; a pick goes there first,
 * and the level of the text found is then reported to the parent.
 */
import type { RetellLevel, RetellState } from "../../../api/schemas/retell";
import { BoundText } from "../../../ui/kit/BoundText";
import type { RetellTexts } from "./use-retell-texts";
import "../../../ui/patterns/Field.css";

interface PracticeTextFieldProps {
  texts: RetellTexts;
  state: RetellState | null;
  onLevel: (level: RetellLevel) => void;
}

/** The text to practise with, where the entry has no catalog. */
export function PracticeTextField({ texts, state, onLevel }: PracticeTextFieldProps) {
  const { practiceTexts, practiceId, practiceText, isLoading } = texts;
  // Until both the standing and the texts are there, an empty list proves nothing, so the field
  // stays disabled and no text is called missing.
  const isKnown = state !== null && !isLoading;

  function line() {
    // An id is remembered but no text matches it any more. The select then falls back to its empty
    // option.
    if (isKnown && practiceId && !practiceText) {
      return "Сохранённый текст больше недоступен. Выберите другой.";
    }
    return isKnown && practiceTexts.length === 0
      ? "Нет доступных текстов. Попробуйте другой уровень или зайдите позже."
      : "Текст останется перед глазами, пока вы не начнёте пересказ.";
  }

  return (
    <label className="sv-field">
      <span className="sv-field-label">Текст для пересказа</span>
      <select
        className="sv-input"
        value={practiceText?.id ?? ""}
        disabled={!isKnown || practiceTexts.length === 0}
        onChange={({ target }) => {
          // The level follows the text, so the two can't drift apart. If no text comes back, the
          // level stays as it was.
          const text = texts.choosePractice(target.value);
          if (text) onLevel(text.level);
        }}
      >
        <option value="">Выберите текст</option>
        {practiceTexts.map(({ id, level, title }) => (
          <option key={id} value={id}>{`Уровень ${level} · ${title}`}</option>
        ))}
      </select>
      <span className="sv-field-foot">
        <BoundText text={line()} />
      </span>
    </label>
  );
}
