/*
 * Draws the lower half of the tab: a chapter of skills, then a chapter of history. The shared hook
 * turns the load status into one view, and both chapters take their skeleton, empty or ready form
 * from it, so they change over together. Rows open through the hook's handler, and the plain card
 * and the skill rows both open the one explanation sheet at the bottom.
 */
import { useState } from "react";
import { classNames } from "../../../ui/class-names";
import { Chapter } from "../../../ui/kit/Chapter";
import { HubErrorRow } from "../../loading/HubErrorRow";
import { CriteriaRadarCard } from "./CriteriaRadarCard";
import type { LowerBlockProps } from "./lower-block";
import {
  BlockSkeleton,
  EmptyHistory,
  HowLink,
  HowSheet,
  StaleHistoryRow,
  useLowerBlock,
} from "./lower-parts";
import { PracticeDynamicsTrend } from "./PracticeDynamicsTrend";
import { PracticeHistoryV3 } from "./PracticeHistoryV3";
import { SkillsBlockV11, type SkillsContext } from "./SkillsBlockV11";
import { type SelfMetricKey, selfMetricsHowText } from "./skills";

interface PracticeProgressV3Props extends LowerBlockProps {
  /** With it, each skill is a row that opens, and the history has pictures. */
  v11?: SkillsContext;
}

/** How the newer practice tab ends: the skills of the last 30 days, and the history by day. */
export function PracticeProgressV3({ v11, ...props }: PracticeProgressV3Props) {
  const { accessToken, profile, rows, showTrend, onRetry } = props;
  const block = useLowerBlock(props);
  // Closing changes isOpen alone. The keys stay until the next opening sets new ones, so the
  // sheet's text does not change as it closes.
  const [how, setHow] = useState({ isOpen: false, keys: [] as SelfMetricKey[] });
  // This return has to stay below the hooks, which React needs in the same order on each render.
  if (block.view === "error") {
    return <HubErrorRow text="Не удалось загрузить навыки и историю" onRetry={onRetry} />;
  }

  const openHow = (keys: SelfMetricKey[]) => setHow({ isOpen: true, keys });
  // One element with two uses: the body of the plain card, and the radar that the skill rows show
  // in a sheet.
  const criteria = <CriteriaRadarCard profile={profile} />;
  // Stands in for the skill rows without v11, while the skeleton shows, and when there turn out to
  // be no rows.
  const card = (
    <div className="sv-card">
      {block.showsSkeleton ? (
        <BlockSkeleton shape="chart" onStart={block.onSkeletonStart} />
      ) : (
        criteria
      )}
      {profile && <HowLink onPress={() => openHow([])} />}
    </div>
  );
  // A null profile gives false here, so the heading says 30 days until a profile for all time
  // arrives.
  const isOfAllTime = profile?.period === "all";

  return (
    <div className={classNames("sv-hub-chapters", block.reveal)}>
      <Chapter
        title={isOfAllTime ? "Навыки" : "Навыки за 30 дней"}
        note={isOfAllTime ? "по всем разборам" : "по разборам"}
      >
        <div className="sv-hub-stack">
          {v11 && !block.showsSkeleton ? (
            <SkillsBlockV11
              {...v11}
              accessToken={accessToken}
              profile={profile}
              radar={criteria}
              empty={card}
              onHow={openHow}
            />
          ) : (
            card
          )}
          {showTrend && (
            <PracticeDynamicsTrend accessToken={accessToken} scope="all" showScope={false} />
          )}
        </div>
      </Chapter>
      <div className="sv-hub-stack">
        {block.staleError && <StaleHistoryRow onRetry={onRetry} />}
        {block.view === "ready" && !block.showsSkeleton ? (
          <PracticeHistoryV3
            rows={rows}
            v11Rows={Boolean(v11)}
            isWholeOpen={block.isWholeOpen}
            onWholeOpenChange={block.setWholeOpen}
            onOpen={block.openRow}
          />
        ) : (
          <Chapter title="История">
            {block.showsSkeleton ? (
              <BlockSkeleton shape="list" onStart={block.onSkeletonStart} />
            ) : (
              <EmptyHistory />
            )}
          </Chapter>
        )}
      </div>
      <HowSheet
        open={how.isOpen}
        more={selfMetricsHowText(how.keys)}
        onClose={() => setHow({ ...how, isOpen: false })}
      />
    </div>
  );
}
