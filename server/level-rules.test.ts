/*
 * Checks the level rules from both ends: a long, varied history has to carry every trainer to the
 * top, and single takes have to be counted or refused for the right reason. The histories are made
 * up in place, so no server or stored state is involved.
 */
import { expect, test } from "vitest";
import { DICTION_CONTRACT_MODES, DICTION_CONTRACT_TEMPOS } from "../src/api/schemas/diction";
import { SITUATION_KEYS } from "../src/api/trainers/trainer-constants";
import { TRAINER_KEYS } from "../src/core/trainer-key";
import { levelFor, levelRow, type Practised } from "./level-rules";

const GREAT = { goalFit: 90, clarity: 90, structure: 90, specificity: 90, vocabulary: 90 };

/** Seven weeks with something of everything. */
const everything = Array.from({ length: 240 }, (_, index): Practised => {
  // Cycles through a list, moving on every `step` entries: with a step of 3, entries 0 to 2 get
  // the first item and 3 to 5 the second. Different steps keep two fields from moving in lockstep.
  const pick = <Item>(items: readonly Item[], step = 1) =>
    items[Math.floor(index / step) % items.length] as Item;
  // 240 entries fall on 49 different days, above the 45 that the slowest paths ask for.
  const day = `day ${index % 49}`;
  return {
    id: String(index),
    at: day,
    day,
    round: {
      topicId: pick(["erudition-story", "another"], 3),
      mode: pick(["cuff", "voice", "speech"]),
      seconds: 60,
      roleId: pick(["a", "b", "c", "d", "e"]),
      prompter: pick(["full", "keywords", "plan"]),
      foundShare: 1,
    },
    analysis: {
      scores: GREAT,
      scenarioId: pick(SITUATION_KEYS),
      isText: false,
      isRetake: false,
    },
    card: {
      mode: pick(DICTION_CONTRACT_MODES),
      tempo: pick(DICTION_CONTRACT_TEMPOS, 4),
      isClean: true,
    },
  };
});

test.each(TRAINER_KEYS)(
  "whoever practises %s long enough becomes a master, and stays one",
  (trainer) => {
    expect(levelFor(trainer, everything.slice(0, 1), 1)).toBe(1);
    expect(levelFor(trainer, everything, 1)).toBe(5);
    // No practice at all must not take a reached level away.
    expect(levelFor(trainer, [], 4)).toBe(4);
  },
);

test("written answers and weak second tries count for nothing, and say so", () => {
  const take = (isText: boolean, isRetake: boolean): Practised => ({
    id: "take",
    at: "day 1",
    day: "day 1",
    analysis: {
      scores: { ...GREAT, goalFit: 0, clarity: 0 },
      scenarioId: "job-interview",
      isText,
      isRetake,
    },
  });
  const rowAfter = (last: Practised) =>
    levelRow("situation", [last], { level: 1, reachedAt: null });
  expect(rowAfter(take(true, false))).toMatchObject({
    progress: 0,
    last: { reason: "text_answer" },
  });
  expect(rowAfter(take(false, true)).last?.reason).toBe("retake_below_good");
  // The same low scores count on a first try: situations go from 0 to 1 of the 2 needed.
  expect(rowAfter(take(false, false)).last).toMatchObject({ counted: true, reason: null });
});
