/*
 * Shows the steps that ritualSteps makes of one ritual, a sheet at a time. Continuing raises
 * `place`, and on the last step it calls onClose instead.
 */
import { useMemo, useState } from "react";
import type { ProgressRitual } from "../ui/state/rewards";
import { ritualSteps } from "./progress-ritual-rules";
import { RitualStep } from "./rituals/RitualStep";

interface ProgressRitualSheetProps {
  ritual: ProgressRitual | null;
  onClose: () => void;
  showXp?: boolean;
}

/** Celebrates what practice has earned. What was merged into one comes sheet by sheet. */
export function ProgressRitualSheet({ ritual, onClose, showXp = false }: ProgressRitualSheetProps) {
  const steps = useMemo(() => (ritual ? ritualSteps(ritual) : []), [ritual]);
  const [place, setPlace] = useState(0);
  const step = steps[place];
  if (!step) return null;

  // The place is also the key, so each step mounts anew and inherits no state.
  const isLast = place === steps.length - 1;
  return (
    <RitualStep
      key={place}
      ritual={step}
      showXp={showXp}
      onContinue={isLast ? onClose : () => setPlace(place + 1)}
    />
  );
}
