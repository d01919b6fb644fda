/*
 * Puts together what a new attempt is given to work on. `issue` makes one id per take and grants
 * each to the account before `issuedFor` picks the content, because cards and speeches are
 * labelled with those ids. What is picked depends on the challenge's `issue` kind and, for several
 * kinds, on its target level. `issued` runs parallel to `takeIds`; it holds nulls where the
 * content travels in `cards`, `speech` or `story` instead.
 */
import { randomUUID } from "node:crypto";
import type { ChallengeDefinition } from "../../src/api/trainers/challenges/definition";
import { STORY_FRAGMENTS, STORY_LETTERS } from "../../src/api/trainers/story-prompts";
import { ERUDITION_WORDS } from "../../src/api/trainers/synonym-words";
import { TOPIC_TITLES } from "../../src/api/trainers/topic-titles";
import { refuse } from "../answers";
import type challengeContent from "../content/challenges.json";
import { grantTake } from "../families/coach";
import { diction } from "../families/diction";
import { issueRetellText } from "../families/retell";
import type { Service } from "../service";
import type { Account } from "../state";
import type { ChallengeAttempt, StoryCue } from "./attempt";

export type ChallengeContent = typeof challengeContent;

type Issued = Pick<ChallengeAttempt, "issued" | "cards" | "speech" | "story" | "prompt"> & {
  cues?: StoryCue[];
};

/**
 * `count` sets the number of turns, and so how many letters and fragments are drawn; the whole
 * object also goes out with the attempt as its `story`.
 */
const STORY = { count: 8, turnSec: 6 };
/**
 * A letter with two synonyms is not offered; one with three is.
 */
const MIN_SYNONYMS = 3;

/**
 * `Math.random()` stays below 1, so the index never passes the end. An empty list gives undefined
 * and ends in the 409 refusal.
 */
const pick = <Item>(items: readonly Item[]): Item =>
  items[Math.floor(Math.random() * items.length)] ?? refuse(409, "NO_CONTENT");

/**
 * Sorts a copy, since `sort` works in place and the word lists are shared by all requests. A list
 * shorter than `count` comes back whole, with nothing repeated.
 */
const draw = <Item>(items: readonly Item[], count: number): Item[] =>
  [...items].sort(() => Math.random() - 0.5).slice(0, count);

/** Hands out what the attempt is about, and lets its takes in whatever the counters say. */
export function issue(
  service: Service,
  account: Account,
  challenge: ChallengeDefinition,
  content: ChallengeContent,
): Issued & { takeIds: string[] } {
  // `randomUUID` writes lower-case ids, and `named` in judge.ts relies on that when it looks for a
  // round.
  const takeIds = Array.from({ length: challenge.takes }, () => randomUUID() as string);
  for (const id of takeIds) grantTake(account, id);
  return { takeIds, ...issuedFor(service, account, challenge, content, takeIds) };
}

function issuedFor(
  service: Service,
  account: Account,
  challenge: ChallengeDefinition,
  content: ChallengeContent,
  takeIds: string[],
): Issued {
  const { targetLevel } = challenge;
  const [takeId = ""] = takeIds;
  // Gives all takes the same thing: with three takes, "hurry" becomes three times "hurry".
  const all = (issued: string | null) => ({ issued: takeIds.map(() => issued) });
  switch (challenge.issue) {
    case "topic": {
      const place = Math.floor(Math.random() * TOPIC_TITLES.general.length);
      // Ids count from 01 and places from 0: place 0 is `cuff_general_01`, place 11 is
      // `cuff_general_12`. Both id and prompt come from `place`, so reordering the titles changes
      // which id means which topic.
      const id = `cuff_general_${String(place + 1).padStart(2, "0")}`;
      return { ...all(id), prompt: TOPIC_TITLES.general[place] };
    }
    case "listener": {
      const { listeners, listenerNames } = content;
      // A level has a listener of its own only if its entry is a single string; a list or no entry
      // falls back to a random one from `any`.
      const own = (listeners as Partial<Record<string, string | string[]>>)[targetLevel];
      const id = typeof own === "string" ? own : pick(listeners.any);
      return { ...all(id), prompt: listenerNames[id as keyof typeof listenerNames] };
    }
    case "character":
      return all("hurry");
    case "text":
      return all(issueRetellText(service, account, targetLevel === 2 ? 2 : 3));
    case "group":
      return {
        issued: draw(ERUDITION_WORDS, takeIds.length).map(({ word, byLetter }) => {
          const letters = Object.entries(byLetter).filter(
            ([, words]) => words.length >= MIN_SYNONYMS,
          );
          return `${word}:${pick(letters)[0]}`;
        }),
      };
    case "cards":
      return { ...all(null), cards: cardsFor(service, takeIds, targetLevel) };
    case "role": {
      // `lines` and `keywords` are taken out of `reading`, so that the spread below can't send the
      // full text along when only keywords are to be shown.
      const { lines, keywords, ...reading } = pick(content.readings);
      const isByKeywords = targetLevel === 3;
      const view = isByKeywords ? ("keywords" as const) : ("full" as const);
      const shown = isByKeywords ? keywords : lines;
      return { ...all(null), speech: [{ takeId, ...reading, lines: shown, view }] };
    }
    case "none": {
      // Only erudition gets a story here. `measure` later tells a story attempt from a synonym
      // round by whether `story` is set.
      if (challenge.trainer !== "erudition") return all(null);
      const letters = draw(STORY_LETTERS, STORY.count);
      const fragments = draw(STORY_FRAGMENTS, STORY.count);
      const cues = letters.map((letter, place) => ({ letter, fragment: fragments[place] ?? "" }));
      return { ...all(null), story: STORY, cues };
    }
  }
}

/** One twister three times, or several cards of rising length. */
function cardsFor(service: Service, takeIds: string[], targetLevel: number) {
  const { items } = diction.content(service);
  const isTwisterRun = targetLevel === 3;
  const modes = isTwisterRun
    ? ["tongue_twisters"]
    : targetLevel === 2
      ? ["tongue_twisters", "complex_sounds", "complex_texts"]
      : ["complex_texts"];
  const used = new Set<string>();
  return takeIds.map((takeId, place) => {
    // Modes go round by place: at level 2 a fourth take would start again with a tongue twister.
    const mode = modes[place % modes.length];
    // A card handed to an earlier take is left out, so each mode needs as many cards as the takes
    // that ask for it; otherwise `pick` refuses.
    const card = pick(items.filter((one) => one.dictionMode === mode && !used.has(one.id)));
    used.add(card.id);
    const repetitions = isTwisterRun ? 3 : 1;
    return { takeId, cardId: card.id, text: card.phrase, repetitions };
  });
}
