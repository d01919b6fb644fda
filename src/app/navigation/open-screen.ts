/*
 * Resolves a wanted screen and writes it into the root's stores. openScreen turns the target into
 * the screen that will really be shown, drops it when that screen is already shown or on its way,
 * and then picks a way in: at once, out of a tile, back into a tile, or through a transition. All
 * four end in enterScreen, which updates root.screen and root.opening together. While a transition
 * has yet to change the screen, root.page.nextScreen holds its destination.
 */
import { flushSync } from "react-dom";
import type { ScreenKey, TabKey } from "../../core/screen-key";
import { runScreenTransition } from "../../ui/motion/run-screen-transition";
import { type ScreenMotion, screenMotionKind } from "../../ui/motion/screen-motion";
import { applyTabOrigin } from "../../ui/nav/tab-origin";
import {
  playTileOpenFlight,
  playTileReturn,
  prepareTileReturn,
  takeTileFlight,
  takeTileReturn,
} from "../../ui/nav/tile-flight";
import { isRootTab } from "../../ui/resume/resume-place";
import type { Root } from "../root/root";

/** The only way to another screen. Asked twice in a row, the later screen is the one that comes. */
export function openScreen(
  root: Root,
  target: ScreenKey | ((current: ScreenKey) => ScreenKey),
): void {
  root.page.scroll?.beforeNavigation();
  // A target function gets the screen on its way, if there is one, so a second call builds on the
  // first and not on the screen it is leaving.
  const current = root.page.nextScreen ?? root.screen.get().screen;
  const next = landingScreen(root, typeof target === "function" ? target(current) : target);
  // Compared after landing: "practice" asked for on practice_hub becomes practice_hub, and nothing
  // moves.
  if (next === current) return;

  const kind = screenMotionKind(current, next);
  if (root.boot.get().phase !== "ready" || root.page.isMovedByFinger) {
    enterScreen(root, next, "none");
  } else if (!flyOutOfTile(root, next, kind) && !flyIntoTile(root, current, next)) {
    moveTo(root, next, kind);
  }
}

/** A step of the 14-day program ends in the program. */
const PROGRAM_STEPS: readonly ScreenKey[] = ["trainer", "tongue_deck", "situation"];

/** Some screens are names for others, always or while their switch is off. */
function landingScreen(root: Root, screen: ScreenKey): ScreenKey {
  // Read before enterScreen resets isFromProgram. Arriving at "program" clears it, so the next
  // wish for home really goes home.
  if (screen === "home" && root.opening.get().isFromProgram) return "program";
  const isOff = screen === "ai_mentor" && !root.data.get().flags.practice_ai_mentor;
  return screen === "practice" || isOff ? "practice_hub" : screen;
}

function moveTo(root: Root, next: ScreenKey, kind: ScreenMotion) {
  root.page.nextScreen = next;
  runScreenTransition(
    (mode) => {
      applyTabOrigin(mode);
      // A later call has put its own screen here, or enterScreen has cleared it. If courses and
      // then support are asked for, the callback for courses finds support and leaves.
      if (root.page.nextScreen !== next) return;
      if (mode === "css") enterScreen(root, next, kind);
      // The browser takes its second picture as soon as this returns, and moves the pictures itself.
      else flushSync(() => enterScreen(root, next, "none"));
    },
    { kind, scrollRestoring: root.page.scroll?.restoreWasPending() ?? false },
  );
}

/** A trainer grows out of the tile that was pressed. */
function flyOutOfTile(root: Root, next: ScreenKey, kind: ScreenMotion): boolean {
  const flight = takeTileFlight(next);
  if (!flight) return false;
  flushSync(() => enterScreen(root, next, "none"));
  // The screen was entered with "none" for the flight. If the flight can't play, the usual motion
  // is set afterwards.
  if (!playTileOpenFlight(flight)) root.screen.set({ motion: kind });
  return true;
}

function flyIntoTile(root: Root, current: ScreenKey, next: ScreenKey): boolean {
  const tileReturn = takeTileReturn(current, next);
  // Prepared while the old screen is still in the page, and played once flushSync has rendered the
  // new one. Without a prepared return no screen has changed yet, so openScreen can still fall
  // back to moveTo.
  const prepared = tileReturn && prepareTileReturn(tileReturn);
  if (!prepared) return false;
  flushSync(() => enterScreen(root, next, "none"));
  playTileReturn(prepared);
  return true;
}

function enterScreen(root: Root, screen: ScreenKey, motion: ScreenMotion) {
  // Cancels a transition callback that is still waiting, since it finds null in place of its own
  // screen.
  root.page.nextScreen = null;
  const { screen: previous, visitedTabs, speechStage } = root.screen.get();
  const { impromptuResult, trainerFocus, isFromProgram } = root.opening.get();
  // Before the boot is ready the previous screen was not shown, so it must not count as a visited
  // tab.
  const wasShown = root.boot.get().phase === "ready";

  root.screen.set({
    screen,
    motion,
    speechStage: screen === "speech" && speechStage,
    visitedTabs: withTab(wasShown ? withTab(visitedTabs, previous) : visitedTabs, screen),
  });
  // The result and the focus survive only on the way into the trainer, while the topic and the
  // scenario are dropped on leaving their screens. isFromProgram lasts only from one program step
  // to the next.
  root.opening.set({
    impromptuResult: screen === "trainer" ? impromptuResult : null,
    trainerFocus: screen === "trainer" ? trainerFocus : null,
    ...(previous === "trainer" && { trainerTopicId: null }),
    ...(previous === "situation" && { scenarioId: null }),
    isFromProgram: isFromProgram && PROGRAM_STEPS.includes(screen),
  });
}

function withTab(tabs: readonly TabKey[], screen: ScreenKey) {
  // "complete" counts as the home tab. The same array comes back when there is nothing to add.
  const tab = screen === "complete" ? "home" : screen;
  return isRootTab(tab) && !tabs.includes(tab) ? [...tabs, tab] : tabs;
}
