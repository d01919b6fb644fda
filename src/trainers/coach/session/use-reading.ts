/*
 * Derives what the views show about a run's texts and analyses, and keeps no state of its own.
 * Both texts are measured first, and the delta and the readiness rest on those measures. The hints
 * come from the first analysis and the spoken steps from the hints, so a run without that analysis
 * falls back to the plain steps.
 */
import { useMemo } from "react";
import { compareAttempts } from "../../../voice/second-attempt/attempt-pair";
import {
  compareRowsWithSteps,
  roundStepsForKind,
  stepHintChips,
  stepHints,
} from "../../../voice/second-attempt/step-hints";
import { SELF_INTRO_STEPS_INLINE } from "../../../voice/speaking/round-steps";
import { analyzeDraftText, draftTextDelta, phrasesIn, rewriteReadiness } from "../draft-checks";
import type { CoachSetup } from "./use-setup";

/** What can be read off the texts and the analyses. Each piece is worked out anew only when its own input changes. */
export function useReading({ run, family: { kind }, scenario, looks }: CoachSetup) {
  const { answer, rewrite, words, analysis, firstAnalysis, secondTranscript } = run;
  const answerStats = useMemo(() => analyzeDraftText(answer), [answer]);
  const rewriteStats = useMemo(() => analyzeDraftText(rewrite), [rewrite]);
  const wordsUsed = useMemo(() => phrasesIn(rewrite, words).length, [rewrite, words]);
  const delta = draftTextDelta(answerStats, rewriteStats);
  const steps = useMemo(() => roundStepsForKind(kind, scenario.outcome), [kind, scenario.outcome]);

  const isVoice = run.inputMode === "voice";
  // The null check belongs to this flag so that stepHints below receives a real analysis.
  const hasHints = looks.stepHints && isVoice && firstAnalysis !== null;
  const hints = useMemo(
    () => (hasHints ? stepHints(kind, firstAnalysis, steps, answer) : []),
    [hasHints, kind, firstAnalysis, steps, answer],
  );

  const isSecondTake = run.stage === "rehearse";
  const spokenSteps = useMemo(() => {
    const plain = kind === "self" ? SELF_INTRO_STEPS_INLINE : steps;
    // The hints are about the first take, so they are laid over the steps only while the second
    // one is rehearsed.
    return isSecondTake && hints.length > 0 ? stepHintChips(plain, hints) : plain;
  }, [kind, steps, isSecondTake, hints]);

  const isCompared = run.stage === "done" && isVoice;
  const comparison = useMemo(() => {
    if (!isCompared || !firstAnalysis || !analysis) return null;
    const pair = compareAttempts(
      { analysis: firstAnalysis, transcript: answer },
      { analysis, transcript: secondTranscript },
    );
    // Without the hints look the pair goes out as it came. With it only card.rows is swapped, in
    // copies, so the pair itself stays unaltered.
    if (!looks.stepHints) return pair;
    const rows = compareRowsWithSteps(kind, firstAnalysis, analysis, pair.card.rows, steps);
    return { ...pair, card: { ...pair.card, rows } };
  }, [isCompared, firstAnalysis, answer, analysis, secondTranscript, looks.stepHints, kind, steps]);

  // The cut comes before repeats are removed below. Growth points A, A, B with drill C give A, A,
  // C and then A, C: B does not move up. Without an analysis this is null and the draft's own
  // recommendations are shown.
  const advice = analysis && [...analysis.growthPoints.slice(0, 2), analysis.nextDrill];
  return {
    answerStats,
    rewriteStats,
    delta,
    isImproved: Object.values(delta).some((gain) => gain > 0),
    wordsUsed,
    readiness: rewriteReadiness({
      wordCount: rewriteStats.wordCount,
      rewriteChanged: rewrite.trim() !== answer.trim(),
      selectedWordCount: words.length,
      selectedWordsUsed: wordsUsed,
    }),
    priorities: advice
      ? [...new Set(advice.filter((line) => line.trim() !== ""))]
      : answerStats.recommendations,
    spokenSteps,
    hints,
    comparison,
  };
}

export type CoachReading = ReturnType<typeof useReading>;
