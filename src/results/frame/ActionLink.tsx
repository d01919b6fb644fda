/*
 * Draws an action as a quiet link-styled button: a press gives a light haptic tap and then runs
 * the action's own handler.
 */
import { hapticImpact } from "../../core/bridge/haptics";
import { Icon } from "../../ui/icons/Icon";
import { IconLabel } from "./ActionBar";
import type { ResultAction } from "./props";

interface ActionLinkProps {
  action: ResultAction;
  hasIcon: boolean;
  hasGlyph?: boolean;
}

/** A quieter action. */
export function ActionLink({ action, hasIcon, hasGlyph = false }: ActionLinkProps) {
  function press() {
    // Leaving `haptic` undefined still taps; an explicit false turns it off.
    if (action.haptic !== false) hapticImpact("light");
    action.onClick();
  }
  return (
    <button type="button" className="sv-link" disabled={action.disabled} onClick={press}>
      {hasGlyph && action.glyph && <Icon name={action.glyph} size={20} />}
      {hasIcon ? <IconLabel {...action} /> : action.label}
    </button>
  );
}
