/*
 * Supplies the parts from which a quiz screen is put together: the bar with its progress, the
 * change from one question to the next, and the answer tiles. The tiles are built once from the
 * answer tables, and each carries the ready `QuizAnswer` that a press passes to `onPick`. Nothing
 * here stores the answers: the caller keeps them and gives them back as a `QuizPlace`, from which
 * the pressed tile is worked out.
 */
import { type RefObject, useLayoutEffect, useRef, useState } from "react";
import { FrameBar } from "../../ui/frames/FrameBar";
import { Icon } from "../../ui/icons/Icon";
import { BoundText } from "../../ui/kit/BoundText";
import { guardSecondPress } from "../../ui/sheet/second-press";
import { useBrandIcons } from "../../ui/switches/switches";
import {
  currentAnswer,
  FIRST_RUN_IMPROVE,
  FIRST_RUN_ROLES,
  type QuizAnswer,
  type QuizPlace,
  type QuizStep,
  V9_QUIZ_STEPS,
  WEEK_DAYS_OPTIONS,
  type WeekDaysOption,
} from "./answers";
import { RunLink } from "./RunLink";
import { scrollRunToTop } from "./run-platform";
import { useArtWithFallback } from "./use-art-with-fallback";
import "../../ui/patterns/Options.css";
import "../../ui/patterns/Steps.css";
import "./QuizPieces.css";

/* What the quizzes of all looks are made of. */

export interface QuizScreenProps extends QuizPlace {
  /** Where the phrase's analysis will be; under the first question. */
  note: string | null;
  still: boolean;
  onBack?: () => void;
  onPick: (answer: QuizAnswer) => void;
  onNext: () => void;
  onSkip: () => void;
  onLater?: () => void;
}

export const questionLabel = (step: QuizStep) => `Вопрос ${step} из ${V9_QUIZ_STEPS}`;

interface QuizBarProps {
  step: QuizStep;
  skipLabel: string;
  onBack?: () => void;
  onSkip: () => void;
}

export function QuizBar({ step, skipLabel, onBack, onSkip }: QuizBarProps) {
  // At step 2 the first two marks are lit. The marks are written out as a list, so it has to
  // change together with `V9_QUIZ_STEPS`.
  const progress = (
    <span
      className="sv-steps sv-run-quiz__steps"
      role="progressbar"
      aria-label={questionLabel(step)}
      aria-valuemin={1}
      aria-valuemax={V9_QUIZ_STEPS}
      aria-valuenow={step}
    >
      {[1, 2, 3].map((mark) => (
        <i key={mark} className={mark <= step ? "is-done" : undefined} />
      ))}
    </span>
  );
  // Without `onBack` there is no `leave` kind either, so the two can't disagree.
  return (
    <FrameBar
      title={progress}
      isHeading={false}
      leave={onBack && "back"}
      onLeave={onBack}
      end={<RunLink label={skipLabel} onClick={onSkip} />}
    />
  );
}

/** A new question begins at the top and is read out. Gives the class with which it comes in. */
export function useStepChange(step: QuizStep, title: RefObject<HTMLElement | null>): string {
  // State is set during the render, so React renders again before it paints and the new question
  // has its class from the first frame. From 1 to 2 gives "is-forward", from 3 to 2 "is-back", and
  // the question shown first has none. The check on `step` ends the loop.
  const [shown, setShown] = useState({ step, entrance: "" });
  if (shown.step !== step) {
    setShown({ step, entrance: step > shown.step ? "is-forward" : "is-back" });
  }

  // Remembers the step already handled, so the first mount neither scrolls nor takes the focus.
  const lastStep = useRef(step);
  // Runs before the paint. The scroll comes first, and `preventScroll` then keeps the focus from
  // moving the page again. The title element must be able to take focus, for example through a
  // `tabIndex`.
  useLayoutEffect(() => {
    if (lastStep.current === step) return;
    lastStep.current = step;
    scrollRunToTop();
    guardSecondPress();
    title.current?.focus({ preventScroll: true });
  }, [step, title]);

  return shown.entrance;
}

/**
 * `key` has to equal what `currentAnswer` returns for the same answer, or the tile won't show as
 * chosen. `art` holds a whole option for the days, because `WeekDaysArt` needs its fallback too.
 */
interface Tile {
  key: string;
  title: string;
  sub?: string;
  art: string | WeekDaysOption;
  answer: QuizAnswer;
}

/**
 * The days become strings here, 5 as "5", to match the string from `currentAnswer`.
 */
const TILES: Record<QuizStep, Tile[]> = {
  1: FIRST_RUN_ROLES.map(({ key, title, art }) => ({
    key,
    title,
    art,
    answer: { step: 1, role: key },
  })),
  2: FIRST_RUN_IMPROVE.map(({ key, title, name, art }) => ({
    key,
    title,
    sub: `«${name}»`,
    art,
    answer: { step: 2, improve: key },
  })),
  3: WEEK_DAYS_OPTIONS.map((option) => ({
    key: String(option.days),
    title: option.title,
    sub: option.sub,
    art: option,
    answer: { step: 3, weekDays: option.days },
  })),
};

interface QuizTilesProps {
  place: QuizPlace;
  labelledBy: string;
  /** Rows in place of the grid; the days of the week always are. */
  asRows?: boolean;
  onPick: (answer: QuizAnswer, tile: HTMLElement) => void;
}

export function QuizTiles({ place, labelledBy, asRows = false, onPick }: QuizTilesProps) {
  // Null before the question is answered, so no tile is pressed.
  const chosen = currentAnswer(place);
  const isRows = asRows || place.step === 3;
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div
      className={`sv-options sv-run-tiles sv-run-tiles--${isRows ? "rows" : "grid"}`}
      role="group"
      aria-labelledby={labelledBy}
    >
      {TILES[place.step].map(({ key, title, sub, art, answer }) => (
        <button
          key={key}
          type="button"
          className="sv-option"
          aria-pressed={key === chosen}
          onClick={({ currentTarget }) => onPick(answer, currentTarget)}
        >
          <span>
            <BoundText text={title} /> {sub && <small>{sub}</small>}
          </span>
          {typeof art === "string" ? (
            <img src={art} alt="" width={72} height={72} />
          ) : (
            <WeekDaysArt option={art} />
          )}
          {key === chosen && (
            <i className="sv-mark">
              <Icon name="check" />
            </i>
          )}
        </button>
      ))}
    </div>
  );
}

export function WeekDaysArt({ option }: { option: WeekDaysOption }) {
  const src = useArtWithFallback(useBrandIcons() ? option.art : "", option.fallback);
  // The two pictures differ in shape: the fallback is a 72 by 72 square, the other is wide, and
  // each gets its own size.
  if (src === option.fallback) return <img src={src} alt="" width={72} height={72} />;
  return (
    <img
      className="is-wide"
      src={src}
      alt=""
      width={124}
      height={59}
      decoding="async"
      draggable={false}
    />
  );
}
