import { useEffect, useState } from "react";
import { waitUntil } from "../../core/api/wall-clock";
import { BOOT_MARK_FLYING_EVENT, BOOT_MARK_LANDED_EVENT } from "../../ui/boot/mark-flight";
import { FIRST_RUN_CHROME_COLOR, type FirstRunPlatform } from "./run-platform";
import { useTelegramMainButton } from "./use-main-button";
import { trackWowStep } from "./wow-steps";

const WELCOME_SETTLE_MS = 1800;

export interface MarkLanding {
  state: "awaiting" | "flying" | "shown";
  /** The landing is over, and its animation too. */
  isSettled: boolean;
}

/** The boot stage's mark flies onto a welcome, which waits for it, but not for long. */
export function useMarkLanding(still: boolean): MarkLanding {
  const [state, setState] = useState<MarkLanding["state"]>(() =>
    !still && document.querySelector(".boot-stage") ? "awaiting" : "shown",
  );
  const [isSettled, setSettled] = useState(still);

  useEffect(() => {
    const leaving = new AbortController();
    const { signal } = leaving;
    const fly = () => setState((former) => (former === "awaiting" ? "flying" : former));
    window.addEventListener(BOOT_MARK_FLYING_EVENT, fly, { signal });
    window.addEventListener(BOOT_MARK_LANDED_EVENT, () => setState("shown"), { signal });
    waitUntil(Date.now() + WELCOME_SETTLE_MS, WELCOME_SETTLE_MS, signal).then(
      () => setSettled(true),
      () => {},
    );
    return () => leaving.abort();
  }, []);

  return { state: isSettled ? "shown" : state, isSettled };
}

/**
 * A welcome's action, white on the messenger's main button, with the reports of when it was seen and
 * when the person left. False: the screen draws its own button.
 */
export function useWelcomeAction(
  platform: FirstRunPlatform,
  text: string,
  onClick: () => void,
  report: typeof trackWowStep = trackWowStep,
): boolean {
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each showing
  useEffect(() => {
    const shownAt = Date.now();
    let hasLeft = false;
    function leave() {
      if (!hasLeft) report("welcome_leave", platform, { msOnScreen: Date.now() - shownAt });
      hasLeft = true;
    }
    function follow() {
      if (document.hidden) leave();
      else hasLeft = false;
    }
    if (platform !== "telegram") report("welcome_cta_visible", platform, { via: "page", ms: 0 });
    // Ahead of the listeners that send off what has been noted.
    window.addEventListener("pagehide", leave, true);
    window.addEventListener("visibilitychange", follow, true);
    return () => {
      window.removeEventListener("pagehide", leave, true);
      window.removeEventListener("visibilitychange", follow, true);
    };
  }, []);

  return useTelegramMainButton(
    { text, onClick, color: "#ffffff", textColor: FIRST_RUN_CHROME_COLOR },
    {
      enabled: platform === "telegram",
      onVisibility: (via, ms) => report("welcome_cta_visible", platform, { via, ms }),
    },
  );
}
