import { getHomeLayout } from "../api/home/home";
import { listCourses } from "../api/learn/courses";
import { getFirstMinuteEligibility, getPracticeProgress } from "../api/practice/practice";
import { loadWeakestCriterion } from "./weakest-criterion";

/** Later than that, home asks again. */
const FRESH_MS = 10_000;

type Load<Answer> = (token: string) => Promise<Answer>;

const asked = new Map<Load<unknown>, { token: string; at: number; answer: Promise<unknown> }>();

/**
 * Asks for all that home must know before it can name the day's practice, while its code is still on its
 * way. A device that has been here before remembers it.
 */
export function askHomeAhead(token: string): void {
  // Whoever asks for these again within a minute shares the answer.
  for (const load of [getHomeLayout, getPracticeProgress, listCourses]) {
    load(token).catch(() => {});
  }
  for (const load of [getFirstMinuteEligibility, loadWeakestCriterion]) {
    const answer: Promise<unknown> = load(token);
    answer.catch(() => {}); // counts only if somebody comes for it
    asked.set(load, { token, at: Date.now(), answer });
  }
}

/** The answer that was asked for ahead, once; after that, or without one, a new one. */
export function loadOrTakeAhead<Answer>(load: Load<Answer>, token: string): Promise<Answer> {
  const ahead = asked.get(load);
  asked.delete(load);
  const isFresh = ahead?.token === token && Date.now() - ahead.at < FRESH_MS;
  return isFresh ? (ahead.answer as Promise<Answer>) : load(token);
}
