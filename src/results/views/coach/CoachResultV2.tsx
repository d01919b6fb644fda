/*
 * Chooses between three layouts for a coach's analysis. The trainer's unified rows win if their
 * switch is on and they were passed; otherwise the third look is drawn if it is on, and the
 * classic layout if not. What the looks share is gathered once in `common`, and the unified parts
 * are spread over the same frame that the classic layout uses.
 */
import { useResultsUnified, useResultV3 } from "../../../ui/switches/trainer-looks";
import { overallScore } from "../../../voice/feedback/analysis";
import { ResultV2 } from "../../frame/ResultV2";
import { ScoreHero } from "../../frame/ScoreHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import { readAnalysis, useListenMoment } from "./coach-reading";
import { coachAside, coachDetailRows } from "./detail-rows";
import { LazyResultV3 } from "./LazyResultV3";
import { type CoachResultProps, coachTrainerKey } from "./props";

/** What the coach makes of a take of self-presentation or persuasion. */
export function CoachResultV2({
  hue,
  analysis,
  accessToken = null,
  analysisMs = null,
  recording = null,
  transcript = null,
  sessionId = null,
  unified = null,
  fresh = false,
}: CoachResultProps) {
  const animate = useMotionAtMount();
  const isThirdLook = useResultV3();
  // Null if either the switch or the trainer's rows are missing, so the checks below need to look
  // at `layout` alone.
  const layout = useResultsUnified() ? unified : null;
  const { focus, got, digest } = readAnalysis(analysis);
  // Used only by the frame at the end, but it is a hook and has to run before the early return for
  // the third look.
  const listen = useListenMoment(analysis, { recording, transcript });

  const trainer = coachTrainerKey(hue);
  const common = {
    hue,
    heading: "Разбор готов",
    animate,
    analysisMs,
    level: <ResultLevelSlot accessToken={accessToken} trainer={trainer} />,
  };
  // With both switches on, a trainer that passes no rows still gets the third look.
  if (isThirdLook && !layout) {
    return (
      <LazyResultV3
        {...common}
        trainer={trainer}
        analysis={analysis}
        sessionId={sessionId}
        transcript={transcript}
        recording={recording}
        aside={coachAside(analysis, null)}
      />
    );
  }

  const score = overallScore(analysis.scores);
  return (
    <ResultV2
      {...common}
      {...(layout && {
        rows: [
          ...layout.rows,
          ...coachDetailRows({ analysis, got, digest, extra: layout.details }),
        ],
        primary: layout.primary,
        hint: layout.hint,
        links: layout.links,
        footer: layout.footer,
      })}
      hero={<ScoreHero score={score} got={got} animate={animate} />}
      focus={focus}
      aside={layout ? null : coachAside(analysis, digest)}
      quality
      listen={listen}
      momentScore={fresh ? score : null}
    />
  );
}
