import { type ComponentType, type ReactNode, useEffect, useState } from "react";
import { createLateModule, type LateModule } from "../core/late-module";
import type { TrainerKey } from "../core/trainer-key";

/*
 * Levels and reminders belong to upper layers, which plug their parts in. A result is whole without.
 */

/** A trainer's level, as far as its results speak of it. */
export interface ResultLevelRow {
  trainer: TrainerKey;
  /** The trainer's. */
  title: string;
  level: number;
  tier: string;
  /** 0 to 1. */
  progress: number;
  next: { level: number; tier: string } | null;
  masterTitle: string | null;
  reqs: readonly { id: string; label: string; have: number; need: number; done: boolean }[];
  /** The level's last step. */
  trial: { state: string } | null;
}

export interface ResultLevelParts {
  /** The cached row at once, then the server's. */
  useTrainerLevelOf(
    accessToken: string,
    trainer: TrainerKey,
  ): { status: "loading" | "ready" | "error"; data: ResultLevelRow | null; retry: () => void };
  levelProgressDelta(
    before: ResultLevelRow | null,
    after: ResultLevelRow,
  ): { levelUp: boolean; progress: number };
  percentOf(share: number): number;
  levelHeadline(row: ResultLevelRow): string;
  /** Why the last take didn't count, or what is left to do. */
  levelLastTakeNote(row: ResultLevelRow, before: ResultLevelRow): string;
  LevelBar(props: { share: number; label: string; from?: number }): ReactNode;
  LevelPathSheet(props: {
    row: ResultLevelRow | null;
    open: boolean;
    onClose: () => void;
  }): ReactNode;
  LevelEmblem(props: { level: number; size: number }): ReactNode;
}

export const resultLevels = createLateModule<ResultLevelParts>();
export const resultReminder = createLateModule<{
  TomorrowReminderLine: ComponentType<{ className?: string }>;
}>();

/** Null until the code is here, and where it doesn't come. */
export function useLateCode<Module extends object>(
  code: Pick<LateModule<Module>, "load" | "loaded">,
  isWanted = true,
): Module | null {
  const [module, setModule] = useState(() => code.loaded() ?? null);
  const isMissing = isWanted && module === null;
  useEffect(() => {
    if (isMissing) code.load().then(setModule, () => {});
  }, [code, isMissing]);
  return isWanted ? module : null;
}
