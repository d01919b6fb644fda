import { useRef, useState } from "react";
import type { RecordDialState } from "./RecordDial";
import { stepAtElapsed } from "./step-time";

interface StepClock {
  state: RecordDialState;
  elapsedMs: number;
  /** In seconds. */
  total: number;
  /** How many steps there are. */
  count: number;
}

/** The step to highlight: the one that it is time for, unless the speaker looks at another meanwhile. */
export function useStepFocus({ state, elapsedMs, total, count }: StepClock) {
  const hasBegun = state !== "ready" && state !== "countdown";
  const auto = hasBegun ? stepAtElapsed(elapsedMs / 1000, total, count).index : 0;

  const [choice, setChoice] = useState<{ index: number; madeAt: number } | null>(null);
  if (choice && choice.madeAt !== auto) setChoice(null);
  const mayChoose = state === "recording" || state === "ready";
  const focus = choice?.madeAt === auto && mayChoose ? choice.index : auto;

  /** For pictures that move from frame to frame. */
  const focusRef = useRef(focus);
  focusRef.current = focus;

  const select = (index: number) => setChoice({ index, madeAt: auto });
  return { auto, focus, focusRef, select };
}
