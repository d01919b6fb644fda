/*
 * Leads the speaker through diction cards in one sheet, a recording for each. The take goes from
 * recording to sending to done, and the footer button follows its stage; from done, the button
 * moves to the next card or closes the last take. The index is the only state kept here, while
 * recording and sending live in the run-take hook.
 */
import { useState } from "react";
import { hapticNotify, hapticSelection } from "../../../core/bridge/haptics";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { ChallengeCard } from "../../../ui/state/levels/challenge";
import { sendChallengeTake } from "../challenges-api";
import { dictionTakeLine } from "../take-words";
import { CloseRun, RecordButton, type RunProps, RunSheet, RunTrouble } from "./RunSheet";
import { useLastTake } from "./use-last-take";
import { useRunTake } from "./use-run-take";

const MAX_SEC = 45;

const timesLine = (times: number) =>
  times === 3 ? "Три раза подряд, быстро" : `${times} раза подряд`;

/** Diction cards, read aloud one after another. */
export function CardsRun({
  launch,
  accessToken,
  cards,
}: RunProps & { cards: readonly ChallengeCard[] }) {
  const [index, setIndex] = useState(0);
  // An index past the end stays on the last card; an empty list leaves none, and the texts below
  // fall back to empty.
  const card = cards[index] ?? cards.at(-1);
  const isLast = index >= cards.length - 1;
  const lastTake = useLastTake(launch.attemptId);
  const take = useRunTake({
    token: accessToken,
    maxSec: MAX_SEC,
    send: (recorded) => sendChallengeTake(accessToken, "diction", card?.takeId ?? "", recorded),
    onSent({ measured }) {
      hapticNotify(measured ? "success" : "warning");
      // Earlier cards are just steps, so the last take is reported with the final card alone,
      // measured or not.
      if (isLast) lastTake.arrive();
    },
  });
  const { stage } = take;

  function goOn() {
    hapticSelection();
    if (isLast) return lastTake.close();
    // The finished take is cleared along with the move, or the next card would open with the old
    // score and no record button.
    take.clear();
    setIndex(index + 1);
  }

  return (
    <RunSheet
      launch={launch}
      take={take}
      title={`Карточка ${index + 1} из ${cards.length}`}
      step={stage.step}
      onClose={() => {
        take.leave();
        lastTake.close();
      }}
      footer={
        stage.step === "gone" ? (
          <CloseRun launch={launch} />
        ) : stage.step === "done" ? (
          <Button variant="gold" full size="lg" haptic={false} onClick={goOn}>
            {isLast ? "Итог" : "Следующая карточка"}
          </Button>
        ) : (
          <RecordButton
            take={take}
            record="Записать"
            stop={`Стоп · ${take.leftSec} с`}
            sending="Проверяем"
          />
        )
      }
    >
      <div className="sv-run__text is-card" lang="ru" data-run-card={index + 1}>
        <p>
          <BoundText text={card?.text ?? ""} />
        </p>
      </div>
      {card && card.repetitions > 1 && <p>{timesLine(card.repetitions)}</p>}
      <RunTrouble take={take} />
      {stage.step === "done" && (
        <p
          role="status"
          className={stage.answer.measured ? "sv-run__score is-measured" : "sv-run__score"}
        >
          {dictionTakeLine(stage.answer)}
        </p>
      )}
    </RunSheet>
  );
}
