/*
 * Shows the speaker's skills as a radar chart computed from recent sessions, or whatever fits when
 * there is no chart: a placeholder, an error with retry, an invitation to practise, or nothing at
 * all. Sessions come from a hook, the scores are computed from them and the geometry from the
 * scores, so the drawing part does no counting itself. A chart that can be computed takes
 * precedence over an error, and the invitation comes last, when nothing else applies.
 */
import { memo, useMemo } from "react";
import type { CriterionScores } from "../../../api/schemas/criteria";
import { HubErrorRow } from "../../../practice/loading/HubErrorRow";
import { readImpromptuSessions } from "../../../trainers/impromptu/impromptu-sessions";
import { BoundText } from "../../../ui/kit/BoundText";
import { Chapter } from "../../../ui/kit/Chapter";
import { EmptyState } from "../../../ui/kit/EmptyState";
import { SkeletonBar, SkeletonBlock } from "../../../ui/skeleton/pieces";
import { useSkeletonHold } from "../../../ui/skeleton/skeleton-hold";
import { LoadingBlock } from "../../blocks/LoadingBlock";
import type { ProfileData } from "../../data/use-profile-data";
import type { ProfileLayoutProps } from "../../profile-props";
import { buildSkillRadarGeometry, computeSkillRadar, skillRadarCaption } from "./skill-radar";
import { useSkillSessions } from "./use-skill-sessions";
import "../../../ui/patterns/Radar.css";
import "./SkillsBlock.css";

interface SkillsBlockProps {
  screen: Pick<ProfileLayoutProps, "accessToken" | "refreshNonce" | "onContinueHref">;
  data: Pick<ProfileData, "trainerRounds" | "comeBack">;
}

/**
 * All hooks run before the early return that hides the chapter, and a new one must be placed there
 * too, since React needs the same hooks on each render.
 */
export function SkillsBlock({ screen, data }: SkillsBlockProps) {
  const token = screen.accessToken;
  const { sessions, status, retry } = useSkillSessions(token, screen.refreshNonce, data.comeBack);
  // The impromptu sessions are read again only when the sessions or the token change. Keeping the
  // result between renders also keeps radar.scores the same object, which the memoised chart
  // relies on.
  const radar = useMemo(
    () => computeSkillRadar(sessions, new Set(readImpromptuSessions(token))),
    [sessions, token],
  );
  // Asks for a skeleton only on a load with no sessions yet, so a refresh with sessions at hand
  // doesn't ask for one.
  const [showsSkeleton, onSkeletonStart, reveal] = useSkeletonHold(
    status === "loading" && sessions.length === 0,
  );

  // Who has practised, but nothing that the radar counts, is not told to begin.
  const hasPractised = sessions.length > 0 || data.trainerRounds.length > 0;
  // Waits for "ready", so during loading or after an error the chapter stays and can show its
  // placeholder or the retry row. Rounds in other trainers count as practice even when there are
  // no sessions.
  if (!radar && status === "ready" && hasPractised) return null;

  // Used by both the chapter's link and the button of the empty state.
  const toPractice = () => screen.onContinueHref("practice_hub");
  function body() {
    // The second part covers sessions that are there but give no radar while loading goes on: the
    // answer isn't final, so neither the invitation nor an empty chapter may show yet.
    if (showsSkeleton || (!radar && status === "loading")) {
      return (
        <LoadingBlock label="Загружаем навыки" onStart={onSkeletonStart}>
          <span className="sv-card sv-skill-card">
            <SkeletonBlock width={176} height={176} radius={88} />
            <SkeletonBar width="70%" />
          </span>
        </LoadingBlock>
      );
    }
    if (radar) {
      return (
        <div className={`sv-card sv-skill-card ${reveal}`}>
          <SkillRadar scores={radar.scores} />
          <p className="sv-profile-fine is-centred">
            <BoundText text={skillRadarCaption(radar.analyses)} />
          </p>
        </div>
      );
    }
    // Reached only without a radar, so a failed refresh leaves a chart that can still be drawn in
    // place and shows no error.
    if (status === "error")
      return <HubErrorRow text="Не удалось загрузить навыки" onRetry={retry} />;
    return (
      <div className="sv-card">
        <EmptyState
          compact
          art="mic"
          title="Навыки появятся после разбора речи"
          description="Запишите речь в тренажёре — здесь будет пять навыков за 30 дней."
          action={{ label: "К тренажёрам", onClick: toPractice }}
        />
      </div>
    );
  }
  return (
    <Chapter title="Навыки" action={{ label: "Подробнее", onPress: toPractice }}>
      {body()}
    </Chapter>
  );
}

/**
 * Redraws when the scores object changes and skips other renders of the block. The shapes are in
 * the SVG's own units, from 0 to view, while the labels are HTML placed over it in percent, so
 * they keep their places when the chart is scaled.
 */
const SkillRadar = memo(function SkillRadar({ scores }: { scores: CriterionScores }) {
  const { view, rings, spokes, goal, shape, dots, labels } = buildSkillRadarGeometry(scores);
  // The chart is one image to screen readers, so the labels and values are joined into its name,
  // in the same order as they are drawn.
  const spoken = labels.map(({ label, value }) => `${label} ${value}`).join(", ");
  return (
    <div className="sv-radar sv-skill-radar" role="img" aria-label={`Навыки: ${spoken}`}>
      <svg viewBox={`0 0 ${view} ${view}`} aria-hidden="true">
        {rings.map((ring) => (
          <polygon key={ring} className="grid" points={ring} />
        ))}
        <path
          className="grid"
          d={spokes.map(({ x, y }) => `M${view / 2} ${view / 2}L${x} ${y}`).join("")}
        />
        <polygon className="goal" points={goal} />
        <polygon className="shape" points={shape} />
        {dots.map(({ key, x, y }) => (
          <circle key={key} className="dot" cx={x} cy={y} r={4} />
        ))}
      </svg>
      {labels.map(({ key, label, value, left, top, side, maxWidth }) => (
        <span
          key={key}
          data-side={side}
          style={{ left: `${left}%`, top: `${top}%`, maxWidth: `${maxWidth}%` }}
        >
          {label} <b>{value}</b>
        </span>
      ))}
    </div>
  );
});
