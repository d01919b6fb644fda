/*
 * Fetches the numbers shown on a trainer's entry, checks their shape and keeps the last good
 * answer for each trainer in memory. The hook asks through `getEntryStats`, puts the answer into a
 * map shared by the whole module and reads it back from there while rendering. A return visit
 * therefore has numbers before the new answer arrives. The map is emptied when the account
 * changes.
 */
import * as v from "valibot";
import { ask, readShape } from "../../../api/endpoint";
import type { EntryStats } from "../../../api/trainers/entry-stats";
import { useAnswer } from "../../../core/session/use-answer";
import { onAccountChange } from "../../../core/store";
import { TRAINER_KEYS, type TrainerKey } from "../../../core/trainer-key";

const wholeFrom = (least: number) => v.pipe(v.number(), v.integer(), v.minValue(least));
/**
 * Each text has 1 to `longest` characters and the list at most `most` entries: `texts(240, 2000)`
 * turns down a text of 241.
 */
const texts = (longest: number, most: number) =>
  v.pipe(v.array(v.pipe(v.string(), v.minLength(1), v.maxLength(longest))), v.maxLength(most));

const entryStatsSchema = v.object({
  trainer: v.picklist(TRAINER_KEYS),
  last: v.nullable(
    v.object({ value: v.pipe(v.number(), v.minValue(0)), of: v.nullable(wholeFrom(1)) }),
  ),
  best: v.nullable(v.pipe(v.number(), v.minValue(0), v.maxValue(100))),
  streak: wholeFrom(0),
  done: texts(240, 2000),
  doneGroups: texts(200, 500),
});

export const emptyEntryStats = (trainer: TrainerKey): EntryStats => ({
  trainer,
  last: null,
  best: null,
  streak: 0,
  done: [],
  doneGroups: [],
});

export async function getEntryStats(token: string, trainer: TrainerKey): Promise<EntryStats> {
  const answer = await ask(token, `GET /v1/trainer/entry-stats?trainer=${trainer}`);
  return readShape(entryStatsSchema, answer, "Entry stats shape mismatch");
}

/** What was last heard of each trainer. It stands until the next answer, however old it is. */
const known = new Map<TrainerKey, EntryStats>();
onAccountChange(() => known.clear());

/** What is known shows at once, and is asked for anew with each visit. Nobody is told of a failure. */
export function useEntryStats(
  trainer: TrainerKey,
  accessToken: string,
  enabled: boolean,
): { stats: EntryStats | undefined; failed: boolean } {
  const [answer] = useAnswer(accessToken, enabled ? trainer : "nothing", async (sameSession) => {
    if (!enabled) return undefined;
    // The answer passes through `sameSession` before it is put into the shared map.
    const stats = sameSession(await getEntryStats(accessToken, trainer));
    known.set(trainer, stats);
    return stats;
  });
  if (!enabled) return { stats: undefined, failed: false };
  const stats = known.get(trainer);
  // A failed refresh counts only while nothing is known; older numbers are still returned, with
  // `failed` false.
  return { stats, failed: !stats && answer.stage === "failed" };
}
