/*
 * Lays out everything an analysis says about a speech, in one of two settings. Alone, it shows the
 * score, advice, rating and all parts under their own headings. Inside a shared result, the parts
 * that the surrounding screen covers are left out, and some others are sent through portals into
 * its rows, with short summaries reported for those rows while closed. `readSpeech` prepares the
 * marks, pauses and counts once, and the parts and summaries all read from that.
 */
import { type ReactNode, useEffect, useEffectEvent, useMemo, useState } from "react";
import { createPortal } from "react-dom";
import type { NextFocusTrainerId } from "../../../api/trainers/trainer-constants";
import type { SpeechMarksSettings } from "../../../api/trainers/trainer-ui-settings";
import type { UsageCounters } from "../../../api/trainers/usage";
import { motionAllowed } from "../../../core/device/motion";
import { track } from "../../../core/telemetry/queue";
import { AnalysisRating } from "../../../results/rating/AnalysisRating";
import { useInResultDetails, useResultPortals } from "../../../ui/kit/result-details";
import { AnalysisSemanticsSlot } from "../../../voice/feedback/AnalysisSemanticsSlot";
import {
  cleanModelText,
  cleanModelTexts,
  isEmptyAnalysis,
  overallScore,
} from "../../../voice/feedback/analysis";
import { deliveryLine, markCountsLine } from "../../../voice/feedback/delivery-line";
import { markGroupLabels } from "../../../voice/marks/explanations";
import type { AttemptRow } from "../../../voice/second-attempt/compare";
import type { ImpromptuResult } from "../analysis/state";
import { IMPROMPTU_LEGEND_GROUPS } from "../copy";
import { AttemptRows } from "./AttemptRows";
import { Criteria } from "./Criteria";
import { MarkedSpeech } from "./MarkedSpeech";
import { MoreDetails } from "./MoreDetails";
import { NextTrainers } from "./NextTrainers";
import { ScoreBlock } from "./ScoreBlock";
import { SecondAttemptResult } from "./SecondAttemptResult";
import { hasSpeechFigures, SpeechFigures } from "./SpeechFigures";
import { readSpeech, type SpeechReading } from "./speech-reading";
import "./ImpromptuResultView.css";

export interface ImpromptuResultViewProps {
  accessToken: string;
  result: ImpromptuResult;
  speechMarks: SpeechMarksSettings;
  quotas: UsageCounters | null;
  /** A second attempt beside the first. */
  comparison: readonly AttemptRow[] | null;
  /**
   * Governs playback from the speech figures only.
   */
  canPlayRecording: boolean;
  onPlayFrom: (seconds: number) => void;
  onOpenTrainer: (key: NextFocusTrainerId) => void;
  onOpenPractice: () => void;
}

/**
 * All that an analysis says of a speech. Alone it begins with the score; inside the shared result it is
 * what stands behind "Подробный разбор", and its figures move to rows of their own.
 */
export const ImpromptuResultView = (props: ImpromptuResultViewProps) => (
  <Result key={props.result.sessionId} {...props} />
);

/**
 * The wrapper keys this component by session id, so another analysis starts with fresh state and
 * sends its own view events.
 */
function Result(props: ImpromptuResultViewProps) {
  const { accessToken, result, speechMarks, comparison, canPlayRecording, onPlayFrom } = props;
  const { analysis, transcript, sessionId } = result;
  const { scores } = analysis;
  const isAlone = !useInResultDetails();
  // Rows of the surrounding result, if there is one. Their absence makes `rows?.speech` undefined,
  // which `Part` takes as a sign to draw its own section.
  const rows = useResultPortals();
  // Decided once per mount, so that the score and the comparison don't change their behaviour
  // midway if the motion setting changes.
  const [animate] = useState(() => motionAllowed());
  // Reading the speech is repeated only when the result or the mark settings change identity, so
  // callers should pass stable objects.
  const speech = useMemo(() => readSpeech(result, speechMarks), [result, speechMarks]);
  const strengths = cleanModelTexts(analysis.strengths);
  const growthPoints = cleanModelTexts(analysis.growthPoints);
  // An example in the semantics takes the place of the improved answer, so `MoreDetails` gets null
  // for it then.
  const coachVersion = analysis.semantics?.example ? null : cleanModelText(analysis.improvedAnswer);
  useResultEvents(comparison);
  useRowSummaries(speech);

  // Several conditions differ slightly: an empty comparison still shows the second-attempt block
  // but no table, a transcript of blanks hides the marked speech, and a rating needs a session id
  // as well as standing alone.
  return (
    <div className="sv-impromptu-result">
      {isAlone && (
        <ScoreBlock
          scores={scores}
          summary={analysis.summary}
          strength={strengths[0]}
          animate={animate}
        />
      )}
      <p className="sv-small">Общий балл — среднее пяти критериев ниже.</p>
      {isEmptyAnalysis(result) && (
        <p className="sv-notice">
          История выключена, поэтому текст ответа и подсветка не сохранились. Балл учтён в
          «Динамике».
        </p>
      )}
      {isAlone && comparison && (
        <SecondAttemptResult rows={comparison} score={overallScore(scores)} animate={animate} />
      )}
      {comparison && comparison.length > 0 && (
        <Part title="Было → стало" row={rows?.compare}>
          <AttemptRows rows={comparison} />
        </Part>
      )}
      {isAlone && growthPoints[0] && (
        <Part title="Что улучшить сейчас">
          <p>{growthPoints[0]}</p>
        </Part>
      )}
      {isAlone && <AnalysisSemanticsSlot analysis={analysis} />}
      <Part title="Из чего балл">
        <Criteria analysis={analysis} isStatic={!isAlone} />
      </Part>
      {transcript.trim() && (
        <Part title="Что вы сказали" row={rows?.speech}>
          <MarkedSpeech speech={speech} />
        </Part>
      )}
      {hasSpeechFigures(speech) && (
        <Part title="Речь в деталях" row={rows?.numbers}>
          <SpeechFigures speech={speech} canPlay={canPlayRecording} onPlayFrom={onPlayFrom} />
        </Part>
      )}
      <Part title="Что потренировать дальше">
        <NextTrainers
          accessToken={accessToken}
          scores={scores}
          fillersPer100={speech.fillersPer100}
          manyFillers={speechMarks.fillerCardPer100}
          quotas={props.quotas}
          onOpen={props.onOpenTrainer}
          onOpenPractice={props.onOpenPractice}
        />
      </Part>
      {isAlone && sessionId && (
        <AnalysisRating accessToken={accessToken} sessionId={sessionId} trainer="impromptu" />
      )}
      <MoreDetails
        accessToken={accessToken}
        strengths={strengths}
        growthPoints={growthPoints}
        coachVersion={coachVersion}
      />
    </div>
  );
}

interface PartProps {
  title: string;
  /** A row of the shared result, which has a title itself; null until it is there. */
  row?: Element | null;
  children: ReactNode;
}

function Part({ title, row, children }: PartProps) {
  // Undefined and null mean different things here. Undefined draws a section with a heading; null
  // draws nothing while the target row isn't there yet; an element receives the children without
  // the title, as the row has one.
  if (row !== undefined) return row && createPortal(children, row);
  return (
    <section>
      <h3 className="sv-heading">{title}</h3>
      {children}
    </section>
  );
}

/** What the closed rows of the shared result say. */
function useRowSummaries({ wordsPerMinute, kindCounts, pauses, groupCounts }: SpeechReading) {
  // Outside a shared result there is no `report`, so the lines are computed but sent nowhere.
  const report = useResultPortals()?.report;
  const { filler = 0, hesitation = 0 } = kindCounts;
  // Hesitations count as fillers in this line: 3 fillers and 2 hesitations give 5. Long pauses are
  // null when there are no pauses to speak of, but 0 when there are pauses and none is long.
  const numbers = deliveryLine({
    wordsPerMinute,
    fillers: filler + hesitation,
    longPauses: pauses && pauses.places.length > 0 ? pauses.longCount : null,
  });
  const speech = markCountsLine(
    IMPROMPTU_LEGEND_GROUPS.map((group) => ({
      label: markGroupLabels[group],
      count: groupCounts[group],
    })),
  );
  // Two effects, so that a change in one line doesn't report the other again.
  useEffect(() => report?.("numbers", numbers), [report, numbers]);
  useEffect(() => report?.("speech", speech), [report, speech]);
}

/** Once for each analysis that somebody sees. */
function useResultEvents(comparison: readonly AttemptRow[] | null) {
  // Stays undefined without a comparison or without an "overall" row. The checks below compare
  // with undefined rather than test for truth, so a second attempt with an unchanged score, delta
  // 0, is still counted as attempt 2.
  const delta = comparison?.find(({ key }) => key === "overall")?.delta;
  // An effect event reads the current delta without making it a dependency of the effect.
  const tell = useEffectEvent(() => {
    track("ai_result_view", { trainer: "impromptu", attempt: delta === undefined ? 1 : 2 });
    if (delta !== undefined) track("second_attempt_result", { trainer: "impromptu", delta });
  });
  // The empty list ties the events to mounting. Adding the comparison here would count the same
  // view again whenever it changed.
  useEffect(() => tell(), []);
}
