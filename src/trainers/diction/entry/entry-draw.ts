import { shuffled } from "../../framework/entry/reels";
import type { DictionCard } from "../diction-card";

/* What the lever draws: cards of the level's task, one of each mode, those not drawn yet first. */

type DictionDrawCard = Pick<DictionCard, "id" | "mode" | "dictionLevel">;

export interface DrawPool {
  cards: readonly DictionDrawCard[];
  /** Those that the level's task asks for; null without a task. */
  levels: readonly number[] | null;
}

const FAR_AWAY = 99;

function levelDistance({ dictionLevel }: DictionDrawCard, levels: DrawPool["levels"]): number {
  if (!levels?.length) return 0;
  if (dictionLevel === undefined) return FAR_AWAY;
  return Math.min(...levels.map((level) => Math.abs(level - dictionLevel)));
}

const nearestFirst = ({ cards, levels }: DrawPool) =>
  [...cards].sort((a, b) => levelDistance(a, levels) - levelDistance(b, levels));

const onTaskIds = ({ cards, levels }: DrawPool) =>
  cards.filter((card) => levelDistance(card, levels) === 0).map(({ id }) => id);

function orderByLevelDistance(pool: DrawPool, seen: ReadonlySet<string>, random?: () => number) {
  const mixed = shuffled(pool.cards, random);
  const unseenFirst = mixed.sort((a, b) => Number(seen.has(a.id)) - Number(seen.has(b.id)));
  return nearestFirst({ ...pool, cards: unseenFirst });
}

interface Draw extends DrawPool {
  seen: ReadonlySet<string>;
  count: number;
  /** The card that the person chose for the first window. */
  first?: string;
  random?: () => number;
}

export function drawDictionCards({ seen, count, first, random, ...pool }: Draw): string[] {
  const ordered = orderByLevelDistance(pool, seen, random);
  const drawn = ordered.filter(({ id }) => id === first);
  for (const card of ordered) {
    const isNewMode = drawn.every(({ mode }) => mode !== card.mode);
    if (isNewMode && levelDistance(card, pool.levels) === 0) drawn.push(card);
  }
  return [...new Set([...drawn, ...ordered])].slice(0, count).map(({ id }) => id);
}

/** Whether a remembered draw may be shown again. */
export function isValidDictionDraw(values: readonly string[], pool: DrawPool, count: number) {
  const onTask = onTaskIds(pool);
  const allowed = onTask.length < count ? pool.cards.map(({ id }) => id) : onTask;
  const isComplete = values.length === count && new Set(values).size === count;
  return isComplete && values.every((id) => allowed.includes(id));
}

export const firstCardOptions = (pool: DrawPool) => nearestFirst(pool).map(({ id }) => id);

/** Once every card of the task has been drawn, they all count as new again, but for this draw. */
export function updateSeenCards(
  seen: ReadonlySet<string>,
  values: readonly string[],
  pool: DrawPool,
): Set<string> {
  const next = new Set([...seen, ...values]);
  const onTask = onTaskIds(pool);
  if (onTask.every((id) => next.has(id))) {
    for (const id of onTask) if (!values.includes(id)) next.delete(id);
  }
  return next;
}

/** The drawn cards, and behind them the rest of the deck for further rounds. */
export function buildRoundOrder(pool: DrawPool, drawn: readonly string[], random?: () => number) {
  const rest = orderByLevelDistance(pool, new Set(), random).map(({ id }) => id);
  return [...new Set([...drawn, ...rest])];
}
