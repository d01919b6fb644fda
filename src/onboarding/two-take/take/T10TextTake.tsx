/*
 * Draws the screen where a take is typed instead of spoken. The text belongs to the parent: each
 * keystroke goes out through onChange and comes back as `text`, which also decides whether the
 * button can be pressed. A chosen variant, when there is one, stands above the field, and the
 * heading then takes the smaller role.
 */
import { T10_TEXT_MAX, T10_TEXT_MIN } from "../../../api/text-limits";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { FirstRunPlatform } from "../../shared/run-platform";
import { useNoMainButton } from "../../shared/use-main-button";
import type { PhrasingVariantCard } from "../after/model/variants";
import { T10Header, T10Screen } from "../chrome/T10Screen";
import { ChosenVariant } from "./VariantText";
import "../../../ui/patterns/Field.css";
import "../../../ui/patterns/Notice.css";

const TITLE = "Напишите о себе 2–3 фразы";

/**
 * Spaces and line breaks at the ends don't count towards the minimum, so blank text can't be sent.
 * The field's maxLength, by contrast, counts the raw text, and the parent receives it untrimmed.
 */
const t10TextReady = (text: string) => text.trim().length >= T10_TEXT_MIN;

interface T10TextTakeProps {
  platform: FirstRunPlatform;
  still: boolean;
  /**
   * Attempt 1 has nothing to be compared with, so its button offers an analysis; 2 and 3 offer a
   * comparison.
   */
  attempt: 1 | 2 | 3;
  variant?: PhrasingVariantCard;
  text: string;
  /**
   * Shown below the field with the status role, so that screen readers announce it without moving
   * the focus.
   */
  notice?: string;
  onChange: (text: string) => void;
  onSubmit: () => void;
  onBack: () => void;
}

/** A take for those who can't speak now. */
export function T10TextTake(props: T10TextTakeProps) {
  const { platform, still, attempt, variant, text, notice, onChange, onSubmit, onBack } = props;
  useNoMainButton(platform);
  const action = (
    <Button full size="lg" disabled={!t10TextReady(text)} onClick={onSubmit}>
      {attempt === 1 ? "Разобрать" : "Сравнить"}
    </Button>
  );
  return (
    <T10Screen
      name="text"
      label="Текстом"
      still={still}
      bar={<T10Header title={`Попытка ${attempt} · текстом`} onBack={onBack} />}
      action={action}
    >
      {variant && (
        <section className="sv-card sv-card-main" aria-label="Ваш вариант">
          <ChosenVariant card={variant} isWritten />
        </section>
      )}
      <h1 className={variant ? "sv-heading" : "sv-title"}>
        <BoundText text={TITLE} />
      </h1>
      <div>
        <textarea
          className="sv-input"
          aria-label={TITLE}
          rows={5}
          maxLength={T10_TEXT_MAX}
          value={text}
          onChange={({ target }) => onChange(target.value)}
        />
        <p className="sv-field-foot">
          Без голоса разберём слова и порядок. Темп и паузы — когда скажете вслух.
        </p>
      </div>
      {notice && (
        <p className="sv-notice" role="status">
          {notice}
        </p>
      )}
    </T10Screen>
  );
}
