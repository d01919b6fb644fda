import { stopwatch, waitUntil } from "../api/wall-clock";
import { readTelegramInitData } from "../host/kind";
import { type MessengerWebApp, messengerWebApp } from "../host/platform";

const LIMIT_MS = 12_000;
/** Whoever has been here before is signed in without the messenger's word. */
const STORED_SESSION_LIMIT_MS = 2500;
const LOOK_AGAIN_MS = 100;

/**
 * The messenger's bridge, as soon as it has the person's signed data; whatever there is of it when the
 * time is up. Tells the messenger that the app is there.
 */
export async function waitForTelegramWebApp(
  limitMs = LIMIT_MS,
  { storedSessionFastPath = false } = {},
): Promise<MessengerWebApp | undefined> {
  const limit = storedSessionFastPath ? Math.min(limitMs, STORED_SESSION_LIMIT_MS) : limitMs;
  const passedMs = stopwatch();
  while (passedMs() < limit && !(messengerWebApp() && readTelegramInitData())) {
    await waitUntil(Date.now() + Math.min(LOOK_AGAIN_MS, limit - passedMs()));
  }
  const webApp = messengerWebApp();
  tellMessengerReady(webApp);
  return webApp;
}

export function tellMessengerReady(webApp: MessengerWebApp | undefined): void {
  try {
    webApp?.ready?.();
    webApp?.expand?.();
  } catch {
    // An old messenger shows the page anyway.
  }
}
