import {
  type ProgressRitual,
  type ProgressRitualQueue,
  progressRitualKeys,
} from "../../ui/state/rewards";

/** One celebration after the other and each once, until practice brings rules of its own. */
export function enqueueProgressRitual(
  queue: ProgressRitualQueue,
  ritual: ProgressRitual,
): ProgressRitualQueue {
  const known = [...queue.seen, ...queue.pending.flatMap(progressRitualKeys)];
  const keys = progressRitualKeys(ritual);
  const isOld = keys.length > 0 && keys.every((key) => known.includes(key));
  return isOld ? queue : { ...queue, pending: [...queue.pending, ritual] };
}

export const enqueueProgressRitualV2 = enqueueProgressRitual;
export const enqueueProgressRitualsV2 = (queue: ProgressRitualQueue, rituals: ProgressRitual[]) =>
  rituals.reduce(enqueueProgressRitual, queue);
