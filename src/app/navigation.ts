/*
 * Opens screens and leads back out of them, with all state kept in the root that is passed in. An
 * opener writes what its screen needs, its starting choice in root.opening and its way back in
 * root.screen, before it calls openScreen. The leave functions read that way back later, at the
 * moment of leaving.
 */
import type { ScreenKey, TabKey } from "../core/screen-key";
import { openScreen } from "./open-screen";
import type { ProgramStepTarget } from "./rooms/pushed";
import type { FirstMinuteEntry, SupportRoute } from "./root/opening-state";
import type { Root } from "./root/root";

/* The ground floor: the shortest way for each. */

export function openHref(root: Root, href: string): void {
  openScreen(root, href === "practice_hub" ? href : "home");
}

export function openSupportRoute(root: Root, supportRoute: SupportRoute): void {
  const { screen } = root.screen.get();
  root.opening.set({ supportRoute });
  // Support opened from support keeps its earlier origin; otherwise it would name itself as the
  // place to go back to.
  if (screen !== "support") root.screen.set({ supportOrigin: screen });
  openScreen(root, "support");
}

export function openTrainer(root: Root, returnTo: ScreenKey = "home", topicId?: string): void {
  // All three fields are written on each opening, so that a topic or an impromptu result from an
  // earlier one doesn't linger.
  root.opening.set({
    trainerSource: "home",
    trainerTopicId: topicId ?? null,
    impromptuResult: null,
  });
  root.screen.set({ trainerReturn: returnTo });
  openScreen(root, "trainer");
}

export function openSituation(root: Root, returnTo: ScreenKey = "home", scenarioId?: string): void {
  // Without an id, null takes the place of the scenario picked last time.
  root.opening.set({ scenarioId: scenarioId ?? null });
  root.screen.set({ situationReturn: returnTo });
  openScreen(root, "situation");
}

export function openSpeech(root: Root, returnTo: ScreenKey = "home"): void {
  root.screen.set({ speechReturn: returnTo });
  openScreen(root, "speech");
}

export function openTongueDeck(root: Root, returnTo: ScreenKey = "home", cardId?: string): void {
  root.opening.set({ tongueCardId: cardId });
  root.screen.set({ tongueDeckReturn: returnTo });
  openScreen(root, "tongue_deck");
}

export function openSpeechDiagnosis(root: Root, returnTo: ScreenKey = "home"): void {
  root.screen.set({ diagnosisReturn: returnTo });
  openScreen(root, "speech_diagnosis");
}

export type ExtraTrainer = "retell" | "voice_warmup" | "erudition";

export function openExtraTrainer(
  root: Root,
  trainer: ExtraTrainer,
  returnTo: ScreenKey = "home",
): void {
  root.screen.set({ extraTrainerReturn: returnTo });
  openScreen(root, trainer);
}

export function openFirstMinute(
  root: Root,
  entry: FirstMinuteEntry = "home",
  resumeSessionId: string | null = null,
): void {
  // Written as a pair: an entry without a session also clears the id of one that was resumed
  // before.
  root.opening.set({ firstMinuteEntry: entry, firstMinuteSessionId: resumeSessionId });
  openScreen(root, "first_minute");
}

/** False for a mode that is none. */
export function openPracticeMode(root: Root, mode: string, returnTo: TabKey): boolean {
  if (mode === "tongue") openTongueDeck(root, returnTo);
  else if (mode === "diagnosis") openSpeechDiagnosis(root, returnTo);
  else if (mode === "situation") openSituation(root, returnTo);
  else if (mode === "speech") openSpeech(root, returnTo);
  else return false;
  // Here a screen has been opened. On false, nothing in the root has changed.
  return true;
}

export function openProgramStep(root: Root, { target }: { target: ProgramStepTarget }): void {
  if (target.screen === "trainer") openTrainer(root);
}

/** Without an id: the library as it is. */
export function openMentorMaterial(root: Root, id?: string | null): void {
  root.opening.set({ leadContentId: id ?? null, knowledgeTab: "materials" });
  openScreen(root, "knowledge");
}

/** Where the trainer that is open would go back to. */
export const trainerExitScreen = (root: Root): ScreenKey => root.screen.get().trainerReturn;

/**
 * The latest opening decides: a trainer opened from profile and then again from home leaves for
 * home.
 */
export const leaveTrainer = (root: Root): void => openScreen(root, root.screen.get().trainerReturn);
export const leaveTongueDeck = (root: Root): void =>
  openScreen(root, root.screen.get().tongueDeckReturn);
export const leaveSituation = (root: Root): void =>
  openScreen(root, root.screen.get().situationReturn);
export const leaveSpeechDiagnosis = (root: Root): void =>
  openScreen(root, root.screen.get().diagnosisReturn);
/**
 * This origin lies in root.opening, within the history's own record, not in root.screen. Without a
 * record, home takes its place.
 */
export const leaveCoachHistory = (root: Root): void =>
  openScreen(root, root.opening.get().coachHistory?.from ?? "home");
