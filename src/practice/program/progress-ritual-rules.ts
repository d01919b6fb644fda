import {
  hasNewRank,
  type ProgressRitual,
  type ProgressRitualQueue,
  progressRitualKeys,
  type RitualLevel,
} from "../../ui/state/practice/rewards";

/*
 * How celebrations make way for each other. Each function gives the same queue back when there is
 * nothing new to celebrate.
 */

const WEIGHTS: Record<RitualLevel, number> = { small: 0, medium: 1, large: 2, rare: 3 };

export function progressRitualLevel(ritual: ProgressRitual): RitualLevel {
  if (ritual.level) return ritual.level;
  if (ritual.achievementsUnlocked.length > 0) return "rare";
  return hasNewRank(ritual) ? "large" : "medium";
}

const weightOf = (ritual: ProgressRitual) => WEIGHTS[progressRitualLevel(ritual)];
const isBig = (ritual: ProgressRitual) => weightOf(ritual) >= WEIGHTS.large;
const hasKeys = (ritual: ProgressRitual) => progressRitualKeys(ritual).length > 0;

const knownKeys = ({ seen, pending }: ProgressRitualQueue) =>
  new Set([...seen, ...pending.flatMap(progressRitualKeys)]);

/** The ritual with the awards and the rank that nobody has seen yet. */
function withNews(ritual: ProgressRitual, known: Set<string>): ProgressRitual {
  const { eventId, achievementsUnlocked, rankKey } = ritual;
  return {
    ...ritual,
    // The server's events are told apart by their ids: an award may come a second time.
    achievementsUnlocked: eventId
      ? achievementsUnlocked
      : achievementsUnlocked.filter(({ code }) => !known.has(`achievement:${code}`)),
    previousRankKey: known.has(`rank:${rankKey}`) ? rankKey : ritual.previousRankKey,
  };
}

const hasNews = (ritual: ProgressRitual) =>
  ritual.achievementsUnlocked.length > 0 || hasNewRank(ritual);

/** Each celebration waits for the one before it. */
export function enqueueProgressRitual(
  queue: ProgressRitualQueue,
  ritual: ProgressRitual,
): ProgressRitualQueue {
  const known = knownKeys(queue);
  if (known.has(`event:${ritual.eventId}`)) return queue;
  const fresh = withNews(ritual, known);
  const isWorthIt = hasKeys(ritual) ? hasNews(fresh) : queue.pending.length === 0;
  return isWorthIt ? { ...queue, pending: [...queue.pending, fresh] } : queue;
}

/** The newer way: a big celebration takes small ones in, and two big ones become one. */
export function enqueueProgressRitualV2(
  queue: ProgressRitualQueue,
  ritual: ProgressRitual,
): ProgressRitualQueue {
  const { eventId, ritualKey } = ritual;
  const known = knownKeys(queue);
  if (known.has(`event:${eventId}`) || (ritualKey && known.has(ritualKey))) return queue;

  const { more: _, absorbed: __, ...fresh } = withNews(ritual, known);
  const tellsOfNews = eventId !== undefined || hasNews(ritual);
  if (tellsOfNews && !hasNews(fresh) && !ritualKey) return queue;
  if (!hasKeys(fresh) && queue.pending.length > 0) return queue;

  const isTakenIn = (other: ProgressRitual, place: number) =>
    place > 0 && // The first one is on the screen.
    weightOf(other) < weightOf(fresh) &&
    (!hasKeys(other) || (other.ritualKey && fresh.absorbs?.includes(other.ritualKey)));
  const absorbed = queue.pending.filter(isTakenIn);
  const staying = queue.pending.filter((other) => !absorbed.includes(other));
  const next = absorbed.length > 0 ? { ...fresh, absorbed } : fresh;

  const last = staying.at(-1);
  if (!last || !isBig(last) || !isBig(next)) return { ...queue, pending: [...staying, next] };
  const mayLead = staying.length > 1 && weightOf(next) > weightOf(last);
  const merged = mayLead
    ? { ...next, more: ritualSteps(last) }
    : { ...last, more: [...(last.more ?? []), next] };
  return { ...queue, pending: [...staying.slice(0, -1), merged] };
}

/** The biggest first, so that it can take in the others. */
export const enqueueProgressRitualsV2 = (
  queue: ProgressRitualQueue,
  rituals: ProgressRitual[],
): ProgressRitualQueue =>
  [...rituals].sort((a, b) => weightOf(b) - weightOf(a)).reduce(enqueueProgressRitualV2, queue);

/** What is shown one after the other. */
export function ritualSteps(ritual: ProgressRitual): ProgressRitual[] {
  const { more, ...first } = ritual;
  return more ? [first, ...more] : [ritual];
}
