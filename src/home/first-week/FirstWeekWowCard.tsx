/*
 * Puts the week into one card: a strip of small figures, the step in question on the stage, and
 * one main button. firstWeekWowState turns the week, the reminder and the choice of trainer into a
 * single state, and the title, the task, the label and the action of the button are read from it,
 * so they cannot disagree. A press then goes one of three ways: ask for the reminder, open the
 * practice tab or start a step. Apart from that the card keeps only the short pulse of today's
 * figure.
 */
import { useCallback, useRef, useState } from "react";
import type { PracticeProgress } from "../../api/schemas/progress";
import { hapticSelection } from "../../core/bridge/haptics";
import { enqueueBehaviorEvent } from "../../core/telemetry/queue";
import { classNames } from "../../ui/class-names";
import { Icon } from "../../ui/icons/Icon";
import { Button } from "../../ui/kit/Button";
import { readQuizTrainerChoice } from "../../ui/state/home/quiz-trainer-choice";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { trainerArtUrl } from "../../ui/trainer-names";
import { FIRST_WEEK_COPY, FIRST_WEEK_LINE_COPY } from "./copy";
import type { FirstWeekTelegramAsks } from "./FirstWeekBlock";
import type { FirstWeekModel, FirstWeekStep } from "./first-week";
import { stepMascotArt, WEEK_BADGE_ART } from "./step-art";
import { startFirstWeekStep } from "./track-start";
import { useArtHandoffLanding } from "./use-art-handoff-landing";
import { firstWeekWowState } from "./wow-state";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Stage.css";
import "./FirstWeekWowCard.css";

interface FirstWeekWowCardProps {
  week: FirstWeekModel;
  telegram: FirstWeekTelegramAsks;
  /** Something more can be tried today. */
  tryToday: boolean;
  /**
   * With a goal the corner counts practised days against it; with null it counts the days done out
   * of seven.
   */
  goal: Pick<PracticeProgress["week"], "practicedDays" | "goalDays"> | null;
  onStart: (step: FirstWeekStep) => void;
  onMore: () => void;
  onOpenWeek: () => void;
}

/** Titles that would take three lines in the large type. */
const LONG_TITLE = 18;

/** The first week in one card: seven figures, today's on the stage, and the button that starts it. */
export function FirstWeekWowCard({
  week,
  telegram,
  tryToday,
  goal,
  onStart,
  onMore,
  onOpenWeek,
}: FirstWeekWowCardProps) {
  // Passed as a function, so the stored choice is read once on mount. A choice made later does not
  // change the card while it stands.
  const [chosen] = useState(readQuizTrainerChoice);
  const { remind, remindHour } = telegram;
  // Computed on every render and not stored, so a new reminder state shows at once, for example
  // "ask" turning into "busy" after a press.
  const state = firstWeekWowState(week, { remind, remindHour, tryToday, chosen });
  // step can be missing; the stage then shows the week badge and takes the colour of "diagnosis".
  // start can be missing too, and press allows for that.
  const { step, when, start, foot } = state;

  // Handed to useArtHandoffLanding, which needs the actual image on the stage.
  const art = useRef<HTMLImageElement>(null);
  // True from the landing of the figure until its pulse has ended.
  const [isPulsing, setPulsing] = useState(false);
  // The callback is kept the same between renders, so the hook does not see a new one each time
  // the card is drawn.
  useArtHandoffLanding(
    art,
    useCallback(() => setPulsing(true), []),
  );

  // The action is looked up at the moment of the press. The button's key is made from the action
  // and the step, so when either changes a new button replaces the old one.
  function press() {
    // Comes first so that the tick is felt whichever way the press goes; the button's own haptic
    // is off.
    hapticSelection();
    if (state.action === "remind") telegram.onRemind();
    else if (state.action === "more" || !start) onMore();
    else startFirstWeekStep(week, start, onStart);
  }
  function openWeek() {
    // Recorded before the sheet opens, with the day in the state: day 3 gives "day_3".
    enqueueBehaviorEvent("home_cta_click", { id: "first_week_all", state: `day_${week.day}` });
    onOpenWeek();
  }

  return (
    <section className={`sv-card sv-card-main sv-week-card is-${state.kind}`}>
      <header className="sv-week-card__head">
        <h2>{FIRST_WEEK_LINE_COPY.eyebrow(week.day)}</h2>
        <small>
          {goal
            ? FIRST_WEEK_LINE_COPY.goalCount(goal.practicedDays, goal.goalDays)
            : FIRST_WEEK_LINE_COPY.count(week.done)}
        </small>
      </header>
      <p className="sv-sr-only">{FIRST_WEEK_COPY.barsLabel(week.done)}</p>
      <ul
        className="sv-week-strip"
        aria-hidden="true"
        onAnimationEnd={({ animationName }) => {
          // Animation events bubble up from everything inside the strip, so the name is checked.
          // Any other animation that ends here would otherwise cut the pulse short.
          if (animationName === "sv-week-pulse") setPulsing(false);
        }}
      >
        {week.steps.map(({ key, mascot, state: stepState }, index) => {
          // Days count from 1 and the steps from 0, so day 3 is the item at index 2.
          const isToday = index === week.day - 1;
          const classes = classNames(
            `is-${stepState}`,
            isToday && "is-today",
            isToday && isPulsing && "is-pulsing",
          );
          // The strip is hidden from screen readers; the line above it says how many days are
          // done.
          return (
            <li key={key} className={classes} data-hue={TRAINER_HUE[mascot]}>
              <img src={stepMascotArt(mascot)} alt="" width={40} height={40} draggable={false} />
              {stepState === "done" && (
                <i>
                  <Icon name="check" size={10} />
                </i>
              )}
            </li>
          );
        })}
      </ul>
      <div className="sv-week-card__today" data-hue={TRAINER_HUE[step?.mascot ?? "diagnosis"]}>
        <span className="sv-stage sv-stage-side">
          <img
            ref={art}
            src={step ? trainerArtUrl(step.mascot) : WEEK_BADGE_ART}
            alt=""
            width={104}
            height={104}
            draggable={false}
          />
        </span>
        <div>
          <span className={classNames("sv-eyebrow", when.counted && "is-teal")}>
            {when.text}
            {when.counted && <Icon name="check" size={14} />}
            {when.tomorrow && ` · ${FIRST_WEEK_LINE_COPY.tomorrowSuffix}`}
          </span>
          <h3 className={state.title.length > LONG_TITLE ? "is-long" : undefined}>{state.title}</h3>
          <p>{state.task}</p>
        </div>
      </div>
      <div className="sv-week-card__foot">
        <Button
          key={`${state.action} ${start?.key}`}
          size="lg"
          full
          haptic={false}
          variant={state.action === "more" ? "secondary" : "primary"}
          loading={state.action === "remind" && remind === "busy"}
          onClick={press}
        >
          {state.cta}
        </Button>
        <div className="sv-week-card__links">
          <button type="button" className="sv-link" aria-haspopup="dialog" onClick={openWeek}>
            {FIRST_WEEK_LINE_COPY.all} ›
          </button>
          {foot?.kind === "more" && (
            <button type="button" className="sv-link" onClick={onMore}>
              {foot.text} ›
            </button>
          )}
          {foot?.kind === "tomorrow" && <span>{foot.text}</span>}
        </div>
      </div>
    </section>
  );
}
