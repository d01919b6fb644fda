/** Celebrations that want the home screen for themselves, the most important first. */
const KINDS = ["ritual", "level", "lead_stories"] as const;

export type HomeOverlayKind = (typeof KINDS)[number];

interface PendingOverlays {
  ritualPending: boolean;
  levelPending: boolean;
  leadStoriesPending: boolean;
}

export function pickHomeOverlay(pending: PendingOverlays): HomeOverlayKind | null {
  if (pending.ritualPending) return "ritual";
  if (pending.levelPending) return "level";
  return pending.leadStoriesPending ? "lead_stories" : null;
}

/** The stories of a new user don't open by themselves while one of these waits. */
export const overlayOutranksStories = (kind: HomeOverlayKind | null) =>
  kind === "ritual" || kind === "level";
