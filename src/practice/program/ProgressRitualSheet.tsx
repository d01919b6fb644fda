import { useMemo, useState } from "react";
import { hasNewRank, type ProgressRitual } from "../../ui/state/practice/rewards";
import { ritualSteps } from "./progress-ritual-rules";
import { RitualStep } from "./rituals/RitualStep";

interface ProgressRitualSheetProps {
  ritual: ProgressRitual | null;
  onClose: () => void;
  showXp?: boolean;
}

/** Celebrates what practice has earned. What was merged into one comes sheet by sheet. */
export function ProgressRitualSheet({ ritual, onClose, showXp = false }: ProgressRitualSheetProps) {
  const steps = useMemo(() => (ritual ? withoutRepeats(ritualSteps(ritual)) : []), [ritual]);
  const [place, setPlace] = useState(0);
  const step = steps[place];
  if (!step) return null;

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

/** Both the answer to a practice and an event of its own may tell of an award: it is shown once. */
function withoutRepeats(steps: ProgressRitual[]): ProgressRitual[] {
  const shown = new Set<string>();
  return steps.filter((step) => {
    const codes = step.achievementsUnlocked.map(({ code }) => code);
    const isRepeat = codes.length > 0 && codes.every((code) => shown.has(code));
    for (const code of codes) shown.add(code);
    return !isRepeat || hasNewRank(step);
  });
}
