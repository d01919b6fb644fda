/*
 * Shows the section of trainer levels where levels are switched on and nothing where they are off,
 * with a skeleton under the same title standing in while the section suspends.
 */
import { Suspense } from "react";
import {
  LEVELS_COPY,
  trainerLevelsUiComponent,
  useTrainerLevelsEnabled,
} from "../../ui/state/levels/levels";
import { LevelListSkeleton } from "../levels/LevelSkeletons";

const TrainerPathSection = trainerLevelsUiComponent("TrainerPathSection");

/** The levels of all trainers, for the practice tab. */
export function TrainerPathSlot({ accessToken }: { accessToken: string }) {
  if (!useTrainerLevelsEnabled()) return null;
  return (
    <Suspense fallback={<LevelListSkeleton title={LEVELS_COPY.practiceTitle} />}>
      <TrainerPathSection accessToken={accessToken} />
    </Suspense>
  );
}
