/*
 * Draws the two still pages around a round of the tall tale: the rules with a start button, and
 * the classic result. Neither keeps state; what a button does comes in through the props. The
 * result page gets finished turns, has them tallied once, and takes both its figures and its
 * verdict from that tally.
 */
import { STORY_TURN_SECONDS, STORY_TURNS } from "../../../api/trainers/trainer-constants";
import { formatSecondsRu } from "../../../core/numbers-ru";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { StoryTurn } from "../game-props";
import { storyVerdict, tallyStory } from "./story-rules";
import "./StoryPages.css";

/**
 * Each rule is also its own React key, so no two may be worded alike.
 */
const RULES = [
  "Вам выпадает буква и обрывок — например «С» и «старый чемодан».",
  "Вслух говорите одну фразу: начинается на эту букву и содержит обрывок.",
  "Небылица — это хорошо. Важна только скорость.",
];

/** What the game asks for. */
export const StoryRules = ({ onStart }: { onStart: () => void }) => (
  <DetailFrame
    className="sv-tale-rules"
    action={
      <Button full size="lg" haptic={false} onClick={onStart}>
        Начать
      </Button>
    }
  >
    <ol>
      {RULES.map((rule) => (
        <li key={rule}>
          <span>
            <BoundText text={rule} />
          </span>
        </li>
      ))}
    </ol>
    <p>
      <BoundText
        text={`${STORY_TURNS} подсказок по ${STORY_TURN_SECONDS} секунд. Говорите вслух: мы слушаем и засчитываем те фразы, которые услышали.`}
      />
    </p>
  </DetailFrame>
);

interface ClassicStoryResultProps {
  /**
   * A turn whose spentSec is null is listed as «не успел». Its index is the key of the row and
   * must not repeat.
   */
  turns: readonly StoryTurn[];
  onAgain: () => void;
  onBack: () => void;
}

/** The end of a tall tale where the newer results are off. */
export function ClassicStoryResult({ turns, onAgain, onBack }: ClassicStoryResultProps) {
  // Times of 4 and 6 seconds and one null give said 2, total 3, an average of 5 and a best of 4.
  // With no times at all both figures are null, and the sentence about them is left out.
  const tally = tallyStory(turns);
  const { said, total, averageSec, bestSec } = tally;
  const verdict = storyVerdict(tally);
  return (
    <DetailFrame
      className="sv-tale-result"
      action={
        <>
          <Button full size="lg" onClick={onAgain}>
            Ещё раз
          </Button>
          <Button full variant="ghost" onClick={onBack}>
            К режимам
          </Button>
        </>
      }
    >
      <div className="sv-tale-result__count">
        <b>{said}</b>
        <p>{`из ${total} фраз мы услышали`}</p>
      </div>
      <section className="sv-card">
        <h2 className="sv-heading">{verdict.title}</h2>
        <p>
          <BoundText text={verdict.note} />
        </p>
        {averageSec !== null && bestSec !== null && (
          <p>
            {`Среднее время — ${formatSecondsRu(averageSec)}, самая быстрая фраза — ${formatSecondsRu(bestSec)}.`}
          </p>
        )}
      </section>
      <ol className="sv-tale-result__turns">
        {turns.map(({ index, letter, fragment, spentSec }) => (
          <li key={index}>
            <b>{letter}</b>
            <span>{fragment}</span>
            <small>{spentSec === null ? "не успел" : formatSecondsRu(spentSec)}</small>
          </li>
        ))}
      </ol>
    </DetailFrame>
  );
}
