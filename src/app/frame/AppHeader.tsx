/*
 * Draws the bar at the top from its props alone: back button, wordmark and help, with a spacer on
 * a side that has no control. It keeps no state, and a press on the button is passed straight to
 * the caller.
 */
import type { ReactNode } from "react";
import "../../ui/patterns/PageHeader.css";
import "./AppHeader.css";

interface AppHeaderProps {
  /**
   * When false, a spacer takes the button's place, so the left side is never empty.
   */
  canGoBack: boolean;
  onBack: () => void;
  /** The section's help, where the screen has no place for it. */
  help?: ReactNode;
}

/** The name of the app, and at its sides what the host doesn't offer. */
export function AppHeader({ canGoBack, onBack, help }: AppHeaderProps) {
  // One control at either side is enough for "present". For no help, pass null or undefined: the
  // right side picks its spacer with ??, so false would leave that side empty.
  return (
    <header className="app-header" data-controls={canGoBack || help ? "present" : "none"}>
      <div className="header-side">
        {canGoBack ? (
          <button
            type="button"
            className="icon-button app-header__back"
            aria-label="Назад"
            onClick={onBack}
          >
            <svg
              viewBox="0 0 24 24"
              fill="none"
              stroke="currentColor"
              strokeWidth="1.75"
              strokeLinecap="round"
              strokeLinejoin="round"
              aria-hidden="true"
            >
              <path d="M15 5l-7 7 7 7" />
            </svg>
          </button>
        ) : (
          <span className="header-spacer" aria-hidden="true" />
        )}
      </div>
      <div className="wordmark-cluster">
        <span className="wordmark">Sanvel</span>
      </div>
      <div className="header-side header-side--end">
        {help ?? <span className="header-spacer" aria-hidden="true" />}
      </div>
    </header>
  );
}
