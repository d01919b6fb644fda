import type { ReactNode } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { AttemptRow } from "../../../voice/second-attempt/compare";

export interface ImpromptuTakeResult {
  sessionId?: string | null;
  analysis: CoachAnalysis;
  transcript: string;
  /** How long the analysis took. */
  analysisMs?: number | null;
}

export interface ImpromptuResultProps {
  accessToken: string;
  /** Null while the analysis is pending. */
  result: ImpromptuTakeResult | null;
  /** The trainer's own panel: the wait, its notices, later transcript, figures and comparison. */
  analysis: ReactNode;
  /** The take is on its way, and nobody chose to go on without it. */
  waiting: boolean;
  /** The panel carries the actions itself. */
  panelActs?: boolean;
  /** How long somebody spoke. */
  meta?: string | null;
  /** Rows of a second attempt. */
  comparison?: readonly AttemptRow[] | null;
  /** Records the topic again as a second attempt. */
  onAgain?: (() => void) | null;
  /** A new round on the topic. */
  onRepeat?: (() => void) | null;
  onNewTopic?: (() => void) | null;
  onShare?: (() => void) | null;
  /** Invites a friend to the topic. */
  onChallenge?: (() => void) | null;
  /** Given when a level challenge opened the view. */
  onBack?: (() => void) | null;
  /** The recording and its notes. */
  notes?: ReactNode;
  milestone?: ReactNode;
  recording?: Blob | null;
}
