/*
 * Puts the levels block into the profile while the levels switch is on, with the skeleton in its
 * place until the block has loaded.
 */
import { Suspense } from "react";
import { LevelsSkeleton } from "./LevelsSkeleton";
import { LEVELS_COPY, trainerLevelsUiComponent, useTrainerLevelsEnabled } from "./levels";

const ProfileLevelsBlock = trainerLevelsUiComponent("ProfileLevelsBlock");

export function ProfileLevelsSlot({ accessToken }: { accessToken: string }) {
  if (!useTrainerLevelsEnabled()) return null;
  return (
    <Suspense fallback={<LevelsSkeleton title={LEVELS_COPY.profileTitle} />}>
      <ProfileLevelsBlock accessToken={accessToken} />
    </Suspense>
  );
}
