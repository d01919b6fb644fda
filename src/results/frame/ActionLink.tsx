import { hapticImpact } from "../../core/bridge/haptics";
import { IconLabel } from "./ActionBar";
import type { ResultAction } from "./props";

/** A quieter action. */
export function ActionLink({ action, hasIcon }: { action: ResultAction; hasIcon: boolean }) {
  function press() {
    if (action.haptic !== false) hapticImpact("light");
    action.onClick();
  }
  return (
    <button type="button" className="sv-link" disabled={action.disabled} onClick={press}>
      {hasIcon ? <IconLabel {...action} /> : action.label}
    </button>
  );
}
