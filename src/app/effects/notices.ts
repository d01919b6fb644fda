/*
 * Turns events from outside the root into sheets and toasts. Listeners write to the root's sheets,
 * and the toast hooks read them from there and set the field back to null when done. That reset
 * matters: a message left in the state would still count as current.
 */
import { useEffect } from "react";
import { AI_DAILY_CAP_EVENT } from "../../core/api/errors";
import { hapticNotify } from "../../core/bridge/haptics";
import { subscribeGuestSaved, takeGuestSavedNotice } from "../../core/guest-saved";
import { isGuestSession } from "../../core/session/scope";
import { onSectionUnavailable } from "../../core/telemetry/section-unavailable";
import { toastToneFor, useToast } from "../../ui/toast/toast-queue";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";

/** Says in one line what has happened, whoever has noticed it. */
export function useNotices(): void {
  const root = useRoot();
  useEffect(() => followEvents(root), [root]);

  const actionToast = useField(root.sheets, "actionToast");
  useToast(
    actionToast ? { message: actionToast, tone: toastToneFor(actionToast) } : null,
    () => root.sheets.set({ actionToast: null }),
    actionToast,
  );
  useXpToast();
}

function followEvents(root: Root): () => void {
  const openDailyCap = () => root.sheets.set({ dailyCap: true });
  window.addEventListener(AI_DAILY_CAP_EVENT, openDailyCap);
  const stops = [
    onSectionUnavailable(() =>
      root.sheets.set({ actionToast: "Раздел пока недоступен в этой версии." }),
    ),
    followGuestSaved(root),
  ];
  return () => {
    // Removal works only with the very function that was added, which is why it has a name.
    window.removeEventListener(AI_DAILY_CAP_EVENT, openDailyCap);
    for (const stop of stops) stop();
  };
}

/** For people who have just signed in: what they had done as guests is kept. */
function followGuestSaved(root: Root) {
  function take() {
    // The notice is left untaken while the session is a guest's, so it is still there after
    // sign-in.
    if (isGuestSession()) return;
    const guestSaved = takeGuestSavedNotice();
    if (guestSaved) root.sheets.set({ guestSaved });
  }
  // Looks once by itself, for a notice saved before anybody subscribed.
  take();
  return subscribeGuestSaved(take);
}

function useXpToast() {
  const root = useRoot();
  const gain = useField(root.sheets, "xpGain");
  const { xp: showsXp } = useField(root.data, "flags");
  const isShown = showsXp && gain !== null && gain.xpGained > 0;
  // With the flag on, a gain of 15 and a total of 240 give "+15 XP · всего 240".
  const message = isShown ? `+${gain.xpGained} XP · всего ${gain.totalXp}` : null;

  // A gain that isn't shown, because the flag is off or it is zero, is cleared here. Otherwise it
  // would pop up late, once the flag came on.
  useEffect(() => {
    if (message) hapticNotify("success");
    else root.sheets.set({ xpGain: null });
  }, [root, message]);
  useToast(
    message ? { message, tone: "success" } : null,
    () => root.sheets.set({ xpGain: null }),
    message,
  );
}
