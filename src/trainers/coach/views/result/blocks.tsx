/*
 * Turns one coach analysis into the sections of a result view. The smaller pieces take plain data,
 * while `WhatYouSaid` and `Rating` read the current run from `coach`. `ScoresAndPoints` stacks the
 * analysis pieces, and `speechRow` and `rateRow` wrap the coach-bound ones as row specs for a
 * result frame. Missing data is settled piece by piece: by a sentence, by drawing nothing, or by a
 * null row.
 */
import { memo, type ReactNode } from "react";
import type { CoachAnalysis } from "../../../../api/schemas/coach-analysis";
import { inQuotes } from "../../../../core/quotes";
import type { ResultRowSpec } from "../../../../results/frame/props";
import { HighlightedTranscript } from "../../../../results/history/HighlightedTranscript";
import { AnalysisRating } from "../../../../results/rating/AnalysisRating";
import { ANALYSIS_RATING_WORDS, type RatingWords } from "../../../../results/rating/rating-words";
import { TargetFeedback } from "../../../../voice/feedback/TargetFeedback";
import type { Coach } from "../../session/use-coach";
import type { CoachProps } from "../view-props";
import "../../../../ui/patterns/Stats.css";
import "./blocks.css";

/* The pieces of an analysis. Those that are dear to draw don't hear of the typing beside them. */

export const Block = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="sv-coach__block">
    <h3>{title}</h3>
    {children}
  </section>
);

/**
 * The text of a line is its React key, so repeats are dropped first: ["a", "b", "a"] gives two
 * items, in the order of first appearance.
 */
export const Points = ({ lines }: { lines: readonly string[] }) => (
  <ul>
    {[...new Set(lines)].map((line) => (
      <li key={line}>{line}</li>
    ))}
  </ul>
);

/**
 * `memo` compares props shallowly, so the highlights and the filler hits must keep their identity
 * between renders for a redraw to be skipped.
 */
export const Transcript = memo(HighlightedTranscript);

export const Scores = ({ analysis }: { analysis: CoachAnalysis }) => (
  <TargetFeedback scores={analysis.scores} scoreReasons={analysis.scoreReasons} />
);

interface AnalysisPieceProps {
  analysis: CoachAnalysis;
  /** The answer was typed. */
  isWritten?: boolean;
}

export const Strengths = ({ analysis: { strengths }, isWritten }: AnalysisPieceProps) => (
  <Block title="Что уже работает">
    {strengths.length > 0 ? (
      <Points lines={strengths} />
    ) : (
      <p>
        {isWritten ? "В этом ответе" : "В этой записи"} пока недостаточно подтверждений сильных
        сторон.
      </p>
    )}
  </Block>
);

/**
 * With no quotes this gives `false`, which React draws as nothing, so no empty box is left. Two
 * entries may share a quote as long as their insights differ, since the key joins both.
 */
export const Evidence = ({ analysis: { evidence } }: { analysis: CoachAnalysis }) =>
  evidence.length > 0 && (
    <div className="sv-coach__block">
      {evidence.map(({ quote, insight }) => (
        <blockquote key={quote + insight}>
          <b>{inQuotes(quote)}</b> {insight}
        </blockquote>
      ))}
    </div>
  );

/**
 * Skipped while `analysis` is the same object and `isWritten` is unchanged; an analysis changed in
 * place would leave the old text on the screen.
 */
export const ScoresAndPoints = memo(function ScoresAndPoints(of: AnalysisPieceProps) {
  return (
    <div className="sv-coach__stack">
      <Scores analysis={of.analysis} />
      <Strengths {...of} />
      <Block title="Все рекомендации">
        <Points lines={of.analysis.growthPoints} />
      </Block>
      <Evidence {...of} />
    </div>
  );
});

export const WhatYouSaid = ({ coach: { run, reading } }: CoachProps) => (
  <Block title={run.inputMode === "voice" ? "Что вы сказали" : "Ваш ответ"}>
    {run.question && (
      <p>
        <b>Уточняющий вопрос:</b> {inQuotes(run.question)} — ответ на него во второй части записи
        ниже.
      </p>
    )}
    <Transcript
      text={run.answer}
      highlights={run.analysis?.highlights}
      fallbackFillers={reading.answerStats.fillerHits}
    />
  </Block>
);

/**
 * Keyed by session, so another session starts a fresh rating instead of keeping the state of the
 * last one. An earlier verdict is passed on only if `origin` belongs to this same session;
 * otherwise `rated` is null.
 */
export function Rating({ coach, words }: CoachProps & { words?: RatingWords }) {
  const { sessionId, origin } = coach.run;
  if (!sessionId) return null;
  return (
    <AnalysisRating
      key={sessionId}
      accessToken={coach.props.accessToken}
      sessionId={sessionId}
      trainer={coach.family.serverKey}
      rated={origin?.session.id === sessionId ? origin.session.helpful : null}
      words={words}
    />
  );
}

export const speechRow = (coach: Coach, summary: string): ResultRowSpec => ({
  slot: "speech",
  title: coach.run.inputMode === "voice" ? "Ваша речь с метками" : "Ваш ответ",
  summary,
  body: <WhatYouSaid coach={coach} />,
});

/**
 * Makes the same check as `Rating`, so that the title doesn't stand there without its rating.
 */
export const rateRow = (coach: Coach): ResultRowSpec | null =>
  coach.run.sessionId
    ? {
        slot: "rate",
        title: "Разбор помог?",
        inline: <Rating coach={coach} words={ANALYSIS_RATING_WORDS} />,
      }
    : null;

/**
 * The word is the key, so it must differ within one list; values may repeat.
 */
export const Figures = ({ figures }: { figures: [value: number | string, word: string][] }) => (
  <div className="sv-stats">
    {figures.map(([value, word]) => (
      <p key={word}>
        <b>{value}</b> <small>{word}</small>
      </p>
    ))}
  </div>
);
