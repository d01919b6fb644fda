/*
 * Follows whether the home screen shortcut exists and asks the host to add it. The status is null
 * until the host's check answers; a tap on `add` starts the request, and the added event, which
 * arrives separately, sets "added".
 */
import { useEffect, useState } from "react";
import { getHost } from "../../core/host/host";
import { getHostKind } from "../../core/host/kind";
import { track } from "../../core/telemetry/queue";

type HomeShortcutStatus = "unsupported" | "missed" | "added" | "unknown" | null;

/**
 * Kept outside the hook so that the added event can name the place of the last tap, or "other" if
 * there was none. The flag below limits that event to one report per page load, however many
 * components use the hook.
 */
let lastPlace: "profile" | "other" = "other";
let wasAddingTold = false;

export const showProfileShortcutRow = ({
  telegram,
  status,
}: {
  telegram: boolean;
  status: HomeShortcutStatus;
}) => telegram && (status === "missed" || status === "unknown");

/** Whether the app is on the device's home screen. Outside the messenger nobody is asked. */
export function useHomeShortcut(enabled: boolean) {
  const [status, setStatus] = useState<HomeShortcutStatus>(null);

  useEffect(() => {
    if (!enabled || getHostKind() !== "telegram") return undefined;
    const { homeScreen } = getHost();
    if (!homeScreen) return setStatus("unsupported");
    homeScreen.check().then(setStatus, () => setStatus("unsupported"));
    // The value `onAdded` returns serves as the effect's cleanup.
    return homeScreen.onAdded(() => {
      setStatus("added");
      if (!wasAddingTold) track("home_shortcut_added", { place: lastPlace });
      wasAddingTold = true;
    });
  }, [enabled]);

  async function add(place: "profile") {
    const { homeScreen } = getHost();
    if (!homeScreen) return;
    lastPlace = place;
    track("home_shortcut_tap", { place });
    // Only a refusal changes the status here; success is left to the added event.
    if ((await homeScreen.add()) === "unavailable") setStatus("unsupported");
  }
  return { status, add };
}
