/*
 * Sample stats for an entry: a last result, a best, a streak and what is done.
 */
import type { EntryStats } from "../trainers/framework/entry/props";

export const ENTRY_STATS: EntryStats = {
  trainer: "diagnosis",
  last: { value: 42, of: 50 },
  best: 88,
  streak: 3,
  done: ["company-intro · new-team", "company-intro · colleagues", "client-call · client"],
  doneGroups: ["company-intro", "client-call", "deadline-request"],
};
