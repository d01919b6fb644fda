import { useEffect } from "react";
import { postBotWriteAccess } from "../../api/account/inbox";
import { requestBotWriteAccess } from "../../core/bridge/write-access";
import { isAndroidShell } from "../../core/host/kind";
import { androidSitePushAvailable } from "../../core/host/shell-switches";
import { trackOnboarding } from "../../core/telemetry/queue";
import { isOptInUnasked, markOptInAsked } from "../../ui/state/seen-marks";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { hasOpenSheet } from "../root/sheet-state";
import { useIsUncovered } from "./quiet";

/*
 * Whoever has just seen what a practice gives may like to be reminded of the next one. Two questions
 * go with it, one at a time: first ours, then the messenger's, whether the bot may write.
 */

/** "attempt": a practice has begun; "done" or nothing: the server knows of a finished one. */
export function noteFirstValue(root: Root, kind?: "attempt" | "done"): void {
  const { screen } = root.screen.get();
  if (!root.upkeep.hasFirstValue) {
    root.upkeep.hasFirstValue = true;
    const mode = screen === "tongue_deck" ? "tongue" : screen;
    trackOnboarding("first_attempt_complete", { mode });
  }
  if (kind === "attempt") return;
  if (mayOfferReminders()) root.upkeep.isOptInDue = true;
  else askForWriteAccess(root);
}

export function useReminderOffer(): void {
  const root = useRoot();
  const screen = useField(root.screen, "screen");
  const isUncovered = useIsUncovered(root);
  // The practice may have made the day count, and that is celebrated first.
  const isQuiet = isUncovered && (screen === "home" || screen === "practice_hub");
  useEffect(() => {
    if (isQuiet) offerReminders(root);
  }, [root, isQuiet]);
}

function offerReminders(root: Root) {
  if (!root.upkeep.isOptInDue || hasOpenSheet(root.sheets.get())) return;
  root.upkeep.isOptInDue = false;
  if (mayOfferReminders()) {
    markOptInAsked();
    root.sheets.set({ reminderOptIn: true });
  } else askForWriteAccess(root);
}

export function closeReminderOptIn(root: Root): void {
  root.sheets.set({ reminderOptIn: false });
  askForWriteAccess(root);
}

/** Android apps from the stores can't be reminded. */
const mayOfferReminders = () =>
  (!isAndroidShell() || androidSitePushAvailable()) && isOptInUnasked();

function askForWriteAccess(root: Root) {
  const { session, webApp } = root.boot.get();
  requestBotWriteAccess({
    enabled: root.data.get().flags.bot_write_access_v1,
    accountId: session?.profile.id,
    token: session?.accessToken,
    report: postBotWriteAccess,
    webApp,
  });
}
