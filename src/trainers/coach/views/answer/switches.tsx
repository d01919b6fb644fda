/*
 * Two labelled checkboxes over one shared `Check`. Both take their checked state from `run` and
 * report changes through `steps`, so nothing is stored here.
 */
import type { ReactNode } from "react";
import { CLARIFY_ANSWER_MAX_SEC } from "../../../../api/trainers/trainer-constants";
import { Icon } from "../../../../ui/icons/Icon";
import type { CoachProps } from "../view-props";
import "../../../../ui/patterns/Choice.css";
import "./AnswerForm.css";

interface CheckProps {
  checked: boolean;
  disabled?: boolean;
  onChange: (checked: boolean) => void;
  children: ReactNode;
}

/**
 * `onChange` and `children` are taken out first, so `box` carries just `checked` and `disabled` to
 * the input. Callers receive a boolean, not the event.
 */
const Check = ({ onChange, children, ...box }: CheckProps) => (
  <label className="sv-choice is-check sv-coach-check">
    <input type="checkbox" {...box} onChange={({ target }) => onChange(target.checked)} />
    <span className="sv-choice-mark">
      <Icon name="check" size={16} />
    </span>
    <span>{children}</span>
  </label>
);

export const QuestionSwitch = ({ coach, disabled }: CoachProps & { disabled?: boolean }) => (
  <Check checked={coach.run.wantsQuestion} disabled={disabled} onChange={coach.steps.wantQuestion}>
    <b>Уточняющий вопрос после ответа</b> После первого ответа — один вопрос и до{" "}
    {CLARIFY_ANSWER_MAX_SEC} секунд на ответ. Разбор один на обе части.
  </Check>
);

/**
 * The parameter is named after the run's field, so the shorthand object edits that field and names
 * no other.
 */
export const HistorySwitch = ({ coach: { run, steps } }: CoachProps) => (
  <Check checked={run.saveToHistory} onChange={(saveToHistory) => steps.edit({ saveToHistory })}>
    Сохранить результат «до/после» в моей истории
  </Check>
);
