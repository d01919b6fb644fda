/*
 * Draws the prompts of a tall tale and judges how it went. The tally boils the turns down to
 * counts and times, and the verdict is chosen from the tally alone. Nothing is kept between calls.
 */
import { STORY_FRAGMENTS, STORY_LETTERS } from "../../../api/trainers/story-prompts";
import { STORY_TURNS } from "../../../api/trainers/trainer-constants";
import type { StoryTurn } from "../game-props";
import type { StoryTask } from "../story-check";
import { type PickIndex, pickAtRandom } from "../word-bank";

export interface StoryPrompt extends StoryTask {
  index: number;
}

/** No letter and no fragment comes twice. */
export function drawStoryPrompts(
  pick: PickIndex = pickAtRandom,
  count = STORY_TURNS,
): StoryPrompt[] {
  // Copies, because take removes what it picks; the shared lists must stay whole for the next
  // game.
  const letters = [...STORY_LETTERS];
  const fragments = [...STORY_FRAGMENTS];
  // pick gets the number of items left and must answer with an index below it. A list that has run
  // out gives "".
  const take = (items: string[]) => items.splice(pick(items.length), 1)[0] ?? "";
  return Array.from({ length: count }, (_, index) => ({
    index,
    letter: take(letters),
    fragment: take(fragments),
  }));
}

export interface StoryTally {
  said: number;
  missed: number;
  total: number;
  /** Null when nothing was said. */
  averageSec: number | null;
  bestSec: number | null;
}

export function tallyStory(turns: readonly StoryTurn[]): StoryTally {
  // A null becomes an empty list and vanishes in the flattening, while a time of 0 stays.
  const times = turns.flatMap(({ spentSec }) => spentSec ?? []);
  const said = times.length;
  return {
    said,
    missed: turns.length - said,
    total: turns.length,
    averageSec: said > 0 ? times.reduce((sum, time) => sum + time, 0) / said : null,
    bestSec: said > 0 ? Math.min(...times) : null,
  };
}

const FAST_SEC = 6;

export function storyVerdict({ said, missed, total, averageSec }: StoryTally) {
  // Comes first, since an empty tale has missed 0 and would pass for a perfect one.
  if (total === 0) return { title: "Начнём", note: "Восемь подсказок — восемь фраз." };
  if (missed === 0 && averageSec !== null && averageSec <= FAST_SEC) {
    return {
      title: "Без единой заминки",
      note: "Слова приходят быстрее, чем успевает включиться страх ошибиться.",
    };
  }
  if (missed === 0) {
    return { title: "Все восемь", note: "Ни одной пропущенной подсказки. Теперь — быстрее." };
  }
  // Half is enough: 4 of 8 passes, 3 of 8 doesn't.
  if (said >= total / 2) {
    return {
      title: "Хороший темп",
      note: "Пропуски — нормально. Небылица лучше молчания: говорите первое, что пришло.",
    };
  }
  return {
    title: "Ещё подход",
    note: "Здесь не нужно придумывать красиво. Достаточно начать говорить на заданную букву.",
  };
}
