import { createStore, useStore } from "../../core/store";

/* For screens outside the league, which only need to know whether to show a way into it. */

export interface LeagueFlags {
  league: boolean;
  /** Friends' duels of the first protocol. */
  duels: boolean;
  /** The story of one's year. */
  year: boolean;
  /** An opponent can be looked for. */
  queue?: boolean;
  /** Duels of the second protocol can be read and opened. */
  readV2?: boolean;
  /** The server has spoken; until then all are off. */
  known: boolean;
}

export const DEFAULT_LEAGUE_FLAGS: LeagueFlags = {
  league: false,
  duels: false,
  year: false,
  known: false,
};

const NAMES = ["league", "duels", "year", "queue", "readV2", "known"] as const;

const sameLeagueFlags = (a: LeagueFlags, b: LeagueFlags) =>
  NAMES.every((name) => Boolean(a[name]) === Boolean(b[name]));

const flags = createStore(DEFAULT_LEAGUE_FLAGS);

export const readLeagueFlags = flags.get;
export const useLeagueFlags = () => useStore(flags);

/** For `publishLeagueFlags` alone. True when something has changed. */
export function setLeagueFlags(next: LeagueFlags): boolean {
  if (sameLeagueFlags(next, flags.get())) return false;
  flags.set({ ...next });
  return true;
}
