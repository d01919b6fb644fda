/*
 * Draws the prompt on show during a round, in a newer and a classic layout that share the same
 * buttons. Both only read the state they are given; a press goes to the run, which changes its
 * store, and the next state comes back through the props. The clock isn't kept here either:
 * leftSec arrives already counted. A duel has no skip button and words its button differently.
 */
import { STORY_TURN_SECONDS } from "../../../api/trainers/trainer-constants";
import { classNames } from "../../../ui/class-names";
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { formatStepClock } from "../../../voice/speaking/step-time";
import { MiniRing } from "../../framework/head/MiniRing";
import { LetterCard } from "../parts/LetterCard";
import type { StoryRun, StoryState } from "./story-run";
import "./StoryRound.css";

interface StoryRoundProps {
  run: StoryRun;
  state: StoryState;
  isDuel: boolean;
  /** Off until the microphone is open. */
  isRunning: boolean;
}

/**
 * The handlers are passed bare: say and skip are closures of the run that use no `this`, and the
 * click event they receive is ignored.
 */
const Actions = ({ run, isDuel, isRunning }: StoryRoundProps) => (
  <>
    <Button full size="lg" haptic={false} disabled={!isRunning} onClick={run.say}>
      {isDuel ? "Сказал" : "Дальше"}
    </Button>
    {!isDuel && (
      <Button full variant="ghost" haptic={false} disabled={!isRunning} onClick={run.skip}>
        Пропустить
      </Button>
    )}
  </>
);

/** One prompt after the other, each against its own clock. */
export function EruditionStoryCard(props: StoryRoundProps) {
  const { state, isDuel } = props;
  // turns is shorter than prompts while the round goes on, and a mark without a turn stays plain.
  // leftSec may be a fraction: the digits round it up, so 0.2 still counts as 1, while the bar
  // shrinks by the exact share.
  const { prompts, index, turns, leftSec } = state;
  const prompt = prompts[index];
  // Before the first start prompts is empty, and there is nothing to draw.
  if (!prompt) return null;
  const place = `Подсказка ${index + 1} из ${prompts.length}`;
  return (
    <TakeFrame
      className="sv-word-game sv-tale"
      head={
        <div className="sv-tale__marks" role="img" aria-label={place}>
          {prompts.map(({ index: at }) => (
            <i
              key={at}
              className={classNames(
                at === index && "is-current",
                turns[at] && (turns[at].spentSec === null ? "is-missed" : "is-said"),
              )}
            />
          ))}
        </div>
      }
      clock={
        <div>
          <p className="sv-tale__time">
            <span>{place}</span>
            <b role="timer" aria-label="Осталось секунд на фразу">
              {formatStepClock(Math.ceil(leftSec))}
            </b>
          </p>
          <span className="sv-tale__bar" aria-hidden="true">
            <i style={{ transform: `scaleX(${leftSec / STORY_TURN_SECONDS})` }} />
          </span>
          <p className="sv-game-note">
            <BoundText
              text={
                isDuel
                  ? "Небылица — это хорошо. Важна только скорость."
                  : "Говорите вслух: засчитаем то, что услышали."
              }
            />
          </p>
        </div>
      }
      action={<Actions {...props} />}
    >
      <div className="sv-tale__task" aria-live="polite">
        <LetterCard
          key={index}
          letter={prompt.letter}
          eyebrow="Фраза на эту букву и с этим обрывком"
          title={prompt.fragment}
        />
      </div>
    </TakeFrame>
  );
}

/** The same under the classic head. */
export function ClassicStoryRound(props: StoryRoundProps) {
  // turns is not needed: this layout has no marks and gives the place as a count, 3 / 8 for index
  // 2 of eight prompts.
  const { prompts, index, leftSec } = props.state;
  const prompt = prompts[index];
  if (!prompt) return null;
  return (
    <TakeFrame className="sv-word-game sv-tale is-classic" action={<Actions {...props} />}>
      <p className="sv-small">{`${index + 1} / ${prompts.length}`}</p>
      <MiniRing
        remaining={leftSec}
        total={STORY_TURN_SECONDS}
        label="секунд"
        ariaLabel="Осталось секунд на фразу"
      />
      <div aria-live="polite">
        <b>{prompt.letter}</b>
        <h2>
          <BoundText text={prompt.fragment} />
        </h2>
      </div>
    </TakeFrame>
  );
}
