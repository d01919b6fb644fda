/*
 * Makes event handlers for two kinds of press that can share one element. A plain press marks the
 * element while it is held, and gives its haptic and acts on click. A long press acts from a timer
 * or from the context menu, whichever comes first, and leaves a mark so that the click after it
 * can be dropped. That mark and the timer live in the closure, so one set of long-press handlers
 * serves one element and must outlast the whole gesture.
 */
import type { MouseEvent, PointerEvent } from "react";
import { hapticImpact, hapticNotify, hapticSelection } from "../../core/bridge/haptics";
import { type MotionPrefs, motionReduced, readMotionPrefs } from "../../core/device/motion";

const PRESSED = "is-pressed";

export interface PressOptions {
  onPress: (element?: Element) => void;
  onPressStart?: () => void;
  haptic?: "selection" | "light" | "medium" | "success" | "none";
  env?: () => MotionPrefs;
}

/** For tiles and rows that show that they are held. */
export function pressHandlers({
  onPress,
  onPressStart,
  haptic = "selection",
  env = readMotionPrefs,
}: PressOptions) {
  const release = ({ currentTarget }: PointerEvent<HTMLElement>) =>
    currentTarget.classList.remove(PRESSED);

  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (!isMainButton(event)) return;
      onPressStart?.();
      // Preferences are read at each press, so a change counts from the next one.
      if (!motionReduced(env())) event.currentTarget.classList.add(PRESSED);
    },
    onPointerUp: release,
    onPointerCancel: release,
    onPointerLeave: release,
    onClick({ currentTarget }: MouseEvent<HTMLElement>) {
      if (haptic === "selection") hapticSelection();
      else if (haptic === "success") hapticNotify("success");
      else if (haptic !== "none") hapticImpact(haptic);
      onPress(currentTarget instanceof Element ? currentTarget : undefined);
    },
  };
}

export interface LongPressOptions {
  onLongPress: () => void;
  delayMs?: number;
  moveTolerancePx?: number;
  schedule?: (action: () => void, ms: number) => number;
  cancelSchedule?: (timer: number) => void;
}

/** Beside the press handlers: `cancel` on up, cancel and leave, and a click only if `consumeClick` says no. */
export function longPressHandlers({
  onLongPress,
  delayMs = 500,
  moveTolerancePx = 8,
  schedule = (action, ms) => window.setTimeout(action, ms),
  cancelSchedule = (timer) => window.clearTimeout(timer),
}: LongPressOptions) {
  let timer: number | null = null;
  let start: { x: number; y: number } | null = null;
  // Stays set until a click consumes it or the next main press begins. After a right click no
  // click event follows, so that next press is what clears it.
  let hasFired = false;

  function cancel() {
    if (timer !== null) cancelSchedule(timer);
    timer = null;
    start = null;
  }
  function fire() {
    // When the context menu comes before the timer, this stops the timer from firing a second
    // time.
    cancel();
    hasFired = true;
    onLongPress();
  }

  return {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (!isMainButton(event)) return;
      cancel();
      hasFired = false;
      start = { x: event.clientX, y: event.clientY };
      timer = schedule(fire, delayMs);
    },
    onPointerMove({ clientX, clientY }: PointerEvent<HTMLElement>) {
      // The distance is a straight line: 6 px across and 6 px down make about 8.5, which is over 8
      // and cancels.
      if (start && Math.hypot(clientX - start.x, clientY - start.y) > moveTolerancePx) cancel();
    },
    cancel,
    onContextMenu(event: MouseEvent<HTMLElement>) {
      event.preventDefault();
      if (!hasFired) fire();
    },
    /** True once after a long press: the click that follows it means nothing. */
    consumeClick() {
      const isLeftover = hasFired;
      hasFired = false;
      return isLeftover;
    },
  };
}

/**
 * Touch and pen pass with whatever button they report; a mouse passes with its main one.
 */
const isMainButton = ({ pointerType, button }: PointerEvent) =>
  pointerType !== "mouse" || button === 0;
