import {
  localStorageOrNull,
  readStoredText,
  removeStoredKeys,
  sessionStorageOrNull,
  storedKeys,
  writeStoredText,
} from "../storage";

export interface Account {
  provider: "telegram" | "native";
  accountId: string;
}

/**
 * Ends of a session in which nobody left: the sign-in only got too old. The same person is likely
 * back within a minute, and their texts exist on this device alone, so everything stays in place.
 */
export const SIGN_IN_EXPIRED_REASONS = [
  "api401",
  "coach401",
  "telegram.refused",
  "refresh.auth",
  "entry.refused",
  /** The server refused the stored token or the messenger's data while the app was starting. */
  "boot.refused",
  /** The person goes to the bot to renew the sign-in. */
  "boot.renewal",
  /** The browser's web session ran out. */
  "web.expired",
] as const;

const OWNER_KEY = "sanvel.data.owner";

const OWNED_PREFIXES = [
  "sanvel.bootstrap.",
  "sanvel.draft.", // see `kept-draft.ts`
  "sanvel.accessToken",
  "sanvel.pendingOnboarding",
  "sanvel.legal.accepted",
  "sanvel.coach.queued.",
  "sanvel.coach.pending.",
  "sanvel.textCoach.results.",
  "sanvel.text-coach.draft.",
  "sanvel.prompter.draft.",
  "sanvel.retellPracticeText.",
  "sanvel.speech.library.",
  "sanvel.speech.favorites.",
  "sanvel.welcome.",
  "sanvel.feedback.",
  "sanvel.goal.",
  "sanvel.deeplinkIntent",
  "sanvel.openCourseId",
  "sanvel.leadContentId",
  "sanvel.pendingScreen",
  "sanvel.pendingLeadContentId",
  "sanvel.visitStreak.",
  "sanvel.courses.",
  "sanvel.knowledge.",
  "sanvel.my-practice",
  "sanvel.program.",
  "sanvel.practice.",
  "sanvel.stories.seen",
  "sanvel.valueLoop.",
  "sanvel.tongueCompletions.",
  "sanvel.tongueOpened.",
  "sanvel.tongueCursor.",
  "sanvel.handledStartParam",
  "sanvel.sectionHelp.",
  "sanvel.support.",
  "sanvel.trainer.prefs",
  "sanvel.trainer.introSeen",
];

/** Kept without an account's name by earlier versions. */
const FORMERLY_UNSCOPED_KEYS = [
  "sanvel.pendingOnboarding",
  "sanvel.legal.accepted",
  "sanvel.speech.library.v1",
];

export const scopedKey = (key: string, { provider, accountId }: Account) =>
  `${key}:account:${provider}:${accountId}`;

/**
 * Whatever the storages hold belongs to one account. Called on every change of account, before
 * anybody else hears of it, so that nobody reads what the previous account left.
 */
export function keepDataOfOneOwner(account: Account | null): void {
  const owner = account && `${account.provider}:${account.accountId}`;
  const storedOwner = readStoredText(OWNER_KEY);

  if (owner !== storedOwner) {
    const storages = [localStorageOrNull(), sessionStorageOrNull()];
    for (const storage of storages) {
      if (account && !storedOwner) adoptUnscopedKeys(storage, account);
      else removeStoredKeys(storage, isOwned);
    }
  }
  writeStoredText(OWNER_KEY, owner);
}

/** Somebody has signed in on this device and not out again. */
export const hasDataOwner = () => readStoredText(OWNER_KEY) !== null;

const isOwned = (key: string) => OWNED_PREFIXES.some((prefix) => key.startsWith(prefix));

const isFormerlyUnscoped = (key: string) =>
  !key.includes(":account:") &&
  (FORMERLY_UNSCOPED_KEYS.includes(key) || key.startsWith("sanvel.coach.queued."));

function adoptUnscopedKeys(storage: Storage | null, account: Account): void {
  for (const key of storedKeys(storage).filter(isFormerlyUnscoped)) {
    const ownKey = scopedKey(key, account);
    const isKept =
      readStoredText(ownKey, storage) !== null ||
      writeStoredText(ownKey, readStoredText(key, storage), storage);
    // A full storage refuses the copy; the original is then all there is.
    if (isKept) writeStoredText(key, null, storage);
  }
}
