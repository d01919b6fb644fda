/*
 * Builds the tiles of the extra trainers that are switched on, in the order of EXTRA_TRAINER_KEYS.
 * Title and subtitle come from the trainer's own entry, while statusOf works out the status from
 * the day's counters, the load state, the network and what was done today.
 */
import type { UsageCounters } from "../api/trainers/usage";
import type { TrainerKey } from "../core/trainer-key";
import type { TileStatus } from "../practice/TrainerTile";
import {
  EXTRA_TRAINER_KEYS,
  EXTRA_TRAINERS,
  type ExtraTrainerKey,
} from "../trainers/framework/extra-trainers";
import { quotaTileStatus } from "../trainers/framework/quota";

/** The tile of a trainer that joined the first five. */
export interface ExtraTrainerTile {
  id: ExtraTrainerKey;
  title: string;
  subtitle: string;
  status: TileStatus | null;
}

interface ExtraTiles {
  enabled: Readonly<Record<ExtraTrainerKey, boolean>>;
  quotas: UsageCounters | null;
  loadState: "loading" | "ready" | "failed";
  offline: boolean;
  doneToday: ReadonlySet<TrainerKey>;
}

export const buildExtraTrainerTiles = ({ enabled, ...day }: ExtraTiles): ExtraTrainerTile[] =>
  EXTRA_TRAINER_KEYS.filter((id) => enabled[id]).map((id) => {
    const { title, description } = EXTRA_TRAINERS[id];
    return { id, title, subtitle: description, status: statusOf(id, day) };
  });

function statusOf(id: ExtraTrainerKey, day: Omit<ExtraTiles, "enabled">): TileStatus | null {
  const key = EXTRA_TRAINERS[id].quotaKey;
  // A trainer without a quota key, or without a counter under it, passes null as its counter.
  // Retell alone is marked as needing the network.
  const status = quotaTileStatus({
    key,
    counter: (key && day.quotas?.counters[key]) ?? null,
    doneToday: day.doneToday.has(id),
    state: day.loadState,
    offline: day.offline,
    needsNetwork: id === "retell",
  });
  // Nothing is known of its counter: the place of the number stays.
  const isUnknown = status?.kind === "pending" || status?.kind === "unknown";
  // The text is kept and just the kind changes, so the tile is drawn like one with a known number.
  // A null status stays null.
  return isUnknown ? { kind: "left", text: status.text } : status;
}
