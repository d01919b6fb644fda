import type { DictionMode, DictionRating, DictionSummary } from "../../../api/schemas/diction";
import type { DictionV6Config } from "../../../api/start/diction-v6-config";
import type { Store } from "../../../core/store";
import type { GateKind } from "../../framework/quota";
import type { TrainerLevelRow } from "../../levels/api";
import { cardsOfMode, type DictionCard, hasParts } from "../diction-card";
import { type EntryMode, startingTempo, type TempoId } from "../diction-modes";
import { type DictionCardOutcome, dictionRoundStep } from "../diction-round";
import type { TakeStage } from "../take/use-read-take";

/*
 * The deck is one store and plain functions that take it: `openDeckCard(deck, 2)`. They all change
 * it through `changeDeck`. What follows from a change by itself is in `run-deck.ts`.
 */

type DeckSurface = "practice" | "cards";
export type DeckList = "favorites" | "opened";
export type ReadingFormat = "whole" | "parts";

/** What the server has said. */
interface DeckDay {
  cards: readonly DictionCard[];
  isLoading: boolean;
  cardsFailed: boolean;
  countersFailed: boolean;
  isRefreshing: boolean;
  /** The server's day; empty until it is known. */
  todayKey: string;
  openedToday: ReadonlySet<string>;
  summary: DictionSummary | null;
  levelRecord: TrainerLevelRow | null;
}

/** Where the person is. */
interface DeckPlace {
  surface: DeckSurface;
  /** Chosen in the entry; `activeMode` is the one that runs. */
  entryMode: EntryMode;
  activeMode: EntryMode | null;
  /** Card ids, as the lever drew them. */
  roundOrder: readonly string[] | null;
  cursor: number;
  openCardId: string | null;
  listView: DeckList | null;
  listToReturn: DeckList | null;
  isExampleOpen: boolean;
  format: ReadingFormat;
  /** Null while the step guide is off; one past the last part is the whole card. */
  partStep: number | null;
  isHelpOpen: boolean;
  tempoOverrides: Partial<Record<DictionMode, TempoId>>;
}

interface DeckOpening {
  /** The card whose opening the server is recording. */
  chargingId: string | null;
  /** An opening that the server didn't confirm. No other new card opens before its retry. */
  pendingOpen: { card: DictionCard; day: string } | null;
  gateKind: GateKind | null;
}

interface DeckRound {
  roundStart: number;
  /** Set in a round that repeats some cards. */
  roundLength: number | undefined;
  roundRatings: Partial<Record<string, DictionRating>>;
  roundOutcomes: Partial<Record<string, DictionCardOutcome>>;
  takeStage: TakeStage;
  /** The stamp shows between a round and its end. */
  roundStage: "running" | "stamped" | "completed";
}

export type DeckFields = DeckDay & DeckPlace & DeckOpening & DeckRound;
export type DeckState = DeckFields & ReturnType<typeof derive>;

/** The switches, as they stood when the deck opened. */
export interface DeckLooks {
  hasRoundFrame: boolean;
  /** The entry with the lever. */
  hasGameEntry: boolean;
  /** The entry's library, and its reels of mode and card. */
  hasLibrary: boolean;
  v6Config: DictionV6Config | null;
}

export interface DeckHost {
  accessToken: string;
  onFirstValue?: (kind?: "attempt" | "done") => void;
}

export interface ModeMemory {
  cardId?: string;
  format: ReadingFormat;
  isHelpOpen: boolean;
}

/** State of the deck that isn't drawn. */
interface DeckNotes {
  /** The app day for which the counters were loaded. */
  loadedDay: string;
  /** A card that a link asked for, until it is in the deck. */
  awaitedCardId?: string;
  /** The place that was opened last: it doesn't open by itself a second time. */
  openedPlace: string | null;
  modes: Partial<Record<EntryMode, ModeMemory>>;
  /** Cards of this round that were reported as skipped. */
  skipped: Set<string>;
  /** Open when the round began: leaving it is no skip. */
  exemptId: string | null;
  hasToldOpening: boolean;
  deferredStep?: ReturnType<typeof setTimeout>;
}

export interface Deck {
  state: Store<DeckState>;
  looks: DeckLooks;
  host: () => DeckHost;
  notes: DeckNotes;
}

export function changeDeck({ state, looks }: Deck, change: Partial<DeckFields>): void {
  const before = state.get();
  const next = settleDeck({ ...before, ...change }, looks);
  const hasMoved =
    next.currentCard?.id !== before.currentCard?.id || next.activeMode !== before.activeMode;
  state.set(hasMoved ? { ...next, partStep: null, roundStage: "running" } : next);
}

/** Keeps the cursor in the deck and the round's start before it, and adds what follows from them. */
export function settleDeck(fields: DeckFields, looks: DeckLooks): DeckState {
  const roundOrder = fields.activeMode && fields.roundOrder;
  const visibleDeck = visibleDeckOf(fields.cards, fields.activeMode, roundOrder);
  const cursor = fields.cursor < visibleDeck.length ? fields.cursor : 0;
  const settled = {
    ...fields,
    roundOrder,
    cursor,
    roundStart: Math.min(fields.roundStart, cursor),
  };
  return { ...settled, ...derive(settled, visibleDeck, looks) };
}

export function visibleDeckOf(
  cards: readonly DictionCard[],
  mode: EntryMode | null,
  order: readonly string[] | null,
): DictionCard[] {
  const ofMode = cardsOfMode(cards, mode ?? "all");
  const byId = new Map(ofMode.map((card) => [card.id, card]));
  const ordered = order?.flatMap((id) => byId.get(id) ?? []);
  return ordered?.length ? ordered : ofMode;
}

function derive(fields: DeckFields, visibleDeck: DictionCard[], looks: DeckLooks) {
  const { activeMode, cursor, openCardId, surface, listView } = fields;
  const currentCard = visibleDeck[cursor] ?? null;
  const modeOfCard = activeMode === "all" ? currentCard?.mode : activeMode;
  const isRoundMode = looks.hasRoundFrame && surface === "practice";
  return {
    visibleDeck,
    currentCard,
    openCard: currentCard?.id === openCardId ? currentCard : null,
    effectiveMode: modeOfCard ?? "tongue_twisters",
    isDeckShown: activeMode !== null && listView === null,
    isRoundMode,
    /** The newer cards come with rounds only. */
    v6Config: isRoundMode ? looks.v6Config : null,
  };
}

export const placeOf = ({ activeMode, currentCard, cursor }: DeckState) =>
  `${activeMode}:${currentCard?.id}:${cursor}`;

/** A card is on the table, face up or down. */
export const showsCards = ({ isDeckShown, currentCard, roundStage }: DeckState) =>
  isDeckShown && currentCard !== null && roundStage !== "completed";

export const positionLine = ({ isLoading, isDeckShown, cursor, visibleDeck }: DeckState) =>
  !isLoading && isDeckShown && visibleDeck.length > 0
    ? `${cursor + 1} из ${visibleDeck.length}`
    : null;

export function showsParts({ openCard, partStep, format }: DeckState): boolean {
  if (!openCard || !hasParts(openCard)) return false;
  return partStep === null ? format === "parts" : partStep < openCard.parts.length;
}

export const roundStepOf = ({ cursor, roundStart, visibleDeck, roundLength }: DeckState) =>
  dictionRoundStep({
    index: cursor,
    start: roundStart,
    deckLength: visibleDeck.length,
    length: roundLength,
  });

export const tempoOf = ({ tempoOverrides, levelRecord }: DeckState, mode: DictionMode): TempoId =>
  tempoOverrides[mode] ?? startingTempo(levelRecord?.level);

export function chooseTempo(deck: Deck, mode: DictionMode, tempo: TempoId): void {
  changeDeck(deck, { tempoOverrides: { ...deck.state.get().tempoOverrides, [mode]: tempo } });
}

export const modeSummaryOf = (summary: DictionSummary | null, mode: DictionMode) =>
  summary?.modes.find((entry) => entry.mode === mode) ?? null;

export const modeMemoryOf = ({ notes }: Deck, mode: EntryMode): ModeMemory =>
  notes.modes[mode] ?? { format: "whole", isHelpOpen: false };
