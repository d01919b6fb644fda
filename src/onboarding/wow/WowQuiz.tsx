/*
 * Asks three questions, one per step, and moves on by itself 650 ms after a tap. The answers and
 * the step belong to the parent and come in as props; the only state here is what was done on the
 * current step, which blocks further picks and decides whether the timer runs. During the pause
 * the lead line gives way to a sentence on what the answer leads to. The answer to step 2 is also
 * written as the trainer choice for home, unless this is a replay.
 */
import { useEffect, useEffectEvent, useId, useRef, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { lowerFirst } from "../../core/first-letter";
import { preloadImage } from "../../ui/brand/load-ahead";
import { classNames } from "../../ui/class-names";
import { DetailFrame } from "../../ui/frames/DetailFrame";
import { writeQuizTrainerChoice } from "../../ui/state/home/quiz-trainer-choice";
import {
  CHOSEN_TRAINER_OPENS,
  FIRST_RUN_IMPROVE,
  findFirstRunRole,
  findImproveOption,
  type QuizAnswer,
  type QuizPlace,
  type QuizStep,
  roleSituations,
  weekDaysPhrase,
} from "../shared/answers";
import { QuizBar, type QuizScreenProps, QuizTiles, useStepChange } from "../shared/QuizPieces";
import { RunLink } from "../shared/RunLink";
import { type FirstRunPlatform, LATER_LABEL } from "../shared/run-platform";
import { useNoMainButton } from "../shared/use-main-button";
import "../../ui/patterns/Notice.css";
import "./WowQuiz.css";

export const WOW_QUIZ_COPY = {
  1: { title: "Кто вы?", lead: "Подберём ситуации из вашей жизни." },
  2: { title: "Что хочется улучшить?", lead: "Выберите главное — отметим тренажёр на пути." },
  3: { title: "Сколько дней в неделю?", lead: "Это цель недели. Поменять можно в любой момент." },
} as const;

export const WOW_QUIZ_ADVANCE_MS = 650;

/** What an answer leads to. */
export function wowQuizReason({ step, role, improve, weekDays }: QuizPlace): string | null {
  // With no days chosen this hands back the empty value itself, and the caller then shows the
  // lead.
  if (step === 3) return weekDays && `Цель недели — ${weekDaysPhrase(weekDays)}.`;
  if (step === 2) {
    const option = findImproveOption(improve);
    return option && `«${option.name}» — ${lowerFirst(CHOSEN_TRAINER_OPENS)}, отметим на пути.`;
  }
  const row = findFirstRunRole(role);
  // Two situations at most, so the line stays short; each starts in lower case because it
  // continues a sentence.
  const situations = roleSituations(role).slice(0, 2).map(lowerFirst).join(", ");
  return row && `Возьмём ситуации: ${lowerFirst(row.title)} — ${situations}.`;
}

interface WowQuizProps extends QuizScreenProps {
  platform: FirstRunPlatform;
  /** Somebody only looks at the run: the choice is not for their home. */
  replay?: boolean;
}

/** Three questions; a tap answers one and moves on. */
export function WowQuiz(props: WowQuizProps) {
  const { platform, replay = false, step, note, onBack, onPick, onNext, onSkip, onLater } = props;
  useNoMainButton(platform);
  const title = useRef<HTMLHeadingElement>(null);
  const titleId = useId();
  const entrance = useStepChange(step, title);

  // What was done, and on which step. "pick" starts the pause and shows the reason; "leaving" does
  // neither, but still makes later picks on this step do nothing.
  const [acted, setActed] = useState<{ step: QuizStep; by: "pick" | "leaving" } | null>(null);
  // Cleared while rendering, as soon as the parent has changed the step, so the new question
  // starts open to taps and without the old reason.
  if (acted && acted.step !== step) setActed(null);
  const isPicked = acted?.by === "pick";

  // Calls the latest onNext, so new props during the pause do not restart the timer.
  const advance = useEffectEvent(onNext);
  // The timer lives as long as isPicked. If someone taps an answer and presses back 300 ms later,
  // acted becomes "leaving", the cleanup clears the timer, and the quiz does not also move
  // forward.
  useEffect(() => {
    if (!isPicked) return undefined;
    const timer = setTimeout(() => advance(), WOW_QUIZ_ADVANCE_MS);
    return () => clearTimeout(timer);
  }, [isPicked]);
  // The pictures of the second question are loaded during the first.
  useEffect(() => {
    if (step === 1) for (const { art } of FIRST_RUN_IMPROVE) preloadImage(art);
  }, [step]);

  function pick(answer: QuizAnswer) {
    // A second tap within the pause is dropped, so one step gives one answer and one haptic.
    if (acted) return;
    setActed({ step, by: "pick" });
    hapticSelection();
    if (answer.step === 2 && !replay) {
      writeQuizTrainerChoice(findImproveOption(answer.improve)?.trainer ?? null);
    }
    onPick(answer);
  }

  // Marks the step as left before going, which also cancels a pending advance.
  const leaveBy = (go: () => void) => () => {
    setActed({ step, by: "leaving" });
    go();
  };
  function skip() {
    // Skipping the second question writes null, so a trainer chosen on an earlier pass does not
    // stay behind.
    if (step === 2 && !replay) writeQuizTrainerChoice(null);
    onSkip();
  }

  // The reason is built from the props, so it shows the new answer once the parent has passed it
  // back; until a reason exists the lead stays in place.
  const reason = isPicked ? wowQuizReason(props) : null;
  return (
    <DetailFrame
      className="sv-run-quiz sv-wow-quiz"
      data-step={step}
      bar={
        <QuizBar
          step={step}
          skipLabel="Пропустить"
          onBack={onBack && leaveBy(onBack)}
          onSkip={leaveBy(skip)}
        />
      }
    >
      <div key={step} className={classNames("sv-run-quiz__step", entrance)}>
        <div>
          <h1 ref={title} id={titleId} className="sv-title" tabIndex={-1}>
            {WOW_QUIZ_COPY[step].title}
          </h1>
          <p className={classNames("sv-wow-quiz__lead", reason && "is-reason")} aria-live="polite">
            {reason ?? WOW_QUIZ_COPY[step].lead}
          </p>
        </div>
        {step === 1 && note && <p className="sv-notice">{note}</p>}
        <QuizTiles place={props} labelledBy={titleId} onPick={pick} />
      </div>
      <RunLink label={LATER_LABEL} onClick={onLater && leaveBy(onLater)} />
    </DetailFrame>
  );
}
