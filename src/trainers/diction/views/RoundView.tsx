/*
 * Frames the round game and picks its body from the deck's state: the cards while showsCards
 * holds, otherwise the notices, mode choice, saved list and the view for a deck without cards. The
 * end of a round goes in two steps kept in roundStage. At "stamped" the stamp is shown, and when
 * it is done it sets "completed", which is what RoundEnd waits for.
 */
import { useStore } from "../../../core/store";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import { DictionFrame } from "../DictionFrame";
import { roundOutcomesOf } from "../deck/deck-round";
import { changeDeck, showsCards } from "../deck/deck-state";
import { tilesFromOutcomes } from "../diction-round";
import {
  BeforeMode,
  DeckNotices,
  type DeckViewProps,
  ListButtons,
  WithoutCards,
} from "./DeckSurroundings";
import { DictionDoneStamp } from "./DictionDoneStamp";
import { RoundCards } from "./RoundCards";
import { RoundEnd } from "./RoundEnd";
import { DictionHowSheet } from "./RoundSheets";
import { SavedList } from "./SavedList";

/** The deck as warm-up rounds of three cards, in the trainers' shared frame. */
export function RoundView(props: DeckViewProps) {
  const { deck, favorites, loadNotice, onChangeMode, onExplore } = props;
  const state = useStore(deck.state);
  // The list buttons appear only when none of the first three is set: no mode, no example, no
  // list.
  const { activeMode, isExampleOpen, listView, roundStage } = state;

  // The scroll key follows the current card while the deck is shown and is otherwise null or
  // undefined, so moving to another card changes it. RoundEnd and the stamp stand outside the
  // choice of body, because the stage alone decides whether they show.
  return (
    <DictionFrame
      closeLabel="Назад"
      onClose={props.onBack}
      resetScrollKey={state.isDeckShown ? state.currentCard?.id : null}
      barEnd={props.showHelp && <DictionHowSheet deck={deck} />}
    >
      {showsCards(state) ? (
        <RoundCards {...props} />
      ) : (
        <div className="sv-diction">
          {onChangeMode && <ExperienceChangeButton mode="game" onChange={onChangeMode} />}
          <DeckNotices deck={deck} loadNotice={loadNotice} />
          <BeforeMode deck={deck} />
          {!activeMode && !isExampleOpen && !listView && <ListButtons deck={deck} />}
          <SavedList deck={deck} favorites={favorites} />
          <WithoutCards deck={deck} onExplore={onExplore} />
        </div>
      )}
      <RoundEnd deck={deck} />
      {roundStage === "stamped" && (
        <DictionDoneStamp
          tiles={tilesFromOutcomes(roundOutcomesOf(state))}
          onDone={() => changeDeck(deck, { roundStage: "completed" })}
        />
      )}
    </DictionFrame>
  );
}
