import type { CriterionKey } from "../../api/schemas/criteria";

/** The one thing a result leads with. */
export interface FocusFeedback {
  /** The weakest criterion, its score rounded and within 0 to 100. */
  metric: { key: CriterionKey; label: string; value: number } | null;
  title: string | null;
  quote: string | null;
  note: string | null;
  /** What to do next time. */
  doIt: string | null;
  /** The advice is not about the weakest criterion: none was, so the first one stands in. */
  looseTip?: true;
}
