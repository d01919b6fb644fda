/*
 * Takes the wish a link left behind, opens the screen for it, and returns it so that the caller
 * can add messages or telemetry. With nothing pending, no screen is opened and the result is null
 * or an intent of kind "none".
 */
import {
  type NextIntent,
  type PendingScreen,
  setPendingCourseId,
  takeNextPendingIntent,
  takePendingScreen,
} from "../../core/pending-intent";
import type { Root } from "../root/root";
import { openScreen } from "./open-screen";

/* Opens what a link had asked for before onboarding, and says what that was. */

export function openPendingScreen(root: Root): PendingScreen | null {
  const screen = takePendingScreen();
  if (!screen) return null;
  if (screen === "trainer") root.opening.set({ trainerSource: "startapp" });
  // `openScreen` is called directly here, so the way back is set by hand; otherwise the one from
  // an earlier opening would remain.
  root.screen.set({
    ...(screen === "trainer" && { trainerReturn: "home" }),
    ...(screen === "ai_mentor" && { mentorReturn: "home" }),
    ...(screen === "situation" && { situationReturn: "home" }),
    ...(screen === "speech" && { speechReturn: "home" }),
  });
  openScreen(root, screen);
  return screen;
}

export function openPendingIntent(root: Root): NextIntent {
  const intent = takeNextPendingIntent();
  if (intent.kind === "lead") {
    root.opening.set({ leadContentId: intent.contentUnitId, knowledgeTab: intent.tab });
    openScreen(root, "knowledge");
  } else if (intent.kind === "course") {
    // The courses screen takes it from there.
    setPendingCourseId(intent.courseId);
    openScreen(root, "courses");
  }
  return intent;
}
