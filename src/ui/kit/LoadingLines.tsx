import { SkeletonCard } from "../skeleton/SkeletonCard";

/** Grey lines in the place of a text that is on its way, and what screen readers hear meanwhile. */
export const LoadingLines = ({ label, lines }: { label: string; lines: number }) => (
  <div role="status" aria-busy="true" aria-label={label}>
    <SkeletonCard lines={lines} />
  </div>
);
