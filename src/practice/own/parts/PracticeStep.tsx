/*
 * Draws the current step of a run: title, body, the controls its type calls for, and the saved
 * attempts where they belong. The run's status is looked at before the step's type, so a finished
 * or paused run never gets the controls of its step. The controls send events through `submit`,
 * and what shows next depends on the run that comes back. Opening a course also leaves this screen
 * through `onOpenCourse`, but only after its event is confirmed.
 */
import type { MyPracticeAttempt } from "../../../api/practice/own-practice";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { Fold } from "../../../ui/kit/Fold";
import { AttemptStep } from "./AttemptStep";
import { QuestionStep } from "./QuestionStep";
import { MyPracticeReminderSettings } from "./ReminderSettings";
import { dateAndTimeText } from "./step-rules";
import type { StepProps } from "./use-step-value";

interface CourseStepProps extends StepProps {
  /**
   * Gets the slug, or the id where the slug is empty.
   */
  onOpenCourse: (slugOrId: string) => void;
}

interface PracticeStepProps extends CourseStepProps {
  /**
   * Needed only for the reminder settings; the step's own controls work through `submit`.
   */
  token: string;
  /** A call is under way, or an event is unconfirmed. */
  busy: boolean;
}

/** One revision of one step: the next needs another `key`. */
export function PracticeStep({ token, busy, ...props }: PracticeStepProps) {
  const { step, status, attempts } = props.run;
  // A waiting run counts as under way, which lets the reminder settings show at its "wait" step.
  // They disappear once the run is paused, stopped or completed.
  const isUnderWay = status === "active" || status === "waiting";
  // A practice step shows its attempts itself, until the run is over.
  const listsAttempts = attempts.length > 0 && (step.type !== "practice" || status === "completed");
  // The fieldset disables all controls within it at once. Reminder settings and saved attempts
  // stand outside, so they stay usable while an event is unconfirmed.
  return (
    <Card className="sv-own__stack">
      <h2 className="sv-heading" tabIndex={-1}>
        <BoundText text={step.title} />
      </h2>
      {step.body && (
        <p className="sv-own__text">
          <BoundText text={step.body} />
        </p>
      )}
      <fieldset className="sv-own__stack" disabled={busy}>
        <StepControls {...props} />
      </fieldset>
      {isUnderWay && step.type === "wait" && <MyPracticeReminderSettings token={token} />}
      {listsAttempts && <SavedAttempts attempts={attempts} />}
    </Card>
  );
}

function StepControls({ run, submit, onOpenCourse }: CourseStepProps) {
  // The same "continue" event serves reading, waiting and the summary; only the label differs.
  const goOn = (label: string) => <Button onClick={() => submit("continue")}>{label}</Button>;

  // A completed run still carries a step, so without this early return the switch below would
  // offer that step's buttons again.
  if (run.status === "completed") {
    return (
      <>
        <p className="sv-notice is-success">
          Занятие завершено. Сохранённые ответы и попытки доступны ниже.
        </p>
        <p className="sv-small">Сравните свои ответы: что во втором варианте стало понятнее?</p>
      </>
    );
  }
  // Resuming is the only action offered here, whatever the step's type.
  if (run.status === "stopped" || run.status === "paused") {
    return (
      <>
        <p className="sv-notice">Практика приостановлена. Можно вернуться к сохранённому шагу.</p>
        <Button onClick={() => submit("resume")}>Продолжить практику</Button>
      </>
    );
  }
  switch (run.step.type) {
    case "question":
      return <QuestionStep run={run} submit={submit} />;
    case "practice":
      return <AttemptStep run={run} submit={submit} />;
    case "course":
      return <CourseStep run={run} submit={submit} onOpenCourse={onOpenCourse} />;
    case "material":
      return (
        <>
          <p className="sv-small">Дальше попробуем применить это в вашей ситуации.</p>
          {goOn("Прочитано — продолжить")}
        </>
      );
    // The due time is information, not a lock: the button works before it. Without `dueAt` the
    // text says just that the continuation is saved.
    case "wait":
      return (
        <>
          <p className="sv-notice" role="status">
            {run.dueAt
              ? `Можно вернуться ${dateAndTimeText(run.dueAt)}.`
              : "Продолжение сохранено."}{" "}
            Если готовы, продолжайте сейчас.
          </p>
          {goOn("Продолжить сейчас")}
        </>
      );
    case "summary":
      return (
        <>
          <p className="sv-small">Ваш итог и самопроверка</p>
          {goOn("Завершить занятие")}
        </>
      );
    // Has no button, so nothing can be sent from this step.
    case "condition":
      return <p role="status">Проверяем условия маршрута…</p>;
    // For a type not listed, the card still shows the title and body, only without controls.
    default:
      return null;
  }
}

function CourseStep({ run, submit, onOpenCourse }: CourseStepProps) {
  // Null for an absent course as well as an unavailable one. This one value picks the text, the
  // open button and which button is primary.
  const course = run.course?.available ? run.course : null;

  async function openCourse() {
    // Availability is read again from the confirmed run, since it may have changed after the step
    // was drawn. If the event isn't confirmed, `submit` gives null and no course opens.
    const offered = (await submit("course_view"))?.course;
    if (offered?.available) onOpenCourse(offered.slug || offered.id);
  }

  return (
    <>
      <p>
        {course
          ? "Курс уже доступен вам."
          : "Курс сейчас недоступен. Можно продолжить доступную практику."}
      </p>
      <div className="sv-own__actions">
        {course && <Button onClick={openCourse}>Открыть {course.title}</Button>}
        <Button variant="secondary" onClick={() => submit("course_decline")}>
          Продолжить без курса
        </Button>
        <Button variant={course ? "secondary" : "primary"} onClick={() => submit("continue")}>
          {course ? "Проверить доступ и продолжить" : "Продолжить доступную практику"}
        </Button>
      </div>
    </>
  );
}

/**
 * Gets the attempts of the whole run, whereas the attempt step lists those picked by
 * `attemptsOfStep`.
 */
const SavedAttempts = ({ attempts }: { attempts: MyPracticeAttempt[] }) => (
  <Fold title={`Мои сохранённые попытки (${attempts.length})`}>
    {attempts.map(({ id, text, createdAt }) => (
      <div key={id} className="sv-own__attempt">
        <p className="sv-quote sv-own__text">{text}</p>
        <p className="sv-small">Самоотчёт · {dateAndTimeText(createdAt)}</p>
      </div>
    ))}
  </Fold>
);
