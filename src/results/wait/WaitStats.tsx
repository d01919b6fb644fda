/*
 * Shows the figures that the wait model derives from a take as a list of captions and values.
 */
import "../../ui/patterns/Stats.css";
import { classNames } from "../../ui/class-names";
import {
  type AnalysisWaitInfo,
  analysisWaitShowsPace,
  analysisWaitStats,
} from "../../voice/poll/wait-model";

/** What is known of the take so far. */
export function WaitStats({ info }: { info: AnalysisWaitInfo }) {
  const stats = analysisWaitStats(info);
  // With no figures there is no empty list left in the frame to take up space.
  if (stats.length === 0) return null;
  const isThree = analysisWaitShowsPace(info, stats);
  return (
    <dl className={classNames("sv-stats sv-wait__stats", isThree && "is-three")}>
      {stats.map(({ value, caption }) => (
        <div key={caption}>
          <dt>{caption}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}
