import type { ReactNode } from "react";
import { ChunkErrorBoundary } from "../../../ui/lazy/ChunkErrorBoundary";
import { retryLateScreens } from "../../../ui/lazy/late-screen";
import { HubErrorRow } from "../../loading/HubErrorRow";

interface LateBlockProps {
  /** What stands in its place until its code is there. */
  placeholder?: ReactNode;
  failure: string;
  children: ReactNode;
}

/** A block whose code comes after the tab's. When it doesn't come, the rest of the tab stays. */
export const LateBlock = ({ placeholder = null, failure, children }: LateBlockProps) => (
  <ChunkErrorBoundary
    isBlock
    pending={placeholder}
    trying={placeholder}
    section={(retry) => <HubErrorRow text={failure} onRetry={retry} />}
    onRetry={retryLateScreens}
  >
    {children}
  </ChunkErrorBoundary>
);
