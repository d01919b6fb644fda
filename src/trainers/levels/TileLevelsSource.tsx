import { type ReactNode, useMemo } from "react";
import type { TrainerKey } from "../../core/trainer-key";
import type { TrainerLevelList, TrainerLevelRow } from "./api";
import { LevelEmblem } from "./LevelEmblem";
import { levelRemainingLine, remainingIsSelfReported } from "./remaining";
import { useTrainerLevels } from "./store";

/** What a trainer's tile says of its level. */
export interface TileLevelInfo {
  level: number;
  /** Null at the end of the path. */
  next: number | null;
  /** 0 to 1. */
  progress: number;
  remaining: string | null;
  /** What is left counts by what people say themselves. */
  selfReported: boolean;
  emblem?: ReactNode;
}

export type TileLevels = ReadonlyMap<TrainerKey, TileLevelInfo>;

const describeTrainerLevel = (row: TrainerLevelRow): TileLevelInfo => ({
  level: row.level,
  next: row.next?.level ?? null,
  progress: row.progress,
  remaining: levelRemainingLine(row),
  selfReported: remainingIsSelfReported(row),
});

export function tileLevelsFrom(
  list: TrainerLevelList | null,
  emblemSize = 20,
): TileLevels | undefined {
  if (!list) return undefined;
  return new Map(
    list.trainers.map((row) => [
      row.trainer,
      { ...describeTrainerLevel(row), emblem: <LevelEmblem level={row.level} size={emblemSize} /> },
    ]),
  );
}

interface TileLevelsSourceProps {
  accessToken: string;
  /** Gets nothing until the levels are known. */
  children: (levels?: TileLevels) => ReactNode;
}

/** Gives tiles their levels. Home loads it late, so that its tiles never wait for it. */
export function TileLevelsSource({ accessToken, children }: TileLevelsSourceProps) {
  const { data } = useTrainerLevels(accessToken);
  return children(useMemo(() => tileLevelsFrom(data), [data]));
}
