/*
 * Holds a batch of pending levels in state and shows it until it is acknowledged, then takes up
 * whatever is pending by then.
 */
import { useState } from "react";
import {
  acknowledgeLevelUps,
  type LevelCeremony,
  levelUpKey,
  usePendingLevelUps,
} from "../../../ui/state/levels/levels";
import { acknowledgeWithRetry } from "./ceremony";
import { LevelCeremonyOverlay } from "./LevelCeremonyOverlay";

/** Celebrates the levels that wait. Those that come meanwhile get the next overlay. */
export function LevelCeremonyHost({ token }: { token: string }) {
  const pending = usePendingLevelUps();
  const [batch, setBatch] = useState<readonly LevelCeremony[]>(pending);
  const isShown = batch.some((ceremony) => pending.includes(ceremony));
  // Setting state during render makes React render again at once. It can't loop, as the new batch
  // is itself pending and so counts as shown.
  if (!isShown && pending.length > 0) setBatch(pending);
  if (!isShown) return null;

  function finish() {
    acknowledgeLevelUps(batch);
    for (const ceremony of batch) void acknowledgeWithRetry(token, ceremony);
  }
  return (
    <LevelCeremonyOverlay
      key={batch.map(levelUpKey).join(" ")}
      ceremonies={batch}
      onDone={finish}
    />
  );
}
