import { useEffect, useLayoutEffect } from "react";
import { flushSync } from "react-dom";
import { setNativeBackInterception, setRootShowsBackButton } from "../../core/bridge/back-handlers";
import { getHostKind, readDeviceHint } from "../../core/host/kind";
import type { MessengerBackButton } from "../../core/host/platform";
import { loadGestures } from "../../ui/sheet/motion-v3";
import { overlayStackOpen } from "../../ui/state/overlay-stack";
import { useField, useFields } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import { handleBack, useHasWayBack, useMessengerBackButton } from "./back";
import { returnScreenOf } from "./navigation";

/** Keeps the messenger's button, the phone's back and the swipe in step with the screens. Draws nothing. */
export function HostBack() {
  const root = useRoot();
  const hasWayBack = useHasWayBack();
  const button = useMessengerBackButton();

  // Before the first picture: screens leave out their own button where the host has one.
  useLayoutEffect(() => {
    setRootShowsBackButton(hasWayBack && button !== undefined);
    return () => setRootShowsBackButton(false);
  }, [hasWayBack, button]);

  useEffect(() => {
    if (hasWayBack && button) return showBackButton(button, () => handleBack(root));
  }, [root, hasWayBack, button]);

  useEffect(
    () => setNativeBackInterception(hasWayBack, () => handleBack(root)),
    [root, hasWayBack],
  );
  useEffect(() => () => void setNativeBackInterception(false, () => {}), []);

  useEdgeSwipe(hasWayBack);
  return null;
}

function showBackButton(button: MessengerBackButton, onPress: () => void): () => void {
  try {
    button.onClick?.(onPress);
    button.show?.();
  } catch {
    // An unwilling messenger keeps its own ways out.
  }
  return () => {
    try {
      button.offClick?.(onPress);
      button.hide?.();
    } catch {
      // It has no button to hide either.
    }
  };
}

function useEdgeSwipe(hasWayBack: boolean) {
  const root = useRoot();
  const isOn = useField(root.data, "flags").motion_v3;
  const { screen, homeOverlay } = useFields(root.screen);
  const hasRitual = useField(root.sheets, "ritual") !== null;
  // Cards of the diction deck are swiped themselves.
  const isFree = !hasRitual && !homeOverlay && screen !== "tongue_deck";
  const isEnabled = isOn && hasWayBack && isFree;

  useEffect(() => (isEnabled ? attachSwipeSoon(root) : undefined), [root, isEnabled]);
}

function attachSwipeSoon(root: Root): () => void {
  let detach = () => {};
  let isWanted = true;
  loadGestures().then(
    ({ attachEdgeSwipe, edgeSwipeAllowed }) => {
      const { shell } = root.page;
      if (!isWanted || !shell || !edgeSwipeAllowed(getHostKind(), readDeviceHint())) return;
      detach = attachEdgeSwipe(shell, () => goBackUnderFinger(root), {
        underlay: () => underlayOf(root),
        still: () => shell.querySelector<HTMLElement>(".bottom-nav"),
      });
    },
    () => {},
  );
  return () => {
    isWanted = false;
    detach();
  };
}

function underlayOf(root: Root) {
  const pane = returnScreenOf(root, root.screen.get().screen);
  const { surface, scroll } = root.page;
  if (!surface || !pane || overlayStackOpen()) return null;
  return { surface, pane, scrollTop: scroll?.placeOf(pane) };
}

/** The finger has moved the screen away already: the next one is simply there. */
function goBackUnderFinger(root: Root) {
  root.page.isMovedByFinger = true;
  try {
    flushSync(() => handleBack(root));
  } finally {
    root.page.isMovedByFinger = false;
  }
}
