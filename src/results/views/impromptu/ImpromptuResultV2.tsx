import type { ReactNode } from "react";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import type { AttemptRow } from "../../../voice/compare";
import { ResultV2 } from "../../frame/ResultV2";

export interface ImpromptuResultProps {
  accessToken: string;
  /** Null while the analysis is pending. */
  result: {
    sessionId?: string | null;
    analysis: CoachAnalysis;
    transcript: string;
    analysisMs?: number | null;
  } | null;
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

/** The result of an impromptu take, from the moment it was spoken. */
export const ImpromptuResultV2 = ({ analysis }: ImpromptuResultProps) => (
  <ResultV2 hue="impromptu">{analysis}</ResultV2>
);
