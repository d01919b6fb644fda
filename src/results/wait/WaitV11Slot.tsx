import type { ReactNode } from "react";
import type { WaitV11Props } from "./props";

/** The wait screen with its code; the trainer's own view of the wait until then, and without it. */
export const WaitV11Slot = ({ fallback }: WaitV11Props & { fallback: ReactNode }) => fallback;
