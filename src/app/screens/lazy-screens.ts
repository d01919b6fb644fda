/*
 * Declares the app's late screens, sheets and hosts, each as a loader, the name of the component
 * in the loaded module, and options such as a placeholder. Importing this module loads none of
 * that code; a loader runs when its screen is drawn or preloaded. Screens mostly show a labelled
 * skeleton meanwhile, while sheets and hosts are given none. At the end stand bare loaders for
 * modules whose functions are called directly.
 */
import { createElement } from "react";
import { lateScreen } from "../../ui/lazy/late-screen";
import type { SkeletonShape } from "../../ui/skeleton/SkeletonSection";
import { FirstRunFallbackGround } from "../boot/FirstRunFallbackGround";
import { ScreenLoadingSection } from "./ScreenLoadingSection";

/* All code that comes late, one line for each screen, sheet and host: its module, and its component there. */

const loading = (label: string, shape?: SkeletonShape) => ({
  // Built with `createElement` because a .ts file cannot hold JSX. The result is an options
  // object, so it can be spread and given a `chunk` as well.
  Placeholder: () => createElement(ScreenLoadingSection, { label, shape }),
});
/**
 * Shared by the screens that need no wording or shape of their own.
 */
const LOADING = loading("Загружаем…");

/** Home and its layout come in one file, and are drawn in one go. */
const home = async () => {
  // The layout is awaited before the module is handed on, so home cannot be drawn without it. If
  // either part fails, the whole load fails.
  const screen = await import("../../home/HomePremium");
  await screen.preloadHomeV3();
  return screen;
};
export const HomePremium = lateScreen(home, "HomePremium", loading("Загружаем главную…", "home"));
export const KnowledgeScreen = lateScreen(
  () => import("../../learn/library/KnowledgeScreen"),
  "KnowledgeScreen",
  loading("Загружаем материалы…", "materials"),
);
export const CoursesScreen = lateScreen(
  () => import("../../learn/courses/CoursesScreen"),
  "CoursesScreen",
  loading("Загружаем курсы…", "courses"),
);
/**
 * Kept apart from the screen because `preloadPracticeHub` needs the module as well as the
 * component.
 */
const practiceHub = () => import("../../practice/hub/PracticeHubScreen");
export const PracticeHubScreen = lateScreen(
  practiceHub,
  "PracticeHubScreen",
  loading("Загружаем практику…", "practice"),
);
/**
 * Brings the screen first and then the layout that `isV3` asks for. The layout is skipped when the
 * preload gives a falsy result, so the second import runs only after a successful first one and
 * finds the module already there.
 */
export async function preloadPracticeHub(isV3: boolean): Promise<void> {
  if (await PracticeHubScreen.preload()) await (await practiceHub()).preloadPracticeLayout(isV3);
}
const profile = () => import("../../profile/ProfileScreen");
export const ProfileScreen = lateScreen(
  profile,
  "ProfileScreen",
  loading("Загружаем профиль…", "profile"),
);
/**
 * Works as `preloadPracticeHub` does, with the profile's own layouts.
 */
export async function preloadProfile(isV3: boolean): Promise<void> {
  if (await ProfileScreen.preload()) await (await profile()).preloadProfileLayout(isV3);
}

export const Welcome = lateScreen(
  () => import("../../onboarding/quiz/Welcome"),
  "Welcome",
  LOADING,
);
export const QuizScreen = lateScreen(
  () => import("../../onboarding/quiz/QuizScreen"),
  "QuizScreen",
  LOADING,
);
export const Trajectory = lateScreen(
  () => import("../../onboarding/quiz/Trajectory"),
  "Trajectory",
  LOADING,
);
/**
 * Has no placeholder, unlike the run below it, which puts its own ground there instead of a
 * skeleton.
 */
export const NativeFirstRunHost = lateScreen(
  () => import("../../shell/first-run/NativeFirstRunHost"),
  "NativeFirstRunHost",
);
export const FirstRunV9Host = lateScreen(
  () => import("../../onboarding/host/FirstRunV9Host"),
  "FirstRunV9Host",
  {
    Placeholder: FirstRunFallbackGround,
  },
);
const firstMinute = () => import("../../trainers/first-minute/FirstMinuteScreen");
export const FirstMinuteScreen = lateScreen(firstMinute, "FirstMinuteScreen", LOADING);
export const ProgramScreen = lateScreen(
  () => import("../../practice/program/ProgramScreen"),
  "ProgramScreen",
  LOADING,
);
/**
 * Carries the same label as the practice hub but no shape, since it is a different screen from the
 * tab.
 */
export const PracticeScreen = lateScreen(
  () => import("../../practice/daily/PracticeScreen"),
  "PracticeScreen",
  loading("Загружаем практику…"),
);
export const Completion = lateScreen(() => import("./Completion"), "Completion", LOADING);

/**
 * From here on the trainers' loaders have names of their own, and several screens carry a `chunk`
 * key. The section warm-up asks for the code by these keys, so a key changed here must be changed
 * there too.
 */
const impromptu = () => import("../../trainers/impromptu/TrainerScreen");
export const TrainerScreen = lateScreen(impromptu, "TrainerScreen", {
  ...loading("Загружаем тренажёр…"),
  chunk: "trainer",
});
const textCoach = () => import("../../trainers/coach/TextCoachScreen");
export const TextCoachScreen = lateScreen(textCoach, "TextCoachScreen", {
  ...loading("Загружаем ситуации…"),
  chunk: "situation",
});
const coachHistory = () => import("../../results/history/CoachTrainingHistory");
export const CoachTrainingHistory = lateScreen(
  coachHistory,
  "CoachTrainingHistory",
  loading("Загружаем разбор…"),
);
/**
 * The chunk key is `tongue`, while the screen key in the table is `tongue_deck`; the two sets of
 * names are separate.
 */
const diction = () => import("../../trainers/diction/TongueDeckScreen");
export const TongueDeckScreen = lateScreen(diction, "TongueDeckScreen", {
  ...loading("Загружаем Дикцию"),
  chunk: "tongue",
});
const prompter = () => import("../../trainers/prompter/SpeechTeleprompterScreen");
export const SpeechTeleprompterScreen = lateScreen(prompter, "SpeechTeleprompterScreen", {
  ...loading("Загружаем текст выступления…"),
  chunk: "speech",
});
/**
 * Here too the names part: chunk `diagnosis`, screen `speech_diagnosis`.
 */
const diagnosis = () => import("../../trainers/coach/SpeechDiagnosisScreen");
export const SpeechDiagnosisScreen = lateScreen(diagnosis, "SpeechDiagnosisScreen", {
  ...loading("Загружаем диагностику…"),
  chunk: "diagnosis",
});
const retell = () => import("../../trainers/retell/RetellScreen");
export const RetellScreen = lateScreen(retell, "RetellScreen", {
  ...loading("Загружаем пересказ…"),
  chunk: "retell",
});
const voiceWarmup = () => import("../../trainers/voice-warmup/VoiceWarmupScreen");
export const VoiceWarmupScreen = lateScreen(voiceWarmup, "VoiceWarmupScreen", {
  ...loading("Загружаем разминку…"),
  chunk: "voice_warmup",
});
const erudition = () => import("../../trainers/erudition/EruditionScreen");
export const EruditionScreen = lateScreen(erudition, "EruditionScreen", {
  ...loading("Загружаем тренажёр…"),
  chunk: "erudition",
});
/**
 * Carries no chunk key. The warm-up fetches the dialogs by a way of its own, after it has read
 * whether they are available.
 */
const dialogs = () => import("../../trainers/dialogs/DialogsApp");
export const DialogsApp = lateScreen(dialogs, "DialogsApp", loading("Загружаем разговоры…"));
export const AiMentorScreen = lateScreen(
  () => import("../../trainers/mentor/AiMentorScreen"),
  "AiMentorScreen",
  loading("Загружаем наставника…"),
);
export const SupportScreen = lateScreen(
  () => import("../../support/tickets/SupportScreen"),
  "SupportScreen",
  loading("Загружаем поддержку…", "list"),
);

/**
 * The sheets and hosts from here on come over a screen that is already there, and are declared
 * without a placeholder.
 */
export const PracticeReminderOptInSheet = lateScreen(
  () => import("../../shell/push/PracticeReminderOptInSheet"),
  "PracticeReminderOptInSheet",
);
export const PushSoftAsk = lateScreen(() => import("../../shell/push/PushSoftAsk"), "PushSoftAsk");
export const GuestSavedNotice = lateScreen(
  () => import("../../shell/notices/GuestSavedNotice"),
  "GuestSavedNotice",
);
export const DailyCapSheet = lateScreen(
  () => import("../../trainers/framework/DailyCapSheet"),
  "DailyCapSheet",
);
export const ProgressRitualSheet = lateScreen(
  () => import("../../practice/program/ProgressRitualSheet"),
  "ProgressRitualSheet",
);
export const DeviceSurfacesHost = lateScreen(
  () => import("../../shell/device/DeviceSurfacesHost"),
  "DeviceSurfacesHost",
);
export const AndroidSiteUpdate = lateScreen(
  () => import("../../shell/notices/AndroidSiteUpdate"),
  "AndroidSiteUpdate",
);
/**
 * The exported name and the component's name differ here. The second argument has to match what
 * the module exports, so it must stay `NameAskHost` unless the module changes.
 */
export const NameAskSheet = lateScreen(
  () => import("../../onboarding/prompts/NameAskSheet"),
  "NameAskHost",
);
export const HomeScreenHint = lateScreen(
  () => import("../../onboarding/prompts/HomeScreenHint"),
  "HomeScreenHint",
);
export const LeagueHost = lateScreen(
  () => import("../../trainers/league/LeagueHost"),
  "LeagueHost",
);
/**
 * Exported as well, so that other code can await the upload functions; a call after the sheet has
 * opened gets the same module.
 */
export const loadSupportUpload = () => import("../../support/tickets/support-upload");
/**
 * Starts the upload code alongside the sheet but does not wait for it. A failure there is
 * swallowed, so it neither blocks the sheet nor surfaces as an unhandled rejection.
 */
export const SupportSheet = lateScreen(() => {
  // A screenshot then goes without a second wait.
  loadSupportUpload().catch(() => {});
  return import("../../support/tickets/SupportSheet");
}, "SupportSheet");

export const DayScreen = lateScreen(() => import("../../home/DayScreen"), "DayScreen");

/**
 * These give whole modules, not components: the caller awaits one and handles a failed load
 * itself.
 */
export const loadDayScreenFlow = () => import("../../home/day-flow");
export const loadLeadMagnet = () => import("../../learn/lead-magnet");
export const loadOnboardingSync = () => import("../../onboarding/quiz/onboarding-sync");
export const loadSupportTickets = () => import("../../support/tickets/tickets-api");
export const loadOriginMove = () => import("../boot/origin-move");
export const loadPush = () => import("../../shell/push/push");
export const loadTomorrowReminders = () => import("../../home/tomorrow-reminder");
