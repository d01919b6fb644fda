/*
 * Mounts the separately loaded ceremony host once a token is present, the slot is active, a
 * level-up is queued, no challenge verdict holds it back and the screen permits it.
 */
import { Suspense } from "react";
import type { ScreenKey } from "../../../core/screen-key";
import { useLevelCeremonyHold } from "./challenge";
import { trainerLevelsUiComponent, useHasPendingLevelUps, useLevelCeremonyAllowed } from "./levels";

const LevelCeremonyHost = trainerLevelsUiComponent("LevelCeremonyHost");

const CEREMONY_SCREENS: readonly ScreenKey[] = ["home", "practice_hub", "profile"];

interface LevelCeremonySlotProps {
  token: string | null | undefined;
  /** No other celebration comes first. */
  active: boolean;
  screen: ScreenKey;
}

/** Where a new level is celebrated: between exercises, never in the middle of one. */
export function LevelCeremonySlot({ token, active, screen }: LevelCeremonySlotProps) {
  const isPending = useHasPendingLevelUps();
  const mustWait = useLevelCeremonyHold();
  // The hook stands left of the || so that it runs on every render; behind the screen check it
  // would be skipped on "home", and the hook order would change with the screen.
  const isAllowed = useLevelCeremonyAllowed() || CEREMONY_SCREENS.includes(screen);
  if (!token || !active || !isPending || mustWait || !isAllowed) return null;
  return (
    <Suspense>
      <LevelCeremonyHost token={token} />
    </Suspense>
  );
}
