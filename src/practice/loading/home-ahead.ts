import { getHomeLayout } from "../../api/home/home";
import { listCourses } from "../../api/learn/courses";
import { getFirstMinuteEligibility, getPracticeProgress } from "../../api/practice/practice";
import { loadWeakestCriterion } from "../history/weakest-criterion";

/** Later than that, home asks again. */
const FRESH_MS = 10_000;

type Load<Answer> = (token: string) => Promise<Answer>;

interface Asked {
  token: string;
  at: number;
  answer: Promise<unknown>;
  /** Once it is here. */
  value?: unknown;
}

const asked = new Map<Load<unknown>, Asked>();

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
    const ahead: Asked = { token, at: Date.now(), answer: load(token) };
    asked.set(load, ahead);
    ahead.answer.then(
      (value) => {
        ahead.value = value;
      },
      () => {}, // counts only if somebody comes for it
    );
  }
}

const freshAhead = (load: Load<unknown>, token: string) => {
  const ahead = asked.get(load);
  return ahead?.token === token && Date.now() - ahead.at < FRESH_MS ? ahead : undefined;
};

/** The answer that was asked for ahead, if it is here already: a first render can't wait. */
export const peekAhead = <Answer>(load: Load<Answer>, token: string) =>
  freshAhead(load, token)?.value as Answer | undefined;

/** The answer that was asked for ahead, once; after that, or without one, a new one. */
export function loadOrTakeAhead<Answer>(load: Load<Answer>, token: string): Promise<Answer> {
  const ahead = freshAhead(load, token);
  asked.delete(load);
  return ahead ? (ahead.answer as Promise<Answer>) : load(token);
}
