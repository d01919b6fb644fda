import type { CourseQuestion } from "../../api/schemas/questions";
import { fnv1aHash } from "../../ui/fnv1a";

/**
 * Names one showing of a question. A new attempt is a new showing: its form starts afresh, with the
 * choices in other places.
 */
export function courseShuffleKey(
  scope: string,
  question: Pick<CourseQuestion, "id" | "atSec">,
  index = 0,
  attempt = 0,
  lessonId?: string,
): string {
  const lesson = lessonId ? `lesson-${encodeURIComponent(lessonId)}:` : "";
  return `${scope}:${lesson}${index}:${question.id || question.atSec}:attempt-${attempt}`;
}

const ATTEMPT = /:attempt-(\d+)(?=:|$)/;

/** The same for all attempts. */
export const questionOfShowing = (key: string) => key.replace(ATTEMPT, "");

/** The same order for the same key on every device; each attempt moves it on by one place. */
export function shuffleCourseItems<Item>(
  items: readonly Item[],
  key: string,
  idOf: (item: Item) => string,
): Item[] {
  const attempt = ATTEMPT.exec(key);
  const text = `${questionOfShowing(key)}:${items.map(idOf).join("|")}`;
  // Only the first half counts of a character beyond the basic plane.
  let state = fnv1aHash(Array.from(text, (character) => character[0]).join(""));

  const shuffled = [...items];
  for (let last = shuffled.length - 1; last > 0; last -= 1) {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    const place = state % (last + 1);
    const moved = shuffled[last] as Item;
    shuffled[last] = shuffled[place] as Item;
    shuffled[place] = moved;
  }
  const first = items.length > 1 ? Number(attempt?.[1] ?? 0) % items.length : 0;
  return [...shuffled.slice(first), ...shuffled.slice(0, first)];
}
