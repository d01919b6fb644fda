/*
 * Turns a trainer's quota counter and what was done today into the chip for its tile, or null
 * where the shared quota code calls the status pending or unknown.
 */
import type { BaseTrainerKey } from "../../api/trainers/start-now";
import type { UsageCounters } from "../../api/trainers/usage";
import { dictionDoneToday, quotaKeyOfTrainer } from "../../practice/start-now";
import { type QuotaTileStatus, quotaTileStatus } from "../../trainers/framework/quota";

/** The chip on a trainer's tile. Home says nothing about counters that it doesn't know. */
export function homeTileStatus(
  trainer: BaseTrainerKey,
  quotas: UsageCounters | null,
  { offline = false, doneToday = false } = {},
): QuotaTileStatus | null {
  const key = quotaKeyOfTrainer(trainer);
  // A trainer without a quota key and counters that are null both arrive here as a null `counter`.
  const status = quotaTileStatus({
    key,
    counter: (key && quotas?.counters[key]) ?? null,
    doneToday: doneToday || dictionDoneToday(trainer, quotas),
    state: "ready",
    offline,
    needsNetwork: trainer !== "tongue",
  });
  return status?.kind === "pending" || status?.kind === "unknown" ? null : status;
}
