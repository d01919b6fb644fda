/*
 * Saves where an onboarded account is, on each change of screen and again when the page is hidden.
 * The effect starts over for another account and stops listening on cleanup.
 */
import { useEffect } from "react";
import type { ScreenKey, TabKey } from "../../core/screen-key";
import {
  isResumableScreen,
  isRootTab,
  resumeBackTab,
  saveResumePlace,
} from "../../ui/resume/resume-place";
import { useField } from "../root/fields";
import { type Root, useRoot } from "../root/root";

/** The phone may end the page in the background; whoever comes back soon finds the same screen. */
export function useResumePlace(): void {
  const root = useRoot();
  const isOnboarded = useField(root.person, "isOnboarded");
  const accountId = root.nativeReady?.identity.accountId;
  useEffect(
    () => (accountId && isOnboarded ? keepResumePlace(root, accountId) : undefined),
    [root, accountId, isOnboarded],
  );
}

function keepResumePlace(root: Root, accountId: string): () => void {
  // Starts from the tab saved earlier, so a start on a screen that is no root tab still has a tab
  // to go back to.
  let lastTab: TabKey = resumeBackTab(accountId);
  let screen: ScreenKey;

  function save() {
    screen = root.screen.get().screen;
    if (isRootTab(screen)) lastTab = screen;
    // A screen that can't be resumed is replaced by the last root tab.
    saveResumePlace(accountId, isResumableScreen(screen) ? screen : lastTab, lastTab);
  }
  const saveWhenHidden = () => {
    if (document.hidden) save();
  };
  // Must come before the subscription, which compares against the screen that save() remembers.
  save();
  const unsubscribe = root.screen.subscribe(() => {
    if (root.screen.get().screen !== screen) save();
  });
  document.addEventListener("visibilitychange", saveWhenHidden);
  return () => {
    unsubscribe();
    document.removeEventListener("visibilitychange", saveWhenHidden);
  };
}
