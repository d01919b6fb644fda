import { useLayoutEffect } from "react";
import type { TrainerKey } from "../../../core/trainer-key";
import { useTrainerLevels } from "../../../trainers/levels/store";
import { type TileLevelInfo, tileLevelsFrom } from "../../../trainers/levels/TileLevelsSource";

const EMBLEM_SIZE = 22;

export type HubLevelInfo = TileLevelInfo;
export type HubLevels = ReadonlyMap<TrainerKey, HubLevelInfo>;

interface HubLevelsLoaderProps {
  accessToken: string;
  /** Gets nothing while the levels are unknown, and once the loader has gone. */
  onLevels: (levels?: HubLevels) => void;
}

/** Stands beside the tiles, not around them: they stay as they are when levels are switched on. */
export function HubLevelsLoader({ accessToken, onLevels }: HubLevelsLoaderProps) {
  const { data } = useTrainerLevels(accessToken);
  useLayoutEffect(() => {
    onLevels(tileLevelsFrom(data, EMBLEM_SIZE));
    return () => onLevels(undefined);
  }, [data, onLevels]);
  return null;
}
