import type { TelegramAuthResponse } from "../session/sign-in-answer";
import { createListeners } from "../util/listeners";
import { type MessengerWebApp, messengerWebApp } from "./platform";

/** The place where the browser's own sign-in plugs in the way to renew its session. */

/** Asks for a fresh session; nothing when the web session has ended. */
export type WebSessionProvider = () => Promise<TelegramAuthResponse | null | undefined>;

const ended = createListeners();
let provider: WebSessionProvider | null = null;

export const webSessionProvider = () => provider;
export const hasWebSessionProvider = () => provider !== null;

export function installWebSessionProvider(next: WebSessionProvider) {
  provider = next;
}

export function clearWebSessionProvider() {
  provider = null;
}

/** Someone who signed in on the site is not the messenger's user, even if its bridge is there. */
export function telegramWebAppUnlessWebSession(): MessengerWebApp | undefined {
  return provider ? undefined : messengerWebApp();
}

export const onWebSessionEnded = ended.add;
export const notifyWebSessionEnded = () => ended.tell();
