import { createContext, useContext } from "react";

/** How much is made of a new analysis. */
export type MomentKind = "full" | "short";
/** Covered, coming into sight, and at rest. */
export type MomentPhase = "veil" | "reveal" | "done";

export interface MomentReveal {
  kind: MomentKind;
  phase: MomentPhase;
  /** When the score begins to count, in milliseconds after it was mounted. */
  countAt: number;
}

/** For the pieces of a result that opens with a moment; null in all others. */
export const MomentRevealContext = createContext<MomentReveal | null>(null);
export const useMomentReveal = () => useContext(MomentRevealContext);
