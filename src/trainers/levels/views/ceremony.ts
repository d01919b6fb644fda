import { clamp } from "../../../core/util/clamp";
import type { LevelCeremony } from "../../../ui/state/levels/levels";
import { acknowledgeLevelCeremony } from "../api";
import { ladderLevelName } from "../texts";

const BASE_MS = 4000;
const PER_ROW_MS = 700;
const MAX_MS = 7000;
const ACK_RETRY_MS = 3000;

/** One row for each level that was reached. */
export const expandCeremonies = (ceremonies: readonly LevelCeremony[]) =>
  ceremonies.flatMap(({ trainer, title, level: highest, tier, levels }) =>
    (levels.length > 0 ? levels : [highest]).map((level) => ({
      trainer,
      title,
      level,
      tier: (level === highest && tier) || ladderLevelName(level),
    })),
  );

export const ceremonyDurationMs = (rowCount: number) =>
  clamp(BASE_MS + PER_ROW_MS * (rowCount - 1), BASE_MS, MAX_MS);

/** If both calls fail, the server tells of the level again after a reload. */
export async function acknowledgeWithRetry(token: string, ceremony: LevelCeremony): Promise<void> {
  if (await acknowledgeLevelCeremony(token, ceremony)) return;
  setTimeout(() => void acknowledgeLevelCeremony(token, ceremony), ACK_RETRY_MS);
}
