/*
 * Shows what came of the exercise: one result with its score, details and next step, or two
 * attempts side by side. Both views work from finished analyses passed in as props and keep little
 * state of their own, namely the player and the open share sheet. From here the user goes on to a
 * second attempt through `flow`, or to the program through `openProgram`, which receives the
 * session id of the result on screen.
 */
import { useEffect, useMemo, useRef, useState } from "react";
import { PROGRAM_COPY } from "../../../api/practice/program-copy";
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { PROGRAM_DAYS, weakestTwoCriteria } from "../../../api/schemas/program";
import { overallScore } from "../../../api/trainers/trainer-constants";
import { inQuotes } from "../../../core/quotes";
import { track } from "../../../core/telemetry/queue";
import { useMotionAtMount } from "../../../results/frame/use-motion-at-mount";
import { HistoryPart, HistoryParts } from "../../../results/history/HistoryParts";
import { ScoreRevealCard } from "../../../results/ScoreRevealCard";
import { ProgressShareSheet } from "../../../results/share/ProgressShareSheet";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { Chip } from "../../../ui/kit/Chip";
import { openProgram } from "../../../ui/state/practice/program-requests";
import { useProgramSwitches } from "../../../ui/switches/switches";
import { cleanModelTexts } from "../../../voice/feedback/analysis";
import { TargetFeedback } from "../../../voice/feedback/TargetFeedback";
import { shownTranscript } from "../../../voice/marks/resolve";
import { compareAttempts } from "../../../voice/second-attempt/attempt-pair";
import type { AttemptResult } from "../../../voice/second-attempt/first-attempt";
import { SecondAttemptCompareCard } from "../../../voice/second-attempt/SecondAttemptCompareCard";
import { adviceOf, CloseLink, FRAME, type MinuteProps, REPEAT_TITLE } from "./pieces";

export function Result({ flow, result }: MinuteProps & { result: AttemptResult }) {
  const { minute, repeat } = flow;
  const { analysis, sessionId } = result;
  const { recording } = minute;
  const play = usePlayback();
  // A repeat leads back to the program with the day and session just finished. Otherwise the
  // button begins the second attempt in the same flow. It is drawn in the phase "result" alone.
  const onward = repeat
    ? {
        label: "Сравнить с началом",
        onClick: () =>
          openProgram({ source: "repeat", repeatDone: { day: repeat.day, sessionId } }),
      }
    : { label: "Ещё раз с этим советом — бесплатно", onClick: flow.startSecondAttempt };

  return (
    <DetailFrame
      {...FRAME}
      action={
        minute.phase === "result" && (
          <Button full size="lg" onClick={onward.onClick}>
            {onward.label}
          </Button>
        )
      }
    >
      <ScoreRevealCard
        key={sessionId}
        title={repeat ? REPEAT_TITLE : "Минута о себе"}
        score={overallScore(analysis.scores)}
        scores={analysis.scores}
        headline={analysis.summary}
        strength={cleanModelTexts(analysis.strengths)[0]}
        advice={adviceOf(result)}
        animate={useMotionAtMount()}
        haptic
        secondaryAction={recording && { label: "Послушать себя", onClick: () => play(recording) }}
      />
      <Details {...result} />
      {!repeat && <ProgramOfferCard result={result} />}
      <CloseLink flow={flow} label={repeat ? "К программе" : "На главную"} />
    </DetailFrame>
  );
}

/** Plays from the beginning at every press, and falls silent with the view. */
function usePlayback() {
  // Holds the stop function of the latest player. It begins as an empty function, so neither the
  // first press nor an unmount without playback needs a check.
  const stop = useRef(() => {});
  // `stop.current` is read when the view goes away, not when it appears, so the cleanup reaches
  // the player of the last press.
  useEffect(() => () => stop.current(), []);
  return (recording: Blob) => {
    stop.current();
    const url = URL.createObjectURL(recording);
    const audio = new Audio(url);
    // An object URL keeps its recording in memory until it is revoked. Stopping therefore does
    // both, and since it runs at the next press too, players and URLs don't pile up.
    stop.current = () => {
      audio.pause();
      URL.revokeObjectURL(url);
    };
    // `play` returns a promise that rejects when the browser refuses playback or a pause
    // interrupts the start. Neither needs a message here, and the empty catch avoids an unhandled
    // rejection.
    audio.play().catch(() => {});
  };
}

/**
 * The keys are the headings, and their order here is the order on the screen. An empty list hides
 * its chapter: a missing transcript arrives as an empty string and so adds no lines.
 */
function Details({ analysis, transcript }: { analysis: CoachAnalysis; transcript: string }) {
  const chapters = {
    "Текст записи": transcript ? [shownTranscript(analysis, transcript)] : [],
    "Что получилось": cleanModelTexts(analysis.strengths),
    "Что улучшить": cleanModelTexts(analysis.growthPoints),
    "Примеры из речи": analysis.evidence.map(
      ({ quote, insight }) => `${inQuotes(quote)} ${insight}`,
    ),
    "Вариант с советом": cleanModelTexts([analysis.improvedAnswer]),
  };
  // The lines pass through a Set because each one is also its React key: a sentence that the
  // analysis repeats would otherwise give two equal keys.
  return (
    <HistoryParts>
      <HistoryPart title="Подробный разбор">
        {analysis.scoreReasons && (
          <TargetFeedback scores={analysis.scores} scoreReasons={analysis.scoreReasons} />
        )}
        {Object.entries(chapters).map(
          ([title, lines]) =>
            lines.length > 0 && (
              <section key={title} className="sv-minute__chapter">
                <h3 className="sv-eyebrow">{title}</h3>
                {[...new Set(lines)].map((line) => (
                  <p key={line}>{line}</p>
                ))}
              </section>
            ),
        )}
      </HistoryPart>
    </HistoryParts>
  );
}

interface ComparisonProps extends MinuteProps {
  first: AttemptResult;
  second: AttemptResult;
}

/**
 * Needs both results at once. The memo lasts as long as both are the same objects, so opening the
 * share sheet doesn't compare them again.
 */
export function Comparison({ flow, first, second }: ComparisonProps) {
  const { card, progress, delta } = useMemo(() => compareAttempts(first, second), [first, second]);
  const [isSharing, setSharing] = useState(false);
  // Depends on `delta`, so the event is sent at mount and again if the difference changes, but not
  // when the share sheet opens or closes.
  useEffect(() => track("second_attempt_result", { trainer: "first_minute", delta }), [delta]);

  return (
    <DetailFrame {...FRAME} title="Вторая попытка">
      <SecondAttemptCompareCard
        key={second.sessionId}
        {...card}
        animate={useMotionAtMount()}
        haptic={delta > 0}
        onShare={() => setSharing(true)}
      >
        <ProgramOfferCard result={second} />
      </SecondAttemptCompareCard>
      <CloseLink flow={flow} label="На главную" />
      {isSharing && (
        <ProgressShareSheet
          input={{ trainer: "first_minute", ...progress }}
          onClose={() => setSharing(false)}
        />
      )}
    </DetailFrame>
  );
}

/** Fourteen days on the two weakest criteria of this result. */
function ProgramOfferCard({ result: { analysis, sessionId } }: { result: AttemptResult }) {
  // With the switch off there is no card in either view. With it on, the criteria named in the
  // text and the session the program is built from belong to the same result; in the comparison
  // that is the second attempt.
  if (!useProgramSwitches().programV1) return null;
  return (
    <section
      className="sv-card sv-card-inverse sv-minute__offer"
      aria-label={PROGRAM_COPY.offerTitle}
    >
      <Chip tone="accent">{PROGRAM_DAYS} дней · 3 шага в день</Chip>
      <h2 className="sv-heading">{PROGRAM_COPY.offerTitle}</h2>
      <p>{PROGRAM_COPY.offerBody(weakestTwoCriteria(analysis.scores))}</p>
      <Button
        full
        variant="gold"
        onClick={() => openProgram({ source: "first_minute", buildFromSessionId: sessionId })}
      >
        {PROGRAM_COPY.offerCta}
      </Button>
    </section>
  );
}
