/*
 * Decides where a press on a trainer tile leads: extra trainers go to their own optional handlers,
 * the rest to the common one. The press is tracked, then passed through the tile transition, which
 * receives the plain opener. That same opener is registered for the practice tab.
 */
import { useEffect, useMemo } from "react";
import { track } from "../../../core/telemetry/queue";
import { TRAINER_KEYS, type TrainerKey } from "../../../core/trainer-key";
import type { UsageLimitState } from "../../../core/util/usage-limit";
import { type ExtraTrainerKey, isExtraTrainer } from "../../../trainers/framework/extra-trainers";
import { loadScreenChunk } from "../../../ui/lazy/screen-chunks";
import { whenIdle } from "../../loading/slow-blocks";
import { openFromTile, registerTileOpener } from "../../tiles/tile-transition";
import type { HubLayoutProps } from "../hub-props";

export type TileOpener = (trainer: TrainerKey, quotaState: UsageLimitState, tile?: Element) => void;

/** What a press on a tile does. The trainers' code is fetched in a quiet moment, so that none waits. */
export function useTileOpener({
  onOpenTrainerMode,
  onOpenRetell,
  onOpenVoiceWarmup,
  onOpenErudition,
}: HubLayoutProps): TileOpener {
  // Memoized so that the registration below is renewed only when a handler changes, not on each
  // render.
  const { open, openTile } = useMemo(() => {
    // An extra trainer without a handler is ignored instead of throwing.
    const openExtra = (id: ExtraTrainerKey) =>
      ({ retell: onOpenRetell, voice_warmup: onOpenVoiceWarmup, erudition: onOpenErudition })[
        id
      ]?.();
    const open = (id: TrainerKey) => (isExtraTrainer(id) ? openExtra(id) : onOpenTrainerMode(id));
    const openTile: TileOpener = (id, quotaState, tile) => {
      track("hub_tile_open", { id, quotaState });
      openFromTile(tile, id, "practice", open);
    };
    return { open, openTile };
  }, [onOpenTrainerMode, onOpenRetell, onOpenVoiceWarmup, onOpenErudition]);

  // The returned cleanup runs before a new opener is registered and on unmount.
  useEffect(() => registerTileOpener("practice", open), [open]);
  useEffect(() => whenIdle(() => void TRAINER_KEYS.map(loadScreenChunk), 400), []);
  return openTile;
}
