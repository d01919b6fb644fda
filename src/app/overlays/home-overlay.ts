import { type HomeOverlayKind, pickHomeOverlay } from "../../ui/state/home/home-overlays";
import { useHasPendingLevelUps } from "../../ui/state/levels/levels";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";

/** The celebration that has home for itself now. All others wait, and so does what asks for something. */
export function useHomeOverlay(): HomeOverlayKind | null {
  const root = useRoot();
  return pickHomeOverlay({
    ritualPending: useField(root.sheets, "isRitualPending"),
    levelPending: useHasPendingLevelUps(),
    leadStoriesPending: useField(root.person, "leadStoriesPending"),
  });
}
