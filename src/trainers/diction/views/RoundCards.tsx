/*
 * Draws a running round inside TakeFrame: the round's head, the row of links, notices, the card
 * stack, and under it either the step guide or the take. The deck's partStep picks between the
 * last two: a number shows the guide, null shows the take. Local state joins the siblings, as the
 * take marks the spoken part that the card's face then shows, and a span in the face's foot is
 * handed to the take as a slot. A v6Config in the deck's state swaps the older take for the newer
 * one and changes the face, links and head with it. Changes go to the deck through its own
 * functions, and the views redraw from its store.
 */
import { useState } from "react";
import { useStore } from "../../../core/store";
import { classNames } from "../../../ui/class-names";
import { TakeFrame, TakeText } from "../../../ui/frames/TakeFrame";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import {
  DictionCardModeLine,
  DictionCardPhrase,
  DictionCardTools,
  DictionFormatSwitch,
} from "../card/CardFace";
import { noteAttempt, noteOutcome, roundNext } from "../deck/deck-round";
import {
  changeDeck,
  chooseTempo,
  type Deck,
  modeSummaryOf,
  type ReadingFormat,
  roundStepOf,
  showsParts,
  tempoOf,
} from "../deck/deck-state";
import {
  type DictionCard,
  difficultyLabel,
  phraseLengthClass,
  phraseSizeClass,
} from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import { modeInstruction } from "../diction-modes";
import { roundNextLabel } from "../diction-round";
import { FavoriteFailure } from "../RetryNotice";
import { DictionReadTakeView } from "../take/DictionReadTakeView";
import type { DeckTakeProps } from "../take/DictionTakePanel";
import { DictionTakeView } from "../take/DictionTakeView";
import { TakeLink } from "../take/TakeControls";
import { CardStack } from "./CardStack";
import { DeckNotices, type DeckViewProps } from "./DeckSurroundings";
import { RoundHead } from "./RoundHead";
import { type RoundSheet, RoundSheets } from "./RoundSheets";
import { StepGuideActions, StepGuideHead } from "./StepGuide";
import "./RoundCards.css";

/** A running round: where it stands, its card, and what to do with the card. */
export function RoundCards({
  deck,
  favorites,
  showHelp,
  loadNotice,
  onChangeMode,
  onShare,
  onExplore,
}: DeckViewProps) {
  const state = useStore(deck.state);
  const { openCard: card, v6Config, takeStage, partStep, cursor, visibleDeck } = state;
  // One name stands for the open sheet, so opening one replaces another and null closes whichever
  // is open.
  const [sheet, setSheet] = useState<RoundSheet | null>(null);
  // Index into card.parts, or null when no part is marked. The take sets it through onPart, and a
  // tap on the phrase can move it too.
  const [spokenPart, setSpokenPart] = useState<number | null>(null);
  // Kept in state rather than in a ref object: the span's callback ref sets it once the span is
  // mounted, and the render this causes is what hands the element to RoundTake. It stays null
  // unless the layout is "b", because the span is drawn for that layout alone.
  const [cardSlot, setCardSlot] = useState<HTMLElement | null>(null);

  const isInParts = showsParts(state);
  // Has to agree with hasMenu in DictionHowSheet, which RoundView mounts only when showHelp is on.
  // When both hold, the help sheet carries the round's menu and the links below go away. If the
  // two tests drift apart, the menu shows twice or cannot be reached.
  const hasMenuInHelp = showHelp && v6Config?.helpInHeader;
  // Taps on the phrase move the mark only with the newer cards, during the reading stage, and
  // while the text is shown in parts. At other times a tap changes nothing here.
  const followsFinger = v6Config && takeStage === "reading" && isInParts;

  // Falsy while no card is open, and CardStack gets it as it is. A tap steps the mark and wraps
  // round: with three parts, null counts as -1 and gives 0, then 1, 2 and 0 again. A card without
  // a level of its own falls back to a difficulty label worked out from its place in the visible
  // deck.
  const face = card && (
    <>
      <DictionCardModeLine mode={card.mode} />
      <TakeText label="Текст карточки">
        <DictionCardPhrase
          card={card}
          size={v6Config ? phraseSizeClass(card.phrase.length) : phraseLengthClass(card.phrase)}
          focus={card.focus}
          showsParts={isInParts}
          currentPart={partStep}
          spokenPart={spokenPart}
          onClick={() =>
            followsFinger && setSpokenPart(((spokenPart ?? -1) + 1) % card.parts.length)
          }
        />
      </TakeText>
      <div className="sv-diction-card__foot">
        {card.dictionLevel ? (
          <LevelLine level={card.dictionLevel} isSpelledOut={v6Config !== null} />
        ) : (
          difficultyLabel(card.difficulty, cursor, visibleDeck.length)
        )}
        <DictionCardTools
          {...{ card, favorites, onShare }}
          share={v6Config?.layout === "b" ? <span ref={setCardSlot} /> : undefined}
        />
      </div>
    </>
  );

  // The whole row is dropped only when the help holds the menu and there is no change of mode to
  // offer. The link to the reading advice is for the newer cards; with the older ones RoundTake
  // draws its own chip for the same sheet.
  const links = (onChangeMode || !hasMenuInHelp) && (
    <div className="sv-diction-links">
      {onChangeMode && <ExperienceChangeButton mode="game" onChange={onChangeMode} />}
      {v6Config && !hasMenuInHelp && (
        <TakeLink muted onClick={() => setSheet("how")}>
          {DICTION_COPY.howToRead}
        </TakeLink>
      )}
      {!hasMenuInHelp && (
        <TakeLink muted onClick={() => setSheet("more")}>
          Ещё…
        </TakeLink>
      )}
    </div>
  );

  // The key on RoundTake remounts it for each card, so whatever state the take keeps starts afresh
  // and cannot carry over to the next card. The stack's stage class is left out during the guide,
  // when no take is on screen to move the stage.
  return (
    <TakeFrame
      className={classNames("sv-diction-round", v6Config && "sv-diction-round--v6")}
      head={<RoundHead deck={deck} onSettings={() => setSheet("settings")} />}
      action={links}
    >
      <DeckNotices deck={deck} loadNotice={loadNotice} />
      <CardStack
        {...{ deck, face, onExplore }}
        className={classNames(v6Config && partStep === null && `is-${takeStage}`)}
      />
      {!card && !state.gateKind && (
        <p className="sv-small sv-diction-center">{DICTION_COPY.tapToOpen}</p>
      )}
      {card && <FavoriteFailure favorites={favorites} cardId={card.id} />}
      {card && partStep !== null && <RoundStepGuide {...{ deck, card }} step={partStep} />}
      {card && partStep === null && (
        <RoundTake
          key={card.id}
          {...{ deck, card, cardSlot }}
          onPart={setSpokenPart}
          onHow={() => setSheet("how")}
        />
      )}
      <RoundSheets {...{ deck, sheet, onShare }} onClose={() => setSheet(null)} />
    </TakeFrame>
  );
}

/** The newer round shows the trainer's level too, so the card's own is told apart when read out. */
const LevelLine = ({ level, isSpelledOut }: { level: number; isSpelledOut: boolean }) => (
  <span>
    <span aria-hidden={isSpelledOut}>{`уровень ${level}`}</span>
    {isSpelledOut && <span className="sv-sr-only">{`Уровень карточки ${level}`}</span>}
  </span>
);

/**
 * Steps run from 0 to parts.length inclusive. With three parts, steps 0 to 2 each read one part
 * and step 3 reads the card whole, which is why the last step shows the mode's instruction in its
 * wording for an undivided text.
 */
const RoundStepGuide = ({ deck, card, step }: { deck: Deck; card: DictionCard; step: number }) => (
  <section className="sv-diction-take">
    <StepGuideHead card={card} step={step} size={48} />
    <p className="sv-small">
      {step < card.parts.length
        ? "Прочитайте выделенную часть. Переходите дальше, когда будете готовы."
        : modeInstruction(card.mode, false)}
    </p>
    <div className="sv-diction-take__foot">
      <StepGuideActions {...{ deck, card, step }} note="Повторяйте сколько удобно" />
    </div>
  </section>
);

interface RoundTakeProps {
  deck: Deck;
  card: DictionCard;
  cardSlot: HTMLElement | null;
  onPart: (index: number | null) => void;
  onHow: () => void;
}

/**
 * Gathers what both kinds of take need, then draws one of them. The card's id is fixed for the
 * life of an instance because RoundCards keys it by that id, so the callbacks below can bind it.
 */
function RoundTake({ deck, card, cardSlot, onPart, onHow }: RoundTakeProps) {
  const state = useStore(deck.state);
  const { v6Config } = state;
  // Only the button's label depends on this. The click runs the same roundNext on the last card as
  // on the others.
  const { last } = roundStepOf(state);
  const onNext = () => roundNext(deck);
  // The token is asked from the deck's host on every render instead of being stored, so a renewed
  // one is picked up with the next render.
  const take: DeckTakeProps = {
    accessToken: deck.host().accessToken,
    card,
    tempo: tempoOf(state, card.mode),
    onTempoChange: (tempo) => chooseTempo(deck, card.mode, tempo),
    // Bound to this card's id, so a reply that comes late is noted for the card that was read and
    // not for the one open by then.
    onStored: (reply, rating) => noteAttempt(deck, card.id, reply, rating),
  };
  // Kept apart from the take's props because the older look hands the format switch to a separate
  // component, while the newer take receives both sets.
  const reading = {
    card,
    showsParts: showsParts(state),
    onFormat: (format: ReadingFormat) => changeDeck(deck, { format }),
  };

  // The newer take reports its stage to the deck, where RoundHead, the stack's class and the tap
  // on the phrase read it. It reports outcomes as well, and RoundEnd later judges the round by
  // those instead of the plain ratings.
  if (v6Config) {
    return (
      <DictionReadTakeView
        {...{ ...take, ...reading, onPart, cardSlot }}
        layout={v6Config.layout}
        storeRead={v6Config.readRatingsCount}
        next={{ label: roundNextLabel(last), onClick: onNext }}
        onStage={(takeStage) => changeDeck(deck, { takeStage })}
        onOutcome={(outcome) => noteOutcome(deck, card.id, outcome)}
      />
    );
  }
  // The older take gets no stage or outcome callbacks. It is told whether parts are shown, but the
  // format itself is changed by the switch above it, through the deck.
  return (
    <>
      <div className="sv-diction-row">
        <DictionFormatSwitch {...reading} />
        <button type="button" className="sv-diction-chip" onClick={onHow}>
          <span className="sv-diction-round__question" aria-hidden="true" />
          {DICTION_COPY.howToRead}
        </button>
      </div>
      <DictionTakeView
        {...{ ...take, onPart, onNext }}
        showsParts={reading.showsParts}
        summary={modeSummaryOf(state.summary, card.mode)}
        nextLabel={last ? "Итог разминки" : DICTION_COPY.nextCard}
      />
    </>
  );
}
