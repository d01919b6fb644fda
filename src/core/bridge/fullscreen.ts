import { type MessengerWebApp, messengerVersionAtLeast } from "../host/platform";

/** True when the messenger was asked; whether it obeys, its events tell. */
export function requestTelegramFullscreen(webApp: MessengerWebApp | undefined): boolean {
  if (typeof webApp?.requestFullscreen !== "function") return false;
  if (!messengerVersionAtLeast(webApp, "8.0")) return false;
  try {
    webApp.requestFullscreen();
    return true;
  } catch {
    return false;
  }
}
