import { SkeletonBar } from "../../../../ui/skeleton/pieces";
import { ShareBar } from "../parts/ShareBar";
import type { EntryTrackCell } from "../props";
import "../../../../ui/patterns/Stats.css";

/** The last result, the progress and the days in a row. */
export const StatsTrack = ({ cells }: { cells: readonly EntryTrackCell[] }) => (
  <div className="sv-stats sv-classic-track">
    {cells.map(({ value, label, progress, pending }) => (
      <div key={label} aria-busy={pending || undefined}>
        <b>{pending ? <SkeletonBar width={44} height={22} /> : value}</b>
        <small>{label}</small>
        {progress !== undefined && <ShareBar share={progress} />}
      </div>
    ))}
  </div>
);
