import type { ReactNode } from "react";
import { classNames } from "../class-names";

/** Tells those who listen that a section is still on its way; everybody sees what is there already. */
export function SectionReadyGate({ ready, label, children }: SectionReadyGateProps) {
  return (
    <div className={classNames("sv-section-ready-gate", ready && "is-ready")}>
      <p className="sv-sr-only" aria-live="polite">
        {!ready && label}
      </p>
      {children}
    </div>
  );
}

interface SectionReadyGateProps {
  ready: boolean;
  label: string;
  children: ReactNode;
}
