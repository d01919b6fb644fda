/*
 * Asks the last of the four questions: the situation to sound stronger in, and how many days a
 * week to practise. Both choices live with the parent; a tap is reported through a handler and
 * returns as a new prop. The situation is required for the main button, while the days may stay
 * empty.
 */
import {
  T10_WEEK_DAY_VALUES,
  type T10SituationKey,
  type T10WeekDayValue,
} from "../../../api/onboarding/first-run-vocabulary";
import { hapticSelection } from "../../../core/bridge/haptics";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { findWeekDaysOption } from "../../shared/answers";
import { useNoMainButton } from "../../shared/use-main-button";
import { T10Header, T10Screen } from "../chrome/T10Screen";
import { T10_SITUATIONS } from "../run/options";
import { NextButton, QuestionTile, QuestionTiles, type T10QuestionProps } from "./QuestionPieces";

/**
 * Serves as both the visible heading and the name of the radio group, so the two can't drift
 * apart.
 */
const TITLE = "Где хотите звучать сильнее?";

interface T10GoalProps extends T10QuestionProps {
  /**
   * Null until a situation is picked, and that keeps the next button disabled. Skipping still
   * works then.
   */
  situation: T10SituationKey | null;
  weekDays: T10WeekDayValue | null;
  onSituation: (key: T10SituationKey) => void;
  onWeekDays: (days: T10WeekDayValue) => void;
}

/**
 * The handlers stay together in `on`, which keeps `onWeekDays` and the rest apart from the values
 * that are drawn.
 */
export function T10Goal({ platform, still, situation, weekDays, ...on }: T10GoalProps) {
  useNoMainButton(platform);

  // The day buttons have their own haptic turned off, so this selection tick is the one they give.
  function pickDays(days: T10WeekDayValue) {
    hapticSelection();
    on.onWeekDays(days);
  }

  // Situations are radios with `aria-checked`, since one of them holds at a time; the days are
  // toggle buttons with `aria-pressed`. The day values are turned into numbers to look up their
  // titles, and a value without a matching option would leave its button without text.
  return (
    <T10Screen
      name="goal"
      label="Цель"
      still={still}
      bar={<T10Header progress={4} onBack={on.onBack} onSkip={on.onSkip} />}
      title={TITLE}
      lead="Под это подберём первое задание."
      action={<NextButton disabled={!situation} onClick={on.onNext} />}
    >
      <QuestionTiles role="radiogroup" aria-label={TITLE}>
        {T10_SITUATIONS.map(({ key, title, tileArt }) => (
          <QuestionTile
            key={key}
            role="radio"
            title={title}
            art={tileArt}
            mark={key === situation}
            aria-checked={key === situation}
            onPick={() => on.onSituation(key)}
          />
        ))}
      </QuestionTiles>
      <fieldset className="sv-t10-days">
        <legend>
          <BoundText text="Сколько дней в неделю планируете заниматься?" />
        </legend>
        {T10_WEEK_DAY_VALUES.map((days) => (
          <Button
            key={days}
            variant="quiet"
            haptic={false}
            aria-pressed={days === weekDays}
            onClick={() => pickDays(days)}
          >
            {findWeekDaysOption(Number(days))?.title}
          </Button>
        ))}
      </fieldset>
    </T10Screen>
  );
}
