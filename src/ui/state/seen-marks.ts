import type { MessengerWebApp } from "../../core/host/platform";
import { readStoredText, writeStoredText } from "../../core/storage";
import { readTelegramCloudItem, writeTelegramCloudItem } from "../../core/util/telegram-cloud";

/* What is shown to a person once. The messenger carries these marks over to their next device. */

const SEEN = "1";
const CLOUD_MS = 900;

const welcomeKey = (key: string) => `sanvel.welcome.${key}`;
const welcomeCloudKey = (key: string) =>
  `sanvel_welcome_${key.replace(/[^\w-]/g, "_").slice(0, 96)}`;

/** "intro" for the guide's stories, "lead_" and an id for those around a material from a link. */
export async function isWelcomeSeen(key: string, webApp?: MessengerWebApp): Promise<boolean> {
  if (readStoredText(welcomeKey(key)) === SEEN) return true;
  const isSeen = (await readTelegramCloudItem(webApp, welcomeCloudKey(key), CLOUD_MS)) === SEEN;
  if (isSeen) writeStoredText(welcomeKey(key), SEEN);
  return isSeen;
}

export function markWelcomeSeen(key: string, webApp?: MessengerWebApp): void {
  writeStoredText(welcomeKey(key), SEEN);
  writeTelegramCloudItem(webApp, welcomeCloudKey(key), SEEN);
}
