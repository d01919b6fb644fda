/*
 * Draws the step where somebody writes an attempt, rates it, and may then ask for a hint, write
 * again or move on. Which controls appear follows from the run's attempts, so the screen changes
 * when a newly confirmed run comes in. Help, retry and continue go straight to `submit`, while the
 * attempt goes through `send` of the step value hook, which also supplies the text and its problem
 * line.
 */
import { useState } from "react";
import type { MyPracticeAttempt, MyPracticeVerdict } from "../../../api/practice/own-practice";
import { inQuotes } from "../../../core/quotes";
import { lookupTable } from "../../../core/util/lookup-table";
import { Button } from "../../../ui/kit/Button";
import { Choice, Choices } from "../../../ui/kit/Choices";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { TextAnswer } from "./QuestionStep";
import { attemptsOfStep } from "./step-rules";
import { type StepProps, useStepValue } from "./use-step-value";

/**
 * An array keeps the order on screen; the first choice is also the one selected at the start.
 */
const VERDICT_CHOICES: [MyPracticeVerdict, string][] = [
  ["unknown", "Пока не могу оценить"],
  ["shown", "Получилось выразить задуманное"],
  ["not_yet", "Пока не получилось"],
];

/**
 * "unknown" is left out on purpose of the table's keys: `Attempt` supplies its wording with `??`,
 * as for any verdict not found here.
 */
const VERDICT_WORDS = lookupTable({ shown: "получилось", not_yet: "пока нет" });

/** Found in the page: a confirmed event has drawn the step anew by then. */
const scrollTo = (selector: string) =>
  requestAnimationFrame(() =>
    document.querySelector(`.sv-own ${selector}`)?.scrollIntoView({ block: "center" }),
  );

/** Writing what one would say, judging it, and trying again. */
export function AttemptStep({ run, submit }: StepProps) {
  const { step } = run;
  const { value, problem, change, send } = useStepValue({ run, submit });
  // Plain component state, unlike the text, which has a stored draft: a rating chosen but not sent
  // is gone after a reload.
  const [verdict, setVerdict] = useState<MyPracticeVerdict>("unknown");
  const { attempts, canWrite, canRetry } = attemptsOfStep(run);
  // The hint button and the way to the next step both wait for a first attempt.
  const hasTried = attempts.length > 0;
  // Read from the run and not kept locally, so a hint once confirmed is still open when the step
  // is drawn again.
  const isHintOpen = run.helpUsed.includes(step.id);

  async function showHint() {
    // An open hint is only scrolled to, without a second "help" event. Otherwise the scroll waits
    // for the confirmed run, and a null result leaves the page where it is.
    if (isHintOpen || (await submit("help"))) scrollTo(".is-hint");
  }
  async function writeAgain() {
    // The text field is drawn only while `canWrite` holds, so it is looked for after the server
    // has confirmed the retry.
    if (await submit("retry")) scrollTo("textarea");
  }

  return (
    <>
      <p className="sv-small">
        Напишите, как вы сказали бы это собеседнику. Затем проверьте ответ по вопросам выше.
      </p>
      {attempts.map((attempt, place) => (
        <Attempt key={attempt.id} attempt={attempt} place={place} />
      ))}
      {isHintOpen && step.help && (
        <div className="sv-own__attempt is-hint">
          <h3>Подсказка для вашего ответа</h3>
          <p>{step.help}</p>
        </div>
      )}
      {canWrite && (
        <>
          <div>
            <TextAnswer
              label={hasTried ? "Новый вариант ответа" : "Ваша первая попытка"}
              value={value}
              onChange={change}
            />
            <p className="sv-field-foot">Пока вы не отправили текст, его видите только вы.</p>
          </div>
          <Choices legend="Как получилось?">
            {VERDICT_CHOICES.map(([key, label]) => (
              <Choice
                key={key}
                type="radio"
                name="verdict"
                label={label}
                checked={key === verdict}
                onChange={() => setVerdict(key)}
              />
            ))}
          </Choices>
          <ErrorLine text={problem} />
        </>
      )}
      <div className="sv-own__actions">
        {canWrite && <Button onClick={() => send("attempt", verdict)}>Сохранить попытку</Button>}
        {hasTried && step.help && (
          <Button variant="secondary" onClick={showHint}>
            {isHintOpen ? "Показать подсказку" : "Помочь с ответом"}
          </Button>
        )}
        {canRetry && (
          <Button variant="secondary" onClick={writeAgain}>
            Написать ещё раз
          </Button>
        )}
        {hasTried && (
          <Button variant={canWrite ? "secondary" : "primary"} onClick={() => submit("continue")}>
            К следующему шагу
          </Button>
        )}
      </div>
    </>
  );
}

/**
 * `place` counts from 0, and 0 is the original. Three attempts are headed "Исходная попытка",
 * "Повтор 1" and "Повтор 2".
 */
const Attempt = ({ attempt, place }: { attempt: MyPracticeAttempt; place: number }) => (
  <div className="sv-own__attempt">
    <h3>{place === 0 ? "Исходная попытка" : `Повтор ${place}`}</h3>
    <blockquote className="sv-quote sv-own__text">{inQuotes(attempt.text)}</blockquote>
    <p className="sv-small">
      Ваша оценка: {VERDICT_WORDS[attempt.selfReport] ?? "пока не могу оценить"}
      {attempt.helpUsed ? " · после подсказки" : " · самостоятельно"}
    </p>
  </div>
);
