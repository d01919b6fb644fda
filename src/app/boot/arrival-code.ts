/** Home for a member, the welcome for somebody new. */
export type FirstScreen = "home" | "welcome";

type PreloadApp = (first?: FirstScreen) => Promise<unknown>;

let preloadApp: PreloadApp = async () => true;

/** The app's screens can start it anew, so the start doesn't know them: it is told how to fetch them. */
export function plugInMemberApp(preload: PreloadApp): void {
  preloadApp = preload;
}

/** Far smaller than what follows, so the server's answer and the screens travel side by side. */
export const loadFirstCalls = () => import("./first-calls");

/**
 * What follows the sign-in. The app that it leads into comes with it, and its first screen once that is
 * known, to stand at the same time.
 */
export async function loadArrival(first?: FirstScreen) {
  const [arrival] = await Promise.all([import("./arrival"), preloadApp(first)]);
  if (first) await arrival.PRELOADS[first]();
  return arrival;
}
