import { type RefCallback, useCallback, useMemo, useState } from "react";
import type { ResultPortals } from "../../../ui/kit/result-details";

type Target = "numbers" | "speech" | "compare";
type Fact = "numbers" | "speech";

/**
 * The trainer's panel stands in the details of a unified result and puts its figures, the marked
 * speech and the comparison into rows of their own: here is where, and what it says of them.
 */
export function useResultRowPortals(unified: boolean) {
  const [targets, setTargets] = useState<Record<Target, Element | null>>({
    numbers: null,
    speech: null,
    compare: null,
  });
  const [facts, setFacts] = useState<Record<Fact, string | null>>({ numbers: null, speech: null });

  const refs = useMemo(() => {
    const refFor =
      (name: Target): RefCallback<Element> =>
      (element) =>
        setTargets((current) =>
          current[name] === element ? current : { ...current, [name]: element },
        );
    return { numbers: refFor("numbers"), speech: refFor("speech"), compare: refFor("compare") };
  }, []);

  const report = useCallback(
    (slot: Fact, text: string | null) =>
      setFacts((current) => (current[slot] === text ? current : { ...current, [slot]: text })),
    [],
  );
  const portals = useMemo(
    (): ResultPortals | null => (unified ? { ...targets, report } : null),
    [unified, targets, report],
  );
  return { portals, refs, facts };
}
