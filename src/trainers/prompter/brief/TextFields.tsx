/*
 * Provides the text inputs of the speech screens: a foldable field with a counter, a variant with
 * a length note, and a larger editor that can paste from the clipboard. All are controlled, so the
 * caller owns the text and gets every edit back already cut to the limit. PlainOwnText is
 * SpeechBlockField with the own-text limit and note filled in, while PrompterOwnText works on its
 * own and keeps just the paste message as state.
 */
import { useId, useState } from "react";
import { SPEECH_TEXT_MIN } from "../../../api/text-limits";
import { hapticImpact } from "../../../core/bridge/haptics";
import { OWN_TEXT_MAX_CHARS } from "../../../core/own-text";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import {
  ownTextCharsLine,
  ownTextNote,
  ownTextOverLine,
  ownTextStats,
  ownTextWordsLine,
} from "../texts/length-lines";
import { textLines } from "../texts/reading-text";
import "../../../ui/patterns/Field.css";

interface TextProps {
  value: string;
  onChange: (value: string) => void;
}

interface FieldProps extends TextProps {
  label: string;
  placeholder?: string;
  rows: number;
  /**
   * Use together with onToggle: a folded field without it has no control to open it.
   */
  collapsed?: boolean;
  /**
   * Its presence turns the heading into a button. Without it the heading is a label tied to the
   * textarea.
   */
  onToggle?: () => void;
}

/**
 * What is left in `area`, such as rows and placeholder, goes to the textarea. Folding removes the
 * textarea and shows the first line, and no text is lost because the caller holds the value. A
 * given note replaces the counter, for example "12 / 300", and is announced as a status; the bare
 * counter is not.
 */
export function SpeechBlockField({
  label,
  value,
  collapsed,
  onToggle,
  onChange,
  maxLength,
  note,
  noteError,
  ...area
}: FieldProps & { maxLength: number; note?: string; noteError?: boolean }) {
  // Unique per instance, so labels stay tied to their own textarea when several fields share a
  // page.
  const id = useId();
  const head = (
    <>
      <b>{label}</b>
      {value.trim() && (
        <span role="img" aria-label="Заполнено">
          <Icon name="check" size={18} />
        </span>
      )}
    </>
  );
  return (
    <Card className="sv-speech-stack">
      {onToggle ? (
        <button
          type="button"
          className="sv-speech-head"
          aria-expanded={!collapsed}
          onClick={onToggle}
        >
          {head}
          <Chevron to="down" />
        </button>
      ) : (
        <label className="sv-speech-head" htmlFor={id}>
          {head}
        </label>
      )}
      {collapsed ? (
        <p className="sv-small sv-speech-preview">{textLines(value)[0]}</p>
      ) : (
        <>
          <textarea
            {...area}
            id={id}
            className="sv-input"
            aria-label={label}
            aria-invalid={noteError}
            value={value}
            maxLength={maxLength}
            onChange={(event) => onChange(event.target.value.slice(0, maxLength))}
          />
          <p className={noteError ? "sv-error" : "sv-small"} role={note ? "status" : undefined}>
            {note ?? `${value.length} / ${maxLength}`}
          </p>
        </>
      )}
    </Card>
  );
}

/** `measured` is the text that would be read, where that is not the one in the field. */
export function PlainOwnText({ measured, ...field }: FieldProps & { measured?: string }) {
  // With ?? an empty measured text still counts as empty and does not fall back to the field's
  // value.
  const { line, over } = ownTextNote(measured ?? field.value);
  return (
    <SpeechBlockField {...field} maxLength={OWN_TEXT_MAX_CHARS} note={line} noteError={over} />
  );
}

export function PrompterOwnText({ value, onChange }: TextProps) {
  const id = useId();
  const [pasteMessage, setPasteMessage] = useState("");
  const stats = ownTextStats(value);
  // Typing and the paste button both pass through here. The maxLength attribute does not restrain
  // text set from code, so a long clipboard would otherwise go past the limit.
  const change = (text: string) => onChange(text.slice(0, OWN_TEXT_MAX_CHARS));

  // Replaces the whole text instead of inserting at the cursor. The old message is cleared first,
  // so it does not linger after a successful try.
  async function paste() {
    setPasteMessage("");
    try {
      const text = await navigator.clipboard.readText();
      // A clipboard with nothing but whitespace leaves the current text as it is.
      if (!text.trim()) return setPasteMessage("В буфере пусто.");
      change(text);
      hapticImpact("light");
    } catch {
      // Reached when reading is refused and also when the clipboard API is absent, since that
      // access throws inside the try. Pasting by hand still works, so the message points there.
      setPasteMessage("Буфер не открылся. Нажмите в поле и вставьте текст.");
    }
  }

  return (
    <div className="sv-speech-stack">
      <div className="sv-speech-head">
        <label htmlFor={id}>
          <b>Свой текст</b>
        </label>
        <Button variant="quiet" size="sm" haptic={false} onClick={paste}>
          Вставить из буфера
        </Button>
      </div>
      <textarea
        id={id}
        className="sv-input"
        rows={10}
        maxLength={OWN_TEXT_MAX_CHARS}
        placeholder="Вставьте или напишите текст"
        aria-invalid={stats.over}
        aria-describedby={`${id}-count`}
        value={value}
        onChange={(event) => change(event.target.value)}
      />
      <div id={`${id}-count`} className="sv-small" role="status">
        {stats.empty ? (
          <p>Вставьте текст — покажем, сколько он читается.</p>
        ) : (
          <>
            {stats.over ? (
              <p className="sv-error">{ownTextOverLine(stats)}</p>
            ) : (
              <p>{ownTextWordsLine(stats)}</p>
            )}
            <p>
              {stats.tooShort
                ? `Пока коротко: нужно от ${SPEECH_TEXT_MIN} знаков.`
                : ownTextCharsLine(stats)}
            </p>
          </>
        )}
        {pasteMessage && <p className="sv-error">{pasteMessage}</p>}
      </div>
    </div>
  );
}
