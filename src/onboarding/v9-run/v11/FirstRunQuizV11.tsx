/*
 * Shows one quiz question at a time with its answer tiles, and a reply to the chosen answer beside
 * the continue button. The step and the answers come from the props; a pick goes out through
 * onPick and returns as new props, from which quizReaction works out the reply. The component
 * itself keeps just the step of the latest pick, which tells a fresh reply from one that was
 * already there.
 */
import { type ReactNode, useRef, useState } from "react";
import { hapticSelection } from "../../../core/bridge/haptics";
import { classNames } from "../../../ui/class-names";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import {
  CHOSEN_TRAINER_OPENS,
  currentAnswer,
  findImproveOption,
  type QuizAnswer,
  type QuizPlace,
  type QuizStep,
  type RoleKey,
} from "../../shared/answers";
import {
  QuizBar,
  type QuizScreenProps,
  QuizTiles,
  questionLabel,
  useStepChange,
} from "../../shared/QuizPieces";
import { RunLink } from "../../shared/RunLink";
import { LATER_LABEL } from "../../shared/run-platform";
import { mascotArt, QuestionHead } from "../QuestionHead";
import { SituationChips } from "./SituationChips";
import "./v11.css";

export const QUIZ_TITLE_ID = "frv11-quiz-title";

const QUESTIONS = {
  1: { mascot: "impromptu", title: "Кто вы?", lead: "Подберём ситуации из вашей жизни." },
  2: {
    mascot: "speech-analysis",
    title: "Что хочется улучшить?",
    lead: "Выберите главное — отметим ваш тренажёр на пути.",
  },
  3: {
    mascot: "retell",
    title: "Сколько дней в неделю?",
    lead: "Это цель недели. Её видно в профиле, поменять можно в любой момент.",
  },
};

/**
 * Typed as a full record, so a new RoleKey without a line here fails to compile.
 */
const ROLE_REACTIONS: Record<RoleKey, string> = {
  specialist: "Возьмём ситуации из работы в компании:",
  manager: "Возьмём ситуации руководителя:",
  founder: "Возьмём ситуации из своего дела:",
  sales: "Возьмём ситуации из продаж:",
  student: "Возьмём ситуации учёбы и первой работы:",
  speaker: "Возьмём ситуации для выступлений и занятий:",
  other: "Начнём с ситуаций, которые бывают у всех:",
};

const WEEK_REACTIONS = {
  3: "Спокойный старт. Три дня с практикой — и неделя засчитана.",
  5: "Пять дней из семи — два дня можно отдыхать.",
  7: "Каждый день по несколько минут. Серия растёт с первого дня.",
};

/** One of three questions, and what the bird says to the answer. */
export function FirstRunQuizV11(props: QuizScreenProps & { onSkipAll: () => void }) {
  const { step, note, still, onBack, onPick, onNext, onSkip, onSkipAll, onLater } = props;
  const title = useRef<HTMLHeadingElement>(null);
  const entrance = useStepChange(step, title);
  const [pickedAt, setPickedAt] = useState<QuizStep | null>(null);
  // Setting state during render makes React render again before it shows anything. A pick on step
  // 1 leaves 1 here; on step 2 that no longer matches and is cleared, so coming back to step 1
  // shows the old reply without is-new.
  if (pickedAt && pickedAt !== step) setPickedAt(null);
  const chosen = currentAnswer(props);
  const reaction = quizReaction(props);

  function pick(answer: QuizAnswer, tile: HTMLElement) {
    hapticSelection();
    setPickedAt(step);
    onPick(answer);
    // Waits for the next frame, when the reply has been rendered and the bar has its new height;
    // measured right away, the bar would still have the old one.
    requestAnimationFrame(() => scrollClearOfBar(tile, still));
  }

  // The live region stays mounted while its content changes, which helps screen readers announce
  // the reply. The key on chosen builds the reply anew for another answer, so an animation tied to
  // is-new can start again.
  const action = (
    <>
      <div aria-live="polite">
        {reaction && (
          <div key={chosen} className={classNames("sv-v11-reaction", pickedAt && "is-new")}>
            <img src={reaction.face} alt="" width={44} height={44} />
            <div>{reaction.body}</div>
          </div>
        )}
      </div>
      <Button full size="lg" disabled={!chosen} onClick={onNext}>
        Дальше
      </Button>
      <div className="sv-run-links">
        <RunLink label="Пропустить вопрос" onClick={onSkip} />
        <RunLink label={LATER_LABEL} onClick={onLater} />
      </div>
    </>
  );
  return (
    <DetailFrame
      className="sv-run-quiz"
      bar={<QuizBar step={step} skipLabel="Пропустить всё" onBack={onBack} onSkip={onSkipAll} />}
      action={action}
    >
      <div key={step} className={classNames("sv-run-quiz__step", entrance)}>
        <QuestionHead
          {...QUESTIONS[step]}
          eyebrow={questionLabel(step)}
          titleId={QUIZ_TITLE_ID}
          titleRef={title}
        />
        {step === 1 && note && <p className="sv-notice">{note}</p>}
        <QuizTiles place={props} labelledBy={QUIZ_TITLE_ID} onPick={pick} />
      </div>
    </DetailFrame>
  );
}

/**
 * The step decides which answer counts: a role kept from step 1 brings no reply on step 3 until
 * weekDays is chosen. Null leaves the live region empty.
 */
function quizReaction(place: QuizPlace): { face: string; body: ReactNode } | null {
  const { step, role, improve, weekDays } = place;
  const face = mascotArt(QUESTIONS[step].mascot);
  const option = findImproveOption(improve);
  if (step === 1 && role) {
    const body = (
      <>
        <p>{ROLE_REACTIONS[role]}</p>
        <SituationChips role={role} />
      </>
    );
    return { face, body };
  }
  if (step === 2 && option) {
    const body = (
      <>
        <p>
          «{option.name}» — {option.does}.
        </p>
        <small>{CHOSEN_TRAINER_OPENS} — отметим на пути.</small>
      </>
    );
    return { face: option.art, body };
  }
  return step === 3 && weekDays ? { face, body: <p>{WEEK_REACTIONS[weekDays]}</p> } : null;
}

/** The reaction makes the bar taller, which may cover the tile that was just picked. */
function scrollClearOfBar(tile: HTMLElement, still: boolean) {
  const bar = tile.closest(".sv-frame")?.querySelector(".sv-sticky-action");
  if (!bar) return;
  // Positive where the bar covers the tile, negative where there is a gap. A tile bottom at 620
  // and a bar top at 600 give 20, and scrolling by 32 leaves 12 px clear; a gap of 8 px or more is
  // left alone.
  const overlap = tile.getBoundingClientRect().bottom - bar.getBoundingClientRect().top;
  if (overlap <= -8) return;
  (tile.closest("main") ?? window).scrollBy({
    top: overlap + 12,
    behavior: still ? "auto" : "smooth",
  });
}
