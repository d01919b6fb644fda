import { type ReactNode, useLayoutEffect, useState } from "react";
import { guardSecondPress } from "../../../ui/sheet/second-press";
import { scrollRunToTop } from "../../shared/run-platform";
import "./T10Step.css";

/** Forward, back, a new phase in the same place, or no motion. */
export type T10Motion = "push" | "pop" | "stage" | "none";

export interface T10StepMotion {
  key: string;
  motion: T10Motion;
  /** The step before it was dark, and this one is not. */
  fromDark: boolean;
}

/** How the step under `key` came in; it is decided once, as the key changes. */
export function useT10StepMotion<Value>(
  key: string,
  value: Value,
  choose: (from: Value, to: Value) => T10Motion,
  dark: boolean,
  initial: T10Motion = "none",
): T10StepMotion {
  const [shown, setShown] = useState({ key, motion: initial, fromDark: false, value, dark });
  if (shown.key === key) return shown;

  const motion = choose(shown.value, value);
  const next = { key, motion, fromDark: shown.dark && !dark && motion !== "none", value, dark };
  setShown(next);
  return next;
}

interface T10StepProps {
  step: T10StepMotion;
  still: boolean;
  children: ReactNode;
}

/** Each step is mounted afresh and begins at the top. */
export function T10Step({ step: { key, motion, fromDark }, still, children }: T10StepProps) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each step
  useLayoutEffect(() => {
    scrollRunToTop();
    guardSecondPress();
  }, [key]);

  return (
    <div
      key={key}
      className="sv-t10-step"
      data-step={key}
      data-step-motion={still ? "none" : motion}
      data-from-dark={(fromDark && !still) || undefined}
    >
      {children}
    </div>
  );
}
