let preloadApp = async () => true;

/** The app's screens can start it anew, so the start doesn't know them: it is told how to fetch them. */
export function plugInMemberApp(preload: () => Promise<boolean>): void {
  preloadApp = preload;
}

/** Far smaller than what follows, so the server's answer and the screens travel side by side. */
export const loadFirstCalls = () => import("../../api/start/ask-ahead");

/** What follows the sign-in. The app that it leads into comes with it, home first, to stand at the same time. */
export async function loadArrival() {
  const [arrival] = await Promise.all([import("./arrival"), preloadApp()]);
  await arrival.preloadHome();
  return arrival;
}
