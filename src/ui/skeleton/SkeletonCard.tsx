import { classNames } from "../class-names";
import "./Skeleton.css";

/** A small placeholder that stands alone: some lines of text, or a card. */
export function SkeletonCard({ lines = 3, variant = "text" }: SkeletonCardProps) {
  if (variant === "card") {
    return (
      <div className="sv-skeleton-card sv-skel" aria-hidden="true">
        <span className="sv-skel-block sv-skeleton-block" />
        <span className="sv-skel-bar" />
        <span className="sv-skel-bar short" />
      </div>
    );
  }
  return (
    <div className="sv-skeleton sv-skel" aria-hidden="true">
      {Array.from({ length: lines }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines never change their order
        <span key={index} className={classNames("sv-skel-bar", index === lines - 1 && "short")} />
      ))}
    </div>
  );
}

interface SkeletonCardProps {
  lines?: number;
  variant?: "text" | "card";
}
