import { MESSENGER_LINK_DOMAINS } from "./domains";

/** The name of the app's bot in the messenger, without the "@". */
export const botHandle: string = import.meta.env.VITE_BOT_HANDLE || "sanvel_bot";

/** Opens the chat with the bot. With a parameter, it answers to that one first. */
export function botLink(startParam?: string | null): string {
  const chat = `https://${MESSENGER_LINK_DOMAINS[0]}/${botHandle}`;
  const param = startParam?.trim();
  return param ? `${chat}?start=${encodeURIComponent(param)}` : chat;
}
