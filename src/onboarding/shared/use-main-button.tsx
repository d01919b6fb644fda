/*
 * Puts a screen's action on the messenger's main button, and tells the screen to draw its own
 * where that fails. The button is looked up once; then one effect attaches the press, one sends
 * the parameters, and one checks that the button really appeared. A call that throws, or a button
 * that stays invisible, sets isGivenUp, which is not reset while the screen is mounted. From then
 * on the hook returns false.
 */
import {
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
  useSyncExternalStore,
} from "react";
import { type MessengerMainButton, messengerVersionAtLeast } from "../../core/host/platform";
import { telegramWebAppUnlessWebSession } from "../../core/host/web-session";
import { onReturn } from "../../core/util/on-return";
import { Button } from "../../ui/kit/Button";
import type { FirstRunPlatform } from "./run-platform";

export interface MainButtonAction {
  text: string;
  onClick: () => void;
  disabled?: boolean;
  loading?: boolean;
  color?: string;
  textColor?: string;
}

export interface MainButtonOptions {
  enabled: boolean;
  /** For now, as while a ceremony covers the screen. Sheets hide it by themselves. */
  hidden?: boolean;
  /** Told once how the action reached the person, and after how long. */
  onVisibility?: (via: "main_button" | "page", ms: number) => void;
}

const VISIBLE_WITHIN_MS = 800;
const LOOK_MS = 100;

/** Puts a screen's action on the messenger's main button. False: the screen draws its own. */
export function useTelegramMainButton(
  action: MainButtonAction | null,
  { enabled, hidden = false, onVisibility }: MainButtonOptions,
): boolean {
  // Found on the first render only, so a later change of `enabled` neither brings the button in
  // nor drops it.
  const [button] = useState(() => (enabled ? findMainButton() : null));
  const [isGivenUp, setGivenUp] = useState(false);
  const isSheetOpen = useSyncExternalStore(button ? watchSheets : watchNothing, hasSheet);
  const hasAction = action !== null;
  // Leaves out sheets and `hidden` on purpose: a covered action still belongs to the messenger,
  // and the page must not draw a second button meanwhile.
  const isInUse = button !== null && !isGivenUp;
  const isVisible = isInUse && hasAction && !isSheetOpen && !hidden;
  const { text = "", color = "#6b1f2a", textColor = "#ffffff", loading = false } = action ?? {};
  const isActive = !action?.disabled && !loading;

  // Reads the latest action at each press, so the listener need not be attached again, and refuses
  // a press that arrives while the action is disabled or loading.
  const press = useEffectEvent(() => isActive && action?.onClick());
  useEffect(() => {
    if (!button) return undefined;
    // Kept in a constant because offClick has to get the same function that onClick got.
    const listener = () => press();
    if (!attempt(() => button.onClick?.(listener))) setGivenUp(true);
    return () => {
      attempt(() => button.offClick?.(listener));
      hide(button);
    };
  }, [button]);

  useEffect(() => {
    if (!button) return undefined;
    if (!isVisible) return hide(button);
    const params = { text, color, text_color: textColor, is_active: isActive, is_visible: true };
    function show() {
      const isShown = attempt(() => {
        // Hiding the indicator makes the button active, so the parameters come after it.
        if (!loading) button?.hideProgress?.();
        button?.setParams?.(params);
        if (loading) button?.showProgress?.(false);
      });
      if (!isShown) setGivenUp(true);
    }
    show();
    return onReturn(() => {
      // Only an explicit false shows the button again; where the messenger does not report its
      // visibility, nothing is resent.
      if (button.isVisible === false) show();
    });
  }, [button, isVisible, text, color, textColor, isActive, loading]);

  // Set before the callback runs, so giving up, which runs the effect again, does not send a
  // second report with 0 ms.
  const isReported = useRef(false);
  const report = useEffectEvent((via: "main_button" | "page", ms: number) => {
    isReported.current = true;
    attempt(() => onVisibility?.(via, ms));
  });
  useEffect(() => {
    if (!enabled || !hasAction || isReported.current) return undefined;
    if (!isInUse) return report("page", 0);
    // Without a boolean to read, visibility can't be judged, so there is neither a report nor a
    // fallback.
    if (!isVisible || typeof button.isVisible !== "boolean") return undefined;

    const since = Date.now();
    const timer = setInterval(look, LOOK_MS);
    // Looks at once, then every 100 ms. A button still invisible after 800 ms is reported as
    // "page" with the time waited, and given up. If a sheet opens first, the cleanup stops the
    // timer and the wait later starts from zero.
    function look() {
      const ms = Date.now() - since;
      if (!button?.isVisible && ms < VISIBLE_WITHIN_MS) return;
      clearInterval(timer);
      report(button?.isVisible ? "main_button" : "page", ms);
      if (!button?.isVisible) setGivenUp(true);
    }
    look();
    return () => clearInterval(timer);
  }, [button, enabled, hasAction, isInUse, isVisible]);

  return isInUse;
}

/** The same with the page's own button: null while the messenger shows the action. */
export function useMainAction(
  platform: FirstRunPlatform,
  action: MainButtonAction,
  options: Omit<MainButtonOptions, "enabled"> = {},
): ReactNode {
  const isInMessenger = useTelegramMainButton(action, {
    ...options,
    enabled: platform === "telegram",
  });
  if (isInMessenger) return null;
  const { text, onClick, disabled, loading } = action;
  return (
    <Button full size="lg" disabled={disabled} loading={loading} onClick={onClick}>
      {text}
    </Button>
  );
}

/** For a screen whose actions are all in the page. */
export function useNoMainButton(platform: FirstRunPlatform): void {
  useTelegramMainButton(null, { enabled: platform === "telegram" });
}

function findMainButton(): MessengerMainButton | null {
  const webApp = telegramWebAppUnlessWebSession();
  const button = webApp?.MainButton;
  if (typeof button?.setParams !== "function" || typeof button.onClick !== "function") return null;
  // A host without a version check passes on its two methods alone; one that has the check must
  // reach 6.0.
  return !webApp?.isVersionAtLeast || messengerVersionAtLeast(webApp, "6.0") ? button : null;
}

function attempt(call: () => void): boolean {
  try {
    call();
    return true;
  } catch {
    return false;
  }
}

/**
 * Two separate attempts, so a failing indicator does not keep the button on screen. Returning
 * undefined lets an effect return this call directly.
 */
function hide(button: MessengerMainButton): undefined {
  attempt(() => button.hideProgress?.());
  attempt(() => button.hide?.());
}

const hasSheet = () => document.querySelector("body > .sv-sheet-layer") !== null;
const watchNothing = () => () => {};

/**
 * Watches only direct children of the body, which is also where hasSheet looks. A layer nested
 * deeper would go unnoticed by both.
 */
function watchSheets(onChange: () => void) {
  const observer = new MutationObserver(onChange);
  observer.observe(document.body, { childList: true });
  return () => observer.disconnect();
}
