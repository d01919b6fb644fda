import { useState, useSyncExternalStore } from "react";
import { lowerFirst } from "../../../core/first-letter";
import type { TrainerKey } from "../../../core/trainer-key";
import { trainerLevelsEnabled } from "../../../ui/state/levels";

/** What the entry reads of the trainers' levels. It asks for nothing: the level row above it does. */
export interface LevelSource {
  levelOf(accessToken: string, trainer: TrainerKey): { level: number; task?: string | null } | null;
  subscribe(listener: () => void): () => void;
}

let source: LevelSource = { levelOf: () => null, subscribe: () => () => {} };

/** The levels plug themselves in as their code arrives. */
export function plugInLevelSource(levels: LevelSource): void {
  source = levels;
}

function useKnownLevel(trainer: TrainerKey, accessToken: string) {
  const [isOn] = useState(trainerLevelsEnabled);
  const known = useSyncExternalStore(source.subscribe, () => source.levelOf(accessToken, trainer));
  return { isOn, known };
}

/** By which the trainer's items are locked; null while levels are off. */
export function useTrainerLevel(trainer: TrainerKey, accessToken: string): number | null {
  const { isOn, known } = useKnownLevel(trainer, accessToken);
  return isOn ? (known?.level ?? 1) : null;
}

/** The last level has no task: there is nothing to reach any more. */
const TOP_LEVEL = 5;

/** What the level asks for, in one line for the machine's plate. */
export function useLevelTaskLine(
  trainer: TrainerKey,
  accessToken: string,
  taskLine = (task: string) => task,
): string {
  const { isOn, known } = useKnownLevel(trainer, accessToken);
  const line = isOn && known?.task && known.level < TOP_LEVEL ? taskLine(known.task) : "";
  return line && `Задача: ${lowerFirst(line)}`;
}
