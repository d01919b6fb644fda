/*
 * Draws the day's practice: a briefing for a fresh start, then one step at a time with its
 * choices, feedback and main button. Answers, errors and the current index come from `state`; the
 * components keep only what is local to the view, such as whether the briefing is open or the
 * phrase has been said. Each press goes out through `onNext`, and the screen changes when the
 * owner passes a new state back.
 */
import { useEffect, useState } from "react";
import type { DailyPracticeState } from "../../api/practice/daily-practice";
import type {
  PracticeAnswerFeedback,
  PracticeStep,
  TodayPractice,
} from "../../api/practice/practice";
import { hapticImpact, hapticNotify } from "../../core/bridge/haptics";
import { classNames } from "../../ui/class-names";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { Icon } from "../../ui/icons/Icon";
import { Button } from "../../ui/kit/Button";
import { Card } from "../../ui/kit/Card";
import { Choice, Choices } from "../../ui/kit/Choices";
import { ErrorLine } from "../../ui/kit/ErrorLine";
import { bringIntoView } from "../../ui/scroll/bring-into-view";
import {
  type PracticeStepKind,
  practiceActionLabel,
  practiceKindLabel,
  practiceStepKind,
  showsPracticeBriefing,
} from "./practice-steps";
import "../../ui/patterns/Field.css";
import "../../ui/patterns/Notice.css";
import "../../ui/patterns/Steps.css";
import "./PracticeScreen.css";

/**
 * Counts down the wording only; "Дальше" can be pressed from the first second.
 */
const PHRASE_COUNTDOWN_SECONDS = 6;

/**
 * A kind that is not listed gets no hint line at all.
 */
const HINTS: Partial<Record<PracticeStepKind, string>> = {
  prompt: "Зафиксируйте честный вариант — без идеального ответа.",
  checklist: "Отметьте пункт, который сделаете прямо сейчас.",
};

interface PracticeScreenProps {
  practice: TodayPractice;
  state: DailyPracticeState;
  /** With the answer that was chosen, or without one for the main button. */
  onNext: (answerId?: string) => void;
}

/** The day's few steps, each answered with one press. */
export function PracticeScreen(props: PracticeScreenProps) {
  const { practice, state } = props;
  // Worked out once, on mount. The first draft makes the rule false, but by then only
  // `setBriefing` can change what is shown.
  const [isBriefing, setBriefing] = useState(() => showsPracticeBriefing(practice, state));
  const step = practice.steps[state.index];
  // An index past the last step, or a practice without steps, draws nothing. The return has to
  // stay below the hooks, which must run on every render.
  if (!step) return null;
  if (isBriefing) return <Briefing practice={practice} onStart={() => setBriefing(false)} />;
  // The key gives each step a fresh StepView. Without it `hasSpoken` would carry over, and a
  // second phrase step in a row would show its answers at once.
  return <StepView key={step.id} step={step} {...props} />;
}

function Briefing({ practice, onStart }: { practice: TodayPractice; onStart: () => void }) {
  const { title, focus, durationMinutes, steps } = practice;
  // The press plays its own medium impact, which is why the button is given `haptic={false}`.
  function start() {
    hapticImpact("medium");
    onStart();
  }
  return (
    <DetailFrame
      className="sv-daily"
      eyebrow="Практика дня"
      title={title}
      lead={`Сегодня: ${focus} · ~${durationMinutes} мин · ${steps.length} коротких действий`}
      action={
        <Button size="lg" full icon="arrowRight" haptic={false} onClick={start}>
          Начать
        </Button>
      }
    >
      <Card tone="tinted">
        <ul className="sv-guide">
          <li>Где нужна фраза — произнесите её себе и переходите дальше</li>
          <li>Выбор ответа сразу проверяется — потом короткий разбор</li>
          <li>Можно выйти и продолжить сегодня в любой момент</li>
        </ul>
      </Card>
    </DetailFrame>
  );
}

/**
 * Shows either the phrase countdown or the choices, never both. The main button is left out until
 * there is something for it to do.
 */
function StepView({ step, practice, state, onNext }: PracticeScreenProps & { step: PracticeStep }) {
  const { index, feedback, submitting, completePending, error } = state;
  const kind = practiceStepKind(step);
  const [hasSpoken, setSpoken] = useState(false);

  // Feedback overrides the countdown: a phrase step that is mounted with its answer already
  // checked goes straight to the locked choices.
  const isSpeaking = kind === "phrase" && !hasSpoken && !feedback;
  const isBusy = submitting || state.completing;
  // The mark on a choice follows the stored draft, so a choice shows as checked only once the
  // owner has recorded it.
  const chosen = state.drafts[step.id]?.answerId;
  // The first choice is sent by the press on it, so there is no button while it is on its way. If
  // sending fails, `chosen` is set and `submitting` is off, and the button comes back to repeat
  // it. Feedback or a pending completion keeps the button in place, with its loading look, while
  // the practice is being completed.
  const hasAction = feedback || completePending || (chosen !== undefined && !submitting);

  // A choice goes out at once, with no separate confirmation.
  function choose(answerId: string) {
    hapticImpact("light");
    onNext(answerId);
  }

  return (
    <DetailFrame
      className="sv-daily"
      bar={<StepBar steps={practice.steps} index={index} />}
      eyebrow={`${practiceKindLabel(kind)} · ${step.eyebrow}`}
      title={step.title}
      action={
        hasAction && (
          <Button size="lg" full icon="arrowRight" loading={isBusy} onClick={() => onNext()}>
            {practiceActionLabel(state, index === practice.steps.length - 1)}
          </Button>
        )
      }
    >
      {step.body && (
        <Card tone="tinted" className={kind === "phrase" ? "sv-quote" : undefined}>
          {step.body}
        </Card>
      )}
      {!feedback && HINTS[kind] && <p className="sv-small">{HINTS[kind]}</p>}
      {isSpeaking ? (
        <Speaking onDone={() => setSpoken(true)} />
      ) : (
        <Choices legend={step.prompt} disabled={isBusy || feedback !== undefined}>
          {step.options.map(({ id, label }) => (
            <Choice
              key={id}
              type="radio"
              name={`practice-step-${index}`}
              label={label}
              checked={id === chosen}
              onChange={() => choose(id)}
            />
          ))}
        </Choices>
      )}
      {feedback && <Feedback feedback={feedback} />}
      <ErrorLine text={error} ref={bringIntoView} />
    </DetailFrame>
  );
}

/**
 * `index` counts from 0 and the spoken value from 1: at index 1 of 3 steps a screen reader gets 2
 * of 3, and the first two marks are filled, the current one included.
 */
const StepBar = ({ steps, index }: { steps: PracticeStep[]; index: number }) => (
  <div
    className="sv-steps"
    role="progressbar"
    aria-label="Прогресс практики"
    aria-valuemin={1}
    aria-valuemax={steps.length}
    aria-valuenow={index + 1}
  >
    {steps.map(({ id }, place) => (
      <i key={id} className={classNames(place <= index && "is-done")} />
    ))}
  </div>
);

/**
 * Holds the answers back until the user says the phrase is done; running out of seconds does not
 * move on by itself.
 */
function Speaking({ onDone }: { onDone: () => void }) {
  const [secondsLeft, setSecondsLeft] = useState(PHRASE_COUNTDOWN_SECONDS);
  // Each run sets one timer for one second, and the new value starts the next run: 6, 5 and so on
  // down to 0, where no timer is set. The cleanup drops the waiting timer when the user leaves
  // early.
  useEffect(() => {
    if (secondsLeft === 0) return undefined;
    const timer = setTimeout(() => setSecondsLeft(secondsLeft - 1), 1000);
    return () => clearTimeout(timer);
  }, [secondsLeft]);

  function goOn() {
    hapticNotify("success");
    onDone();
  }
  return (
    <>
      <div className="sv-notice" role="status">
        <Icon name="wave" />
        <p>
          <b>
            {secondsLeft > 0 ? `Произнесите фразу · ${secondsLeft}` : "Можно переходить к выбору"}
          </b>
          Себе или шёпотом — затем нажмите «Дальше».
        </p>
      </div>
      <Button size="lg" full haptic={false} onClick={goOn}>
        Дальше
      </Button>
    </>
  );
}

function Feedback({ feedback }: { feedback: PracticeAnswerFeedback }) {
  // Only an explicit `false` is a miss. Feedback that carries no verdict looks and feels like a
  // success.
  const isMiss = feedback.correct === false;
  // Depends on the feedback object, so a rerender with the same object does not buzz again.
  useEffect(() => hapticNotify(feedback.correct === false ? "warning" : "success"), [feedback]);
  return (
    <div
      className={classNames("sv-notice", !isMiss && "is-success")}
      role="status"
      ref={bringIntoView}
    >
      <Icon name={isMiss ? "wave" : "check"} />
      <p>
        <b>{feedback.title}</b>
        {feedback.detail}
      </p>
    </div>
  );
}
