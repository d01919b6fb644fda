import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import type { CriteriaProfile } from "../../history/criteria-profile";
import type { HistoryRow, LoadStatus } from "../../history/history-rows";
import type { HubLayoutProps } from "../hub-props";
import type { PracticeHubModel } from "../model/hub-model";

/** Rows of the history that stand in the page; the rest are in a sheet. */
export const HUB_HISTORY_PREVIEW = 5;

/** The criteria and the history, with which each layout ends in its own way. */
export interface LowerBlockProps {
  accessToken: string;
  profile: CriteriaProfile | null;
  rows: readonly HistoryRow[];
  status: LoadStatus;
  /** The analyses are known, if only from earlier. */
  hasData: boolean;
  onRetry: () => void;
  showTrend: boolean;
  onOpenRow: (row: HistoryRow) => void;
}

export const lowerBlockProps = (
  { profile, rows, history, openRow }: PracticeHubModel,
  { accessToken, impromptuAiEnabled = false }: HubLayoutProps,
): LowerBlockProps => ({
  accessToken,
  profile,
  rows,
  status: history.status,
  hasData: history.sessions !== null,
  onRetry: history.retry,
  showTrend: impromptuAiEnabled,
  onOpenRow: openRow,
});

export const LowerSkeleton = () => (
  <div className="sv-skel sv-hub-chapters" aria-hidden="true">
    <SkeletonBlock height={280} radius={18} />
    <SkeletonBlock height={240} radius={18} />
  </div>
);
