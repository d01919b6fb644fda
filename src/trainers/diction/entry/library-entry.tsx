/*
 * Gives the shared entry a library of modes with their tempos, and a picker of the mode to start
 * with. A pick in either is written to the deck as its entryMode; the library also stores a tempo
 * and returns the reel values that match the pick. The picker takes one of three shapes: reels of
 * mode and first card, a skeleton while a deck with the library is loading, or a plain list of
 * modes. All three share one start action, which prefers the card on the reels and falls back to
 * the deck's mode.
 */
import { DICTION_ROUND_CARDS, type DictionMode } from "../../../api/schemas/diction";
import { hapticSelection } from "../../../core/bridge/haptics";
import { dictionLoadingLabel, ScreenSkeleton } from "../../../ui/skeleton/ScreenSkeleton";
import { ENTRY_LIBRARY_ART } from "../../framework/art";
import type { EntryLibrary, TrainerEntryProps } from "../../framework/entry/props";
import { enterDeckMode, lastCardIdOf } from "../deck/deck-places";
import { changeDeck, chooseTempo, type Deck, tempoOf } from "../deck/deck-state";
import {
  DICTION_MODE_ART,
  DICTION_MODES,
  DICTION_TEMPOS,
  dictionTempo,
  entryModeTitle,
  normalizeDictionMode,
} from "../diction-modes";
import {
  dictionEntryHintLine,
  modeCaption,
  modeCleanLine,
  todayRecommendationLine,
} from "./entry-lines";
import { type DictionReelModel, LIBRARY_REEL_KEY } from "./reel-model";

/* What the deck gives the shared entry: the library of modes and tempos, and a way to pick a mode. */

const reelValuesOf = (deck: Deck, reels: DictionReelModel | null, mode: DictionMode) =>
  reels?.valuesOf(mode, lastCardIdOf(deck, mode) ?? undefined);

/**
 * The summary is read once per call, so the library has to be built again to show newer results.
 */
export function dictionLibrary(deck: Deck, reels: DictionReelModel | null): EntryLibrary {
  const { summary } = deck.state.get();
  return {
    intro: "Освоено — «Чётко» по вашей оценке.",
    countBy: "items",
    copy: {
      menuLabel: "Все режимы и темпы",
      menuLine: null,
      menuArt: "diction_modes",
      menuBrand: "more-all-modes",
      heading: "Режимы и темпы",
    },
    groups: DICTION_MODES.map(({ id, title }) => ({
      id,
      label: title,
      cover: ENTRY_LIBRARY_ART.diction(id),
      line: modeCleanLine(summary, id),
      about: modeCaption(summary, id),
      items: DICTION_TEMPOS,
    })),
    // Each group offers the same tempos, so the group tells which mode the tempo is stored for.
    // The returned values are undefined without reels, or where the mode has no card on them.
    onPick(group, item) {
      const mode = normalizeDictionMode(group.id);
      const tempo = dictionTempo(item.id);
      changeDeck(deck, { entryMode: mode });
      chooseTempo(deck, mode, tempo.id);
      return {
        note: `Выбрано: ${entryModeTitle(mode)} · ${tempo.label}`,
        values: reelValuesOf(deck, reels, mode),
      };
    },
  };
}

/** Without the lever: reels of mode and first card where there are any, otherwise a list of modes. */
export function modePicker(deck: Deck, reels: DictionReelModel | null): Partial<TrainerEntryProps> {
  const state = deck.state.get();
  const { summary } = state;
  const current = normalizeDictionMode(state.entryMode);
  // Reel values that match no card give no mode, and the deck's choice is then left alone.
  const choose = (entryMode?: DictionMode) => entryMode && changeDeck(deck, { entryMode });
  const action = {
    label: "Начать",
    onClick(values: string[]) {
      // Looked up at the click, so the start follows the values passed in and not those first
      // shown. If no card matches, the current mode is entered without a first card.
      const card = reels?.pick(values);
      hapticSelection();
      changeDeck(deck, { listToReturn: null });
      enterDeckMode(deck, card?.mode ?? current, card?.id);
    },
  };

  if (reels) {
    return {
      action,
      draw: {
        columns: reels.columns,
        memoryKey: LIBRARY_REEL_KEY,
        initial: reelValuesOf(deck, reels, current),
        onValues: (values) => choose(reels.pick(values)?.mode),
      },
      // The tempo follows the mode on the reels, which may differ from the one the deck held when
      // this picker was built.
      hint(values) {
        const mode = reels.pick(values)?.mode;
        return dictionEntryHintLine({
          mode,
          tempo: tempoOf(state, mode ?? current),
          recommendation: summary?.recommendation,
          sessionCards: state.isRoundMode ? DICTION_ROUND_CARDS : undefined,
        });
      },
    };
  }

  const hint = todayRecommendationLine(summary?.recommendation);
  // A deck without the library skips the skeleton and gets the list at once, which needs no loaded
  // cards.
  if (deck.looks.hasLibrary && state.isLoading) {
    const body = <ScreenSkeleton label={dictionLoadingLabel} shape="list" title={false} />;
    return { action, hint, body };
  }
  return {
    action,
    hint,
    choices: {
      key: "mode",
      label: "Режим",
      value: current,
      options: DICTION_MODES.map(({ id, title }) => ({
        value: id,
        label: title,
        art: DICTION_MODE_ART[id],
        caption: modeCaption(summary, id),
      })),
      onChange: (mode) => choose(normalizeDictionMode(mode)),
    },
  };
}
