/*
 * Asks for the name in a controlled field whose value lives with the parent. Typing goes out
 * through `onChange`; the button and the Enter key both end in `onNext`. An empty name may go on.
 */
import type { FormEvent } from "react";
import { TRAINER_MASCOTS } from "../../../ui/trainer-tables";
import { NAME_FIELD } from "../../shared/name-field";
import { useNoMainButton } from "../../shared/use-main-button";
import { T10Header, T10Screen } from "../chrome/T10Screen";
import { NextButton, type T10QuestionProps } from "./QuestionPieces";
import "../../../ui/patterns/Field.css";

const TITLE = "Как к вам обращаться?";

/**
 * There is no skip handler because the next button is never disabled here: leaving the field empty
 * does the same.
 */
interface T10NameProps extends Omit<T10QuestionProps, "onSkip"> {
  name: string;
  /**
   * Changes only the hint under the field, which says where the filled-in name came from.
   */
  fromTelegram: boolean;
  onChange: (name: string) => void;
}

export function T10Name(props: T10NameProps) {
  const { platform, still, name, fromTelegram, onChange, onNext, onBack } = props;
  useNoMainButton(platform);

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and load the page anew, dropping the
    // run from memory.
    event.preventDefault();
    onNext();
  }

  return (
    <T10Screen
      name="name"
      label="Имя"
      still={still}
      bar={<T10Header progress={1} onBack={onBack} />}
      title={TITLE}
      art={<img src={TRAINER_MASCOTS.speechAnalysis} alt="" />}
      action={<NextButton onClick={onNext} />}
    >
      <form onSubmit={submit}>
        <input
          className="sv-input sv-t10-name"
          {...NAME_FIELD}
          aria-label={TITLE}
          enterKeyHint="next"
          value={name}
          onChange={({ target }) => onChange(target.value)}
        />
        <p className="sv-field-foot">
          {fromTelegram
            ? "Взяли из Telegram — можно поправить."
            : "Можно пропустить — спросим позже."}
        </p>
      </form>
    </T10Screen>
  );
}
