import { useLayoutEffect, useRef, useSyncExternalStore } from "react";
import { getHostKind } from "../host/kind";
import { messengerVersionAtLeast, messengerWebApp, onMessengerBridge } from "../host/platform";
import { getNativeShellPlugin, tellNativeShell } from "../host/shell-plugin";
import { createStore, useStore } from "../store";

/**
 * What a press on "back" should do first: whoever opened last answers first. The app's root runs the
 * stack and keeps the messenger's button visible while there is something on it.
 */
interface BackHandler {
  run: () => void;
  priority: number;
}

const handlers = createStore<readonly BackHandler[]>([]);
const rootShowsBack = createStore(false);
let lastPriority = 0;

function nextBackHandlerPriority(): number {
  lastPriority += 1;
  return lastPriority;
}

export function pushBackHandler(run: () => void, priority = nextBackHandlerPriority()): () => void {
  const handler = { run, priority };
  handlers.set([...handlers.get(), handler]);
  return () => {
    if (!handlers.get().includes(handler)) return;
    handlers.set(handlers.get().filter((other) => other !== handler));
  };
}

export const hasBackHandlers = () => handlers.get().length > 0;
export const useHasBackHandlers = () => useStore(handlers).length > 0;

/** The handler stays: whoever pushed it takes it off again. False when there was none. */
export function runTopBackHandler(): boolean {
  const [first, ...others] = handlers.get();
  if (!first) return false;
  others.reduce((top, next) => (next.priority >= top.priority ? next : top), first).run();
  return true;
}

export const setRootShowsBackButton = (isShown: boolean) => rootShowsBack.set(isShown);
export const rootShowsBackButton = rootShowsBack.get;
const useRootShowsBackButton = () => useStore(rootShowsBack);

export function telegramBackButtonAvailable(): boolean {
  try {
    const webApp = messengerWebApp();
    return (
      getHostKind() === "telegram" &&
      typeof webApp?.BackButton?.onClick === "function" &&
      messengerVersionAtLeast(webApp, "6.1")
    );
  } catch {
    return false;
  }
}

/** For what is drawn: the bridge may come while a screen is open. */
export const useTelegramBackAvailable = () =>
  useSyncExternalStore(onMessengerBridge, telegramBackButtonAvailable, () => false);

/** Whether the messenger shows its back button, so that a screen can leave out its own. */
export const useTelegramBackVisible = () =>
  useRootShowsBackButton() && telegramBackButtonAvailable();

/**
 * Lets the messenger's back button do this while `isActive`. Tells whether it does: elsewhere the
 * caller keeps its own way out.
 */
export function useBackButtonHandler(isActive: boolean, handler: () => void): boolean {
  const latest = useRef(handler);
  const isRegistered = useTelegramBackAvailable() && isActive;

  useLayoutEffect(() => {
    latest.current = handler;
  });
  useLayoutEffect(() => {
    if (isRegistered) return pushBackHandler(() => latest.current());
  }, [isRegistered]);

  return isRegistered;
}

/** Has the phone shell hand its system back to the page. Returns the way to stop listening. */
export function setNativeBackInterception(
  isEnabled: boolean,
  handler: () => void,
): (() => void) | undefined {
  if (!getNativeShellPlugin()) return undefined;
  void tellNativeShell("setBackInterception", { enabled: isEnabled });
  if (!isEnabled) return undefined;
  window.addEventListener("sanvelBack", handler);
  return () => window.removeEventListener("sanvelBack", handler);
}
