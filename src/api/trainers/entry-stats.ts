import type { TrainerKey } from "../../core/trainer-key";

/** What the server knows of someone's work in a trainer. */
export interface EntryStats {
  trainer: TrainerKey;
  /** The last result; with `of` it counts out of that many. */
  last: { value: number; of: number | null } | null;
  /** 0 to 100. */
  best: number | null;
  /** Days in a row; warm-ups in a row for the voice warm-up. */
  streak: number;
  /** Keys of the library items that are done, as the library's `doneKey` makes them. */
  done: string[];
  doneGroups: string[];
}
