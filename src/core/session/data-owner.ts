import {
  localStorageOrNull,
  readStoredText,
  removeStoredKeys,
  sessionStorageOrNull,
  storedKeys,
  writeStoredText,
} from "../storage";
import { tokenSubject } from "../token-subject";

export interface Account {
  provider: "telegram" | "native";
  accountId: string;
}

type TokenOwner = Account & { accessToken: string };

/** An account by both names under which things are stored: its id, and its token's (`subjectKey`). */
export interface NamedAccount extends Account {
  subject: string | null;
}

export const namedAccount = ({ provider, accountId, accessToken }: TokenOwner): NamedAccount => ({
  provider,
  accountId,
  subject: tokenSubject(accessToken),
});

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

interface OnlyCopy {
  /** With a colon at its end, the account of the token follows (`subjectKey`); else see `scopedKey`. */
  prefix: string;
  /** Speech or analyses: gone with the history of analyses, too. */
  holdsSpeech?: true;
}

/**
 * What somebody said, wrote or earned, and only this device has. It lies under its account's name, and
 * stays when a sign-in runs out or another account opens the app. It ends when it was sent, when its
 * author throws it away or signs out, and, where it holds speech, with the history of analyses.
 * Recordings lie in a database of their own (`voice/offline`), by the same rules.
 */
const ONLY_COPIES: readonly OnlyCopy[] = [
  { prefix: "sanvel.draft.coach.rewrite.", holdsSpeech: true },
  { prefix: "sanvel.draft.take.", holdsSpeech: true },
  { prefix: "sanvel.draft." }, // see `kept-draft.ts`
  { prefix: "sanvel.pendingOnboarding" },
  { prefix: "sanvel.text-coach.draft." },
  { prefix: "sanvel.prompter.draft." },
  { prefix: "sanvel.speech.library." },
  { prefix: "sanvel.speech.favorites.v1:" },
  { prefix: "sanvel.courses.essay." },
  { prefix: "sanvel.unsentPractice.v1:" },
];

/** Copies and marks: they go with every change of account, as does an only copy without a name. */
const COPIES = [
  "sanvel.bootstrap.",
  "sanvel.accessToken",
  "sanvel.legal.accepted",
  "sanvel.coach.queued.",
  "sanvel.coach.pending.",
  "sanvel.textCoach.results.",
  "sanvel.retellPracticeText.",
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
 * Copies and marks belong to one account. Called on every change of account, before anybody else
 * hears of it, so that nobody reads what the previous account left.
 */
export function keepDataOfOneOwner(account: Account | null): void {
  const owner = account && `${account.provider}:${account.accountId}`;
  const storedOwner = readStoredText(OWNER_KEY);

  if (owner !== storedOwner) {
    for (const storage of bothStorages()) {
      if (account && !storedOwner) adoptUnscopedKeys(storage, account);
      else removeStoredKeys(storage, (key) => isCopy(key) || isUnnamed(key));
    }
  }
  writeStoredText(OWNER_KEY, owner);
}

/** Somebody has signed in on this device and not out again. */
export const hasDataOwner = () => readStoredText(OWNER_KEY) !== null;

const onlyCopyOf = (key: string) => ONLY_COPIES.find(({ prefix }) => key.startsWith(prefix));

const isCopy = (key: string) => !onlyCopyOf(key) && COPIES.some((prefix) => key.startsWith(prefix));

export function isUnnamed(key: string): boolean {
  const kind = onlyCopyOf(key);
  return kind !== undefined && !kind.prefix.endsWith(":") && !key.includes(":account:");
}

/** The same key of an only copy for the other account; null where it isn't the first one's. */
export function renamedKey(key: string, from: NamedAccount, to: NamedAccount): string | null {
  const kind = onlyCopyOf(key);
  if (!kind) return null;
  if (kind.prefix.endsWith(":")) return renamedSubject(key, kind.prefix, from, to);
  const former = scopedKey("", from);
  return key.endsWith(former) ? key.slice(0, -former.length) + scopedKey("", to) : null;
}

export function renamedSubject(
  key: string,
  prefix: string,
  from: NamedAccount,
  to: NamedAccount,
): string | null {
  const former = prefix + from.subject;
  if (!from.subject || !to.subject || !`${key}:`.startsWith(`${former}:`)) return null;
  return prefix + to.subject + key.slice(former.length);
}

export const bothStorages = () => [localStorageOrNull(), sessionStorageOrNull()];

/** For whoever signs out by their own press, after they were asked. */
export function dropOnlyCopies(leaver: TokenOwner): void {
  const owner = namedAccount(leaver);
  for (const storage of bothStorages())
    removeStoredKeys(storage, (key) => renamedKey(key, owner, owner) !== null);
}

/** With the history of analyses. */
export function dropKeptSpeech(speaker: TokenOwner): void {
  const owner = namedAccount(speaker);
  for (const storage of bothStorages()) {
    removeStoredKeys(
      storage,
      (key) => renamedKey(key, owner, owner) !== null && onlyCopyOf(key)?.holdsSpeech === true,
    );
  }
}

const isFormerlyUnscoped = (key: string) =>
  !key.includes(":account:") &&
  (FORMERLY_UNSCOPED_KEYS.includes(key) || key.startsWith("sanvel.coach.queued."));

function adoptUnscopedKeys(storage: Storage | null, account: Account): void {
  for (const key of storedKeys(storage).filter(isFormerlyUnscoped))
    moveKey(storage, key, scopedKey(key, account));
}

export function moveKey(storage: Storage | null, key: string, newKey: string): void {
  const isKept =
    readStoredText(newKey, storage) !== null ||
    writeStoredText(newKey, readStoredText(key, storage), storage);
  // A full storage refuses the copy; the original is then all there is.
  if (isKept) writeStoredText(key, null, storage);
}
