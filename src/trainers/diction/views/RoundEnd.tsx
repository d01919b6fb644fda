/*
 * Shows how a finished round went and the ways on from it, and draws nothing until the deck's
 * roundStage is "completed". One switch chooses between a plain section with buttons and the
 * shared result slot. For the slot, the round's cards, ratings and outcomes are lined up by
 * position, so that an index found in one list can be used in the others and passed back to repeat
 * the round from there.
 */
import { useStore } from "../../../core/store";
import { DictionDoneSlot } from "../../../results/slots";
import { Button } from "../../../ui/kit/Button";
import { useTrainerResultV2 } from "../../../ui/switches/trainer-looks";
import { GuideArt } from "../card/CardGuidance";
import { leaveMode } from "../deck/deck-places";
import {
  beginRound,
  continueRound,
  moreCardsLabel,
  repeatRound,
  roundCardsOf,
  roundOutcomesOf,
} from "../deck/deck-round";
import { changeDeck, type Deck, modeSummaryOf } from "../deck/deck-state";
import { DICTION_COPY } from "../diction-copy";
import { entryModeTitle } from "../diction-modes";
import { tilesFromOutcomes } from "../diction-round";
import "./RoundEnd.css";

/** After the last card: how it went, and the ways on. */
export function RoundEnd({ deck }: { deck: Deck }) {
  const state = useStore(deck.state);
  const hasResultFrame = useTrainerResultV2();
  const { activeMode, v6Config, cursor, roundStart, isRoundMode } = state;
  // RoundView mounts this at every stage, so the decision to show it is made here. The hooks stay
  // above this return because React needs them to run in the same order on each render.
  if (!activeMode || !state.isDeckShown || state.roundStage !== "completed") return null;

  const moreLabel = moreCardsLabel(deck);
  const onMore = () => continueRound(deck);
  const onOtherExercise = () => leaveMode(deck);

  // Without the result frame the only repeat offered is the card at the cursor. beginRound builds
  // the state change and changeDeck applies it, while continueRound is called on the deck
  // directly.
  if (!hasResultFrame) {
    return (
      <section className="sv-diction-end">
        <GuideArt size={116} />
        <h2 className="sv-title">Разминка закончена</h2>
        <p className="sv-lead">Повторите эту карточку или выберите другое упражнение.</p>
        <Button full size="lg" onClick={() => changeDeck(deck, beginRound(deck, cursor))}>
          Повторить эту карточку
        </Button>
        {moreLabel && (
          <Button full variant="ghost" onClick={onMore}>
            {moreLabel}
          </Button>
        )}
        <Button full variant="secondary" onClick={onOtherExercise}>
          {DICTION_COPY.otherExercise}
        </Button>
      </section>
    );
  }

  const cards = roundCardsOf(state);
  const outcomes = roundOutcomesOf(state);
  // A card without a rating keeps its place as null. Dropping it would shift the later positions
  // away from cards.
  const ratings = cards.map(({ id }) => state.roundRatings[id] ?? null);
  const judged = v6Config ? outcomes.map((outcome) => outcome?.rating) : ratings;
  // The first card that was rated, but not "clean". For clean, unrated, then some other rating,
  // the answer is 2, as the unrated card is passed over. With no such card it is -1, so
  // cards[firstHard] is undefined and no focus is sent.
  const firstHard = judged.findIndex((rating) => rating && rating !== "clean");
  // Null without the newer cards, and turned into undefined where it is passed on. Here -1 becomes
  // null, since position 0 is a valid answer and must stay distinct from none.
  const v6 = v6Config && {
    tiles: tilesFromOutcomes(outcomes),
    read: outcomes.filter(Boolean).length,
    firstHard: firstHard < 0 ? null : firstHard,
  };
  // The label and its handler are passed together or not at all. Positions for repeatRound count
  // from the round's start: outside rounds, a cursor of 7 with roundStart 5 gives 2.
  return (
    <DictionDoneSlot
      accessToken={deck.host().accessToken}
      modeTitle={entryModeTitle(activeMode)}
      modeDigest={modeSummaryOf(state.summary, state.effectiveMode)}
      ratings={ratings}
      hardFocus={cards[firstHard]?.focus}
      v6={v6 ?? undefined}
      {...(moreLabel && { moreLabel, onMore })}
      // Outside rounds the button offers this card, not the first one that was opened.
      onRepeat={() => repeatRound(deck, isRoundMode ? 0 : cursor - roundStart)}
      onRepeatHard={(position) => repeatRound(deck, position)}
      onOtherExercise={onOtherExercise}
    />
  );
}
