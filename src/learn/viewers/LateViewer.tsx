import type { ReactNode } from "react";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { ChunkErrorBoundary } from "../../ui/lazy/ChunkErrorBoundary";
import { Sheet } from "../../ui/sheet/Sheet";

interface LateViewerProps {
  /** What comes late. */
  of: { retry: () => void };
  failed: string;
  /** For a viewer that lies over the page: so does what is said in its place. */
  sheet?: { title: string; onClose: () => void };
  children: ReactNode;
}

/** A viewer whose code doesn't come leaves the page around it alone, with all that is written there. */
export function LateViewer({ of, failed, sheet, children }: LateViewerProps) {
  const inPlace = (notice: ReactNode) =>
    sheet ? (
      <Sheet open {...sheet}>
        {notice}
      </Sheet>
    ) : (
      notice
    );
  return (
    <ChunkErrorBoundary
      onRetry={of.retry}
      trying={inPlace(
        <p className="sv-small" role="status">
          Связь слабая. Пробуем ещё раз…
        </p>,
      )}
      section={(retry) => inPlace(<ErrorNotice text={failed} onRetry={retry} />)}
    >
      {children}
    </ChunkErrorBoundary>
  );
}
