import { useEffect, useState } from "react";
import { readDismissedTip, writeDismissedTip } from "../today/hidden-tip";

/** The tip that somebody doesn't want, and for a moment the way to take that back. */
export function useHiddenTip(token: string, tabActive: boolean) {
  const [dismissedTip, setDismissedTip] = useState(() => readDismissedTip(token));
  const [undoTip, setUndoTip] = useState<string | null>(null);

  useEffect(() => {
    if (!tabActive) setUndoTip(null);
  }, [tabActive]);

  function keep(key: string | null) {
    writeDismissedTip(token, key);
    setDismissedTip(key);
    setUndoTip(key);
  }
  return {
    dismissedTip,
    undoTip,
    hideTip: keep,
    undoDismissTip: () => keep(null),
    closeUndoTip: () => setUndoTip(null),
  };
}
