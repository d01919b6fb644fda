import {
  coachHistoryTrainer,
  coachResultKey,
  parseCoachResultKey,
} from "../../api/coach/coach-screens";
import { prefetchTongueDeck } from "../../api/learn/knowledge";
import type { ProgramStepTarget } from "../../api/schemas/program";
import type { ScreenKey, TabKey } from "../../core/screen-key";
import { parseSituationStartParam } from "../../core/start-param";
import { parseUrl } from "../../core/util/parse-url";
import { openOutsideLink } from "../../ui/links";
import { rotationGuardActive } from "../../ui/state/rotation-guard";
import { type SupportRoute, supportRouteFromHref } from "../../ui/state/support/support-route";
import type { LastPractice } from "../../ui/state/trainers/last-practice";
import { updateTrainerPrefs } from "../../ui/state/trainers/trainer-prefs";
import type { PendingSecondAttempt } from "../../voice/second-attempt/pending-second";
import type { FirstMinuteEntry, KnowledgeTab, OpeningState } from "../root/opening-state";
import { type Root, tokenOf } from "../root/root";
import type { ScreenState } from "../root/screen-state";
import { openScreen } from "./open-screen";

/*
 * The ways from screen to screen. Whoever opens one says what it opens on and where it goes back to;
 * what an opening doesn't name stays as the last one left it.
 */

/** Where the root keeps the way back from each screen that lies on another. */
const RETURNS = {
  trainer: "trainerReturn",
  situation: "situationReturn",
  speech: "speechReturn",
  speech_diagnosis: "diagnosisReturn",
  tongue_deck: "tongueDeckReturn",
  retell: "extraTrainerReturn",
  voice_warmup: "extraTrainerReturn",
  erudition: "extraTrainerReturn",
  dialogs: "dialogsReturn",
  ai_mentor: "mentorReturn",
  support: "supportOrigin",
} as const satisfies Partial<Record<ScreenKey, keyof ScreenState>>;
type ReturningScreen = keyof typeof RETURNS;

/** The screen under this one, if it lies on another. */
export function returnScreenOf(root: Root, screen: ScreenKey): ScreenKey | null {
  if (screen === "coach_history") return root.opening.get().coachHistory?.from ?? "home";
  return screen in RETURNS ? root.screen.get()[RETURNS[screen as ReturningScreen]] : null;
}

function openOver(root: Root, screen: ReturningScreen, returnTo: ScreenKey) {
  root.screen.set({ [RETURNS[screen]]: returnTo });
  openScreen(root, screen);
}

/**
 * Support and the history of analyses open each other by links. The way back passes each of them once,
 * and then leads to where it all began.
 */
function endCircle(root: Root, from: ScreenKey, next: "support" | "coach_history") {
  if (returnScreenOf(root, from) !== next) return;
  const beginning = returnScreenOf(root, next) ?? "home";
  const { coachHistory } = root.opening.get();
  if (from === "support") root.screen.set({ supportOrigin: beginning });
  else if (coachHistory) root.opening.set({ coachHistory: { ...coachHistory, from: beginning } });
}

/* Openers */

type TrainerOpening = Pick<OpeningState, "trainerTopicId" | "impromptuResult" | "trainerFocus">;

export function openTrainer(
  root: Root,
  returnTo: ScreenKey = "home",
  opensOn: Partial<TrainerOpening> = {},
): void {
  const nothing: TrainerOpening = {
    trainerTopicId: null,
    impromptuResult: null,
    trainerFocus: null,
  };
  root.opening.set({ trainerSource: "home", ...nothing, ...opensOn });
  openOver(root, "trainer", returnTo);
}

/** False when nobody is signed in. */
export function openImpromptuResult(
  root: Root,
  sessionId: string,
  from: ScreenKey,
  title: string | null = null,
): boolean {
  if (!root.boot.get().session) return false;
  const returnTo = from === "practice_hub" || from === "profile" ? from : "home";
  openTrainer(root, returnTo, { impromptuResult: { sessionId, title } });
  return true;
}

export function openSituation(
  root: Root,
  returnTo: ScreenKey = "home",
  scenarioId?: string | null,
): void {
  root.opening.set({ scenarioId: scenarioId ?? null });
  openOver(root, "situation", returnTo);
}

export const openSpeech = (root: Root, returnTo: ScreenKey = "home"): void =>
  openOver(root, "speech", returnTo);

export function openTongueDeck(root: Root, returnTo: ScreenKey = "home", cardId?: string): void {
  const token = tokenOf(root);
  if (token) prefetchTongueDeck(token);
  root.opening.set({ tongueCardId: cardId });
  openOver(root, "tongue_deck", returnTo);
}

export const openSpeechDiagnosis = (root: Root, returnTo: ScreenKey = "home"): void =>
  openOver(root, "speech_diagnosis", returnTo);

export type ExtraTrainer = "retell" | "voice_warmup" | "erudition";

export const openExtraTrainer = (
  root: Root,
  trainer: ExtraTrainer,
  returnTo: ScreenKey = "home",
): void => openOver(root, trainer, returnTo);

export const openAiMentor = (root: Root, returnTo: ScreenKey = "home"): void =>
  openOver(root, "ai_mentor", returnTo);

export const openDialogsScreen = (root: Root, returnTo: ScreenKey): void =>
  openOver(root, "dialogs", returnTo);

export function openFirstMinute(
  root: Root,
  entry: FirstMinuteEntry = "home",
  resumeSessionId: string | null = null,
): void {
  root.opening.set({ firstMinuteEntry: entry, firstMinuteSessionId: resumeSessionId });
  openScreen(root, "first_minute");
}

/** By its id or its short name; without one, the list of courses. */
export function openCourse(root: Root, course?: string | null): void {
  const courseNonce = root.opening.get().courseNonce + 1;
  if (course) root.opening.set({ courseSlug: course, courseNonce });
  openScreen(root, "courses");
}

export function openKnowledge(
  root: Root,
  opensOn: { tab?: KnowledgeTab; contentUnitId?: string | null } = {},
): void {
  const { tab, contentUnitId } = opensOn;
  root.opening.set({
    ...(tab && { knowledgeTab: tab }),
    ...(contentUnitId !== undefined && {
      leadContentId: contentUnitId,
      leadNonce: root.opening.get().leadNonce + 1,
    }),
  });
  openScreen(root, "knowledge");
}

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** The mentor recommends a material by its id; anything else leads to the library. */
export function openMentorMaterial(root: Root, id?: string | null): void {
  openKnowledge(root, { tab: "materials", contentUnitId: id && UUID.test(id) ? id : null });
}

/** Does nothing while support has no screen; the sheet takes its place then. */
export function openSupportRoute(root: Root, supportRoute: SupportRoute): void {
  if (!root.data.get().flags.support_chat) return;
  const { screen, supportOrigin } = root.screen.get();
  endCircle(root, screen, "support");
  root.opening.set({ supportRoute });
  openOver(root, "support", screen === "support" ? supportOrigin : screen);
}

/** False for a text that names neither a result nor a history. */
export function openCoachResult(root: Root, key: string, from: ScreenKey): boolean {
  const result = parseCoachResultKey(key);
  if (result?.trainer === "impromptu") return openImpromptuResult(root, result.sessionId, from);
  const trainer = result?.trainer ?? coachHistoryTrainer(key);
  if (!trainer) return false;
  endCircle(root, from, "coach_history");
  const { coachHistory } = root.opening.get();
  root.opening.set({
    coachHistory: {
      trainer,
      sessionId: result?.sessionId,
      // One result opened from another doesn't lead back to itself.
      from: from === "coach_history" ? (coachHistory?.from ?? "home") : from,
    },
    coachHistoryDetail: null,
  });
  openScreen(root, "coach_history");
  return true;
}

/** What a link had asked for before onboarding. False when there was nothing. */
export function applyPendingCoachHistory(root: Root): boolean {
  const { pendingCoachHistory: coachHistory } = root.opening.get();
  if (!coachHistory) return false;
  root.opening.set({ coachHistory, pendingCoachHistory: null, coachHistoryDetail: null });
  openScreen(root, "coach_history");
  return true;
}

/* Links */

const PLACES: Partial<Record<string, (root: Root) => void>> = {
  practice_hub: (root) => openScreen(root, "practice_hub"),
  practice: (root) => openScreen(root, "practice_hub"),
  profile: (root) => openScreen(root, "profile"),
  speech: (root) => openScreen(root, "speech"),
  trainer: (root) => openTrainer(root),
  tongue_deck: (root) => openTongueDeck(root),
  speech_diagnosis: (root) => openSpeechDiagnosis(root),
  retell: (root) => openExtraTrainer(root, "retell"),
  erudition: (root) => openExtraTrainer(root, "erudition"),
  voice_warmup: (root) => openExtraTrainer(root, "voice_warmup"),
  ai_mentor: (root) => openAiMentor(root),
  mentor: (root) => openAiMentor(root),
  "knowledge:courses": (root) => openScreen(root, "courses"),
};

const KNOWLEDGE_TABS: readonly KnowledgeTab[] = ["materials", "books", "practices", "podcasts"];

/** Links of notices, stories and the server: "courses:rhetoric", "trainer", a page on the web. */
export function openHref(root: Root, href: string): void {
  const support = root.data.get().flags.support_chat ? supportRouteFromHref(href) : null;
  const situation = parseSituationStartParam(href);
  const [, list, item] = /^(courses|knowledge)(?::(.*))?$/s.exec(href) ?? [];
  const place = Object.hasOwn(PLACES, href) && PLACES[href];

  if (openCoachResult(root, href, root.screen.get().screen)) return;
  if (support) openSupportRoute(root, support);
  else if (/^https?:\/\//i.test(href)) openOutsideLink(parseUrl(href)?.href, "navigate");
  else if (situation) openSituation(root, "home", situation.scenarioId);
  else if (place) place(root);
  else if (list === "courses") openCourse(root, item);
  else if (list) openKnowledge(root, { tab: KNOWLEDGE_TABS.find((tab) => tab === item) });
  else openScreen(root, "home");
}

/* Going on with what was begun */

/** False for a mode that is none. */
export function openPracticeMode(root: Root, mode: string, returnTo: TabKey): boolean {
  if (mode === "tongue") openTongueDeck(root, returnTo);
  else if (mode === "diagnosis") openSpeechDiagnosis(root, returnTo);
  else if (mode === "situation") openSituation(root, returnTo);
  else if (mode === "speech") openSpeech(root, returnTo);
  else return false;
  return true;
}

export function repeatLastPractice(
  root: Root,
  { trainer, topicId, scenarioId }: Pick<LastPractice, "trainer" | "topicId" | "scenarioId">,
): void {
  if (trainer === "trainer") openTrainer(root, "home", { trainerTopicId: topicId });
  else if (trainer === "situation") openSituation(root, "home", scenarioId);
  else openPracticeMode(root, trainer, "home");
}

type SecondAttempt = Pick<
  PendingSecondAttempt,
  "trainer" | "source" | "firstSessionId" | "topicId" | "first"
>;

/** The first attempt was analysed, and the person left before the second one. */
export function continueSecondAttempt(root: Root, attempt: SecondAttempt): void {
  const { trainer, source, firstSessionId, topicId, first = null } = attempt;
  if (source === "first_minute") {
    const canResume = firstSessionId && root.data.get().flags.first_minute_ai;
    if (canResume) openFirstMinute(root, "home", firstSessionId);
    else openSpeechDiagnosis(root);
  } else if (trainer === "trainer") {
    openTrainer(root, "home", {
      trainerTopicId: topicId ?? null,
      trainerFocus: firstSessionId && topicId ? { firstSessionId, first } : null,
    });
  } else if (!firstSessionId || !openFirstAttempt(root, trainer, firstSessionId)) {
    openPracticeMode(root, trainer, "home");
  }
}

function openFirstAttempt(root: Root, name: "diagnosis" | "situation", sessionId: string): boolean {
  const trainer = name === "diagnosis" ? name : "persuasion";
  try {
    return openCoachResult(root, coachResultKey({ sessionId, trainer }), "home");
  } catch {
    // That is no id of a session: begin anew.
    return false;
  }
}

/** Home leads back to the program from there: `openScreen` sees to that. */
export function openProgramStep(root: Root, { target }: { target: ProgramStepTarget }): void {
  const { screen } = target;
  root.opening.set({ isFromProgram: screen !== "word_of_day" });
  if (screen === "word_of_day") openScreen(root, "home");
  else if (screen === "materials") openKnowledge(root, { tab: "materials" });
  else if (screen === "tongue_deck") openTongueDeck(root);
  else if (screen === "situation") openSituation(root, "home", target.scenarioId);
  else if (screen === "trainer") {
    const { mode } = target;
    const isResearch = mode === "research";
    updateTrainerPrefs({ mode: isResearch ? mode : "cuff", prepEnabled: mode === "prep" });
    openTrainer(root);
  }
}

/* Back */

/** A phone that is being turned goes nowhere. */
const leave = (screen: ScreenKey) => (root: Root) => {
  if (!rotationGuardActive()) openScreen(root, returnScreenOf(root, screen) ?? "home");
};
export const leaveTrainer = leave("trainer");
export const leaveTongueDeck = leave("tongue_deck");
export const leaveSituation = leave("situation");
export const leaveSpeechDiagnosis = leave("speech_diagnosis");

/** A session that was picked in the history goes back to the list first. */
export function leaveCoachHistory(root: Root): void {
  const { coachHistory, coachHistoryDetail } = root.opening.get();
  if (coachHistoryDetail) root.opening.set({ coachHistoryDetail: null });
  else openScreen(root, coachHistory?.from ?? "home");
}

const EXITS: readonly ScreenKey[] = [
  "home",
  "practice_hub",
  "profile",
  "program",
  "ai_mentor",
  "knowledge",
];

/** Where a trainer that doesn't open lets people out. */
export function trainerExitScreen(root: Root): ScreenKey {
  if (root.opening.get().isFromProgram) return "program";
  const exit = returnScreenOf(root, root.screen.get().screen) ?? "home";
  return EXITS.includes(exit) ? exit : "home";
}
