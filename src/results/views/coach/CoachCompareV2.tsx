/*
 * Lays out the end of a scenario after its second take. The analysis is read once into focus,
 * strength and digest, which feed the hero and the details. With a comparison the hero is the
 * compare card, which also carries the bridge; without one the overall score takes its place and
 * the bridge isn't shown. The unified switch then chooses between rows and the classic aside,
 * links and details, so sharing the situation is a row in one layout and a link in the other.
 */
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { overallScore } from "../../../voice/feedback/analysis";
import { SecondAttemptCompareCard } from "../../../voice/second-attempt/SecondAttemptCompareCard";
import type { ResultRowSpec } from "../../frame/props";
import { ResultV2 } from "../../frame/ResultV2";
import { ScoreHero } from "../../frame/ScoreHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import { readAnalysis, useListenMoment } from "./coach-reading";
import { coachAside, coachDetailRows } from "./detail-rows";
import { type CoachCompareProps, coachTrainerKey } from "./props";

/** What the second take of a scenario changed. */
export function CoachCompareV2({
  hue,
  analysis,
  compare,
  onShareProgress,
  bridge,
  notes,
  onFinish,
  onShare,
  shareHint,
  accessToken = null,
  analysisMs = null,
  recording = null,
  transcript = null,
}: CoachCompareProps) {
  const animate = useMotionAtMount();
  const isUnified = useResultsUnified();
  const { focus, got, digest } = readAnalysis(analysis);
  // Stays null without a recording, so a text take offers nothing to listen to.
  const listen = useListenMoment(analysis, { recording, transcript });

  return (
    <ResultV2
      hue={hue}
      heading="Две записи — тренировка завершена"
      hero={
        compare ? (
          <SecondAttemptCompareCard {...compare} animate={animate} onShare={onShareProgress}>
            {bridge}
          </SecondAttemptCompareCard>
        ) : (
          <ScoreHero score={overallScore(analysis.scores)} got={got} animate={animate} />
        )
      }
      focus={focus}
      {...(isUnified
        ? {
            rows: [
              ...coachDetailRows({ analysis, got, digest, extra: notes, caption: CAPTION }),
              shareRow(onShare),
            ],
          }
        : {
            aside: coachAside(analysis, digest),
            links: [{ label: "Поделиться ситуацией", onClick: onShare }],
            details: notes,
          })}
      primary={{ label: "Завершить", onClick: onFinish }}
      footer={shareHint && <p role="status">{shareHint}</p>}
      autoFocus
      animate={animate}
      level={<ResultLevelSlot accessToken={accessToken} trainer={coachTrainerKey(hue)} />}
      analysisMs={analysisMs}
      quality
      listen={listen}
    />
  );
}

/**
 * Replaces the caption that the details row would otherwise build from the strength.
 */
const CAPTION = "Что улучшить, темп и паузы, две записи";

/**
 * Carries an action where the detail rows carry a body. It comes last, after the details and the
 * examples.
 */
const shareRow = (onAction: () => void): ResultRowSpec => ({
  slot: "share",
  title: "Поделиться ситуацией",
  summary: "и прогрессом",
  onAction,
});
