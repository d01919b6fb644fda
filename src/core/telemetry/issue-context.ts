/*
 * Collects a small snapshot for error reports. Routes, actions and the messenger's sleep and
 * waking are noted in module variables as they happen, and `issueContext` reads them together with
 * the state of the page. Whatever is missing or isn't a plain short value is left out at the end.
 */
import { readBuildId } from "../app-version";
import { messengerWebApp } from "../host/platform";

/** What was going on around an error, told without a word that a person wrote or said. */
export type IssueSnapshot = Partial<
  Record<(typeof SNAPSHOT_KEYS)[number], boolean | number | string>
>;

/**
 * Both the type and the final filter come from this list: a finding whose key isn't here never
 * leaves.
 */
const SNAPSHOT_KEYS = [
  "kind",
  "errName",
  "build",
  "upMs",
  "tgActive",
  "sinceActivatedMs",
  "sinceDeactivatedMs",
  "visibility",
  "sdkRetry",
  "route",
  "lastAction",
] as const;

/** Any other name could have been made up from a text. */
const KNOWN_ERROR_NAMES = new Set([
  "Error",
  "TypeError",
  "SyntaxError",
  "RangeError",
  "ReferenceError",
  "EvalError",
  "URIError",
  "AggregateError",
  "DOMException",
  "AbortError",
  "NotAllowedError",
  "NotFoundError",
  "NotSupportedError",
  "NotReadableError",
  "InvalidStateError",
  "SecurityError",
  "QuotaExceededError",
  "NetworkError",
  "TimeoutError",
  "DataCloneError",
]);

const TAB_ROUTES = new Set(["home", "practice_hub", "courses", "knowledge", "profile"]);
/**
 * Without spaces and at most 40 characters, as for the values of the snapshot.
 */
const PLAIN_WORD = /^[a-z0-9_:.-]{1,40}$/i;

let route: string | undefined;
let lastAction: string | undefined;
let isWatchingMessenger = false;
let activatedAt: number | undefined;
let deactivatedAt: number | undefined;

export function noteIssueRoute(name: string): void {
  // A repeated route is ignored, or it would overwrite an action noted since.
  if (!PLAIN_WORD.test(name) || name === route) return;
  route = name;
  // Cut because the prefix counts too: "open:" and a name of 38 characters make 43, which the
  // final filter would drop.
  lastAction = `${TAB_ROUTES.has(name) ? "tab" : "open"}:${name}`.slice(0, 40);
}

export function noteIssueAction(name: string): void {
  if (PLAIN_WORD.test(name)) lastAction = name;
}

/** Many errors of the messenger come from its sleep and its waking; their times tell them apart. */
export function watchTelegramActivity(): void {
  const webApp = messengerWebApp();
  // Without a messenger the flag stays false, so a later call can still subscribe.
  if (isWatchingMessenger || !webApp?.onEvent) return;
  isWatchingMessenger = true;
  try {
    webApp.onEvent("activated", () => {
      activatedAt = performance.now();
    });
    webApp.onEvent("deactivated", () => {
      deactivatedAt = performance.now();
    });
  } catch {
    // Old messengers know neither event.
  }
}

export function issueContext(kind: string, error: unknown): IssueSnapshot {
  const found: Record<string, unknown> = {};
  try {
    // Tried again with each error, in case the messenger wasn't there at the start.
    watchTelegramActivity();
    const now = performance.now();
    found.kind = kind;
    found.errName = errorName(error);
    found.build = readBuildId();
    found.upMs = roundTo(1000, now);
    found.tgActive = messengerWebApp()?.isActive;
    // Stays undefined until the first waking, and is then left out.
    found.sinceActivatedMs =
      activatedAt === undefined ? undefined : roundTo(100, now - activatedAt);
    found.sinceDeactivatedMs =
      deactivatedAt === undefined ? undefined : roundTo(100, now - deactivatedAt);
    found.route = route;
    found.lastAction = lastAction;
    // The document comes last: if reading it throws, all the findings above are kept.
    found.visibility = document.visibilityState;
    found.sdkRetry = document.querySelector("script[data-telegram-sdk-retry]") ? true : undefined;
  } catch {
    // What was found up to here still helps.
  }
  return Object.fromEntries(
    SNAPSHOT_KEYS.filter((key) => isPlainValue(found[key])).map((key) => [key, found[key]]),
  );
}

/**
 * The flag of the subscription stays, since its handlers live on and a second pair isn't needed.
 */
export function resetIssueContext(): void {
  route = lastAction = activatedAt = deactivatedAt = undefined;
}

function errorName(error: unknown): string | undefined {
  // Anything can be thrown, null and plain texts included.
  const name = (error as { name?: unknown } | null | undefined)?.name;
  if (typeof name !== "string") return undefined;
  return KNOWN_ERROR_NAMES.has(name) ? name : "other";
}

/**
 * To the nearest step: 1260 ms in steps of 100 gives 1300.
 */
const roundTo = (step: number, ms: number) => Math.round(ms / step) * step;

const isPlainValue = (value: unknown) =>
  typeof value === "boolean" ||
  Number.isFinite(value) ||
  (typeof value === "string" && PLAIN_WORD.test(value));
