/*
 * Lets the person pick another goal and shows it at once, before the surrounding props have caught
 * up. `useFocus` holds the goal just saved, and `FocusSheet` sends a choice to the server and
 * hands the confirmed key back through `onSaved`. The sheet takes the hook's result as a prop, so
 * its caller can show the same goal elsewhere.
 */
import { useState } from "react";
import { updateTrajectory } from "../../api/late";
import {
  GOAL_FOCUS_LABELS,
  GOAL_FOCUS_OPTIONS,
  type GoalKey,
} from "../../api/onboarding/onboarding";
import { useAction } from "../../core/session/use-action";
import { Icon } from "../../ui/icons/Icon";
import { Sheet } from "../../ui/sheet/Sheet";
import { enqueueToast, toastToneFor } from "../../ui/toast/toast-queue";
import type { ProfileLayoutProps } from "../profile-props";
import "../../ui/kit/Row.css";
import "./FocusSheet.css";

export const FOCUS_TITLE = "Сменить цель";
const CHANGED = "Траектория обновлена. Новые практики появятся завтра.";

/** The goal that is shown: the one just saved, until the props tell of another. */
export function useFocus(
  { focus, focusKey, onFocusChange }: ProfileLayoutProps,
  reload: () => void,
) {
  // Key and label are joined so that a change in either one counts as news from the props.
  const told = `${focusKey} ${focus}`;
  const [saved, setSaved] = useState<{ over: string; key: GoalKey } | null>(null);
  // Setting state while rendering makes React render again before the outdated goal reaches the
  // screen. If "b" was saved while the props told of "a", it is shown until the props change, and
  // from then on the props decide.
  if (saved && saved.over !== told) setSaved(null);

  return {
    key: saved?.key ?? focusKey,
    label: saved ? GOAL_FOCUS_LABELS[saved.key] : focus,
    onSaved(key: GoalKey) {
      // Keeps what the props said at the moment of saving; without it there would be no telling
      // when they have moved on.
      setSaved({ over: told, key });
      onFocusChange(key);
      enqueueToast({ message: CHANGED, tone: toastToneFor(CHANGED) });
      reload();
    },
  };
}

interface FocusSheetProps {
  open: boolean;
  accessToken: string;
  focus: ReturnType<typeof useFocus>;
  onClose: () => void;
}

export function FocusSheet({ open, accessToken, focus, onClose }: FocusSheetProps) {
  // The server's key is what gets shown, not the one pressed. If the update fails, neither
  // `onSaved` nor `onClose` runs, so the sheet stays open on the earlier goal.
  const [saving, save] = useAction(accessToken, async (sameSession, key: GoalKey) => {
    focus.onSaved(sameSession(await updateTrajectory(accessToken, key)).focusKey);
    onClose();
  });
  return (
    <Sheet open={open} title={FOCUS_TITLE} onClose={onClose}>
      <div className="sv-profile-stack">
        <p className="sv-small">Выберите, где уверенность нужна сильнее всего.</p>
        {GOAL_FOCUS_OPTIONS.map(({ key, shortLabel, label }) => (
          <button
            key={key}
            type="button"
            className="sv-row sv-row-tappable sv-focus-option"
            aria-pressed={key === focus.key}
            disabled={saving.stage === "running"}
            onClick={() => (key === focus.key ? onClose() : void save(key))}
          >
            <span className="sv-row-text">
              <b>{shortLabel}</b>
              <small>{label}</small>
            </span>
            {key === focus.key && <Icon name="check" size={20} />}
          </button>
        ))}
      </div>
    </Sheet>
  );
}
