/*
 * Translates the operations that screens ask for into the paths the API service has for the phone
 * apps. A lookup joins the upper-case method and the path, then tries the site-only list if its
 * switch is on, the one special query, the exact patterns, and at last a map that ignores the
 * query. A miss in all of them means the apps lack the operation: one export answers that with
 * false, the other throws. The tables are built once on loading, and lesson ids get a further
 * check because they are free text.
 */
import { androidSiteParityEnabled } from "../host/shell-switches";
import { NativeOperationUnavailableError } from "../telemetry/section-unavailable";
import { TRAINER_KEYS } from "../trainer-key";

export { guestRequestListed } from "./guest-operations";

/*
 * Screens always ask for what the web has: "GET /v1/me/stats". For the phone apps the API service has
 * the same operations under paths of their own, and not all of them. Only this module knows which;
 * it is loaded in the phone shell alone.
 */

/** Served whatever their query. */
const PLAIN_OPERATIONS = [
  // Home and content
  "GET /v1/home/layout",
  "GET /v1/stories",
  "GET /v1/word-of-day/today",
  "GET /v1/word-of-day/favorites",
  "GET /v1/calendar",
  "GET /v1/ai-mentor/scenarios",
  "GET /v1/practice/today",
  "POST /v1/practice/extra",

  // Account
  "GET /v1/bootstrap",
  "PUT /v1/onboarding/quiz",
  "POST /v1/onboarding/complete",
  "PATCH /v1/me/display-name",
  "GET /v1/me/consents",
  "POST /v1/me/consents",
  "POST /v1/me/link-code",
  "POST /v1/me/account/delete",
  "POST /v1/me/export",
  "POST /v1/me/history/clear",
  "GET /v1/me/invites",
  "GET /v1/me/your-year",

  // Progress and rewards
  "GET /v1/me/stats",
  "GET /v1/me/progress",
  "GET /v1/me/weekly-report",
  "PUT /v1/me/progress/goal",
  "GET /v1/me/achievement-events",
  "GET /v1/me/achievement-progress",
  "GET /v1/me/gamification",
  "GET /v1/me/first-minute",
  "GET /v1/me/practice-skill-extras",
  "POST /v1/me/visit",
  "POST /v1/me/visit/ritual/ack",
  "GET /v1/me/trainer-levels",
  "GET /v1/me/level-challenges",

  // Usage counters
  "GET /v1/me/quotas",
  "POST /v1/me/quotas/consume",
  "POST /v1/me/coach-progress",

  // Trainers
  "GET /v1/trainer/topics",
  "GET /v1/trainer/entry-stats",
  "POST /v1/trainer/rounds/start",
  "POST /v1/trainer/rounds",
  "PATCH /v1/trainer/rounds/rating",
  "GET /v1/me/trainer-rounds",
  "GET /v1/retell/state",
  "GET /v1/retell/text",
  "GET /v1/retell/texts",
  "GET /v1/me/voice-warmup",
  "POST /v1/me/voice-warmup",
  "GET /v1/diction/attempts/summary",
  "POST /v1/diction/attempts",
  "GET /v1/dialogs/catalog",
  "GET /v1/dialogs/hooks",

  // Reminders and notifications
  "GET /v1/me/reminder-prefs",
  "PUT /v1/me/reminder-prefs",
  "POST /v1/me/reminder-first-hour",
  "GET /v1/notifications",
  "GET /v1/notifications/unread-count",
  "POST /v1/notifications/read-all",
  "GET /v1/me/notification-settings",
  "PUT /v1/me/notification-settings",

  // Support and telemetry
  "GET /v1/support/tickets",
  "POST /v1/support/tickets",
  "POST /v1/support/upload-url",
  "POST /v1/client-issues",
  "POST /v1/user-behaviors",

  // League and duels
  "GET /v1/league",
  "POST /v1/league/join",
  "POST /v1/league/leave",
  "PUT /v1/league/nickname",
  "POST /v1/league/blocks",
  "POST /v1/league/reports",
  "GET /v1/duels/games",
  "GET /v1/duels",
  "POST /v1/duels",
  "GET /v2/duels",
  "POST /v1/duel-matchmaking",
  "GET /v1/duel-matchmaking/current",
];

/**
 * The plain operations get their native path by rule. The pairs after them don't follow it: some
 * lead to a differently named path, and others keep the path they have, where the rule would add a
 * second `/native`. Keys carry no query, and a later pair would replace an earlier one with the
 * same key.
 */
const NATIVE_OPERATION_PATHS = new Map([
  ...PLAIN_OPERATIONS.map((operation) => [operation, toNative(pathOf(operation))] as const),
  ["GET /v1/me/visit-streak", "/v1/native/home"],
  ["POST /v1/me/link-claim", "/v1/native/auth/claim"],
  ["GET /v1/legal", "/v1/legal"],
  ["POST /v1/native/push/devices", "/v1/native/push/devices"],
  ["DELETE /v1/native/push/devices", "/v1/native/push/devices"],
]);

/** What a name in a path stands for. */
const PLACEHOLDERS: Record<string, string> = {
  uuid: "[\\dA-Fa-f]{8}(?:-[\\dA-Fa-f]{4}){3}-[\\dA-Fa-f]{12}",
  trainer: TRAINER_KEYS.join("|"),
  lesson: "(?<lesson>[^/?#]+)",
  disposition: "inline|attachment",
  day: "\\d{1,2}",
  slug: "[\\w-]{1,64}",
};

/** Served exactly as they stand here: with another query, or any at all, there is no route. */
const EXACT_OPERATIONS = patternsOf([
  "POST /v1/practice/sessions/:uuid/answers",
  "POST /v1/practice/sessions/:uuid/complete",
  "POST /v1/notifications/:uuid/read",
  "POST /v1/me/achievement-events/:uuid/ack",
  "GET /v1/me/trainer-levels/:trainer",
  "POST /v1/me/trainer-levels/:trainer/ceremony/ack",
  "GET /v1/me/level-challenges/:trainer",
  "POST /v1/me/level-challenges/:trainer/start",
  "POST /v1/me/level-challenges/:trainer/finish",
  "POST /v1/me/level-challenges/:trainer/abandon",
  "POST /v1/me/level-challenges/:trainer/story",
  "GET /v1/support/tickets/:uuid",
  "POST /v1/support/tickets/:uuid/messages",
  "POST /v1/support/tickets/:uuid/read",
  "POST /v1/support/tickets/:uuid/rating",
  "POST /v1/support/tickets/:uuid/handoff",
  "GET /v1/support/tickets/:uuid/messages/:uuid/attachment",
  "POST /v1/live-speech/recordings/:uuid/chunks",

  "GET /v1/duels/:uuid",
  "POST /v1/duels/:uuid/accept",
  "POST /v1/duels/:uuid/rematch",
  "POST /v1/duels/:uuid/answers",
  "GET /v2/duels/:uuid",
  "POST /v2/duels/:uuid/answers",
  "GET /v1/duel-matchmaking/:uuid",
  "POST /v1/duel-matchmaking/:uuid/resolve",
  "POST /v1/duel-matchmaking/:uuid/cancel",
  "POST /v1/duel-matchmaking/:uuid/start",
  "POST /v1/duel-matchmaking/:uuid/confirm",
  "DELETE /v1/league/blocks/duels/:uuid",

  "GET /v1/knowledge/items",
  "GET /v1/knowledge/items/:uuid",
  "GET /v1/knowledge/items/:uuid/media",
  "GET /v1/knowledge/items/:uuid/pdf",
  "GET /v1/knowledge/items/:uuid/pdf?disposition=:disposition",
  "GET /v1/knowledge/items/:uuid/pdf-download-url",
  "POST /v1/knowledge/items/:uuid/progress",
  "GET /v1/knowledge/items/:uuid/video-position",
  "POST /v1/knowledge/items/:uuid/video-position",
  "GET /v1/knowledge/favorites",
  "POST /v1/knowledge/favorites",
  "DELETE /v1/knowledge/favorites/:uuid",
  "GET /v1/knowledge/repeat",
  "PUT /v1/knowledge/:uuid/repeat",
  "DELETE /v1/knowledge/:uuid/repeat",

  "GET /v1/courses",
  "GET /v1/courses/:uuid",
  "GET /v1/courses/:uuid/assessment-submissions",
  "POST /v1/courses/:uuid/assessment-submissions",
  "POST /v1/courses/:uuid/assessment-upload-url",
  "GET /v1/courses/:uuid/rating",
  "PUT /v1/courses/:uuid/rating",
  "POST /v1/courses/:uuid/views",
  "GET /v1/courses/:uuid/waitlist",
  "POST /v1/courses/:uuid/waitlist",
  "GET /v1/courses/:uuid/lessons/:lesson/media",
  "POST /v1/courses/:uuid/lessons/:lesson/progress",
  "POST /v1/courses/:uuid/lessons/:lesson/views",
  "GET /v1/courses/:uuid/lessons/:lesson/video-position",
  "POST /v1/courses/:uuid/lessons/:lesson/video-position",
  "GET /v1/courses/:uuid/lessons/:lesson/attachments/:uuid/pdf",
  "GET /v1/courses/:uuid/lessons/:lesson/attachments/:uuid/pdf?disposition=:disposition",
  "GET /v1/courses/:uuid/lessons/:lesson/attachments/:uuid/pdf-download-url",
]);

/**
 * This one query selects a path of its own, so it is compared as a whole; any other type finds no
 * route.
 */
const TONGUE_TWISTERS = "GET /v1/knowledge/items?type=tongue_twister";

/** What only the Android app from the product's site offers, as the browser does. */
const SITE_PARITY_OPERATIONS = patternsOf([
  "GET /v1/me/program",
  "POST /v1/me/program",
  "POST /v1/me/program/days/:day/steps/:day/complete",
  "POST /v1/me/program/days/:day/repeat",
  "PATCH /v1/me/trajectory",
  "POST /v1/me/app-survey/launch",
  "POST /v1/me/app-survey/impression",
  "POST /v1/me/app-survey/dismiss",
  "POST /v1/me/app-survey/responses",
  "GET /v1/me/feedback-prompt",
  "POST /v1/me/feedback-prompt/dismiss",
  "POST /v1/me/xp/share",
  "GET /v1/me/continue",
  "GET /v1/me/theme",
  "PUT /v1/me/theme",
  "GET /v1/me/moments/voice-compare",
  "POST /v1/onboarding/activate",
  "POST /v1/calendar/:slug/register",
  "POST /v1/word-of-day/:slug/favorite",
  "POST /v1/word-of-day/:slug/remember",
]);

/** The native path of a web operation. Throws, and reports the gap, when there is none. */
export function nativeOperationPath(path: string, method = "GET"): string {
  // The query is part of the lookup, so the same path may be served with one query and refused
  // with another.
  const nativePath = findNativePath(path, method);
  if (!nativePath) throw new NativeOperationUnavailableError(`${method.toUpperCase()} ${path}`);
  return nativePath;
}

/**
 * Uses the same lookup as `nativeOperationPath`, so the two can't disagree, but creates no error
 * for a miss. Screens can ask this before they offer something.
 */
export const supportsNativeOperation = (path: string, method = "GET") =>
  findNativePath(path, method) !== undefined;

function findNativePath(path: string, method: string): string | undefined {
  const operation = `${method.toUpperCase()} ${path}`;
  // The switch is read on each lookup, so a change takes effect without reloading the module. With
  // it on, an operation outside this list still goes on to the tables below.
  if (androidSiteParityEnabled() && isListed(SITE_PARITY_OPERATIONS, operation)) {
    // The patterns all begin with `/v1/`, so the first match is the start of the path:
    // `/v1/me/theme` becomes `/v1/native/site/me/theme`.
    return path.replace("/v1/", "/v1/native/site/");
  }
  if (operation === TONGUE_TWISTERS) return "/v1/native/shared/knowledge/tongue-twisters";
  // The path is passed on whole, because a query that got this far is spelled out in the matching
  // pattern.
  if (isListed(EXACT_OPERATIONS, operation)) return toNative(path);

  // Splits at the first question mark: `GET /v1/me/stats?x=1` gives `GET /v1/me/stats` and `x=1`.
  // A fragment isn't split off; it stays in the key and makes the lookup miss.
  const [, plain = "", query] = /^([^?]*)\??(.*)$/s.exec(operation) ?? [];
  const nativePath = NATIVE_OPERATION_PATHS.get(plain);
  // An empty query is dropped together with its question mark. Without a native path the result is
  // undefined, whatever the query.
  return nativePath && query ? `${nativePath}?${query}` : nativePath;
}

/**
 * Puts `/native` behind the version, so `/v2/duels` becomes `/v2/native/duels`. Courses and
 * knowledge get `/shared` as well: `/v1/courses` ends up as `/v1/native/shared/courses`. The
 * second step looks for what the first one inserted, so their order matters.
 */
function toNative(path: string): string {
  const nativePath = path.replace(/^\/v\d/, "$&/native");
  return nativePath.replace(/\/native(?=\/(courses|knowledge))/, "$&/shared");
}

/**
 * Methods contain no slash, so the first one begins the path.
 */
function pathOf(operation: string): string {
  return operation.slice(operation.indexOf("/"));
}

/**
 * Turns operations into anchored, case-sensitive patterns. It reads `PLACEHOLDERS`, which must
 * therefore be defined above every list compiled here. A name without an entry there would be
 * compiled as the word "undefined", and `:lesson` may appear once per operation, since it becomes
 * a named group.
 */
function patternsOf(operations: string[]): RegExp[] {
  return operations.map((operation) => {
    // The question mark is escaped before the names are filled in, because their patterns contain
    // question marks too and just the first one is replaced. An operation can therefore have a
    // single literal one. The group around each name keeps alternatives such as
    // `inline|attachment` from splitting the whole pattern.
    const source = operation
      .replace("?", "\\?")
      .replace(/:(\w+)/g, (_, name) => `(?:${PLACEHOLDERS[name]})`);
    return new RegExp(`^${source}$`);
  });
}

function isListed(patterns: RegExp[], operation: string): boolean {
  // A failed `exec` gives null, which `find(Boolean)` skips; with no match at all the result is
  // undefined.
  const match = patterns.map((pattern) => pattern.exec(operation)).find(Boolean);
  const lesson = match?.groups?.lesson;
  // The pattern sees the lesson id still encoded, where `%2Fetc` looks like one segment. Decoding
  // it first shows the slash, and the operation counts as not listed. Patterns without a lesson
  // need no second check.
  return match !== undefined && (lesson === undefined || isExactLessonId(decoded(lesson)));
}

/** "" for a broken escape. */
function decoded(segment: string): string {
  try {
    // Throws on a malformed sequence such as `%E0%A4%A`. The empty string returned then is refused
    // by `isExactLessonId`, so a bad escape ends as a missing operation and not as an exception.
    return decodeURIComponent(segment);
  } catch {
    return "";
  }
}

// biome-ignore lint/suspicious/noControlCharactersInRegex: those are what it looks for
const UNSAFE_IN_LESSON_ID = /[\\/%?#\u0000-\u001f\u007f-\u009f]/;

/** Lesson ids are free texts. One that could be taken for another path is refused. */
export function isExactLessonId(id: string): boolean {
  // Dot names would be resolved as folders when the address is parsed. Blanks at either end are
  // refused, while those inside are fine: `урок 1` passes.
  const isOneName = id !== "" && id !== "." && id !== ".." && id.trim() === id;
  // Expects the decoded id, and counts its length in that form; 256 is still accepted. A percent
  // sign left after decoding means the id was encoded twice: `%252F` becomes `%2F` and is refused.
  return isOneName && id.length <= 256 && !UNSAFE_IN_LESSON_ID.test(id);
}
