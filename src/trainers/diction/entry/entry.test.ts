/*
 * Checks how the entry draws cards, names its start button, orders a round and labels its reels.
 * The tests share one set of cards, while deckAtLevel makes a new deck for each call. The ids
 * recorded through onValues are kept by the game-entry module and not by the deck.
 */
import { expect, test } from "vitest";
import { signIn } from "../../../core/util/testing";
import type { TrainerLevelRow } from "../../levels/api";
import { changeDeck, chooseTempo } from "../deck/deck-state";
import { createDeck } from "../deck/run-deck";
import { readDictionDeck } from "../diction-card";
import { cardWith, ITEMS_OF_ALL_KINDS } from "../testing";
import { drawDictionCards, isValidDictionDraw, updateSeenCards } from "./entry-draw";
import { gameSpec, startDictionRound, startLabel } from "./game-entry";
import { dictionReelModel, shortCardLabel } from "./reel-model";

const cards = readDictionDeck(ITEMS_OF_ALL_KINDS);
/**
 * The task names its levels, so the cards wanted are of levels 2 and 3 whatever level the record
 * has; that level still decides the starting tempo.
 */
const TASK = "Чёткие карточки, уровня 2–3";

function deckAtLevel(level: number) {
  const accessToken = signIn("anna");
  const looks = { hasRoundFrame: true, hasGameEntry: true, hasLibrary: true, v6Config: null };
  const deck = createDeck(() => ({ accessToken }), looks);
  changeDeck(deck, { cards, levelRecord: { level, task: TASK } as TrainerLevelRow });
  return deck;
}

test("every pull draws cards of the task's levels from three modes", () => {
  const state = deckAtLevel(2).state.get();
  const { reel, taskLine } = gameSpec(state, false);
  // Draws are shuffled, so many pulls are made to give a rare wrong one the chance to show.
  for (let pull = 0; pull < 200; pull += 1) {
    const values = reel?.draw(null) ?? [];
    // Marks the draw as seen, so later pulls also pass the point where the task's cards run out
    // and count as new again.
    reel?.onValues?.(values);
    const drawn = cards.filter(({ id }) => values.includes(id));
    expect(new Set(drawn.map(({ mode }) => mode)).size).toBe(3);
    for (const { dictionLevel } of drawn) expect([2, 3]).toContain(dictionLevel);
  }
  expect(taskLine?.(TASK)).toBe("Чёткие карточки");
  expect(startLabel(state)).toBe("Начать · Обычно");
});

test("a tempo chosen for one mode names the start of that mode only", () => {
  const deck = deckAtLevel(1);
  chooseTempo(deck, "simple_sounds", "fast");
  expect(startLabel(deck.state.get())).toBe("Начать · Медленно");
  changeDeck(deck, { entryMode: "simple_sounds" });
  expect(startLabel(deck.state.get())).toBe("Начать · Быстро");
});

test("a round begins with the drawn cards, and the task's other cards follow", () => {
  const deck = deckAtLevel(2);
  const drawn = ["complex_texts-5", "simple_sounds-2"];
  // The id "gone" matches no card and must be dropped without stopping the round. The stub starts
  // the round at once, with no intro to wait for.
  startDictionRound(deck, ["gone", ...drawn], {
    play(_, start) {
      start();
      return true;
    },
  });
  const { visibleDeck } = deck.state.get();
  expect(visibleDeck).toHaveLength(20);
  expect(visibleDeck.slice(0, 2).map(({ id }) => id)).toEqual(drawn);
  for (const { dictionLevel } of visibleDeck.slice(2, 9)) expect([2, 3]).toContain(dictionLevel);
});

test("a chosen first card stands, and cards not drawn yet come before the others", () => {
  const pool = { cards, levels: [2] };
  const seen = new Set(["simple_sounds-2"]);
  // The chosen card stays first though it is off the task's level, and simple_sounds-2 gives way
  // as already seen.
  const [first, ...rest] = drawDictionCards({ ...pool, seen, count: 3, first: "complex_texts-5" });
  expect([first, ...rest.sort()]).toEqual([
    "complex_texts-5",
    "complex_sounds-2",
    "tongue_twisters-2",
  ]);
  expect(isValidDictionDraw(["complex_texts-5", ...rest], pool, 3)).toBe(false);

  const lastOnes = ["complex_texts-2", ...rest];
  expect(isValidDictionDraw(lastOnes, pool, 3)).toBe(true);
  // With simple_sounds-2 these three complete the task's cards, so the seen ones shrink to this
  // draw.
  expect([...updateSeenCards(seen, lastOnes, pool)]).toEqual(lastOnes);
});

// In the third case the dash leaves an empty first clause, so the whole line is used. In the last,
// no word fits and the text is cut at 22 characters.
test.each([
  ["На дворе трава, на траве дрова.", "На дворе трава"],
  ["Шла Саша сегодня по шоссе и сосала сушку", "Шла Саша сегодня"],
  ["— Кто там?\nЯ", "— Кто там?"],
  ["Человеконенавистничествование", "Человеконенавистничест"],
])("%s is cut for the reel", (phrase, label) => {
  expect(shortCardLabel(phrase)).toBe(label);
});

test("of two cards with one label, the reel opens the first", () => {
  const reels = dictionReelModel([
    cardWith({ id: "a", phrase: "Раз, два" }),
    cardWith({ id: "b", phrase: "Раз, три" }),
  ]);
  expect(reels.columns.map(({ items }) => items)).toEqual([["Скороговорки"], ["Раз"]]);
  expect(reels.pick(reels.valuesOf("tongue_twisters", "b") ?? [])?.id).toBe("a");
});
