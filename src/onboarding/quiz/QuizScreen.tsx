/*
 * Shows one quiz question with its progress and the button that leads on. The answer isn't kept
 * here: the parent passes it as selected, the choices or the text field report each change through
 * onSelect, and the new value comes back as a prop. Whether it counts as an answer is worked out
 * once and governs both the button and the enter key.
 */
import { type FormEvent, useEffect, useRef } from "react";
import type { QuizQuestion } from "../../api/onboarding/quiz-questions";
import { hapticSelection } from "../../core/bridge/haptics";
import { answerValues, isQuestionAnswered } from "../../core/util/quiz-answers";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { Choice } from "../../ui/kit/Choices";
import { ProgressBar } from "../../ui/kit/ProgressBar";
import { NAME_FIELD } from "../shared/name-field";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Field.css";
import "./quiz.css";

/** The question has come in before the keyboard does. */
const FOCUS_DELAY_MS = 350;

interface AnswerProps {
  question: QuizQuestion;
  selected?: string | string[];
  /** The answer is shown, and can't be changed. */
  locked?: boolean;
  /**
   * Gets the whole new answer, not the change: an array for a multi question, a string for the
   * others.
   */
  onSelect: (answer: string | string[]) => void;
}

interface QuizScreenProps extends AnswerProps {
  index: number;
  total: number;
  saving: boolean;
  onNext: () => void;
}

export function QuizScreen({ index, total, saving, onNext, ...answer }: QuizScreenProps) {
  const { question, selected, locked } = answer;
  const isAnswered = isQuestionAnswered(question, selected);

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    // Enter doesn't pass through the button, so its disabled and loading states have to be matched
    // here.
    if (isAnswered && !locked && !saving) onNext();
  }

  // The index counts from zero: with a total of 4, index 3 is the last question and gets the
  // closing label.
  const action = (
    <Button
      full
      size="lg"
      icon="arrowRight"
      loading={saving}
      disabled={!isAnswered}
      onClick={onNext}
    >
      {index === total - 1 ? "Собрать траекторию" : "Продолжить"}
    </Button>
  );
  // The key gives each question a new frame, so a text field mounts afresh and takes the focus
  // again, even after another text question.
  return (
    <DetailFrame
      key={question.id}
      className="sv-quiz"
      bar={<ProgressBar value={index + 1} max={total} label={`Шаг ${index + 1} из ${total}`} />}
      title={<BoundText text={question.title} />}
      lead={question.subtitle}
      action={action}
    >
      {question.kind === "text" ? (
        <form onSubmit={submit}>
          <WrittenAnswer {...answer} />
        </form>
      ) : (
        <Choices {...answer} />
      )}
    </DetailFrame>
  );
}

function Choices({ question, selected, locked, onSelect }: AnswerProps) {
  const { id: name, title, options, maxSelected } = question;
  const isMulti = question.kind === "multi";
  // Brings no answer, one string or an array to one list of strings, which the rows are compared
  // with.
  const chosen = answerValues(selected).map(String);
  // With a maximum of 2, the second tick makes it full: unticked rows are disabled, while ticked
  // ones stay usable so that one can be given back. Without a maximum it is never full.
  const isFull = isMulti && maxSelected !== undefined && chosen.length >= maxSelected;

  function choose(id: string) {
    hapticSelection();
    // A single choice replaces the answer. In a multi question a ticked id is taken out and a new
    // one goes to the end, so the array keeps the order of choosing.
    if (!isMulti) onSelect(id);
    else onSelect(chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id]);
  }

  return (
    <>
      <fieldset
        className="sv-card sv-quiz__choices"
        role={isMulti ? undefined : "radiogroup"}
        aria-label={title}
      >
        {options.map(({ id, label, hint }) => (
          <Choice
            key={id}
            type={isMulti ? "checkbox" : "radio"}
            name={name}
            label={
              <span>
                <b>{label}</b> {hint && <small>{hint}</small>}
              </span>
            }
            checked={chosen.includes(id)}
            disabled={locked || (isFull && !chosen.includes(id))}
            onChange={() => choose(id)}
          />
        ))}
      </fieldset>
      {isMulti && (
        <p className="sv-small" aria-live="polite">
          {isFull ? `Больше ${maxSelected} не нужно — начнём с этого` : "Можно выбрать несколько"}
        </p>
      )}
    </>
  );
}

function WrittenAnswer({ question, selected, locked, onSelect }: AnswerProps) {
  const field = useRef<HTMLInputElement>(null);
  // One text serves as both the label and the placeholder.
  const label = question.placeholder ?? "Имя";

  useEffect(() => {
    // A locked field is disabled and couldn't take the focus.
    if (locked) return undefined;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    // Leaving the question within the delay cancels the focus.
    return () => clearTimeout(timer);
  }, [locked]);

  return (
    <label className="sv-field">
      <span className="sv-field-label">{label}</span>
      <input
        ref={field}
        className="sv-input"
        {...NAME_FIELD}
        placeholder={label}
        disabled={locked}
        value={typeof selected === "string" ? selected : ""}
        onChange={({ target }) => onSelect(target.value)}
      />
    </label>
  );
}
