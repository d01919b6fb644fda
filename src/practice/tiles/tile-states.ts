/*
 * Turns the day's usage counters into the chip shown on each trainer's tile. A trainer's counter
 * key is looked up first, then its counter, and quotaTileStatus decides from these, the load state
 * and the connection. The tiles of the extra trainers are built on the same path, so they follow
 * the same rules as the others.
 */
import type { UsageCounter, UsageCounters } from "../../api/trainers/usage";
import type { TrainerKey } from "../../core/trainer-key";
import {
  EXTRA_TRAINER_KEYS,
  EXTRA_TRAINERS,
  type ExtraTrainerKey,
  isExtraTrainer,
} from "../../trainers/framework/extra-trainers";
import { quotaTileStatus } from "../../trainers/framework/quota";
import { quotaKeyOfTrainer } from "../start-now";
import type { TileStatus } from "./TrainerTile";

export const NETWORK_TRAINERS: ReadonlySet<TrainerKey> = new Set([
  "trainer",
  "diagnosis",
  "situation",
  "speech",
  "retell",
]);

export type QuotaLoadState = "loading" | "ready" | "failed";

/** What a tile's chip depends on. */
interface TileDay {
  /**
   * Null means no counters to read, and then trainerCounter gives null for every trainer.
   */
  quotas: UsageCounters | null;
  loadState: QuotaLoadState;
  offline: boolean;
}

/** Null for a trainer whose uses nobody counts. */
export const trainerCounterKey = (trainer: TrainerKey) =>
  isExtraTrainer(trainer) ? EXTRA_TRAINERS[trainer].quotaKey : quotaKeyOfTrainer(trainer);

export function trainerCounter(
  trainer: TrainerKey,
  quotas: UsageCounters | null,
): UsageCounter | null {
  // No key, no quotas and no entry under the key all end as null, never undefined.
  const key = trainerCounterKey(trainer);
  return (key && quotas?.counters[key]) ?? null;
}

export function trainerTileStatus(
  trainer: TrainerKey,
  { quotas, loadState, offline, doneToday }: TileDay & { doneToday: boolean },
): TileStatus | null {
  const status = quotaTileStatus({
    key: trainerCounterKey(trainer),
    counter: trainerCounter(trainer, quotas),
    doneToday,
    state: loadState,
    offline,
    needsNetwork: NETWORK_TRAINERS.has(trainer),
  });
  // Nothing is known of its counter: the place of the number stays.
  const isUnknown = status?.kind === "pending" || status?.kind === "unknown";
  // Both kinds become "left" but keep their text, so the chip is styled like one with a number.
  return isUnknown ? { kind: "left", text: status.text } : status;
}

/** The tile of a trainer that joined the first five. */
export interface ExtraTrainerTile {
  id: ExtraTrainerKey;
  title: string;
  subtitle: string;
  status: TileStatus | null;
}

interface ExtraTiles extends TileDay {
  enabled: Readonly<Record<ExtraTrainerKey, boolean>>;
  doneToday: ReadonlySet<TrainerKey>;
}

/**
 * Tiles keep the order of EXTRA_TRAINER_KEYS, and disabled ones are left out.
 */
export const buildExtraTrainerTiles = ({ enabled, ...day }: ExtraTiles): ExtraTrainerTile[] =>
  EXTRA_TRAINER_KEYS.filter((id) => enabled[id]).map((id) => {
    const { title, description } = EXTRA_TRAINERS[id];
    // The set of trainers done today is overridden by a yes or no for this one.
    const status = trainerTileStatus(id, { ...day, doneToday: day.doneToday.has(id) });
    return { id, title, subtitle: description, status };
  });
