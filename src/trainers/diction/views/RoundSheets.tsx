/*
 * Holds the sheets of a round and the menu that two of them can share. DictionHowSheet brings its
 * own button and open state, since it sits in the frame's bar, away from the cards. RoundSheets
 * draws the other three and is told by RoundCards which one is open. Both read the deck's store,
 * and what is chosen in them goes back to the deck, except sharing, which is passed up to the
 * caller.
 */
import { useState } from "react";
import { hapticImpact } from "../../../core/bridge/haptics";
import { useStore } from "../../../core/store";
import { trainerModeArt } from "../../../ui/brand/art-sources";
import { HelpButton } from "../../../ui/help/HelpButton";
import { Button } from "../../../ui/kit/Button";
import { Row } from "../../../ui/kit/Row";
import { Sheet } from "../../../ui/sheet/Sheet";
import { DICTION_PRACTICE_HOW, trainerHowLines } from "../../framework/copy";
import { DictionFormatSwitch } from "../card/CardFace";
import { cardAdvice } from "../card/CardGuidance";
import { navigateDeck } from "../deck/deck-navigation";
import { leaveMode, openList } from "../deck/deck-places";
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
import { cueText, type DictionCard } from "../diction-card";
import { DICTION_COPY } from "../diction-copy";
import { DICTION_MODE_TEXTS, entryModeTitle, modeInstruction } from "../diction-modes";
import { timesLabel } from "../diction-round";
import { TempoList } from "../take/TempoControls";
import { StepGuideOffer } from "./StepGuide";
import "../../../ui/patterns/Steps.css";

const HOW_IT_WORKS = "Как это работает";

/** The help at the end of the round's bar. With the newer cards it holds the round's menu too. */
export function DictionHowSheet({ deck }: { deck: Deck }) {
  const state = useStore(deck.state);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const { v6Config, openCard: card } = state;
  // The practice lines go with the newer cards; otherwise the trainer's general lines are asked
  // for by its key. Each line also serves as its React key, so the lines in a list have to differ.
  const steps = v6Config ? DICTION_PRACTICE_HOW : trainerHowLines("tongue");
  // The counterpart of hasMenuInHelp in RoundCards. showsCards is the test by which RoundView
  // mounts the cards, so the menu stays out of the help on screens without a round.
  const hasMenu = v6Config?.helpInHeader && showsCards(state);

  // The card's section prefers the cue's own text and falls back to the help of the card's mode
  // when cueText gives null or undefined. The repetition line is left out when the count is
  // missing or zero.
  return (
    <>
      <HelpButton
        bare
        aria-label={HOW_IT_WORKS}
        onClick={() => {
          hapticImpact("light");
          setOpen(true);
        }}
      />
      <Sheet open={isOpen} title={HOW_IT_WORKS} onClose={close}>
        <div className="sv-diction-help">
          <ol className="sv-guide">
            {steps.map((step) => (
              <li key={step}>{step}</li>
            ))}
          </ol>
          {hasMenu && card && (
            <>
              <h3>Эта карточка</h3>
              <p>{cueText(card.dictionCue) ?? DICTION_MODE_TEXTS[card.mode].help}</p>
              {card.dictionRepetitions && (
                <p>{`Повторить: ${timesLabel(card.dictionRepetitions)} подряд.`}</p>
              )}
            </>
          )}
          {hasMenu && (
            <>
              <h3>Ещё</h3>
              <RoundMenu deck={deck} onClose={close} />
            </>
          )}
        </div>
      </Sheet>
    </>
  );
}

/**
 * Used both by the help sheet and by the "more" sheet, so it takes the closing function from
 * whichever holds it.
 */
function RoundMenu({ deck, onClose }: { deck: Deck; onClose: () => void }) {
  const { activeMode, cursor, listToReturn, openCard } = useStore(deck.state);
  // A plain function that returns a Row, not a component, so the rows belong to RoundMenu itself.
  // The subtitle and the picture are optional.
  const entry = (title: string, act: () => void, more: { line?: string; art?: string } = {}) => (
    <Row
      title={title}
      subtitle={more.line}
      trailing={
        more.art && (
          <img {...trainerModeArt(more.art)} width={24} height={24} loading="lazy" alt="" />
        )
      }
      onClick={() => {
        // Closes before acting, because the action may take the round off the screen, and this
        // menu with it.
        onClose();
        act();
      }}
    />
  );
  const running = activeMode ? `Сейчас: ${entryModeTitle(activeMode)}` : undefined;

  // Entries that would lead nowhere are left out. At cursor 0 there is no card to step back to,
  // the return to a list needs a remembered one, and finishing needs an open card.
  return (
    <div className="sv-rows">
      {entry("Сменить режим", () => leaveMode(deck), { line: running })}
      {entry("Избранное", () => openList(deck, "favorites"), { line: "Карточки с сердечком" })}
      {entry("Сегодняшние", () => openList(deck, "opened"))}
      {cursor > 0 &&
        entry(DICTION_COPY.previousCard, () => navigateDeck(deck, -1), { art: "diction_prev" })}
      {listToReturn && entry("Вернуться к списку", () => openList(deck, listToReturn))}
      {openCard && entry(DICTION_COPY.finish, () => finishRound(deck), { art: "diction_finish" })}
    </div>
  );
}

/**
 * A single name instead of three flags, so two of these sheets cannot be open at once.
 */
export type RoundSheet = "how" | "more" | "settings";

interface RoundSheetsProps {
  deck: Deck;
  /** The one that is open. */
  sheet: RoundSheet | null;
  onClose: () => void;
  onShare: (card: DictionCard) => void;
}

/**
 * The three sheets stay mounted and are switched by their open flag. The advice and the settings
 * need an open card and are empty without one, while the menu is drawn either way.
 */
export function RoundSheets({ deck, sheet, onClose, onShare }: RoundSheetsProps) {
  const state = useStore(deck.state);
  const { activeMode, openCard: card } = state;
  // The line in the "more" sheet needs both this and an active mode; without either it is left
  // out.
  const position = positionLine(state);
  const isInParts = showsParts(state);

  return (
    <>
      <Sheet open={sheet === "more"} title="Ещё" onClose={onClose}>
        <div className="sv-diction-help">
          {activeMode && position && (
            <p className="sv-small">{`${entryModeTitle(activeMode)} · карточка ${position}`}</p>
          )}
          <RoundMenu deck={deck} onClose={onClose} />
        </div>
      </Sheet>
      <Sheet open={sheet === "how"} title={DICTION_COPY.howToRead} onClose={onClose}>
        {card && (
          <div className="sv-diction-help">
            {card.dictionGoal && <p className="sv-lead">{card.dictionGoal}</p>}
            <p>{cardAdvice(card)}</p>
            <p>{modeInstruction(card.mode, isInParts)}</p>
            <StepGuideOffer
              card={card}
              onStart={() => {
                // Setting partStep to 0 makes RoundCards swap the take for the guide at the card's
                // first part, so the sheet has to be out of the way.
                onClose();
                changeDeck(deck, { partStep: 0 });
              }}
            />
          </div>
        )}
      </Sheet>
      <Sheet open={sheet === "settings"} title="Настройки" onClose={onClose}>
        {card && (
          <div className="sv-diction-help">
            <h3>{DICTION_COPY.howToRead}</h3>
            <DictionFormatSwitch
              card={card}
              showsParts={isInParts}
              onFormat={(format) => changeDeck(deck, { format })}
            />
            <h3>Темп</h3>
            <TempoList
              tempo={tempoOf(state, card.mode)}
              onChoose={(tempo) => {
                // Choosing a tempo ends the visit and closes the sheet. Changing the format leaves
                // it open, and the switch shows the new value from the store.
                chooseTempo(deck, card.mode, tempo);
                onClose();
              }}
            />
            <Button
              variant="secondary"
              onClick={() => {
                // Sharing has a sheet of its own, drawn by TongueDeck, so this one closes first to
                // keep the two from lying on each other.
                onClose();
                onShare(card);
              }}
            >
              Поделиться карточкой
            </Button>
          </div>
        )}
      </Sheet>
    </>
  );
}
