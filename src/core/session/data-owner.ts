import {
  localStorageOrNull,
  readStoredText,
  removeStoredKeys,
  sessionStorageOrNull,
  storedKeys,
  writeStoredText,
} from "../storage";
import { tokenSubject } from "../token-subject";
import { createListeners } from "../util/listeners";
import { readKeptAt } from "./kept-time";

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
  /**
   * In the question before a sign-out: "черновики: 2". Several kinds may share one; null is too little
   * to ask about.
   */
  name: string | null;
  /** Speech or analyses: gone with the history of analyses, too. */
  holdsSpeech?: true;
  /** Items with this field stay in the server's history, so nobody is asked about them at a sign-out. */
  servedWith?: string;
}

/** Only their list: they lie in the database of `voice/offline`, which ends them by the same rules. */
const RECORDINGS = "sanvel.offlineTakes.index.v1:";

/**
 * What somebody said, wrote or earned, and only this device has. It lies under its account's name, and
 * stays when a sign-in runs out or another account opens the app. It ends when it was sent, when its
 * author throws it away or signs out, and, where it holds speech, with the history of analyses.
 * The first line that fits a key counts.
 */
export const ONLY_COPIES: readonly OnlyCopy[] = [
  { prefix: RECORDINGS, name: "неотправленные записи", holdsSpeech: true },
  { prefix: "sanvel.unsentPractice.v1:", name: "неотправленные занятия" },
  { prefix: "sanvel.speech.favorites.v1:", name: "сохранённые речи" },
  { prefix: "sanvel.speech.library.", name: "прошлые тексты" },
  {
    prefix: "sanvel.textCoach.results.v2:",
    name: "новые версии речей",
    holdsSpeech: true,
    servedWith: "analysis",
  },
  { prefix: "sanvel.draft.coach.rewrite.", name: "черновики", holdsSpeech: true },
  { prefix: "sanvel.draft.take.", name: "неотправленные записи", holdsSpeech: true },
  { prefix: "sanvel.draft.problems", name: "неотправленные сообщения" },
  { prefix: "sanvel.draft.support.outgoing.", name: "неотправленные сообщения" },
  { prefix: "sanvel.draft.films", name: null },
  { prefix: "sanvel.draft.courses.question", name: null },
  { prefix: "sanvel.draft.courses.end", name: null },
  { prefix: "sanvel.draft.", name: "черновики" }, // see `kept-draft.ts`
  { prefix: "sanvel.text-coach.draft.", name: "черновики" },
  { prefix: "sanvel.text-coach.heard.", name: "черновики", holdsSpeech: true },
  { prefix: "sanvel.prompter.draft.", name: "черновики" },
  { prefix: "sanvel.courses.essay.", name: "черновики" },
  { prefix: "sanvel.my-practice.draft.", name: "черновики" },
  { prefix: "sanvel.my-practice.pending.", name: "неотправленные ответы" },
  { prefix: "sanvel.pendingOnboarding", name: "неотправленные ответы" },
  { prefix: "sanvel.support.", name: "черновики" }, // of earlier versions, until support is opened
];

/** Copies and marks: they go with every change of account, as does an only copy without a name. */
const COPIES = [
  "sanvel.bootstrap.",
  "sanvel.accessToken",
  "sanvel.legal.accepted",
  "sanvel.coach.queued.",
  "sanvel.coach.pending.",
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
  "sanvel.trainer.prefs",
  "sanvel.trainer.introSeen",
];

/** Kept without an account's name by earlier versions. */
const FORMERLY_UNNAMED = [
  "sanvel.pendingOnboarding",
  "sanvel.legal.accepted",
  "sanvel.speech.library.v1",
  "sanvel.coach.queued.",
  "sanvel.my-practice.draft.",
  "sanvel.my-practice.pending.",
  "sanvel.support.",
];

const ownerOf = ({ provider, accountId }: Account) => `${provider}:${accountId}`;

export const scopedKey = (key: string, account: Account) => `${key}:account:${ownerOf(account)}`;

/**
 * Copies and marks belong to one account. Called on every change of account, before anybody else
 * hears of it, so that nobody reads what the previous account left.
 */
export function keepDataOfOneOwner(account: Account | null): void {
  const owner = account && ownerOf(account);
  const formerOwner = readStoredText(OWNER_KEY);
  for (const storage of bothStorages()) {
    nameUnnamedKeys(storage, formerOwner ?? owner);
    if (formerOwner && owner !== formerOwner)
      removeStoredKeys(storage, (key) => isCopy(key) || isUnnamed(key));
  }
  writeStoredText(OWNER_KEY, owner);
}

/** Somebody has signed in on this device and not out again. */
export const hasDataOwner = () => readStoredText(OWNER_KEY) !== null;

export const bothStorages = () => [localStorageOrNull(), sessionStorageOrNull()];

const onlyCopyOf = (key: string) => ONLY_COPIES.find(({ prefix }) => key.startsWith(prefix));

const isCopy = (key: string) => !onlyCopyOf(key) && COPIES.some((prefix) => key.startsWith(prefix));

const isNamed = (key: string) =>
  onlyCopyOf(key)?.prefix.endsWith(":") === true || key.includes(":account:");

export const isUnnamed = (key: string) => onlyCopyOf(key) !== undefined && !isNamed(key);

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

function isOnlyCopyOf(owner: TokenOwner): (key: string) => boolean {
  const named = namedAccount(owner);
  return (key) => renamedKey(key, named, named) !== null;
}

/**
 * What a person would lose, as the question before it says: "сохранённые речи: 3, черновики: 1". Empty
 * when there is nothing.
 */
export function listOnlyCopies(owner: TokenOwner, { onlySpeech = false } = {}): string {
  const counts = new Map(ONLY_COPIES.map(({ name }) => [name, 0]));
  for (const storage of bothStorages()) {
    for (const key of storedKeys(storage).filter(isOnlyCopyOf(owner))) {
      const kind = onlyCopyOf(key);
      if (!kind || (onlySpeech && !kind.holdsSpeech)) continue;
      const servedWith = onlySpeech ? undefined : kind.servedWith;
      const count = countItems(readStoredText(key, storage), servedWith);
      counts.set(kind.name, (counts.get(kind.name) ?? 0) + count);
    }
  }
  const found = [...counts].filter(([name, count]) => name !== null && count > 0);
  return found.map(([name, count]) => `${name}: ${count}`).join(", ");
}

const isBlank = (value: unknown) => typeof value === "string" && value.trim() === "";

/** A list counts by its items. What is too old to be read any more, or without a word, doesn't count. */
function countItems(text: string | null, servedWith = ""): number {
  if (!text || isBlank(text)) return 0;
  let stored: unknown;
  try {
    stored = JSON.parse(text);
  } catch {
    // Some texts are kept as they are.
    return 1;
  }
  const isOver = (at: unknown) => typeof at === "number" && readKeptAt(at) === null;
  // A kept draft has its value beside its time.
  const { at: savedAt, value = stored } = Object(stored);
  if (isOver(savedAt)) return 0;
  const items: unknown[] = Array.isArray(value) ? value : [value];
  return items.filter((item) => {
    const { at, keptAt = at, text: written, [servedWith]: served } = Object(item);
    return !served && !isBlank(item) && !isBlank(written) && !isOver(keptAt);
  }).length;
}

/** For whoever signs out by their own press, after they were asked. */
export function dropOnlyCopies(owner: TokenOwner): void {
  for (const storage of bothStorages()) removeStoredKeys(storage, isOnlyCopyOf(owner));
}

const keptSpeechDropped = createListeners();
/** An open screen forgets what it still shows of it, or it would come back to the device. */
export const onKeptSpeechDropped = keptSpeechDropped.add;

/** With the history of analyses. */
export function dropKeptSpeech(owner: TokenOwner): void {
  const isOwn = isOnlyCopyOf(owner);
  for (const storage of bothStorages()) {
    removeStoredKeys(storage, (key) => isOwn(key) && onlyCopyOf(key)?.holdsSpeech === true);
  }
  keptSpeechDropped.tell();
}

/** What would be lost with the device's storage, and belongs to none but this account. */
export function isOnlyCopyForMove(owner: TokenOwner): (key: string) => boolean {
  const isOwn = isOnlyCopyOf(owner);
  return (key) => !key.startsWith(RECORDINGS) && (isOwn(key) || isUnnamed(key));
}

/** Whatever the app keeps on this device, but for what other accounts would lose. */
export function dropAllOfDeletedAccount(owner: TokenOwner | null): void {
  const isOwn = owner ? isOnlyCopyOf(owner) : () => false;
  for (const storage of bothStorages()) {
    removeStoredKeys(storage, (key) => {
      const isOfOthers = onlyCopyOf(key) && isNamed(key) && !isOwn(key);
      return /^sanvel[._]/.test(key) && !isOfOthers;
    });
  }
}

function nameUnnamedKeys(storage: Storage | null, owner: string | null): void {
  if (!owner) return;
  for (const key of storedKeys(storage)) {
    const isFound = FORMERLY_UNNAMED.some((prefix) => key.startsWith(prefix));
    if (isFound && !key.includes(":account:")) moveKey(storage, key, `${key}:account:${owner}`);
  }
}

export function moveKey(storage: Storage | null, key: string, newKey: string): void {
  const isKept =
    readStoredText(newKey, storage) !== null ||
    writeStoredText(newKey, readStoredText(key, storage), storage);
  // A full storage refuses the copy; the original is then all there is.
  if (isKept) writeStoredText(key, null, storage);
}
