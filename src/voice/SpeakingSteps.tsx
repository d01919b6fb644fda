import type { ReactNode } from "react";

export interface SpeakingStep {
  id: string;
  title: string;
  hint?: string | null;
  tag?: string | null;
}

export interface SpeakingStepsProps {
  steps: readonly SpeakingStep[];
  /** The whole speaking time, shared equally by the steps. */
  spanSec: number;
  selected: number;
  onSelect?: (index: number) => void;
  art?: (index: number) => ReactNode;
  color?: string;
  label?: string;
  layout?: "chips" | "focus";
  /** From 0 to 1, within the selected step. */
  progress?: number | null;
}

export function SpeakingSteps(_props: SpeakingStepsProps) {
  return null;
}
