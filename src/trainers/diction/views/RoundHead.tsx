/*
 * Shows the learner's place in the round as a number and a strip of segments, both taken from
 * roundStepOf. Without a v6Config that is all of it. With one, the deck's takeStage also moves the
 * strip, the end of the bar holds a settings button or a way to the next card depending on the
 * layout, and the level's task follows when there is one.
 */
import { hapticSelection } from "../../../core/bridge/haptics";
import { useStore } from "../../../core/store";
import { classNames } from "../../../ui/class-names";
import { Chevron } from "../../../ui/icons/Chevron";
import { Icon } from "../../../ui/icons/Icon";
import { BoundText } from "../../../ui/kit/BoundText";
import { roundNext } from "../deck/deck-round";
import { type Deck, roundStepOf, tempoOf } from "../deck/deck-state";
import { dictionTempo } from "../diction-modes";
import { dictionLevelTask } from "../level-task";
import "../../../ui/patterns/Steps.css";
import "./RoundHead.css";

/** Counts the round's cards. The newer one also names the level's task, and has a control at its end. */
export function RoundHead({ deck, onSettings }: { deck: Deck; onSettings: () => void }) {
  const state = useStore(deck.state);
  const { v6Config, takeStage, openCard } = state;
  // The step counts from 0, hence the added 1 in what is shown: step 0 of 3 reads as card 1 of 3.
  const { step, total } = roundStepOf(state);
  const count = `Карточка ${step + 1} из ${total}`;

  if (!v6Config) {
    return (
      <div className="sv-diction-head">
        {count}
        <Strip total={total} done={step} current={step} />
      </div>
    );
  }

  // A rated card counts as done before the learner moves on. At step 1 of 3 the strip has one
  // segment done and the second current; once rated, two are done and none is current.
  const isRated = takeStage === "rated";
  const task = dictionLevelTask(state.levelRecord);
  // Taken from effectiveMode and not from the open card, because the head is drawn before a card
  // is opened too.
  const tempo = dictionTempo(tempoOf(state, state.effectiveMode)).label;
  // The short count is hidden from screen readers, which get the full sentence instead. In layouts
  // other than "b" the next button shows only while an open card is at stage "card", so it goes
  // once the take moves to another stage.
  return (
    <>
      <div className="sv-diction-head">
        <b aria-hidden="true">{`${step + 1}/${total}`}</b>
        <span className="sv-sr-only">{count}</span>
        <Strip total={total} done={isRated ? step + 1 : step} current={isRated ? null : step} />
        {v6Config.layout === "b" ? (
          <button
            type="button"
            className="sv-diction-chip"
            aria-label={`Настройки: ${tempo}`}
            onClick={() => {
              hapticSelection();
              onSettings();
            }}
          >
            <Icon name="settings" size={18} />
            {tempo}
          </button>
        ) : (
          <span className="sv-diction-head__end">
            {openCard && takeStage === "card" && (
              <button type="button" className="sv-link" onClick={() => roundNext(deck)}>
                Дальше
                <Chevron />
              </button>
            )}
          </span>
        )}
      </div>
      {task && (
        <p className="sv-small sv-diction-head__task">
          {`Ваш уровень ${task.level} · `}
          <b>
            <BoundText text={task.task} />
          </b>
        </p>
      )}
    </>
  );
}

/**
 * Decoration for the count beside it, so it is hidden from screen readers.
 */
const Strip = ({
  total,
  done,
  current,
}: {
  total: number;
  done: number;
  /**
   * Null matches no place, which leaves the strip without a current segment.
   */
  current: number | null;
}) => (
  <span className="sv-steps" aria-hidden="true">
    {Array.from({ length: total }, (_, place) => place).map((place) => (
      <i
        key={place}
        className={classNames(place < done && "is-done", place === current && "is-current")}
      />
    ))}
  </span>
);
