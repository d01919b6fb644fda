import { createLateModule, type LateModule } from "../../core/late-module";
import { createStore, onAccountChange, useStore } from "../../core/store";
import { createChunkPort } from "../../ui/lazy/chunk-port";
import type { DuelScreenProps } from "./duels/DuelScreen";
import { type LeagueFlags, readLeagueFlags, setLeagueFlags } from "./league-flags";
import type { LeagueScreenProps } from "./week/LeagueScreen";
import type { LeagueScreenV11Props } from "./week/LeagueScreenV11";
import type { YourYearCode } from "./your-year";

/* The league and its duels lie over the tabs, one screen at a time. Their host draws what is open here. */

/** `fromLeague`: closing leads back to the league. */
export type LeagueOverlay =
  | { kind: "league" }
  | { kind: "duel"; duelId: string; fromLeague: boolean; protocol?: "v2" }
  | { kind: "challenge"; game: string; fromLeague: boolean }
  | { kind: "queue" };

/** The screens' code. The week's table builds on the forms of the first look. */
export const leagueChunk = createChunkPort<{ LeagueScreen: LeagueScreenProps }>();
leagueChunk.plugIn(() => import("./week/LeagueScreen"));
export const leagueV11Chunk = createChunkPort<{ LeagueScreenV11: LeagueScreenV11Props }>();
leagueV11Chunk.plugIn(() => import("./week/LeagueScreenV11"));
export const duelChunk = createChunkPort<{ DuelScreen: DuelScreenProps }>();
duelChunk.plugIn(() => import("./duels/DuelScreen"));
/** Lies with home, whose stories it continues; the app says where. */
export const yearChunk = createLateModule<YourYearCode>();

/** A screen that still isn't there when it is wanted will say so itself. */
export const preloadChunk = (chunk: Pick<LateModule<object>, "load">) =>
  void chunk.load().catch(() => {});

const overlay = createStore<LeagueOverlay | null>(null);

export const readLeagueOverlay = overlay.get;
export const useLeagueOverlay = () => useStore(overlay);
export const closeLeagueOverlay = () => overlay.set(null);
export { useLeagueFlags as useHostFlags } from "./league-flags";

onAccountChange(closeLeagueOverlay);

function isAllowed(wanted: LeagueOverlay): boolean {
  const { league, duels, readV2 = false } = readLeagueFlags();
  switch (wanted.kind) {
    case "league":
      return league || duels || readV2;
    case "duel":
      return wanted.protocol === "v2" ? readV2 : duels;
    case "challenge":
      return duels;
    case "queue":
      return readV2;
  }
}

function open(wanted: LeagueOverlay): void {
  if (isAllowed(wanted)) overlay.set(wanted);
}

export const openLeagueScreen = () => open({ kind: "league" });
export const openDuelQueue = () => open({ kind: "queue" });
export const openDuelChallenge = (game: string, fromLeague = false) =>
  open({ kind: "challenge", game, fromLeague });
export const openDuelScreen = (duelId: string, fromLeague = false, protocol: "v1" | "v2" = "v1") =>
  open({ kind: "duel", duelId, fromLeague, ...(protocol === "v2" && { protocol }) });

/** The host's way to change the switches. What they no longer allow is closed. */
export function publishLeagueFlags(flags: LeagueFlags): void {
  if (!setLeagueFlags(flags)) return;
  const shown = overlay.get();
  if (shown && !isAllowed(shown)) closeLeagueOverlay();
  if (flags.year) preloadChunk(yearChunk);
}

let showsWeekTable = false;

export function setLeagueScreenV11(isOn: boolean): void {
  showsWeekTable = isOn;
}

export function preloadLeagueScreen(): void {
  preloadChunk(leagueChunk);
  if (showsWeekTable) preloadChunk(leagueV11Chunk);
}
