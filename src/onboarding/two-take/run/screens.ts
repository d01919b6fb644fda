/*
 * Declares the run's screens as late ones, each loaded by its own dynamic import, and can fetch
 * them ahead of need. The exported screens are used like ordinary components, while
 * preloadT10Screens goes through T10_SCREENS group by group. A screen added here has to be put
 * into that list too, or it is left out of the preload.
 */
import { lateScreen } from "../../../ui/lazy/late-screen";
import { WowAnalysis, WowReward } from "../../wow/wow-screens";
import { T10Skeleton } from "../chrome/T10Skeleton";

/* Every screen but the welcome comes late. */

const PAGE = { Placeholder: T10Skeleton };

/**
 * The string names the export that is taken from the module, so renaming the component means
 * changing it here as well.
 */
export const T10NameScreen = lateScreen(() => import("../questions/T10Name"), "T10Name", PAGE);
export const T10RoleScreen = lateScreen(() => import("../questions/T10Role"), "T10Role", PAGE);
export const T10ProblemsScreen = lateScreen(
  () => import("../questions/T10Problems"),
  "T10Problems",
  PAGE,
);
export const T10GoalScreen = lateScreen(() => import("../questions/T10Goal"), "T10Goal", PAGE);
export const T10HowToScreen = lateScreen(() => import("../questions/T10HowTo"), "T10HowTo", PAGE);

export const T10SituationScreen = lateScreen(
  () => import("../take/T10Situation"),
  "T10Situation",
  PAGE,
);
export const T10StartScreen = lateScreen(() => import("../take/T10Start"), "T10Start");
export const T10RecordScreen = lateScreen(() => import("../take/T10Record"), "T10Record", PAGE);
/**
 * This one is a sheet over a screen that stays, so no page skeleton is passed for the time it
 * loads.
 */
export const T10MicOffScreen = lateScreen(() => import("../take/T10MicOff"), "T10MicOff");
export const T10TextTakeScreen = lateScreen(
  () => import("../take/T10TextTake"),
  "T10TextTake",
  PAGE,
);

export const T10ResultScreen = lateScreen(
  () => import("../after/screens/T10Result"),
  "T10Result",
  PAGE,
);
export const T10VariantsScreen = lateScreen(
  () => import("../after/screens/T10Variants"),
  "T10Variants",
  PAGE,
);
export const T10CompareScreen = lateScreen(
  () => import("../after/screens/T10Compare"),
  "T10Compare",
  PAGE,
);
export const T10OutcomeScreen = lateScreen(
  () => import("../after/screens/T10Outcome"),
  "T10Outcome",
  PAGE,
);
export const T10WeekScreen = lateScreen(() => import("../after/screens/T10Week"), "T10Week", PAGE);

/** In the order in which they are met. */
const T10_SCREENS = [
  [T10NameScreen],
  [T10RoleScreen, T10ProblemsScreen, T10GoalScreen, T10HowToScreen],
  [T10SituationScreen, T10StartScreen, T10RecordScreen, T10MicOffScreen, T10TextTakeScreen],
  [WowAnalysis, T10ResultScreen, T10VariantsScreen, T10CompareScreen],
  [T10OutcomeScreen, WowReward, T10WeekScreen],
];

/** What didn't come is asked for again by the next call. */
export async function preloadT10Screens(): Promise<void> {
  // The groups load one after another, the screens of a group together, so the nearest ones don't
  // compete with the later ones. Should a preload reject, the promise of this function rejects too
  // and the groups after it aren't started by this call.
  for (const group of T10_SCREENS) await Promise.all(group.map((screen) => screen.preload()));
}
