import { HOUR_MS } from "../../core/app-day";
import type { MessengerWebApp } from "../../core/host/platform";
import { readStoredText, writeStoredText } from "../../core/storage";
import { onAccountChange } from "../../core/store";
import { readTelegramCloudItem, writeTelegramCloudItem } from "../../core/util/telegram-cloud";

/* What is shown to a person once. The messenger carries these marks over to their next device. */

interface Mark {
  key: string;
  cloudKey: string;
}

type WebApp = MessengerWebApp | null;

const SEEN = "1";
const CLOUD_MS = 900;

const isMarkedHere = ({ key }: Mark) => readStoredText(key) === SEEN;
const markHere = ({ key }: Mark) => void writeStoredText(key, SEEN);

async function isMarkedAnywhere(mark: Mark, webApp?: WebApp): Promise<boolean> {
  if (isMarkedHere(mark)) return true;
  const isSeen = (await readTelegramCloudItem(webApp, mark.cloudKey, CLOUD_MS)) === SEEN;
  if (isSeen) markHere(mark);
  return isSeen;
}

function markEverywhere(mark: Mark, webApp?: WebApp) {
  markHere(mark);
  void writeTelegramCloudItem(webApp, mark.cloudKey, SEEN);
}

const welcomeMark = (key: string): Mark => ({
  key: `sanvel.welcome.${key}`,
  cloudKey: `sanvel_welcome_${key.replace(/[^\w-]/g, "_").slice(0, 96)}`,
});

/** "intro" for the guide's stories, "lead_" and an id for those around a material from a link. */
export const isWelcomeSeen = (key: string, webApp?: WebApp): Promise<boolean> =>
  isMarkedAnywhere(welcomeMark(key), webApp);

export const markWelcomeSeen = (key: string, webApp?: WebApp): void =>
  markEverywhere(welcomeMark(key), webApp);

/** The first section whose help opened by itself: no other one does so after it. */
const INTRO: Mark = { key: "sanvel.sectionHelp.intro", cloudKey: "sanvel_section_help_intro" };

/** Holds also where the device keeps nothing. */
let isIntroKnown = false;
onAccountChange(() => {
  isIntroKnown = false;
});

export function isIntroSeen(): boolean {
  isIntroKnown ||= isMarkedHere(INTRO);
  return isIntroKnown;
}

/** Asks the messenger, too. */
export async function checkIntroSeen(webApp?: WebApp): Promise<boolean> {
  const isSeen = isIntroSeen() || (await isMarkedAnywhere(INTRO, webApp));
  if (isSeen) isIntroKnown = true;
  return isIntroKnown;
}

export function markIntroSeen(webApp?: WebApp): void {
  isIntroKnown = true;
  markEverywhere(INTRO, webApp);
}

const NEWCOMER_MS = HOUR_MS;

/** Whoever has been here for an hour knows their way, also on a new device. */
export function markIntroSeenByAge(
  { onboardingCompleted, createdAt }: { onboardingCompleted: boolean; createdAt?: string | null },
  now = Date.now(),
): boolean {
  const isNewcomer = !(now - Date.parse(createdAt ?? "") >= NEWCOMER_MS);
  if (!onboardingCompleted || isNewcomer) return false;
  isIntroKnown = true;
  markHere(INTRO);
  return true;
}

const OPT_IN_KEY = "sanvel.valueLoop.optinAsked.v1";

/** The offer of reminders. Where it can't be noted, it would come again and again: so never. */
export function isOptInUnasked(): boolean {
  try {
    return localStorage.getItem(OPT_IN_KEY) !== SEEN;
  } catch {
    return false;
  }
}

export const markOptInAsked = (): void => void writeStoredText(OPT_IN_KEY, SEEN);
