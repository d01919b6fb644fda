/*
 * Supplies the entry that has a lever with its reel, mode segment and start label, and starts a
 * round from the cards drawn. The reel's draw picks the ids, onValues then records them as seen,
 * and startDictionRound turns them back into cards, plays an intro and opens the deck. Drawing and
 * starting both take their cards from poolOf, so they agree on mode and levels. All of it is
 * computed from the deck's state at the time of the call, except for the seen ids, which outlive a
 * single reel.
 */
import { DICTION_ROUND_CARDS, type DictionMode } from "../../../api/schemas/diction";
import { hapticSelection } from "../../../core/bridge/haptics";
import { onAccountChange } from "../../../core/store";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import { dictionLoadingLabel } from "../../../ui/skeleton/ScreenSkeleton";
import { dictionModeCoverPath, dictionReelCover, libraryToReelPath } from "../../framework/art";
import { rememberEntryDraw } from "../../framework/entry/draw-memory";
import type {
  EntryGameSpec,
  EntryOption,
  EntryReel,
  EntrySegment,
} from "../../framework/entry/props";
import { dictionIntroScene } from "../../framework/intro/scenes";
import type { GameIntroController } from "../../framework/intro/use-game-intro";
import { beginMode, enterDeckMode } from "../deck/deck-places";
import { changeDeck, type Deck, type DeckState, tempoOf } from "../deck/deck-state";
import { writeEntryMode } from "../deck/deck-storage";
import { cardsOfMode } from "../diction-card";
import {
  ALL_MODES_ART,
  DICTION_MODES,
  dictionTempo,
  type EntryMode,
  entryModeTitle,
  isEntryMode,
  modeIconId,
  normalizeDictionMode,
  startingTempo,
} from "../diction-modes";
import { taskLevels, taskLineWithoutLevel } from "../level-task";
import {
  buildRoundOrder,
  drawDictionCards,
  firstCardOptions,
  isValidDictionDraw,
  updateSeenCards,
} from "./entry-draw";
import { joinFacts, modeCleanLine } from "./entry-lines";
import { shortCardLabel } from "./reel-model";

/* What the deck gives the entry with the lever: three windows that draw the cards of a round. */

const DECK_REEL_LABELS = ["№ 1", "№ 2", "№ 3"];

/** The cards that the lever has drawn since the page was loaded. */
const seenByMode = new Map<EntryMode, ReadonlySet<string>>();
// Without this, the next account's draws would put cards behind others because the previous
// account had drawn them.
onAccountChange(() => seenByMode.clear());

/**
 * One key for each mode, so a draw remembered for one isn't brought back for another. The reel and
 * startDictionRound must use the same key, or the draw wouldn't be forgotten after a start.
 */
const entryDrawMemoryKey = (mode: EntryMode) => `tongue:v3:${mode}`;

/**
 * Without a level record levels is null, and the draw then treats all cards as equally near.
 */
const poolOf = ({ cards, entryMode, levelRecord }: DeckState) => ({
  cards: cardsOfMode(cards, entryMode),
  levels: levelRecord && taskLevels(levelRecord.task, levelRecord.level),
});

function gameReel(state: DeckState): EntryReel {
  const { entryMode } = state;
  const pool = poolOf(state);
  const ids = pool.cards.map(({ id }) => id);
  // A small pool gets fewer windows: with a single card count is 1 and one column is made, with no
  // cards there are none.
  const count = Math.min(DICTION_ROUND_CARDS, ids.length);
  const cardOf = (id: string) => pool.cards.find((card) => card.id === id);
  // Looked up on each call, because onValues puts a new set into the map while this reel is still
  // in use.
  const seen = () => seenByMode.get(entryMode) ?? new Set<string>();
  return {
    columns: DECK_REEL_LABELS.slice(0, count).map((label) => ({ label, items: ids })),
    draw: (_, first) =>
      count > 0 ? drawDictionCards({ ...pool, seen: seen(), count, first }) : null,
    valid: (values) => isValidDictionDraw(values, pool, count),
    firstOptions: firstCardOptions(pool),
    label: (id) => shortCardLabel(cardOf(id)?.phrase ?? ""),
    poolKey: [entryMode, count, ids.length, pool.levels?.join("-") ?? "any"].join(":"),
    memoryKey: entryDrawMemoryKey(entryMode),
    onValues: (values) => void seenByMode.set(entryMode, updateSeenCards(seen(), values, pool)),
    // An id that has no card in the pool still gets a cover, that of the entry mode.
    art: (_, id) => dictionReelCover(cardOf(id)?.mode ?? normalizeDictionMode(entryMode)),
    pickTitle: "Выбрать карточку",
    windowLabel: (index) => `Карточка ${index + 1}`,
  };
}

/** `showsWait`: the load has lasted long enough to be shown. */
export const gameSpec = (state: DeckState, showsWait: boolean): EntryGameSpec => ({
  reel: gameReel(state),
  pending:
    state.isLoading || showsWait
      ? { labels: DECK_REEL_LABELS, shown: showsWait, label: dictionLoadingLabel }
      : null,
  landedVisible: false,
  landedLine: (labels) => `Выпало: ${labels.join(" · ")}`,
  taskLine: taskLineWithoutLevel,
});

export function modeSegment(deck: Deck, hasModeIcons: boolean): EntrySegment {
  const { entryMode, summary } = deck.state.get();
  function option(mode: EntryMode, art: string): EntryOption {
    const icon = modeIconId(mode, hasModeIcons);
    return {
      value: mode,
      label: entryModeTitle(mode),
      art,
      ...(icon && { artNode: (form) => <BrandIcon id={icon} size={form === "list" ? 44 : 32} /> }),
    };
  }
  // Both parts can be missing. The result is then an empty string, which the options below turn
  // into undefined.
  const captionOf = (mode: DictionMode) =>
    joinFacts(summary?.recommendation?.mode === mode && "на сегодня", modeCleanLine(summary, mode));

  return {
    key: "mode",
    label: "Режим",
    value: entryMode,
    options: [
      option("all", ALL_MODES_ART),
      ...DICTION_MODES.map(({ id }) => ({
        ...option(id, libraryToReelPath(dictionModeCoverPath(id))),
        caption: captionOf(id) || undefined,
      })),
    ],
    onChange(mode) {
      // An unknown value changes neither the storage nor the deck.
      if (!isEntryMode(mode)) return;
      writeEntryMode(mode);
      changeDeck(deck, { entryMode: mode });
    },
  };
}

/** Where the modes have different tempos, "all" names the level's own. */
export function startLabel(state: DeckState): string {
  const { entryMode, levelRecord } = state;
  const modes = entryMode === "all" ? DICTION_MODES.map(({ id }) => id) : [entryMode];
  // The set keeps one tempo where the modes agree, so for a single mode others is empty. If one
  // mode is fast and the rest are slow, others holds a tempo and the level's starting tempo is
  // named instead.
  const [tempo, ...others] = new Set(modes.map((mode) => tempoOf(state, mode)));
  const shown = others.length === 0 ? tempo : startingTempo(levelRecord?.level);
  return `Начать · ${dictionTempo(shown).label}`;
}

export function startDictionRound(
  deck: Deck,
  values: readonly string[],
  intro: Pick<GameIntroController, "play">,
): void {
  hapticSelection();
  changeDeck(deck, { listToReturn: null });
  const state = deck.state.get();
  const { entryMode } = state;
  const pool = poolOf(state);
  // An id without a card adds nothing: ["gone", "a"] leaves only card a. The order of the windows
  // is kept, so the first one found leads the round.
  const drawn = values.flatMap((id) => pool.cards.find((card) => card.id === id) ?? []);
  const [first] = drawn;
  // With no drawn card left, the mode is entered without an intro and without a fixed order.
  if (!first) {
    enterDeckMode(deck, entryMode);
    return;
  }

  // The next visit draws anew.
  rememberEntryDraw(entryDrawMemoryKey(entryMode), []);
  const drawnIds = drawn.map(({ id }) => id);
  const scene = dictionIntroScene({
    mode: entryModeTitle(entryMode),
    tempo: dictionTempo(tempoOf(state, first.mode)).label,
    cover: dictionModeCoverPath(first.mode),
    card: first.phrase,
  });
  // The order is built only when the intro calls back, but from the mode and pool read before it,
  // so a change made meanwhile doesn't alter this round.
  intro.play(scene, () => beginMode(deck, entryMode, buildRoundOrder(pool, drawnIds)));
}
