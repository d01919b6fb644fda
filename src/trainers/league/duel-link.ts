import type { ScreenKey } from "../../core/screen-key";

const UUID = /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/;
const PREFIX = "duel__";

/** Duels lie over the tabs; whoever is inside a trainer finishes that first. */
const TABS: readonly ScreenKey[] = ["home", "practice_hub", "courses", "knowledge", "profile"];

/** The duel that a friend's link leads to; null for a broken link. */
export function parseDuelLink(value: string | null | undefined): string | null {
  if (!value?.startsWith(PREFIX)) return null;
  const id = value.slice(PREFIX.length).trim().toLowerCase();
  return UUID.test(id) ? id : null;
}

interface LinkSituation {
  pending: string | null;
  token: string;
  /** The server has said what is switched on. */
  known: boolean;
  duels: boolean;
  screen: ScreenKey;
  ready: boolean;
}

export function duelLinkAction(situation: LinkSituation): "wait" | "open" | "unavailable" {
  const { pending, token, known, duels, screen, ready } = situation;
  if (!pending || !token || !known || !ready || !TABS.includes(screen)) return "wait";
  return duels ? "open" : "unavailable";
}
