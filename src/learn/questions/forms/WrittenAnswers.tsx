import { type FormEvent, useState } from "react";
import { shuffleCourseItems } from "../shuffle";
import { AnswerButton } from "./AnswerButton";
import { AnswerSelect } from "./AnswerSelect";
import type { AnswerProps } from "./answer-props";
import { recordOf, useRecord } from "./use-record";
import "../../../ui/patterns/Field.css";

type ShortAnswerProps = Pick<AnswerProps<"short_answer">, "disabled" | "onSubmit">;

export function ShortAnswer({ disabled, onSubmit }: ShortAnswerProps) {
  const [text, setText] = useState("");
  return (
    <form className="sv-question__form" onSubmit={sendWith(() => onSubmit(text))}>
      <label className="sv-field">
        <span className="sv-field-label">Ответ</span>
        <input
          className="sv-input"
          value={text}
          disabled={disabled}
          autoComplete="off"
          enterKeyHint="done"
          onChange={({ target }) => setText(target.value)}
        />
      </label>
      <AnswerButton disabled={disabled || !text.trim()} />
    </form>
  );
}

/** Something on the left, and its counterpart to be found. */
export function MatchingAnswer({
  question: { pairs, distractors },
  disabled,
  onSubmit,
  presentationKey,
}: AnswerProps<"matching">) {
  const [chosen, choose] = useRecord<string>();
  const rights = [...pairs.map(({ right }) => right), ...distractors];
  const choices = mix(rights, `${presentationKey}:matching-right`);
  return (
    <form className="sv-question__form" onSubmit={sendWith(() => onSubmit(recordOf(chosen)))}>
      {pairs.map(({ id, left }) => (
        <AnswerSelect
          key={id}
          label={left}
          value={chosen.get(id)}
          choices={choices}
          disabled={disabled}
          onChange={(text) => choose(id, text)}
        />
      ))}
      <AnswerButton disabled={disabled || !pairs.every(({ id }) => chosen.get(id))} />
    </form>
  );
}

export function ClozeAnswer({
  question: { cloze },
  disabled,
  onSubmit,
  presentationKey,
}: AnswerProps<"cloze">) {
  const [written, write] = useRecord<string>();
  return (
    <form className="sv-question__form" onSubmit={sendWith(() => onSubmit(recordOf(written)))}>
      {cloze.map(({ id, kind, alternatives, distractors = [] }, index) => {
        const label = (
          <>Пропуск {cloze.length > 1 && <small>{`${index + 1} из ${cloze.length}`}</small>}</>
        );
        const field = {
          label,
          value: written.get(id),
          disabled,
          onChange: (text: string) => write(id, text),
        };
        return kind === "select" ? (
          <AnswerSelect
            key={id}
            {...field}
            choices={mix([...alternatives, ...distractors], `${presentationKey}:cloze:${id}`)}
          />
        ) : (
          <label key={id} className="sv-field">
            <span className="sv-field-label">{label}</span>
            <input
              className="sv-input"
              value={field.value ?? ""}
              disabled={disabled}
              autoComplete="off"
              onChange={({ target }) => write(id, target.value)}
            />
          </label>
        );
      })}
      <AnswerButton disabled={disabled || !cloze.every(({ id }) => written.get(id)?.trim())} />
    </form>
  );
}

const sendWith = (submit: () => void) => (event: FormEvent) => {
  event.preventDefault();
  submit();
};

/** Each text once, in the order of this showing. */
const mix = (texts: string[], key: string) =>
  shuffleCourseItems([...new Set(texts)], key, (text) => text);
