import {
  runTopBackHandler,
  telegramBackButtonAvailable,
  useHasBackHandlers,
} from "../../core/bridge/back-handlers";
import { readTelegramInitData } from "../../core/host/kind";
import type { MessengerBackButton } from "../../core/host/platform";
import { SCREEN_CLASSES, type ScreenKey } from "../../core/screen-key";
import { closeTopModal, useHasModal } from "../../ui/sheet/modal-focus";
import { popOverlay } from "../../ui/state/overlay-stack";
import { rotationGuardActive } from "../../ui/state/rotation-guard";
import { dismissProgressRitual } from "../effects/rituals";
import { closeDayScreen } from "../overlays/DayScreenHost";
import { useField, useFields } from "../root/fields";
import { type Root, useRoot } from "../root/root";
import type { BackSlot } from "../root/screen-state";
import { leaveCoachHistory, returnScreenOf } from "./navigation";
import { continueAfterOnboarding, finishOnboardingLocally } from "./onboarding-continue";
import { openScreen } from "./open-screen";

/** Whose own step back counts on which screen. */
const SLOTS: Partial<Record<ScreenKey, BackSlot>> = {
  home: "home",
  knowledge: "knowledge",
  trainer: "trainer",
  tongue_deck: "trainer",
  first_minute: "coach",
  coach_history: "coach",
  situation: "coach",
  speech_diagnosis: "coach",
  dialogs: "dialogs",
};

/**
 * The one road back, whoever asks: the messenger's button, the phone's, a swipe from the edge or the
 * header. What was opened last goes first; then the screen takes its own step, and only then it goes.
 */
export function handleBack(root: Root): void {
  // The second of two quick presses meant what the first is already taking away.
  if (rotationGuardActive() || root.page.nextScreen) return;
  if (runTopBackHandler() || closeTopModal() || root.boot.get().phase !== "ready") return;

  const { ritual, countedDay, supportSheet } = root.sheets.get();
  const { screen } = root.screen.get();
  const slot = SLOTS[screen];
  if (ritual) dismissProgressRitual(root);
  else if (countedDay) closeDayScreen(root);
  else if (popOverlay() || (slot && root.backHandlers.get(slot)?.())) return;
  else if (supportSheet.open) root.sheets.set({ supportSheet: { ...supportSheet, open: false } });
  else leaveScreen(root, screen);
}

function leaveScreen(root: Root, screen: ScreenKey) {
  const returnTo = returnScreenOf(root, screen);
  if (screen === "coach_history") leaveCoachHistory(root);
  else if (screen === "practice") {
    root.data.set({ isPracticeLocked: false });
    openScreen(root, "home");
  } else if (screen === "support" && root.opening.get().supportRoute.view !== "home") {
    root.opening.set({ supportRoute: { view: "home" } });
  } else if (returnTo) openScreen(root, returnTo);
  else if (screen === "first_minute" || SCREEN_CLASSES[screen] === "onboarding") {
    openScreen(root, "home");
  } else if (screen === "knowledge" && finishOnboardingLocally(root)) {
    continueAfterOnboarding(root);
  }
}

/* Who shows the way back */

const ALWAYS_WITH_BACK: readonly ScreenKey[] = ["quiz", "trajectory"];

/** The program and the first runs close themselves, and on a tab the host's back is its own. */
const isLeftByBack = (screen: ScreenKey) =>
  (SCREEN_CLASSES[screen] === "pushed" && screen !== "program") ||
  ALWAYS_WITH_BACK.includes(screen);

/** While there is a way back, the host offers it. Otherwise its button or gesture leaves the app. */
export function useHasWayBack(): boolean {
  const root = useRoot();
  const { screen, homeOverlay, coursesOverlay, knowledgeOverlay } = useFields(root.screen);
  const { supportSheet, ritual, countedDay } = useFields(root.sheets);
  const isOnboarded = useField(root.person, "isOnboarded");
  const isReady = useField(root.boot, "phase") === "ready";
  const hasHandlers = useHasBackHandlers();
  const hasModal = useHasModal();
  const overlays: Partial<Record<ScreenKey, boolean>> = {
    home: homeOverlay,
    courses: coursesOverlay,
    knowledge: knowledgeOverlay || !isOnboarded,
  };
  const isSomethingOpen =
    hasHandlers || hasModal || supportSheet.open || ritual !== null || countedDay !== null;
  return isSomethingOpen || (isReady && (isLeftByBack(screen) || overlays[screen] === true));
}

/** Undefined where the messenger has none, or one that is too old to work. */
export function useMessengerBackButton(): MessengerBackButton | undefined {
  const webApp = useField(useRoot().boot, "webApp");
  return webApp && telegramBackButtonAvailable() ? webApp.BackButton : undefined;
}

export function useHeaderShowsBack(): boolean {
  const { screen, speechStage } = useFields(useRoot().screen);
  const hasBackButton = useMessengerBackButton() !== undefined;
  const hasHeader = screen !== "first_minute" && !speechStage;
  return !hasBackButton && !isInMessenger() && isLeftByBack(screen) && hasHeader;
}

const isInMessenger = () =>
  readTelegramInitData() !== "" || document.body.classList.contains("telegram-webapp");

/** Neither the host nor the header has a way back, so the screen shows its own. */
export function useShowsInlineBack(): boolean {
  const isInHeader = useHeaderShowsBack();
  return useMessengerBackButton() === undefined && !isInHeader;
}
