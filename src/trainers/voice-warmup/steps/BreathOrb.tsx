import type { ReactNode } from "react";
import type { BreathPhase } from "../measure/breathing";
import "./BreathOrb.css";

/** A ball that swells and sinks with the breath. The style sheet moves it; nothing renders for that. */
export const BreathOrb = ({ phase, children }: { phase: BreathPhase; children?: ReactNode }) => (
  <div className="sv-breath-orb" data-phase={phase}>
    <i />
    {children}
  </div>
);
