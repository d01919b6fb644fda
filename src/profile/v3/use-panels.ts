import { useState } from "react";

type Panel =
  "favorites" | "invite" | "invites" | "tickets" | "history" | "awards" | "focus" | "documents";

export type Panels = ReturnType<typeof usePanels>;

/** The one sheet or page that lies over the profile. It goes when the tab is left. */
export function usePanels(tabActive: boolean) {
  const [shown, show] = useState<Panel | null>(null);
  if (shown && !tabActive) show(null);
  const close = () => show(null);
  return {
    shown,
    close,
    opener: (panel: Panel) => () => show(panel),
    /** For what leads out of a sheet. */
    closingFirst: <Args extends unknown[]>(go: ((...args: Args) => void) | undefined) =>
      go &&
      ((...args: Args) => {
        close();
        go(...args);
      }),
  };
}
