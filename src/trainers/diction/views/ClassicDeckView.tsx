/*
 * Lays out the whole classic screen from the deck's store: head, mode choice, lists, notices, and
 * then the cards themselves. Controls rarely keep anything of their own; they change the deck, and
 * every component that reads the store draws itself anew. Inside the cards, `partStep` splits the
 * flow in two: null is ordinary leafing with the advice and the take panel, a number is the guide
 * that leads through the parts. The guide starts under the card and then replaces that whole area
 * until the step is null again.
 */
import { useEffect } from "react";
import { useStore } from "../../../core/store";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { Fold } from "../../../ui/kit/Fold";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import { TrainerFirstHint } from "../../framework/entry/TrainerFirstHint";
import { PracticeScreenHead } from "../../framework/head/PracticeScreenHead";
import {
  CardSignature,
  DictionCardPhrase,
  DictionCardTools,
  DictionFormatSwitch,
} from "../card/CardFace";
import { cardAdvice } from "../card/CardGuidance";
import { leafDeck, navigateDeck } from "../deck/deck-navigation";
import { leaveMode } from "../deck/deck-places";
import { finishRound } from "../deck/deck-round";
import {
  changeDeck,
  chooseTempo,
  type Deck,
  positionLine,
  showsCards,
  showsParts,
  tempoOf,
} from "../deck/deck-state";
import { type DictionCard, difficultyLabel, hasParts, phraseLengthClass } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import { entryModeTitle, modeInstruction } from "../diction-modes";
import { FavoriteFailure } from "../RetryNotice";
import { DictionTakePanel } from "../take/DictionTakePanel";
import { CardStack } from "./CardStack";
import {
  BeforeMode,
  DeckNotices,
  type DeckViewProps,
  ListButtons,
  WithoutCards,
} from "./DeckSurroundings";
import { RoundEnd } from "./RoundEnd";
import { SavedList } from "./SavedList";
import { StepGuideActions, StepGuideHead, StepGuideOffer } from "./StepGuide";

/** The deck as one page, without rounds. */
export function ClassicDeckView(props: DeckViewProps & { showInlineBack: boolean }) {
  const { deck, favorites, loadNotice, onChangeMode, onExplore } = props;
  const state = useStore(deck.state);
  // `listToReturn` remembers which list the cards were reached from; its button writes the value
  // back as `listView`.
  const { activeMode, isDeckShown, listToReturn } = state;
  const { accessToken } = deck.host();

  // The mode choice and the notice about missing cards decide from the store whether they show, so
  // they are placed here without conditions. The cards are mounted conditionally, and that
  // matters: their scroll into view runs on mounting.
  return (
    <section className="sv-screen sv-diction" data-hue="diction">
      {onChangeMode && <ExperienceChangeButton mode="game" onChange={onChangeMode} />}
      <PracticeScreenHead
        modeId="tongue"
        accessToken={accessToken}
        showHelp={props.showHelp}
        meta={positionLine(state)}
        showInlineBack={props.showInlineBack}
        onBack={props.onBack}
      />
      <TrainerFirstHint accessToken={accessToken} trainer="tongue" />
      <BeforeMode deck={deck} />
      {activeMode && isDeckShown && (
        <Button variant="secondary" onClick={() => leaveMode(deck)}>
          {`${entryModeTitle(activeMode)} · сменить`}
        </Button>
      )}
      {!state.isExampleOpen && <ListButtons deck={deck} />}
      <SavedList deck={deck} favorites={favorites} />
      {isDeckShown && listToReturn && (
        <Button variant="secondary" onClick={() => changeDeck(deck, { listView: listToReturn })}>
          Вернуться к списку
        </Button>
      )}
      <DeckNotices deck={deck} loadNotice={loadNotice} />
      <WithoutCards deck={deck} onExplore={onExplore} />
      <RoundEnd deck={deck} />
      {showsCards(state) && <Cards {...props} />}
    </section>
  );
}

function Cards({ deck, favorites, onShare, onExplore }: DeckViewProps) {
  const state = useStore(deck.state);
  // `card` is null while the top card is face down, and then everything about its content stays
  // hidden: the face, the line above, the tools and the practice below.
  const { openCard: card, partStep, cursor, visibleDeck } = state;
  // The cursor counts from 0, so in a deck of 5 the last card is at 4.
  const isLast = cursor === visibleDeck.length - 1;

  // The head and the ways to other places would leave the card below the screen's edge.
  useEffect(() => {
    // Runs once when the cards appear, not for each card, so leafing doesn't move the page. If the
    // selector finds nothing, the page stays where it is.
    document.querySelector(".sv-diction-card")?.scrollIntoView({ block: "center" });
  }, []);

  // Null without an open card, and the stack then shows the closed side. A card with no
  // `dictionLevel` gets its label from its difficulty, its place and the size of the deck instead.
  const face = card && (
    <>
      <p className="sv-eyebrow">
        {card.dictionLevel
          ? `Уровень ${card.dictionLevel} из 5`
          : difficultyLabel(card.difficulty, cursor, visibleDeck.length)}
      </p>
      <DictionCardPhrase
        card={card}
        size={phraseLengthClass(card.phrase)}
        showsParts={showsParts(state)}
        currentPart={partStep}
      />
      <div className="sv-diction-card__foot">
        <CardSignature />
      </div>
    </>
  );

  // The guide hides both arrows, so a card can't be left with them halfway through its parts. On
  // the last card the forward arrow is disabled only once the card is open: with 5 cards and the
  // cursor at 4 it still works while the card is face down.
  return (
    <>
      {card && <AboveCard deck={deck} card={card} />}
      <CardStack deck={deck} face={face} onExplore={onExplore}>
        {partStep === null && (
          <div className="sv-diction-links">
            <Arrow deck={deck} step={-1} disabled={cursor === 0} />
            <Arrow deck={deck} step={1} disabled={isLast && card !== null} />
          </div>
        )}
      </CardStack>
      {!card && <p className="sv-small sv-diction-center">{DICTION_COPY.tapToOpen}</p>}
      {card && (
        <>
          <DictionCardTools named {...{ card, favorites, onShare }} />
          <FavoriteFailure favorites={favorites} cardId={card.id} />
          {partStep === null ? (
            <UnderCard {...{ deck, card, isLast }} />
          ) : (
            <StepGuideActions
              {...{ deck, card }}
              step={partStep}
              note="Повторяйте сколько удобно. Открытия не тратятся."
              onFinish={() => finishRound(deck)}
            />
          )}
        </>
      )}
    </>
  );
}

/**
 * `step` is both the direction handed to `leafDeck` and the choice of label and icon, so the two
 * can't disagree.
 */
const Arrow = ({ deck, step, disabled }: { deck: Deck; step: 1 | -1; disabled: boolean }) => (
  <button
    type="button"
    className="sv-icon-button"
    aria-label={step > 0 ? DICTION_COPY.nextCard : DICTION_COPY.previousCard}
    disabled={disabled}
    onClick={() => leafDeck(deck, step)}
  >
    <Icon name={step > 0 ? "arrowRight" : "arrowLeft"} />
  </button>
);

function AboveCard({ deck, card }: { deck: Deck; card: DictionCard }) {
  const state = useStore(deck.state);
  const { partStep } = state;
  // Asked of the state rather than of the card, so the switch below, the instruction and the
  // card's face all follow the same answer.
  const isInParts = showsParts(state);

  // Compared with null because 0 is a real step, the first part. With two parts, steps 0 and 1 ask
  // for the underlined fragment, and step 2, equal to `parts.length`, gives the mode's instruction
  // for the whole phrase.
  if (partStep !== null) {
    return (
      <>
        <StepGuideHead card={card} step={partStep} />
        <p className="sv-small">
          {partStep < card.parts.length
            ? "Прочитайте подчёркнутый фрагмент. Переходите дальше, когда будете готовы."
            : modeInstruction(card.mode, false)}
        </p>
      </>
    );
  }
  // Choosing a format only writes to the deck. The card's face is drawn by another component and
  // changes because it reads the same store.
  return (
    <>
      <p className="sv-small">{modeInstruction(card.mode, isInParts)}</p>
      <DictionFormatSwitch
        card={card}
        showsParts={isInParts}
        onFormat={(format) => changeDeck(deck, { format })}
      />
      {!hasParts(card) && <p className="sv-small">Для этой карточки доступна практика целиком.</p>}
    </>
  );
}

/**
 * What to do with an open card outside the guide. Starting the guide sets `partStep` to 0, and the
 * parent then unmounts all of this, the take panel included, so nothing kept inside the panel
 * outlives that step.
 */
function UnderCard({ deck, card, isLast }: { deck: Deck; card: DictionCard; isLast: boolean }) {
  const state = useStore(deck.state);
  // With the take panel on show the button for the next card turns quiet, so that it doesn't
  // compete with the practice; without the panel it is the primary one.
  const hasTake = state.surface === "practice";
  // The panel is keyed by card id, so its inner state starts afresh with each card and a take
  // can't carry over to the next one. A stored attempt replies with a new `summary`, which goes
  // into the deck for the rest of the screen. On the last card the big button leaves the mode,
  // since there is nothing to go forward to.
  return (
    <>
      {card.dictionGoal && <p className="sv-notice is-hue">{card.dictionGoal}</p>}
      <Fold
        title="Как заниматься"
        open={state.isHelpOpen}
        onToggle={(isHelpOpen) => changeDeck(deck, { isHelpOpen })}
      >
        <div className="sv-diction-help">
          <p>{cardAdvice(card)}</p>
          <StepGuideOffer card={card} onStart={() => changeDeck(deck, { partStep: 0 })} />
        </div>
      </Fold>
      {hasTake && (
        <DictionTakePanel
          key={card.id}
          accessToken={deck.host().accessToken}
          card={card}
          tempo={tempoOf(state, card.mode)}
          onTempoChange={(tempo) => chooseTempo(deck, card.mode, tempo)}
          onStored={({ summary }) => changeDeck(deck, { summary })}
        />
      )}
      <Button
        full
        variant={hasTake ? "quiet" : "primary"}
        onClick={() => (isLast ? leaveMode(deck) : navigateDeck(deck, 1))}
      >
        {isLast ? DICTION_COPY.otherExercise : DICTION_COPY.nextCard}
      </Button>
      <p className="sv-small sv-diction-center">Открытые сегодня карточки можно повторять.</p>
      <Button variant="secondary" onClick={() => finishRound(deck)}>
        {DICTION_COPY.finish}
      </Button>
    </>
  );
}
