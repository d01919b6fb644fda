import type { ReactNode } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { CompareRow } from "../../../voice/second-attempt/compare";
import type { ResultAction, ResultRowSpec } from "../../frame/props";

/** Self-presentation and persuasion. */
export type CoachHue = "speech-analysis" | "persuasion";

export const coachTrainerKey = (hue: CoachHue) =>
  hue === "speech-analysis" ? "diagnosis" : "situation";

interface CoachTake {
  hue: CoachHue;
  analysis: CoachAnalysis;
  accessToken?: string | null;
  /** How long the analysis took. */
  analysisMs?: number | null;
  /** Only for voice takes, like the transcript. */
  recording?: Blob | null;
  transcript?: string | null;
}

/** What the text coach adds in the unified layout. */
export interface CoachResultLayout {
  rows: readonly ResultRowSpec[];
  /** Ends the row "Подробный разбор". */
  details?: ReactNode;
  primary?: ResultAction;
  hint?: string;
  links?: readonly ResultAction[];
  footer?: ReactNode;
}

export interface CoachResultProps extends CoachTake {
  sessionId?: string | null;
  unified?: CoachResultLayout | null;
  /** The analysis has just come. */
  fresh?: boolean;
}

export interface CoachCompareProps extends CoachTake {
  /** Null when there is nothing to compare. The scores are overall ones. */
  compare: {
    before: number;
    after: number;
    headline: string;
    rows: readonly CompareRow[];
  } | null;
  onShareProgress?: () => void;
  /** Stands inside the comparison card. */
  bridge?: ReactNode;
  /** The take's notes. */
  notes?: ReactNode;
  onFinish: () => void;
  /** Shares the situation. */
  onShare: () => void;
  /** What became of the sharing. */
  shareHint?: string | null;
}

export interface CoachMissProps {
  hue: CoachHue;
  kind: "not-heard" | "off-topic";
  /** The server's words; may be empty. */
  reason?: string | null;
  rows?: readonly ResultRowSpec[];
  primary?: ResultAction;
}
