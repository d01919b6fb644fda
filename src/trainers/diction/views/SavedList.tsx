/*
 * Lists either the favourites or the cards opened today, as the deck's listView says, and nothing
 * when that is null. Both lists are the deck's cards filtered by id, so they keep the deck's
 * order. A tap on a row enters that card's mode at that card, and the favourites can also be
 * removed here.
 */
import { useStore } from "../../../core/store";
import { Button } from "../../../ui/kit/Button";
import { Row } from "../../../ui/kit/Row";
import { dictionLoadingLabel, ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { enterDeckMode, leaveMode } from "../deck/deck-places";
import { changeDeck } from "../deck/deck-state";
import { entryModeTitle } from "../diction-modes";
import { joinFacts } from "../entry/entry-lines";
import { FavoriteFailure } from "../RetryNotice";
import type { DeckViewProps } from "./DeckSurroundings";
import "./SavedList.css";

/** The cards with a heart, or those opened today. */
export function SavedList({ deck, favorites }: Pick<DeckViewProps, "deck" | "favorites">) {
  const { listView, cards, openedToday, isLoading, cardsFailed, isRoundMode } = useStore(
    deck.state,
  );
  if (!listView) return null;

  const isFavorites = listView === "favorites";
  // Both sources answer has(id), so one filter serves the two lists. An id that is not among the
  // loaded cards has no row.
  const listed = cards.filter(({ id }) => (isFavorites ? favorites : openedToday).has(id));
  // Guards the empty message: during loading or after a failure an empty result does not mean
  // there are no cards. A failure of the favourites matters only to their own list.
  const isKnown = !isLoading && !cardsFailed && !(isFavorites && favorites.hasFailed);
  const todayTitle = isRoundMode || deck.looks.hasGameEntry ? "Сегодняшние" : "Открытые сегодня";

  // Leaves the mode and forgets listToReturn as well. If that stayed set, the round's menu would
  // go on offering a return to the closed list.
  function close() {
    leaveMode(deck);
    changeDeck(deck, { listView: null, listToReturn: null });
  }

  // Rows are drawn even while loading or after a failure, from whatever cards are already there. A
  // row opens in the card's own mode, whichever mode was active before. The failure notice gets no
  // card id here, unlike the one under a round's card.
  return (
    <section className="sv-diction-list">
      <Button variant="secondary" onClick={close}>
        К упражнениям
      </Button>
      <header>
        <h2 className="sv-title">{isFavorites ? "Избранное" : todayTitle}</h2>
        {isFavorites && <p className="sv-small">Здесь карточки, которые вы сохранили.</p>}
      </header>
      {isLoading && <ScreenSkeleton label={dictionLoadingLabel} shape="list" title={false} />}
      {isKnown && listed.length === 0 && (
        <p className="sv-notice is-hue">
          {isFavorites
            ? "Здесь пока нет карточек. Добавьте нужную в избранное во время упражнения."
            : "Сегодня вы ещё не открывали карточки."}
        </p>
      )}
      {listed.map(({ id, mode, phrase }) => (
        <div key={id} className="sv-rows">
          <Row
            title={phrase}
            subtitle={joinFacts(entryModeTitle(mode), openedToday.has(id) && "открыта сегодня")}
            onClick={() => enterDeckMode(deck, mode, id)}
          />
          {isFavorites && (
            <Button
              variant="secondary"
              size="sm"
              disabled={favorites.isLocked}
              onClick={() => favorites.toggle(id)}
            >
              Убрать из избранного
            </Button>
          )}
        </div>
      ))}
      <FavoriteFailure favorites={favorites} />
    </section>
  );
}
