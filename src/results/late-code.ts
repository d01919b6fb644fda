import { preloadableImport } from "../ui/lazy/preloadable-import";

/** The views come with the first result. The app asks for them ahead once their switch is on. */
export const loadResultViews = preloadableImport(() => import("./result-views"));
export const loadWaitGame = preloadableImport(() => import("./wait-game/wait-game"));
