/*
 * Shows the analysis of the first answer and leads on to the next attempt. An on-topic answer
 * under the unified look becomes rows for the result slot; anything else goes through the classic
 * view, which also covers an off-topic answer and a missing analysis. `onward` supplies the next
 * step to both, so the main button follows the same conditions in either layout. Text leads to a
 * rehearsal, and voice to a second recording.
 */
import type { CoachAnalysis } from "../../../../api/schemas/coach-analysis";
import { overallScore } from "../../../../api/trainers/trainer-constants";
import { pluralRu, wordsNoun } from "../../../../core/plural-ru";
import { isPresent } from "../../../../results/frame/props";
import { useMotionAtMount } from "../../../../results/frame/use-motion-at-mount";
import { SpeechDeliveryFeedback } from "../../../../results/history/SpeechDeliveryFeedback";
import { ScoreRevealCard } from "../../../../results/ScoreRevealCard";
import { CoachResultSlot } from "../../../../results/slots";
import type { CoachResultLayout } from "../../../../results/views/coach/props";
import { PinnedAction } from "../../../../ui/frames/PinnedAction";
import { Button } from "../../../../ui/kit/Button";
import { AnalysisSemanticsSlot } from "../../../../voice/feedback/AnalysisSemanticsSlot";
import { countAnalysisFillers } from "../../../../voice/feedback/achievement-links";
import { cleanModelTexts } from "../../../../voice/feedback/analysis";
import { deliveryLine, longPauseCount } from "../../../../voice/feedback/delivery-line";
import { coachFocusFeedback, retryLabelForFocus } from "../../../../voice/feedback/focus";
import type { Coach } from "../../session/use-coach";
import { FavoriteControl, FoldSection } from "../pieces";
import { ClarifyNotice, Trouble } from "../status-lines";
import type { CoachProps } from "../view-props";
import { wordsRu } from "../words";
import {
  Block,
  Figures,
  Points,
  Rating,
  rateRow,
  ScoresAndPoints,
  speechRow,
  Transcript,
  WhatYouSaid,
} from "./blocks";
import { CoachVariant, Editor, prepRow, Vocabulary } from "./NewVersion";
import "../../../../ui/kit/Card.css";

/**
 * For views that are drawn only once an analysis exists, so they need no null checks of their own.
 */
type AnalyzedProps = CoachProps & { analysis: CoachAnalysis };

const BACK_LABEL = "Вернуться к ответу";

/** What the coach has made of the first answer, and the place to write a better one. */
export function Rewrite({ coach }: CoachProps) {
  const { analysis } = coach.run;
  // True only with an analysis that is on topic. As both this and `analysis` are constants,
  // TypeScript carries the check into the branch below and treats `analysis` as present there.
  const isUnified = coach.looks.unified && analysis?.relevance.onTopic;
  return (
    <>
      <ClarifyNotice coach={coach} />
      <Trouble coach={coach} tone="soft" withMic={false} />
      {isUnified ? (
        <Result coach={coach} analysis={analysis} layout={unifiedLayout(coach, analysis)} />
      ) : (
        <ClassicRewrite coach={coach} />
      )}
    </>
  );
}

/** The way to the second recording, or to the rehearsal. With `advised`, its label names the advice. */
function onward({ run, reading, steps }: Coach, advised: CoachAnalysis | null) {
  // Text takes both `disabled` and `hint` from the readiness check. Voice asks for a rewrite that
  // isn't blank, so spaces alone keep the button off, and for the id of the first session.
  if (run.inputMode === "text") {
    const { disabled, hint } = reading.readiness;
    return { label: "Сравнить и произнести", onClick: steps.compareAndRehearse, disabled, hint };
  }
  return {
    label: retryLabelForFocus(advised && coachFocusFeedback(advised), "Записать вторую попытку"),
    onClick: steps.startSecondAttempt,
    disabled: run.rewrite.trim() === "" || !run.firstSessionId,
    hint: "Совет будет на экране записи.",
  };
}

/**
 * Used by both views: with a `layout` from the unified one, without it from the classic one. The
 * key remounts the slot for a new session. A written answer passes null for both recording and
 * transcript, so a leftover take is not shown with it.
 */
function Result({ coach, analysis, layout }: AnalyzedProps & { layout?: CoachResultLayout }) {
  const { run, family, props } = coach;
  const isVoice = run.inputMode === "voice";
  return (
    <CoachResultSlot
      key={run.sessionId}
      accessToken={props.accessToken}
      hue={family.hue}
      analysis={analysis}
      analysisMs={run.analysisMs}
      recording={isVoice ? run.take?.blob : null}
      transcript={isVoice ? run.answer : null}
      sessionId={run.sessionId}
      fresh={run.isFresh}
      unified={layout}
    />
  );
}

function unifiedLayout(coach: Coach, analysis: CoachAnalysis): CoachResultLayout {
  const { run, reading, completion } = coach;
  const isVoice = run.inputMode === "voice";
  // The layout takes the hint beside the primary action and not inside it, so it is split off
  // here.
  const { hint, ...primary } = onward(coach, analysis);
  const length = wordsRu(reading.answerStats.wordCount);
  // The rows stand in display order. For a written answer the numbers and the save row are `false`
  // and get filtered out below. `as const` keeps `slot` a literal type, which would otherwise
  // widen to `string` in this unannotated array.
  const rows = [
    isVoice && {
      slot: "numbers" as const,
      title: "Цифры речи",
      summary: numbersLine(analysis),
      body: <SpeechDeliveryFeedback analysis={analysis} />,
    },
    speechRow(coach, run.question ? `${length} · с уточняющим вопросом` : length),
    prepRow(coach),
    rateRow(coach),
    isVoice && {
      slot: "save" as const,
      title: "Сохранить речь",
      summary: run.favorite?.notice ?? "В «Избранное»",
      pressed: completion.isFavorite,
      disabled: run.rewrite.trim() === "",
      onAction: completion.toggleSpeechFavorite,
    },
  ];
  return {
    rows: rows.filter(isPresent),
    details: <ScoresAndPoints analysis={analysis} isWritten={!isVoice} />,
    primary: { ...primary, haptic: false },
    hint,
    links: [{ label: BACK_LABEL, onClick: coach.steps.backToAnswer }],
  };
}

/**
 * Without metrics the pace and the filler count are passed as null and not as 0, so that something
 * unmeasured isn't reported as a clean result.
 */
function numbersLine(analysis: CoachAnalysis) {
  const metrics = analysis.speechMetrics;
  const line = deliveryLine({
    wordsPerMinute: metrics?.wordsPerMinute ?? null,
    fillers: metrics ? countAnalysisFillers(analysis) : null,
    longPauses: longPauseCount(metrics?.audioFeatures),
  });
  return line ?? undefined;
}

function ClassicRewrite({ coach }: CoachProps) {
  const { run, looks, steps } = coach;
  const { analysis } = run;
  const isVoice = run.inputMode === "voice";
  // `=== true` matters: without an analysis the chain would end in `undefined`, and `FoldSection`
  // would then apply its default and fold. The comparison makes it a plain `false`, which leaves
  // the editor open.
  const fold = looks.thirdResult && isVoice && analysis?.relevance.onTopic === true;
  // Decides where the single back link goes: at the end of the scrolling content, or in the pinned
  // area under the main button. The two places test opposite values, so it is never drawn twice.
  const isBackInFlow = looks.round && looks.result && isVoice;
  // The advice names the button only when the editor is folded; otherwise null gives the general
  // label. `action` keeps `onClick` and `disabled`, which are spread onto the button, while the
  // hint becomes a status line.
  const { label, hint, ...action } = onward(coach, fold ? analysis : null);
  const back = (
    <button type="button" className="sv-link" onClick={steps.backToAnswer}>
      {BACK_LABEL}
    </button>
  );
  // With no analysis, the local check stands in its place and the rest of the page still works.
  // Vocabulary is for written answers, the favourite and delivery parts for spoken ones.
  return (
    <>
      <div className="sv-coach__stack">
        {analysis ? <Analysis coach={coach} analysis={analysis} /> : <LocalCheck coach={coach} />}
        {!isVoice && <Vocabulary coach={coach} />}
        <FoldSection fold={fold} summary="Подсказка для второй записи">
          <Editor coach={coach} />
        </FoldSection>
        {isVoice && <FavoriteControl coach={coach} />}
        {isVoice && analysis && (
          <FoldSection fold={fold} summary="Темп и паузы">
            <SpeechDeliveryFeedback analysis={analysis} />
          </FoldSection>
        )}
        {isBackInFlow && back}
      </div>
      <PinnedAction>
        <Button full size="lg" haptic={false} {...action}>
          {label}
        </Button>
        <p role="status">{hint}</p>
        {!isBackInFlow && back}
      </PinnedAction>
    </>
  );
}

function Analysis({ coach, analysis }: AnalyzedProps) {
  const { onTopic, reason } = analysis.relevance;
  // Exactly one of three heads is drawn: the result slot, the score reveal, or the off-topic card.
  // The semantics slot joins the last two but not the first. The rating and the folded details
  // follow in all three cases.
  const hasResultView = coach.looks.result && onTopic;
  const isWritten = coach.run.inputMode === "text";
  // React leaves out an attribute that is `undefined`, while an empty string still sets it. Styles
  // can therefore select on its mere presence.
  return (
    <div className="sv-coach__stack" data-off-topic={onTopic ? undefined : ""}>
      {hasResultView && <Result coach={coach} analysis={analysis} />}
      {!hasResultView && onTopic && <Reveal coach={coach} analysis={analysis} />}
      {!onTopic && (
        <div className="sv-card sv-coach__block">
          <h2 className="sv-heading">Ответ не соответствует задаче</h2>
          <p>{reason}</p>
          <Block title="Что улучшить сейчас">
            <Points lines={coach.reading.priorities} />
          </Block>
        </div>
      )}
      {!hasResultView && <AnalysisSemanticsSlot analysis={analysis} />}
      <Rating coach={coach} />
      <FoldSection summary={`Текст ${isWritten ? "ответа" : "записи"}, оценки и примеры`}>
        <div className="sv-coach__stack">
          <WhatYouSaid coach={coach} />
          <ScoresAndPoints analysis={analysis} isWritten={isWritten} />
          <CoachVariant coach={coach} />
        </div>
      </FoldSection>
    </div>
  );
}

/**
 * The retry button borrows its action and its disabled state from `onward` but has a label of its
 * own, hence the null advice. It is shown for voice with a first session id; otherwise the card
 * gets no main action.
 */
function Reveal({ coach, analysis }: AnalyzedProps) {
  const { inputMode, firstSessionId } = coach.run;
  const { onClick, disabled } = onward(coach, null);
  const again = { label: "Ещё раз с этим советом — бесплатно", onClick, disabled };
  // Strength and advice are the first entries of their lists, and an empty list gives `undefined`.
  // The motion hook is called inline, which is allowed because nothing returns before it.
  return (
    <ScoreRevealCard
      score={overallScore(analysis.scores)}
      scores={analysis.scores}
      headline={analysis.summary}
      strength={cleanModelTexts(analysis.strengths)[0]}
      advice={coach.reading.priorities[0]}
      animate={useMotionAtMount()}
      mainAction={inputMode === "voice" && firstSessionId ? again : null}
    />
  );
}

/** Stands in for the coach. */
function LocalCheck({ coach: { run, reading } }: CoachProps) {
  // Everything here comes from the statistics of the answer itself: the filler hits mark the
  // transcript, and the recommendations take the place of the coach's points.
  const stats = reading.answerStats;
  return (
    <section className="sv-card sv-coach__block">
      <h2 className="sv-heading">Короткий разбор</h2>
      <Transcript text={run.answer} fallbackFillers={stats.fillerHits} />
      <Points lines={stats.recommendations} />
      <Figures
        figures={[
          [stats.wordCount, wordsNoun(stats.wordCount)],
          [stats.uniqueWordCount, pluralRu(stats.uniqueWordCount, "разное", "разных", "разных")],
          [`${stats.structureSignals}/4`, "частей"],
        ]}
      />
    </section>
  );
}
