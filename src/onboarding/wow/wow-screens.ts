import { lateScreen } from "../../ui/lazy/late-screen";
import { DarkPlaceholder, LightPlaceholder } from "../shared/Placeholders";
import type { WowStep } from "../shared/wow-steps";

/* The wow look's screens come step by step, each fetched while the one before it shows. */

const DARK = { Placeholder: DarkPlaceholder };
const LIGHT = { Placeholder: LightPlaceholder };

export const WowWelcome = lateScreen(() => import("./WowWelcome"), "WowWelcome", DARK);
export const WowRecord = lateScreen(() => import("./WowRecord"), "WowRecord", DARK);
export const WowMicSheet = lateScreen(() => import("./WowMicSheet"), "WowMicSheet");
export const WowAnalysis = lateScreen(() => import("./WowAnalysis"), "WowAnalysis", LIGHT);
export const WowReward = lateScreen(() => import("./WowReward"), "WowReward", LIGHT);
export const WowResult = lateScreen(() => import("./WowResult"), "WowResult", LIGHT);
export const WowQuiz = lateScreen(() => import("./WowQuiz"), "WowQuiz", LIGHT);
export const WowPath = lateScreen(() => import("./WowPath"), "WowPath", LIGHT);
export const WowSaveSheet = lateScreen(() => import("./WowSaveSheet"), "WowSaveSheet");

const SCREENS: Record<WowStep, { preload(): Promise<boolean> }[]> = {
  welcome: [WowWelcome],
  permit: [WowMicSheet, WowRecord],
  // With the questions: they are the way on, should the network go while the phrase is recorded.
  rec: [WowRecord, WowQuiz, WowPath],
  analysis: [WowAnalysis],
  reward: [WowReward, WowResult],
  result: [WowResult],
  q1: [WowQuiz],
  q2: [WowQuiz],
  q3: [WowQuiz],
  path: [WowPath],
  messages: [WowPath],
  save: [WowSaveSheet],
  home: [],
};

export function preloadWowStep(step: WowStep | null): void {
  for (const screen of step ? SCREENS[step] : []) void screen.preload();
}
