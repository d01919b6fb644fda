import { type BaseIssue, getDotPath, isValiError } from "valibot";
import { getSessionCorrelationId } from "../api/client-header";
import { isAbortError, isAiConsentDeclined } from "../api/errors";
import { APP_VERSION } from "../app-version";
import { messengerWebApp } from "../host/platform";
import { onAccountChange } from "../store";
import { telemetryCalls } from "./calls";
import { resetIssueContext } from "./issue-context";

/** A fault that the people who build the app should hear of, and its user need not. */
export interface ClientIssue {
  source: IssueSource;
  code: string;
  message: string;
  screen?: string;
  appVersion: string;
  correlationId: string;
  context: Record<string, unknown>;
}

/** "coach" for failed analyses; "api" and "coach" also for the service that changed its address. */
export type IssueSource = "miniapp" | "api" | "coach";

interface IssueReport {
  source: IssueSource;
  code: string;
  message: string;
  screen?: string;
  context?: Record<string, unknown>;
}

interface ErrorReport {
  error: unknown;
  /** Gives way to "api_5xx" when the server is to blame. */
  code: string;
  source: IssueSource;
  screen?: string;
  /** For errors that say nothing themselves. */
  fallbackMessage?: string;
  context?: Record<string, unknown>;
}

interface ChunkFailure {
  chunk: string;
  /** Whether a newer build is out; null when nobody could tell. */
  stale: boolean | null;
  context?: Record<string, unknown>;
}

const USER_REPORT = "user_report";
const MAX_MESSAGE_LENGTH = 400;
const MAX_WAITING = 16;

const CHUNK_FAILURES =
  /dynamically imported module|importing a module script failed|unable to preload css/i;
/** Lost connections and called-off requests: there is nothing to mend in the app. */
const NETWORK_NOISE =
  /failed to fetch|load failed|aborterror|the user aborted|networkerror|the operation was aborted/i;
const CHUNK_FILE = /\/assets\/([\w.-]+?)-[\w-]{8}\.(?:js|mjs|css)/;
/** Names of fields that could hold what somebody said. */
const SPEECH_KEYS = /transcript|heard|recogni[sz]ed/i;
const EXPECTED_CODES = new Set<unknown>(["COACH_LIMIT_REACHED", "COACH_SESSION_ALREADY_EXISTS"]);

let token: string | null = null;
/** Issues from before the sign-in: the server takes them with a token only. */
let waiting: ClientIssue[] = [];
let handleChunkFailure: ((failure: unknown) => void) | null = null;

export function reportClientIssue({ source, code, message, screen, context }: IssueReport): void {
  try {
    if (isBeingReviewed()) return;
    const text = message.trim().slice(0, MAX_MESSAGE_LENGTH);
    if (!text) return;
    // What people write counts, also when they quote an error.
    const isWritten = code === USER_REPORT;
    if (!isWritten && isChunkLoadError(text)) {
      passChunkFailure(text);
      return;
    }
    if (!isWritten && NETWORK_NOISE.test(text)) return;
    const safeContext = Object.entries(context ?? {}).filter(([key]) => !SPEECH_KEYS.test(key));
    const issue = { source, code, message: text, screen, context: Object.fromEntries(safeContext) };
    void send(describeIssue(issue));
  } catch {
    // A report must never become a fault of its own.
  }
}

export function reportError(report: ErrorReport): void {
  const { error, code, source, screen, fallbackMessage = "error", context } = report;
  try {
    if (isChunkLoadError(error)) {
      passChunkFailure(error);
      return;
    }
    if (isIgnorableClientError(error)) return;
    const status = fieldOf(error, "status");
    reportClientIssue({
      source,
      code: typeof status === "number" && status >= 500 ? "api_5xx" : code,
      message: messageOf(error) || fallbackMessage,
      screen,
      context,
    });
  } catch {
    // As above.
  }
}

/** What somebody wrote on the bug-report screen. */
export const reportUserProblem = ({ message, screen }: { message: string; screen: string }) =>
  reportClientIssue({ source: "miniapp", code: USER_REPORT, message, screen });

/** For the recovery from stale builds, which hears of every failed chunk and reports it once. */
export async function reportChunkFailure({ chunk, stale, context }: ChunkFailure): Promise<void> {
  if (isBeingReviewed()) return;
  const name = /^[\w.-]{1,40}$/.test(chunk) ? chunk : "unknown";
  const issue = describeIssue({
    source: "miniapp",
    code: "uncaught",
    message: `Chunk load failed: ${name}`,
    screen: "window",
    context: { ...context, chunk: name, stale },
  });
  await send(issue);
}

/**
 * From here on failed chunks go to the handler, which decides about reports and reloads. It serves
 * the page, not an account, and so outlives a sign-out.
 */
export function setChunkFailureHandler(handler: ((failure: unknown) => void) | null): void {
  handleChunkFailure = handler;
}

export const isChunkLoadError = (failure: unknown) => CHUNK_FAILURES.test(messageOf(failure));

/** The failed file without its hash, as in "TongueTrainer". */
export function chunkNameOf(failure: unknown): string {
  const name = CHUNK_FILE.exec(messageOf(failure))?.[1] ?? "";
  return name && name.length <= 40 ? name : "unknown";
}

/** True for what happens in a working app too: a lost connection, a limit, an expired sign-in. */
export function isIgnorableClientError(error: unknown): boolean {
  if (typeof error !== "object" || error === null) return false;
  if (isAbortError(error) || isAiConsentDeclined(error)) return true;
  if (error instanceof Error && NETWORK_NOISE.test(error.message)) return true;

  const status = fieldOf(error, "status");
  if (status === undefined) return false;
  return status === 401 || status === 429 || EXPECTED_CODES.has(fieldOf(error, "code"));
}

/** The access token of whoever is signed in. What has waited for one leaves at once. */
export function setIssueToken(next: string | null): void {
  token = next;
  if (!token) return;
  const issues = waiting;
  waiting = [];
  for (const issue of issues) void send(issue);
}

export function resetIssueSender(): void {
  token = null;
  waiting = [];
  resetIssueContext();
}

onAccountChange(resetIssueSender);

function passChunkFailure(failure: unknown) {
  if (handleChunkFailure) handleChunkFailure(failure);
  else void reportChunkFailure({ chunk: chunkNameOf(failure), stale: null });
}

async function send(issue: ClientIssue): Promise<void> {
  if (!token) {
    waiting = [...waiting, issue].slice(-MAX_WAITING);
    return;
  }
  try {
    const sender = token;
    const { recordClientIssue } = await telemetryCalls.load();
    await recordClientIssue(sender, issue);
  } catch {
    // The report is lost: sending it again could add to the trouble that it tells of.
  }
}

/** An issue as it is sent, with what is known of the app and the messenger. */
export function describeIssue({
  source,
  code,
  message,
  screen,
  context,
}: IssueReport): ClientIssue {
  const { platform, version } = messengerWebApp() ?? {};
  return {
    source,
    code,
    message,
    ...(screen && { screen }),
    appVersion: APP_VERSION,
    correlationId: getSessionCorrelationId(),
    context: { ...(platform && { platform, tgVersion: version }), ...context },
  };
}

/** Reviewers of the interface open screens that fail on purpose. */
function isBeingReviewed(): boolean {
  try {
    return Boolean(new URLSearchParams(window.location.search).get("ui-review"));
  } catch {
    return false;
  }
}

function messageOf(failure: unknown): string {
  if (isValiError(failure)) return failure.issues.map(unreadableField).join("; ");
  const text = failure instanceof Error ? failure.message : failure;
  return typeof text === "string" ? text.trim() : "";
}

/** An answer's own words stay out of it: they may be somebody's speech. */
const unreadableField = (issue: BaseIssue<unknown>) =>
  `Unreadable answer: ${getDotPath(issue) ?? "the whole"} is no ${issue.expected ?? issue.type}`;

const fieldOf = (error: unknown, name: string): unknown =>
  typeof error === "object" && error !== null
    ? (error as Record<string, unknown>)[name]
    : undefined;
