/*
 * Three forms whose answers are typed or picked from menus: a short text, pairs, and gaps in a
 * sentence. Each keeps what was begun under its presentationKey, holds the button back until all
 * of its fields are filled, and sends through the form's submit event, so Enter in a text field
 * works too. The maps of pairs and gaps become plain records on the way out. A short text and the
 * pairs are checked once more on submit, and an answer that can't count brings up an error instead
 * of being sent.
 */
import { type FormEvent, useId, useState } from "react";
import { oneOf, stringValue } from "../../../api/readers";
import { recordOf, useBegunAnswer, useBegunRecord } from "../begun-answer";
import { gradeCourseAnswer, pairsWithoutText } from "../grade";
import { shuffleCourseItems } from "../shuffle";
import { AnswerButton } from "./AnswerButton";
import { AnswerError } from "./AnswerError";
import { AnswerSelect } from "./AnswerSelect";
import type { AnswerProps } from "./answer-props";
import "../../../ui/patterns/Field.css";

export function ShortAnswer({
  question,
  disabled,
  onSubmit,
  presentationKey,
}: AnswerProps<"short_answer">) {
  const [text, setText] = useBegunAnswer(presentationKey, "", stringValue);
  const [error, setError] = useState<string>();
  const errorId = useId();

  function submit() {
    // Only valid is looked at, so a wrong answer goes through and is judged later. Where texts are
    // accepted, anything but blanks is valid; the message is therefore about numbers, such as
    // "1,5", which can't be read as one.
    if (gradeCourseAnswer(question, text).valid) return onSubmit(text);
    setError("Нужно число. Дробь пишите через точку: 1.5");
  }
  return (
    <form className="sv-question__form" onSubmit={sendWith(submit)}>
      <div>
        <label className="sv-field">
          <span className="sv-field-label">Ответ</span>
          <input
            className="sv-input"
            value={text}
            disabled={disabled}
            autoComplete="off"
            enterKeyHint="done"
            aria-invalid={error ? true : undefined}
            aria-describedby={error && errorId}
            onChange={({ target }) => {
              setText(target.value);
              // The message belongs to the text that was sent, so it goes with the first edit.
              setError(undefined);
            }}
          />
        </label>
        <AnswerError id={errorId} text={error} />
      </div>
      <AnswerButton disabled={disabled || !text.trim()} />
    </form>
  );
}

/** Something on the left, and its counterpart to be found. */
export function MatchingAnswer({
  question,
  disabled,
  onSubmit,
  presentationKey,
}: AnswerProps<"matching">) {
  const { pairs, distractors } = question;
  // Repeats stay in this list, since a text that stands here twice may be chosen twice. The menu
  // gets its texts through mix, which drops them.
  const rights = [...pairs.map(({ right }) => right), ...distractors];
  const [chosen, choose] = useBegunRecord(presentationKey, pairs, (text) => oneOf(text, rights));
  const [isTried, setTried] = useState(false);
  // Holds pairs with nothing chosen as well as those whose text is used up. That is why the error
  // below also asks for a chosen text: an empty row isn't told that its text is taken.
  const unmatched = pairsWithoutText(question, chosen);
  // One shuffled list serves all rows, so a text has the same place in each menu. The suffix keeps
  // this order apart from others made with the same key.
  const choices = mix(rights, `${presentationKey}:matching-right`);

  function submit() {
    // Once tried, the errors follow the choices: unmatched is worked out on each render, so
    // mending a row clears its message without another press.
    if (unmatched.length === 0) onSubmit(recordOf(chosen));
    else setTried(true);
  }
  return (
    <form className="sv-question__form" onSubmit={sendWith(submit)}>
      {pairs.map(({ id, left }) => (
        <AnswerSelect
          key={id}
          label={left}
          value={chosen.get(id)}
          choices={choices}
          disabled={disabled}
          error={
            isTried && chosen.get(id) && unmatched.includes(id)
              ? "Этот вариант уже выбран выше. Возьмите другой."
              : undefined
          }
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
  // A menu gap is read against its own choices, while a typed one may hold any string.
  const [written, write] = useBegunRecord(presentationKey, cloze, (text, gap) =>
    gap.kind === "select" ? oneOf(text, choicesOf(gap)) : stringValue(text),
  );
  return (
    <form className="sv-question__form" onSubmit={sendWith(() => onSubmit(recordOf(written)))}>
      {cloze.map((gap, index) => {
        const { id, kind } = gap;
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
            choices={mix(choicesOf(gap), `${presentationKey}:cloze:${id}`)}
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

/**
 * What a menu gap offers: the right texts come first here, so the list has to pass through mix
 * before it is shown.
 */
const choicesOf = ({
  alternatives,
  distractors = [],
}: AnswerProps<"cloze">["question"]["cloze"][number]) => [...alternatives, ...distractors];

/**
 * Without preventDefault the browser would send the form itself and load the page anew.
 */
const sendWith = (submit: () => void) => (event: FormEvent) => {
  event.preventDefault();
  submit();
};

/** Each text once, in the order of this showing. */
const mix = (texts: string[], key: string) =>
  shuffleCourseItems([...new Set(texts)], key, (text) => text);
