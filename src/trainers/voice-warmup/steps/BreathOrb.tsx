import type { CSSProperties, ReactNode } from "react";
import { BREATH_PATTERN } from "../../../api/schemas/voice-warmup";
import type { BreathPhase } from "../measure/breathing";
import "./BreathOrb.css";

const LENGTHS = {
  "--sv-inhale": `${BREATH_PATTERN.inhale}s`,
  "--sv-exhale": `${BREATH_PATTERN.exhale}s`,
} as CSSProperties;

/** A ball that swells and sinks with the breath. The style sheet moves it; nothing renders for that. */
export const BreathOrb = ({ phase, children }: { phase: BreathPhase; children?: ReactNode }) => (
  <div className="sv-breath-orb" data-phase={phase} style={LENGTHS}>
    <i />
    {children}
  </div>
);
