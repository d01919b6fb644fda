/*
 * Renders the next step at the end of a result: content supplied by the screen or, failing that, a
 * standard button, with an optional hint below. When the bar is pinned, it also has its size
 * measured for the layout.
 */
import { useLayoutEffect } from "react";
import { measureStickyAction } from "../../core/viewport/layout";
import { EntryActionIcon } from "../../ui/icons/EntryActionIcon";
import { Button } from "../../ui/kit/Button";
import type { ResultAction, ResultFrameProps } from "./props";
import "../../ui/patterns/StickyAction.css";

type Action = Pick<ResultFrameProps, "primary" | "mainActionContent" | "hint">;

interface ActionBarProps extends Action {
  isPinned: boolean;
  /** Actions have icons in the classic layout. */
  hasIcons: boolean;
}

/**
 * Follows the same choice as the bar itself. A hint alone doesn't count as an action, although the
 * bar would draw it.
 */
export const hasAction = ({ primary, mainActionContent }: Action) =>
  Boolean(mainActionContent || primary);

/** Stays in sight over the end of a long result. */
export const PINNED = { className: "rv2__block rv2__action sv-sticky-action" };

/** What to do next. */
export function ActionBar({
  primary,
  mainActionContent,
  hint,
  isPinned,
  hasIcons,
}: ActionBarProps) {
  // A layout effect runs before the browser paints, so the measuring is done before the pinned bar
  // is first seen. It runs on mount and when `isPinned` changes.
  useLayoutEffect(() => {
    if (isPinned) measureStickyAction();
  }, [isPinned]);

  return (
    <>
      {mainActionContent || (primary && <PrimaryButton action={primary} hasIcon={hasIcons} />)}
      {hint && <p className="rv2__hint">{hint}</p>}
    </>
  );
}

const PrimaryButton = ({ action, hasIcon }: { action: ResultAction; hasIcon: boolean }) => (
  <Button full size="lg" disabled={action.disabled} haptic={action.haptic} onClick={action.onClick}>
    {hasIcon ? <IconLabel {...action} /> : action.label}
  </Button>
);

/**
 * An action without an icon shows just its label, in the same wrapper.
 */
export const IconLabel = ({ icon, label }: Pick<ResultAction, "icon" | "label">) => (
  <span className="rv2__icon-label">
    {icon && <EntryActionIcon name={icon} />}
    {label}
  </span>
);
