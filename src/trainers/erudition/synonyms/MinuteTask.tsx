/*
 * Shows the reels with the action that fits the phase of the run. The button first asks the run
 * for a draw; each reel then reports its landing, the letter's setting off the word's turn and the
 * word's making the task ready. From there the minute can be started or, where allowed, another
 * word drawn. The state belongs to the run and is only read here.
 */
import { TakeFrame } from "../../../ui/frames/TakeFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { EruditionReels } from "../parts/EruditionReels";
import { synonymsFor } from "../word-bank";
import type { SynonymsRun, SynonymsState } from "./synonyms-run";

interface MinuteTaskProps {
  run: SynonymsRun;
  state: SynonymsState;
  /** Off in a duel, where both have the same task. */
  canRedraw: boolean;
}

/** Before the minute: the reels, and the task that they have drawn. */
export function MinuteTask({ run, state, canRedraw }: MinuteTaskProps) {
  const { phase, letter, entry } = state;
  // Testing letter and entry as well as the phase rules out null for the sentence below.
  const isReady = phase === "ready" && letter && entry;
  // Keeps the button disabled while the reels turn, so a draw can't be asked for twice.
  const isSpinning = phase === "spinning";
  const lead = isReady
    ? `Минута на синонимы к слову «${entry.word}» — и все на букву «${letter}». В нашем списке ${synonymsFor(entry, letter).length}.`
    : "Буква — на неё подбирать синонимы. Слово — к чему их подбирать. Совпадать они не обязаны.";
  return (
    <TakeFrame
      className="sv-word-game"
      action={
        isReady ? (
          <>
            <Button full size="lg" haptic={false} onClick={run.start}>
              Начать минуту
            </Button>
            {canRedraw && (
              <Button full variant="ghost" haptic={false} onClick={run.draw}>
                Другое слово
              </Button>
            )}
          </>
        ) : (
          <Button full size="lg" haptic={false} disabled={isSpinning} onClick={run.draw}>
            {isSpinning ? "Крутим…" : "Крутить"}
          </Button>
        )
      }
    >
      <EruditionReels
        letter={letter}
        word={entry?.word ?? null}
        letterSpin={state.letterSpin}
        wordSpin={state.wordSpin}
        onLetterLanded={run.letterLanded}
        onWordLanded={run.wordLanded}
      />
      <p className="sv-game-note">
        <BoundText text={lead} />
      </p>
    </TakeFrame>
  );
}
