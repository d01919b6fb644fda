import { cleanModelText } from "../../../voice/feedback/analysis";
import { shownTranscript } from "../../../voice/marks/resolve";
import type { ImpromptuResult } from "../analysis/state";
import { IMPROMPTU_COPY } from "../copy";
import type { ImpromptuSession } from "../session/session";

/** Stays on the screen during a second attempt. */
export interface KeptText {
  kind: "said" | "example";
  text: string;
}

export interface RetryTexts {
  said: KeptText | null;
  example: KeptText | null;
}

/** What the screen of a second attempt shows of the first one. */
export type FirstTakeForRetry = Pick<ImpromptuResult, "transcript" | "analysis">;

const keptText = (kind: KeptText["kind"], text: string | null): KeptText | null =>
  text ? { kind, text } : null;

export const retryTexts = ({ transcript, analysis }: ImpromptuResult): RetryTexts => ({
  said: keptText("said", shownTranscript(analysis, transcript).trim()),
  example: keptText("example", cleanModelText(analysis.improvedAnswer)),
});

/** Good answers to the topic; the first is the one that the result showed. */
export const retryExamples = ({ analysis }: FirstTakeForRetry): string[] =>
  [cleanModelText(analysis.improvedAnswer), analysis.retry?.secondExample?.trim()].filter(
    (text): text is string => Boolean(text),
  );

/** How the attempt goes, in a few words. */
export const retryParamsLine = ({
  mode,
  sphere,
  isRecorded,
  isAnalysed,
}: {
  mode: string;
  /** With its pictograph; empty where spheres aren't offered. */
  sphere: string;
  isRecorded: boolean;
  isAnalysed: boolean;
}): string[] =>
  [
    mode,
    sphere,
    isRecorded || isAnalysed ? IMPROMPTU_COPY.record : IMPROMPTU_COPY.noRecord,
    isAnalysed ? IMPROMPTU_COPY.analysis : IMPROMPTU_COPY.noAnalysis,
  ]
    .map((word) => word.trim())
    .filter(Boolean);

/** The drawn topic has a first attempt to look back at, so that the second one begins on a screen of its own. */
export const showsRetryScreen = ({
  state,
  isSecondTake,
  keeps,
}: Pick<ImpromptuSession, "state" | "isSecondTake" | "keeps">): boolean =>
  state.phase === "drawn" && isSecondTake && keeps.firstTake !== null;
