import type { ReactNode } from "react";
import type { CoachAnalysis } from "../api/schemas/coach-analysis";
import type { TrainerHue } from "../ui/trainer-hue";
import type { ResultFrameProps } from "./frame/props";

export interface ResultV3Props
  extends Pick<
    ResultFrameProps,
    | "heading"
    | "primary"
    | "hint"
    | "links"
    | "aside"
    | "details"
    | "footer"
    | "level"
    | "analysisMs"
    | "sound"
    | "autoFocus"
    | "animate"
  > {
  hue: TrainerHue;
  /** Under this name its showings are counted. */
  trainer: string;
  analysis: CoachAnalysis;
  sessionId: string | null;
  transcript: string | null;
  recording: Blob | null;
  meta?: ReactNode;
  /** Chosen by the number of results seen when absent. */
  variant?: "a" | "b";
}

export function ResultV3(_props: ResultV3Props) {
  return null;
}
