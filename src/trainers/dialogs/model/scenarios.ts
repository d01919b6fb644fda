/*
 * Decides which scenarios are open at the person's level and which ones to suggest after a talk.
 * The hook joins two switches with the level from the trainer level store and returns a function
 * that the list calls for each scenario. otherScenarios works on the catalog alone and doesn't
 * look at level locks, so a caller that needs them has to apply the gate itself.
 */
import { useEffect, useSyncExternalStore } from "react";
import type { DialogCatalog, DialogScenario, DialogTrainerKey } from "../../../api/schemas/dialogs";
import { dayMonthRu } from "../../../core/dates-ru";
import { useTrainerLevelsEnabled } from "../../../ui/state/levels/levels";
import { useTrainerLevelGatesV2 } from "../../../ui/switches/trainer-looks";
import { dialogScenarioMinLevel } from "../../framework/catalog/dialog-levels";
import { prefetchTrainerLevel, readTrainerLevel, subscribeTrainerLevels } from "../../levels/store";

/** The level that opens a scenario; null when it is open. */
export type ScenarioLevelGate = (scenario: DialogScenario) => number | null;

/** What was once begun stays open. */
function scenarioLevelLock(scenario: DialogScenario, level: number): number | null {
  if (scenario.activeRunId !== null || scenario.finishedRuns > 0) return null;
  const minLevel = dialogScenarioMinLevel(scenario.slug);
  // A scenario that needs level 3 gives 3 at level 2 and null at level 3: reaching the level is
  // enough.
  return minLevel > level ? minLevel : null;
}

/** The talks follow the level in persuasion. Null while nothing is locked. */
export function useDialogScenarioLevelGate(token: string): ScenarioLevelGate | null {
  const hasLevels = useTrainerLevelsEnabled();
  const hasGates = useTrainerLevelGatesV2() && hasLevels;
  const level = useSyncExternalStore(subscribeTrainerLevels, () =>
    readTrainerLevel(token, "situation"),
  );
  // The level is fetched only when gates are on. Until it is known it reads as null, and the hook
  // then returns no gate, so rows start open and may lock later.
  useEffect(() => {
    if (hasGates) prefetchTrainerLevel(token, "situation");
  }, [token, hasGates]);
  return hasGates && level !== null ? (scenario) => scenarioLevelLock(scenario, level) : null;
}

export interface TrainerScenario {
  trainer: DialogTrainerKey;
  scenario: DialogScenario;
}

/** Two more of the same trainer, then the first of each other one. */
export function otherScenarios(
  { trainers }: DialogCatalog,
  trainer: DialogTrainerKey,
  currentScenarioId: string,
  relationsAdult: boolean,
): TrainerScenario[] {
  // The adult rule applies to the other trainers only; the current one is always drawn from. With
  // three trainers, all allowed and well filled, this gives 2 + 1 + 1 = 4 suggestions.
  const isOffered = (id: DialogTrainerKey) => id !== "relations" || relationsAdult;
  const pick = (one: DialogCatalog["trainers"][number] | undefined, count: number) =>
    (one?.scenarios ?? [])
      .filter(({ id }) => id !== currentScenarioId)
      .slice(0, count)
      .map((scenario) => ({ trainer: one?.id ?? trainer, scenario }));
  return [
    ...pick(
      trainers.find(({ id }) => id === trainer),
      2,
    ),
    ...trainers
      .filter(({ id }) => id !== trainer && isOffered(id))
      .flatMap((other) => pick(other, 1)),
  ];
}

/** "завтра, 5 марта" */
export function tomorrowLabel(now: Date): string {
  // Day overflow rolls over by itself: January 32 becomes February 1.
  const tomorrow = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
  return `завтра, ${dayMonthRu(tomorrow)}`;
}
