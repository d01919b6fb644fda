import { askToWrite } from "../../core/bridge/write-access";
import {
  type MessengerWebApp,
  messengerVersionAtLeast,
  messengerWebApp,
} from "../../core/host/platform";

/** Whether the messenger's bot may write to the person, or could be allowed to. */
export type WriteAccessState = "unavailable" | "granted" | "askable";

const ANSWER_WITHIN_MS = 30_000;

/** The launch data don't hear of an answer that was given since. */
let isGrantedInPage = false;

export function writeAccessState(webApp = messengerWebApp()): WriteAccessState {
  if (!webApp || typeof webApp.requestWriteAccess !== "function") return "unavailable";
  if (webApp.isVersionAtLeast && !messengerVersionAtLeast(webApp, "6.9")) return "unavailable";
  const isGranted = isGrantedInPage || webApp.initDataUnsafe?.user?.allows_write_to_pm === true;
  return isGranted ? "granted" : "askable";
}

/** False also where nobody answers. */
export async function requestWriteAccess(
  webApp: MessengerWebApp | undefined = messengerWebApp(),
): Promise<boolean> {
  if (typeof webApp?.requestWriteAccess !== "function") return false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const isAllowed = await new Promise<boolean>((resolve) => {
    timer = setTimeout(() => resolve(false), ANSWER_WITHIN_MS);
    try {
      askToWrite(webApp, resolve);
    } catch {
      resolve(false);
    }
  });
  clearTimeout(timer);
  if (isAllowed) isGrantedInPage = true;
  return isAllowed;
}
