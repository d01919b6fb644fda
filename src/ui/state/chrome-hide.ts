import { useLayoutEffect } from "react";
import { createStore, useStore } from "../../core/store";

/**
 * Screens that need the whole page ask the root to take away its header or its tab bar. Each holds
 * what it needs for as long as it is there; the last one to let go brings the part back.
 */
export interface ChromeHideState {
  tabs: boolean;
  header: boolean;
}

const NOTHING_HIDDEN: ChromeHideState = { tabs: false, header: false };

const held = { tabs: 0, header: 0 };
const chromeHide = createStore(NOTHING_HIDDEN);

function publish() {
  const [tabs, header] = [held.tabs > 0, held.header > 0];
  const current = chromeHide.get();
  if (tabs === current.tabs && header === current.header) return;
  chromeHide.set(tabs || header ? { tabs, header } : NOTHING_HIDDEN);
}

/** Call the result to let go. */
export function takeChromeHold(hideHeader: boolean, hideTabs = true): () => void {
  const parts = { tabs: hideTabs, header: hideHeader };
  let isHeld = true;
  const count = (step: number) => {
    if (parts.tabs) held.tabs += step;
    if (parts.header) held.header += step;
    publish();
  };
  count(1);
  return () => {
    if (isHeld) count(-1);
    isHeld = false;
  };
}

export const readChromeHide = chromeHide.get;
export const subscribeChromeHide = chromeHide.subscribe;
export const useChromeHideState = () => useStore(chromeHide);

/** The teleprompter has no tab bar, but for those of its screens that ask for one. */
const teleprompterTabs = createStore(0);
export const useTabsOnTeleprompter = () => useStore(teleprompterTabs) > 0;

/**
 * Hides the chrome while the component is there; `key` takes the hold anew. A screen that leaves the
 * tabs alone may ask for them on the teleprompter, too.
 */
export function useHideChrome(
  key: unknown,
  hideHeader: boolean,
  hideTabs = true,
  keepTabsOnTeleprompter = false,
): void {
  const wantsTabs = !hideTabs && keepTabsOnTeleprompter;

  // Before the first picture: chrome that shows for a moment would make the screen jump.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another key is another hold
  useLayoutEffect(() => {
    const release = takeChromeHold(hideHeader, hideTabs);
    if (wantsTabs) teleprompterTabs.set(teleprompterTabs.get() + 1);
    return () => {
      release();
      if (wantsTabs) teleprompterTabs.set(teleprompterTabs.get() - 1);
    };
  }, [key, hideHeader, hideTabs, wantsTabs]);
}
