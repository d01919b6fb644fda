/*
 * Fits the diction deck into the entry screen that the trainers share. It reads the deck's store
 * and looks, and builds one of two sets of props: the game form with its segments and start
 * action, or the mode picker with its surface switch. Choices made here go back into the deck
 * through openList, changeDeck and startDictionRound, and the store then renders the entry anew.
 * The library, the notice and the extra items are the same for both forms.
 */
import { type ReactNode, useMemo } from "react";
import { useStore } from "../../../core/store";
import { useBrandIcons } from "../../../ui/switches/switches";
import { tongueHowLines } from "../../framework/copy";
import type { EntryMoreItem, TrainerEntryProps } from "../../framework/entry/props";
import { TrainerEntry } from "../../framework/entry/TrainerEntry";
import { ExperienceChangeButton } from "../../framework/entry/TrainerExperienceChoice";
import { TrainerFirstHint } from "../../framework/entry/TrainerFirstHint";
import { useGameIntro } from "../../framework/intro/use-game-intro";
import { openList } from "../deck/deck-places";
import { changeDeck, type Deck } from "../deck/deck-state";
import { DICTION_COPY } from "../diction-copy";
import { gameSpec, modeSegment, startDictionRound, startLabel } from "./game-entry";
import { dictionLibrary, modePicker } from "./library-entry";
import { SurfaceSwitch } from "./ModeChoice";
import { dictionReelModel } from "./reel-model";
import { useDelayedPending } from "./use-delayed-pending";

/** The cards are browsed on a screen of their own, so the entry's catalog stays empty. */
export const NO_CATALOG = { sections: [], onOpen() {}, onClose() {} };

interface DeckEntryProps {
  deck: Deck;
  showHelp: boolean;
  loadNotice: ReactNode;
  onBack: () => void;
  onChangeMode?: () => void;
  /**
   * Its presence chooses the game form. onChangeMode has an effect only when this is absent, as
   * its button belongs to the other form.
   */
  onExperience?: NonNullable<TrainerEntryProps["v3"]>["onExperience"];
}

/** The trainers' shared entry, with or without the lever. */
export function DeckEntry({
  deck,
  showHelp,
  loadNotice,
  onBack,
  onChangeMode,
  onExperience,
}: DeckEntryProps) {
  // Subscribes to the whole deck state, so the labels and the disabled action follow loading and
  // failures.
  const state = useStore(deck.state);
  const { cards, isLoading, cardsFailed } = state;
  const { accessToken } = deck.host();
  const { hasGameEntry, hasLibrary, hasRoundFrame, v6Config } = deck.looks;
  // The hook stands first in the condition on purpose: behind the v6Config check it could be
  // skipped on some renders, which breaks the order of hooks.
  const hasModeIcons = useBrandIcons() && v6Config !== null;
  const intro = useGameIntro("diction");
  const showsWait = useDelayedPending(hasGameEntry && isLoading);
  // Built again only when the cards change, not on every change of the deck's state. Null means
  // there is nothing to spin: no library or no cards yet.
  const reels = useMemo(
    () => (hasLibrary && cards.length > 0 ? dictionReelModel(cards) : null),
    [hasLibrary, cards],
  );

  // Known only once loading has ended, so an empty deck isn't announced too early. It both
  // disables the start and shows the notice, though a loadNotice takes precedence over that text.
  const isEmpty = hasGameEntry && !isLoading && cards.length === 0;
  const start: Partial<TrainerEntryProps> = onExperience
    ? {
        v3: {
          experience: "game",
          onExperience,
          game: gameSpec(state, showsWait),
          practice: NO_CATALOG,
        },
        segments: [modeSegment(deck, hasModeIcons)],
        action: {
          label: startLabel(state),
          ariaDisabled: isLoading || showsWait || cardsFailed || isEmpty,
          // The values are the ones chosen in the entry, handed over at the moment of the click.
          onClick: (values) => startDictionRound(deck, values, intro),
        },
      }
    : {
        ...modePicker(deck, reels),
        entryControls: <SurfaceSwitch deck={deck} />,
        top: (
          <>
            {onChangeMode && <ExperienceChangeButton mode="game" onChange={onChangeMode} />}
            {!hasRoundFrame && <TrainerFirstHint accessToken={accessToken} trainer="tongue" />}
          </>
        ),
      };

  // start is spread last, so any prop it names would win over the same one given above it.
  return (
    <>
      <TrainerEntry
        trainer="tongue"
        accessToken={accessToken}
        how={state.v6Config ? tongueHowLines() : undefined}
        showHelp={showHelp}
        onBack={onBack}
        library={hasLibrary ? dictionLibrary(deck, reels) : undefined}
        notice={loadNotice || (isEmpty ? <p role="status">Здесь пока нет карточек.</p> : undefined)}
        more={moreItems(deck)}
        {...start}
      />
      {intro.node}
    </>
  );
}

/**
 * These items work through the deck's state and not through callbacks of the entry: two open a
 * list of cards and the third sets the flag for the example.
 */
const moreItems = (deck: Deck): EntryMoreItem[] => [
  {
    label: "Избранное",
    art: "materials",
    brand: "more-favorites",
    onClick: () => openList(deck, "favorites"),
  },
  {
    label: "Сегодняшние",
    art: "diction_today",
    brand: "more-today",
    onClick: () => openList(deck, "opened"),
  },
  {
    label: DICTION_COPY.showExample,
    line: "Как читать по частям",
    art: "diction",
    brand: "more-example",
    onClick: () => changeDeck(deck, { isExampleOpen: true }),
  },
];
