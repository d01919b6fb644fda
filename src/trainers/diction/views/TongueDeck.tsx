/*
 * Sets up the deck and chooses its screen: the shared entry while nothing is chosen, then the
 * round view or the classic one. useTongueDeck creates a single deck that reads the latest props
 * through a getter, and ties its running, its watch on the day, its loading and the back handler
 * to the component's life. The views share that deck's store, the favourites and the share sheet,
 * and failures to load meet here in one notice with one retry.
 */
import { useEffect, useRef, useState } from "react";
import { quotasCacheKey } from "../../../api/keys";
import { invalidateCache } from "../../../core/api/cache";
import { useStore } from "../../../core/store";
import { useDictionV6Config } from "../../../ui/switches/switches";
import {
  useTrainerEntryV2,
  useTrainerEntryV11,
  useTrainerRoundV11,
} from "../../../ui/switches/trainer-looks";
import type { TrainerExperience } from "../../framework/entry/props";
import { useCardShare } from "../card/CardFace";
import { DictionFrame } from "../DictionFrame";
import { loadDeck, watchDeckDay } from "../deck/deck-day";
import { goBackInDeck } from "../deck/deck-places";
import { changeDeck, type DeckHost } from "../deck/deck-state";
import { createDeck, runDeck } from "../deck/run-deck";
import { DICTION_COPY } from "../diction-copy";
import { DeckEntry } from "../entry/DeckEntry";
import { RetryNotice } from "../RetryNotice";
import { useCardFavorites } from "../use-card-favorites";
import { ClassicDeckView } from "./ClassicDeckView";
import { RoundView } from "./RoundView";

export interface TongueDeckProps extends DeckHost {
  onBack: () => void;
  onExplore?: () => void;
  /** The handler answers whether it took the back. */
  onRegisterBackHandler?: (handler: (() => boolean) | null) => void;
  /** A card to open on arrival. */
  initialItemId?: string;
  showHelp?: boolean;
  showInlineBack?: boolean;
  /** Back to the choice between game and practice, where the entry has no switch for it. */
  onChangeMode?: () => void;
  onExperience?: (experience: TrainerExperience) => void;
}

/** The day's cards as a game: its entry, then rounds or the classic deck. */
export function TongueDeck(props: TongueDeckProps) {
  const { accessToken, onBack, onExplore, onChangeMode, onExperience } = props;
  const { showHelp = true, showInlineBack = true } = props;
  const { deck, reload } = useTongueDeck(props);
  const state = useStore(deck.state);
  const favorites = useCardFavorites(accessToken);
  const { share, sheet } = useCardShare();
  const hasSharedEntry = useTrainerEntryV2();
  const { activeMode, currentCard, isExampleOpen, isRoundMode } = state;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a failure is told on its own card only
  useEffect(favorites.forgetFailure, [currentCard?.id, activeMode]);

  // Closes one layer at a time: an open example first, then whatever goBackInDeck can undo. The
  // screen itself is left only when the deck answers that it had nothing to go back from.
  function closeDeck() {
    if (isExampleOpen) changeDeck(deck, { isExampleOpen: false });
    else if (!goBackInDeck(deck)) onBack();
  }

  // One message at a time, the first that holds: cards, then counters, then favourites. The retry
  // still reloads the deck and the favourites together, whichever message is shown.
  const failure =
    (state.cardsFailed && DICTION_COPY.cardsFailed) ||
    (state.countersFailed &&
      "Не удалось проверить доступ к новым карточкам. Открытые сегодня можно повторять.") ||
    (favorites.hasFailed && "Не удалось загрузить избранное.");
  const loadNotice = failure && (
    <RetryNotice
      text={failure}
      action={DICTION_COPY.reload}
      onRetry={() => {
        reload();
        favorites.reload();
      }}
    />
  );

  const shared = { deck, showHelp, loadNotice, onBack: closeDeck, onChangeMode };
  // Nothing has been picked yet: no mode, no example and no list. The shared entry also needs the
  // "practice" surface, otherwise one of the deck views is drawn.
  const isChoosing = !activeMode && !isExampleOpen && !state.listView;
  if (hasSharedEntry && state.surface === "practice" && isChoosing) {
    const entry = <DeckEntry {...shared} onExperience={onExperience} />;
    // RoundView brings its own frame but is not used on this path, so the entry is framed here for
    // rounds, without the bar.
    return isRoundMode ? <DictionFrame bar={false}>{entry}</DictionFrame> : entry;
  }

  const view = { ...shared, favorites, onShare: share, onExplore };
  return (
    <>
      {sheet}
      {isRoundMode ? (
        <RoundView {...view} />
      ) : (
        <ClassicDeckView {...view} showInlineBack={showInlineBack} />
      )}
    </>
  );
}

function useTongueDeck(props: TongueDeckProps) {
  const { accessToken, initialItemId, onRegisterBackHandler } = props;
  const latest = useRef(props);
  // Refreshed on every render, so that the getter given to createDeck returns the current token
  // and callbacks and not those of the first render.
  latest.current = props;
  const looks = {
    hasRoundFrame: useTrainerRoundV11(),
    hasGameEntry: props.onExperience !== undefined,
    hasLibrary: useTrainerEntryV11(),
    v6Config: useDictionV6Config(),
  };
  // The initialiser runs once per mount, so later changes of looks or initialItemId do not reach
  // the deck from here. The looks are still read on every render because they are hooks.
  const [deck] = useState(() => createDeck(() => latest.current, looks, initialItemId));
  const [loads, setLoads] = useState(0);

  // React runs these effects in the order written, so the deck is running before its day is
  // watched and its cards are loaded. What each function returns serves as the effect's cleanup.
  useEffect(() => runDeck(deck), [deck]);
  useEffect(() => watchDeckDay(deck), [deck]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new token or a reload asks anew
  useEffect(() => loadDeck(deck), [deck, accessToken, loads]);
  // Registers the deck's back step with the parent and passes null on unmount, or when the
  // callback changes, so the parent does not keep a handler for a deck that is gone.
  useEffect(() => {
    onRegisterBackHandler?.(() => goBackInDeck(deck));
    return () => onRegisterBackHandler?.(null);
  }, [deck, onRegisterBackHandler]);

  // Raising the count makes the loading effect run again. openedPlace is cleared and the cached
  // quotas are dropped first, so the new load does not start from either.
  function reload() {
    deck.notes.openedPlace = null;
    invalidateCache(quotasCacheKey(accessToken));
    setLoads(loads + 1);
  }
  return { deck, reload };
}
