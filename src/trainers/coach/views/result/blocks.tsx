import { memo, type ReactNode } from "react";
import type { CoachAnalysis } from "../../../../api/schemas/coach-analysis";
import { inQuotes } from "../../../../core/quotes";
import type { ResultRowSpec } from "../../../../results/frame/props";
import { HighlightedTranscript } from "../../../../results/history/HighlightedTranscript";
import { AnalysisRating } from "../../../../results/rating/AnalysisRating";
import { ANALYSIS_RATING_WORDS, type RatingWords } from "../../../../results/rating/rating-words";
import { Icon } from "../../../../ui/icons/Icon";
import { Button } from "../../../../ui/kit/Button";
import { TargetFeedback } from "../../../../voice/feedback/TargetFeedback";
import type { Coach } from "../../session/use-coach";
import { RewriteField } from "../pieces";
import type { CoachProps } from "../view-props";
import { wordsRu } from "../words";
import "../../../../ui/patterns/Choice.css";
import "../../../../ui/patterns/Stats.css";
import "./blocks.css";

/* The pieces of an analysis. Those that are dear to draw don't hear of the typing beside them. */

export const Block = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="sv-coach__block">
    <h3>{title}</h3>
    {children}
  </section>
);

export const Points = ({ lines }: { lines: readonly string[] }) => (
  <ul>
    {[...new Set(lines)].map((line) => (
      <li key={line}>{line}</li>
    ))}
  </ul>
);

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

export function CoachVariant({ coach }: CoachProps) {
  const rewrite = coach.run.analysis?.improvedAnswer ?? "";
  return (
    <section className="sv-coach-variant">
      <h3 className="sv-eyebrow">Вариант коуча</h3>
      <p className="sv-coach__own">{rewrite}</p>
      <Button
        full
        variant="secondary"
        haptic={false}
        onClick={() => {
          coach.tapFeedback();
          coach.steps.edit({ rewrite });
        }}
      >
        Перенести вариант в «Ваша новая версия»
      </Button>
      <p className="sv-small">
        Заполнит «Ваша новая версия» — затем отредактируйте текст под себя.
      </p>
    </section>
  );
}

export const Vocabulary = ({ coach: { scenario, run, steps } }: CoachProps) => (
  <Block title="Добавьте слова в активную речь">
    <p className="sv-small sv-coach__hint">
      Выберите слово для этой попытки и используйте его в новой версии.
    </p>
    <div className="sv-train-words">
      {scenario.vocabulary.map(({ word, meaning, example }) => (
        <button
          key={word}
          type="button"
          aria-pressed={run.words.includes(word)}
          onClick={() => steps.toggleActiveWord(word)}
        >
          <b>{word}</b> <span>{meaning}</span> <small>{example}</small>
          <i className="sv-choice-mark">
            <Icon name="check" size={16} />
          </i>
        </button>
      ))}
    </div>
  </Block>
);

export function Editor({ coach }: CoachProps) {
  const { rewriteStats, wordsUsed } = coach.reading;
  const chosen = coach.run.words.length;
  const used = `${wordsUsed} из ${chosen} выбранных использовано`;
  const isSpokenNext = coach.run.inputMode === "voice" && !coach.run.isSecondAttempt;
  const inView = isSpokenNext ? " Этот текст будет перед глазами во время второй записи." : "";
  return (
    <RewriteField
      coach={coach}
      label="Ваша новая версия"
      hint={`Поправьте формулировки под себя и проверьте факты.${inView}`}
      rows={9}
      foot={
        <>
          {wordsRu(rewriteStats.wordCount)}
          {chosen > 0 && <> · {wordsUsed === chosen ? <b>{used}</b> : used}</>}
        </>
      }
    />
  );
}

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

export function prepRow(coach: Coach): ResultRowSpec {
  const isVoice = coach.run.inputMode === "voice";
  const length = `${wordsRu(coach.reading.rewriteStats.wordCount)} в новой версии`;
  return {
    slot: "prep",
    title: isVoice ? "Текст для второй записи" : "Текст для репетиции",
    summary: `Вариант коуча · ${isVoice ? "будет перед глазами" : length}`,
    body: (
      <div className="sv-coach__stack">
        <CoachVariant coach={coach} />
        {!isVoice && <Vocabulary coach={coach} />}
        <Editor coach={coach} />
      </div>
    ),
  };
}

export const rateRow = (coach: Coach): ResultRowSpec | null =>
  coach.run.sessionId
    ? {
        slot: "rate",
        title: "Разбор помог?",
        inline: <Rating coach={coach} words={ANALYSIS_RATING_WORDS} />,
      }
    : null;

export const Figures = ({ figures }: { figures: [value: number | string, word: string][] }) => (
  <div className="sv-stats">
    {figures.map(([value, word]) => (
      <p key={word}>
        <b>{value}</b> <small>{word}</small>
      </p>
    ))}
  </div>
);
