/*
 * Draws the task of a duel at random and makes the copy of it that a player may see. The drawn
 * round carries its answers, so it has to pass through withoutAnswers before it is shown to
 * somebody who can still play it.
 */
import { randomInt } from "node:crypto";
import { DUEL_DEVICE_LINES, type DuelGame, type DuelRound } from "../../src/api/schemas/duels";
import { STORY_FRAGMENTS, STORY_LETTERS } from "../../src/api/trainers/story-prompts";
import { ERUDITION_WORDS } from "../../src/api/trainers/synonym-words";
import { STORY_TURNS } from "../../src/api/trainers/trainer-constants";
import type content from "../content/duels.json";

export type DuelContent = typeof content;

/** A task with its answers; both sides get the same one. */
export function drawRound(game: DuelGame, { device, tongue }: DuelContent): DuelRound {
  switch (game) {
    case "synonyms": {
      const { word, byLetter } = pick(ERUDITION_WORDS);
      const letter = pick(Object.keys(byLetter));
      // A copy, so that a change to the round can't reach the shared word list.
      return { game, word, letter, synonyms: [...(byLetter[letter] ?? [])] };
    }
    case "story": {
      const letters = draw(STORY_LETTERS, STORY_TURNS);
      const fragments = draw(STORY_FRAGMENTS, STORY_TURNS);
      const turns = letters.map((letter, index) => ({ letter, fragment: fragments[index] ?? "" }));
      return { game, turns };
    }
    case "device":
      return { game, items: draw(device, DUEL_DEVICE_LINES) };
    case "tongue":
      return { game, ...pick(tongue) };
  }
}

/** The task as it is shown while somebody can still play it. */
export function withoutAnswers(round: DuelRound): DuelRound {
  // A key set to undefined is left out when the round is turned into JSON.
  if (round.game === "synonyms") return { ...round, synonyms: undefined };
  // Rounds of the other two games come back as the same object, not as a copy.
  if (round.game !== "device") return round;
  return { ...round, items: round.items.map((item) => ({ ...item, answer: undefined })) };
}

const pick = <Item>(items: readonly Item[]): Item => items[randomInt(items.length)] as Item;

/** Some of them, each once. */
function draw<Item>(items: readonly Item[], count: number): Item[] {
  // Drawing takes items out of the list, so it works on a copy and the content stays whole. Asking
  // for more than the list holds throws, since randomInt refuses 0.
  const left = [...items];
  return Array.from({ length: count }, () => left.splice(randomInt(left.length), 1)[0] as Item);
}
