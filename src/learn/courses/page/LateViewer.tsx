import type { ReactNode } from "react";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { ChunkErrorBoundary } from "../../../ui/lazy/ChunkErrorBoundary";

interface LateViewerProps {
  /** What comes late. */
  of: { retry: () => void };
  failed: string;
  children: ReactNode;
}

/** A viewer whose code doesn't come leaves the lesson around it alone, with all that is written there. */
export const LateViewer = ({ of, failed, children }: LateViewerProps) => (
  <ChunkErrorBoundary
    onRetry={of.retry}
    section={(retry) => <ErrorNotice text={failed} onRetry={retry} />}
  >
    {children}
  </ChunkErrorBoundary>
);
