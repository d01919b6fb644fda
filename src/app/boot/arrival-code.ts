let preloadApp = async () => true;

/** The app's screens can start it anew, so the start doesn't know them: it is told how to fetch them. */
export function plugInMemberApp(preload: () => Promise<boolean>): void {
  preloadApp = preload;
}

/** Far smaller than what follows, so the server's answer and the screens travel side by side. */
export const loadFirstCalls = () => import("../../api/start/ask-ahead");

const FIRST_SCREENS = {
  home: () => import("../../home/HomePremium"),
  welcome: () => import("../../onboarding/host/FirstRunV9Host"),
};

/**
 * What follows the sign-in. The app that it leads into comes with it, and its first screen once that is
 * known, to stand at the same time.
 */
export async function loadArrival(first?: keyof typeof FIRST_SCREENS) {
  const screen = first && FIRST_SCREENS[first]();
  const [arrival] = await Promise.all([import("./arrival"), preloadApp(), screen]);
  if (first) await arrival.PRELOADS[first]();
  return arrival;
}
