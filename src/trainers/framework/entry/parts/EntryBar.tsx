import { type ReactNode, useState } from "react";
import { telegramBackButtonAvailable } from "../../../../core/bridge/back-handlers";
import { Chevron } from "../../../../ui/icons/Chevron";
import { useHideChrome } from "../../../../ui/state/chrome-hide";
import "./EntryBar.css";

interface EntryBarProps {
  /** The app's name when absent. */
  title?: ReactNode;
  isBackDisabled?: boolean;
  onBack: () => void;
}

/**
 * The way back and a name, in place of the app's header. The messenger has a way back of its own, and
 * the header puts the app's name into its top band: there, a bar without a title isn't needed.
 */
export function EntryBar({ title, isBackDisabled, onBack }: EntryBarProps) {
  const [isBackElsewhere] = useState(telegramBackButtonAvailable);
  const isNeeded = title !== undefined || !isBackElsewhere;
  useHideChrome("entry", isNeeded, false);
  if (!isNeeded) return null;

  return (
    <header className="sv-entry-bar" data-header-bar>
      {isBackElsewhere ? (
        <span />
      ) : (
        <button type="button" aria-label="Назад" disabled={isBackDisabled} onClick={onBack}>
          <Chevron to="left" />
        </button>
      )}
      <div>{title ?? "Sanvel"}</div>
    </header>
  );
}
