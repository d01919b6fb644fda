import type { AnimationEventHandler, ReactNode } from "react";
import "../../ui/skeleton/Skeleton.css";

interface LoadingBlockProps {
  label: string;
  /** From `useSkeletonHold`. */
  onStart?: AnimationEventHandler;
  children: ReactNode;
}

/** A placeholder, and what screen readers hear of it. */
export const LoadingBlock = ({ label, onStart, children }: LoadingBlockProps) => (
  <div
    className="sv-skel"
    role="status"
    aria-busy="true"
    aria-label={label}
    onAnimationStart={onStart}
  >
    {children}
  </div>
);
