/*
 * Holds the pinned trainers and the open pin menu. Pins start from what is stored for the token;
 * only when that is empty is the cloud asked, and its answer may fill the gap but not replace a
 * local choice.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import {
  keepPinnedTrainers,
  readCloudPinnedTrainers,
  readPinnedTrainers,
  togglePinnedTrainer,
  writePinnedTrainers,
} from "../pins";

export function usePins(token: string) {
  const [pinned, setPinned] = useState(() => readPinnedTrainers(token));
  const [pinMenu, setPinMenu] = useState<BaseTrainerKey | null>(null);

  // An effect event sees the pins of the latest render, not those from when the request began.
  const takeCloudPins = useEffectEvent((trainers: BaseTrainerKey[]) => {
    // Somebody may have pinned one in the meantime.
    if (trainers.length === 0 || pinned.length > 0) return;
    keepPinnedTrainers(token, trainers);
    setPinned(trainers);
  });

  useEffect(() => {
    if (readPinnedTrainers(token).length > 0) return undefined;
    // The cleanup raises this flag, so an answer that arrives after unmounting or a change of
    // token is dropped.
    let isOver = false;
    void readCloudPinnedTrainers().then((trainers) => {
      if (trainers && !isOver) takeCloudPins(trainers);
    });
    return () => {
      isOver = true;
    };
  }, [token]);

  function togglePin(trainer: BaseTrainerKey) {
    const next = togglePinnedTrainer(pinned, trainer);
    writePinnedTrainers(token, next);
    setPinned(next);
    setPinMenu(null);
  }
  return { pinned, pinMenu, setPinMenu, togglePin };
}
