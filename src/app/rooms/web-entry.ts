import { isWebWithoutTelegramPlatform } from "../../core/host/plain-browser";
import type { TelegramAuthResponse } from "../../core/session/sign-in-answer";

/* The way in from a plain browser, until its own subsystem brings it: the door is open, nobody is in. */

export const webSignInInsteadOfNoInitData = async (): Promise<boolean> =>
  isWebWithoutTelegramPlatform();

export interface WebEntrance {
  /** From the link in a sign-in letter. */
  emailLink: string | null;
  session: TelegramAuthResponse | null;
}

export async function openWebDoor(isOpen?: boolean): Promise<WebEntrance | null> {
  const mayEnter = isOpen ?? (await webSignInInsteadOfNoInitData());
  return mayEnter ? { emailLink: null, session: null } : null;
}
