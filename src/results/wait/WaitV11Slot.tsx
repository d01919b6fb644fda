import { type ReactNode, Suspense } from "react";
import { FallbackBoundary } from "../../ui/lazy/FallbackBoundary";
import { LateWaitV11 } from "../late-wait-screen";
import type { WaitV11Props } from "./props";

interface WaitV11SlotProps extends WaitV11Props {
  /** The trainer's own view of the wait, until the code is here and where it doesn't come. */
  fallback: ReactNode;
}

/** The wait screen, with its code. */
export function WaitV11Slot({ fallback, ...wait }: WaitV11SlotProps) {
  return (
    <FallbackBoundary fallback={fallback}>
      <Suspense fallback={fallback}>
        <LateWaitV11 {...wait} />
      </Suspense>
    </FallbackBoundary>
  );
}
