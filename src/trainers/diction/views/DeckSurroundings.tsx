/*
 * Covers the states in which there is no card to practise, or something has to be said before one.
 * Each component reads the deck's store and returns nothing when its state doesn't apply, so a
 * view can place them one after another. They overlap little by design of their conditions: the
 * mode choice gives way once a mode or a list is active, and the empty state needs a shown deck
 * without a current card.
 */
import type { ReactNode } from "react";
import { useStore } from "../../../core/store";
import { Button } from "../../../ui/kit/Button";
import { CardPaper, CardSignature } from "../card/CardFace";
import { openList, retryCardOpen } from "../deck/deck-places";
import { changeDeck, type Deck } from "../deck/deck-state";
import type { DictionCard } from "../diction-card";
import { DictionModesFieldset, SurfaceSwitch } from "../entry/ModeChoice";
import { RetryNotice } from "../RetryNotice";
import type { CardFavorites } from "../use-card-favorites";
import { GatePanel } from "./CardStack";
import { DictionWorkedExample } from "./DictionWorkedExample";

/* What the classic deck and the round both have around their cards. */

export interface DeckViewProps {
  deck: Deck;
  favorites: CardFavorites;
  showHelp: boolean;
  loadNotice: ReactNode;
  onBack: () => void;
  onShare: (card: DictionCard) => void;
  /**
   * Without this callback the classic deck leaves out its button for changing the experience.
   */
  onChangeMode?: () => void;
  onExplore?: () => void;
}

/** Before a mode runs: the worked example, or the modes to choose from. */
export function BeforeMode({ deck }: { deck: Deck }) {
  // The example is checked first, so it shows even when a mode or a list is set; closing it
  // reveals whichever applies.
  const { isExampleOpen, activeMode, listView } = useStore(deck.state);
  if (isExampleOpen) {
    return <DictionWorkedExample onClose={() => changeDeck(deck, { isExampleOpen: false })} />;
  }
  if (activeMode || listView) return null;
  return (
    <>
      {!deck.looks.hasGameEntry && <SurfaceSwitch deck={deck} />}
      <DictionModesFieldset deck={deck} />
    </>
  );
}

export const ListButtons = ({ deck }: { deck: Deck }) => (
  <div className="sv-diction-pair">
    <Button variant="secondary" size="sm" onClick={() => openList(deck, "favorites")}>
      Открыть избранное
    </Button>
    <Button variant="secondary" size="sm" onClick={() => openList(deck, "opened")}>
      Открытые сегодня
    </Button>
  </div>
);

export function DeckNotices({ deck, loadNotice }: Pick<DeckViewProps, "deck" | "loadNotice">) {
  // `pendingOpen` holds a card whose opening wasn't confirmed. The retry is disabled while
  // `chargingId` is set, whichever card that is, so that two openings don't run at once.
  const { isRefreshing, pendingOpen, chargingId } = useStore(deck.state);
  return (
    <>
      {isRefreshing && (
        <p className="sv-notice" role="status">
          Обновляем карточки на сегодня…
        </p>
      )}
      {pendingOpen && (
        <RetryNotice
          text={`Не удалось подтвердить открытие карточки «${pendingOpen.card.title}». Сначала повторите это действие.`}
          action="Повторить открытие"
          disabled={chargingId !== null}
          onRetry={() => retryCardOpen(deck)}
        />
      )}
      {loadNotice}
    </>
  );
}

/** In the place of the stack while a running mode has no card. */
export function WithoutCards({ deck, onExplore }: Pick<DeckViewProps, "deck" | "onExplore">) {
  const { isDeckShown, currentCard, isLoading, cards, cardsFailed } = useStore(deck.state);
  // A current card, even face down, belongs to the stack, so nothing is drawn here.
  if (!isDeckShown || currentCard) return null;
  if (isLoading) {
    return (
      <div aria-busy="true">
        <CardPaper className="sv-diction-card--closed" aria-hidden="true">
          <CardSignature />…
        </CardPaper>
      </div>
    );
  }
  // With 12 cards loaded and none for this mode, the advice is to pick another exercise. With 0
  // cards and no failure it also suggests loading again. With 0 cards after a failure `line` is
  // false, and no claim is made that the place is empty.
  const line =
    cards.length > 0
      ? "В этом режиме пока нет карточек. Выберите другое упражнение."
      : !cardsFailed && "Здесь пока нет карточек. Выберите другой режим или повторите загрузку.";
  // The stack draws nothing without a current card, its gate dialog included, so the quota panel
  // has to be shown from here.
  return (
    <>
      {line && <p className="sv-lead">{line}</p>}
      <GatePanel deck={deck} onExplore={onExplore} />
    </>
  );
}
