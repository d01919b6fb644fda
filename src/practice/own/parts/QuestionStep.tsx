/*
 * Asks the question of the current step and sends the answer. The step's `answerType` picks the
 * control, and each control reports a whole new value through `onChange`, so the shown value has
 * one source, the step value hook. Continuing goes through that hook's `send`, whereas skipping
 * submits null directly.
 */
import type { MyPracticeStep } from "../../../api/practice/own-practice";
import { OWN_PRACTICE_ANSWER_MAX } from "../../../api/text-limits";
import { Button } from "../../../ui/kit/Button";
import { Choice, Choices } from "../../../ui/kit/Choices";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { GrowingField } from "../../../ui/kit/GrowingField";
import type { StepValue } from "../own-storage";
import { Field } from "./Field";
import { scaleOf } from "./step-rules";
import { type StepProps, useStepValue } from "./use-step-value";

export function QuestionStep({ run, submit }: StepProps) {
  // Skipping is offered only when `required` is exactly false; a question that leaves it out
  // counts as required.
  const { value, problem, change, send } = useStepValue({ run, submit });
  return (
    <>
      <AnswerControl step={run.step} value={value} onChange={change} />
      <ErrorLine text={problem} />
      <div className="sv-own__actions">
        <Button onClick={() => send("answer")}>Продолжить</Button>
        {run.step.required === false && (
          <Button variant="secondary" onClick={() => submit("answer", null)}>
            Пропустить вопрос
          </Button>
        )}
      </div>
    </>
  );
}

interface ControlProps {
  value: StepValue;
  onChange: (value: StepValue) => void;
}

function AnswerControl({ step, value, onChange }: ControlProps & { step: MyPracticeStep }) {
  // Without a list of options the choice legends still show, with nothing beneath them.
  const options = Array.isArray(step.options) ? step.options : [];
  // The value may be an empty string or another non-list, which counts as nothing ticked.
  const ticked = Array.isArray(value) ? value : [];
  // Builds a new array each time, in the order of ticking: from ["a", "b"], pressing "a" gives
  // ["b"], and pressing it again gives ["b", "a"].
  const toggle = (id: string) =>
    onChange(ticked.includes(id) ? ticked.filter((other) => other !== id) : [...ticked, id]);

  switch (step.answerType) {
    case "single":
      return (
        <Choices legend="Выберите один вариант">
          {options.map(({ id, label }) => (
            <Choice
              key={id}
              type="radio"
              name={step.id}
              label={label}
              checked={value === id}
              onChange={() => onChange(id)}
            />
          ))}
        </Choices>
      );
    case "multiple":
      return (
        <Choices legend="Можно выбрать несколько вариантов">
          {options.map(({ id, label }) => (
            <Choice
              key={id}
              type="checkbox"
              label={label}
              checked={ticked.includes(id)}
              onChange={() => toggle(id)}
            />
          ))}
        </Choices>
      );
    // An emptied field is passed on as "", since `Number("")` would give 0, which is a real answer
    // on a scale without limits.
    case "scale":
      return (
        <Field label={`Ваш ответ: ${value === "" ? "не выбран" : value}`}>
          <input
            className="sv-input"
            type="number"
            {...scaleOf(step)}
            value={value}
            onChange={({ target }) => onChange(target.value === "" ? "" : Number(target.value))}
          />
        </Field>
      );
    // Also takes questions that name no `answerType`.
    default:
      return <TextAnswer label="Ваш ответ" value={value} onChange={onChange} />;
  }
}

/**
 * Shared with the attempt step, so both have the same length limit. `String` is needed because a
 * step value may also be a number or a list.
 */
export const TextAnswer = ({ label, value, onChange }: ControlProps & { label: string }) => (
  <Field label={label}>
    <GrowingField
      className="sv-input"
      maxLength={OWN_PRACTICE_ANSWER_MAX}
      value={String(value)}
      onChange={({ target }) => onChange(target.value)}
    />
  </Field>
);
