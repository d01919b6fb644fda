import type { ChipProps } from "../../../ui/kit/Chip";

/** Teal when passed, gold while it can be taken, quiet otherwise. */
export function trialTone(state: string): ChipProps["tone"] {
  if (state === "done") return "accent";
  return state === "open" || state === "pending" ? "secondary" : "neutral";
}
