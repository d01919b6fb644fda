import type { CriterionKey } from "../../api/schemas/coach-analysis";

/** What two attempts have changed, in figures only. */
export interface ProgressShareInput {
  trainer: "first_minute" | "diagnosis" | "persuasion" | "impromptu";
  /** Overall scores. */
  before: number;
  after: number;
  /** The criterion that rose most. */
  criterion: { key: CriterionKey; delta: number } | null;
  fillersPer100: { before: number; after: number } | null;
}

/** Draws the progress on a card and shares it. */
export function ProgressShareSheet(_props: { input: ProgressShareInput; onClose: () => void }) {
  return null;
}
