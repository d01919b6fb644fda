import { useState, useSyncExternalStore } from "react";
import { MASTER_LEVEL } from "../../../api/trainers/level-keys";
import { lowerFirst } from "../../../core/first-letter";
import type { TrainerKey } from "../../../core/trainer-key";
import { trainerLevelsEnabled } from "../../../ui/state/levels/levels";
import { readTrainerLevelRecord, subscribeTrainerLevels } from "../../levels/store";

/** What is known of the trainer's level. The level row above the entry asks the server. */
function useKnownLevel(trainer: TrainerKey, accessToken: string) {
  const [isOn] = useState(trainerLevelsEnabled);
  const record = useSyncExternalStore(subscribeTrainerLevels, () =>
    readTrainerLevelRecord(accessToken, trainer),
  );
  return { isOn, record };
}

/** By which the trainer's items are locked; null while levels are off. */
export function useTrainerLevel(trainer: TrainerKey, accessToken: string): number | null {
  const { isOn, record } = useKnownLevel(trainer, accessToken);
  return isOn ? (record?.level ?? 1) : null;
}

/** What the next level asks for, in one line for the machine's plate; empty for masters. */
export function useLevelTaskLine(
  trainer: TrainerKey,
  accessToken: string,
  taskLine = (task: string) => task,
): string {
  const { isOn, record } = useKnownLevel(trainer, accessToken);
  const line = isOn && record?.task && record.level < MASTER_LEVEL ? taskLine(record.task) : "";
  return line && `Задача: ${lowerFirst(line)}`;
}
