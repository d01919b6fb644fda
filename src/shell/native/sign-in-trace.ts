/*
 * Collects timed steps in memory, joins them into one compact text and keeps the records in a
 * stored list, from which they go out as client issues. The slow timer and end both run through
 * record, which adds the shell's steps, stores the result and tries to flush at once.
 * flushSignInTraces sends the list with the current session's token and removes just the records
 * that went through. Failures of the shell's calls and of sending are caught here, so they cost
 * some detail or a delay.
 */
import * as v from "valibot";
import { loadNativeShellInfo } from "../../core/host/shell-info";
import type { NativeSessionPlugin } from "../../core/session/native-bridge";
import { currentSession } from "../../core/session/scope";
import { readStoredJson, writeStoredText } from "../../core/storage";
import { telemetryCalls } from "../../core/telemetry/calls";
import { describeIssue } from "../../core/telemetry/issues";

/*
 * Where a sign-in on the phone stalls or fails: one record for each attempt, of the page's steps and the
 * shell's. They wait on the device until somebody is signed in, and never touch the sign-in itself.
 */

const SIGN_IN_TRACE_KEY = "sanvel.signInTrace.v1";
const SLOW_AFTER_MS = 20_000;
const MAX_STORED = 30;
const MAX_STEPS_LENGTH = 1200;

/**
 * Stored lists are checked against this shape too: a new required field would make readStored drop
 * what was kept without it.
 */
const signInTrace = v.object({
  provider: v.string(),
  outcome: v.picklist(["ok", "cancelled", "timeout", "failed", "slow"]),
  stage: v.string(),
  elapsedMs: v.number(),
  errorCode: v.nullable(v.string()),
  /** Where in the code the session was found to be another one. */
  staleSite: v.nullable(v.string()),
  buildNumber: v.nullable(v.string()),
  steps: v.string(),
});
type SignInTrace = v.InferOutput<typeof signInTrace>;

interface StepDetails {
  status?: string | number;
  ms?: number;
  errorCode?: string;
  site?: string;
}

export function startSignInTrace(provider: string, getSessionPlugin: () => NativeSessionPlugin) {
  const startedAt = Date.now();
  const elapsed = () => Date.now() - startedAt;
  const steps = ["tap@0"];
  let stage = "tap";

  async function record(
    outcome: SignInTrace["outcome"],
    read: "peekSignInTrace" | "takeSignInTrace",
    { errorCode, site }: StepDetails = {},
  ) {
    // Stage, time and page steps are fixed before the awaits below, so marks made during them
    // don't slip into this record.
    const trace = {
      provider: traceToken(provider),
      outcome,
      stage,
      elapsedMs: elapsed(),
      errorCode: errorCode ? traceToken(errorCode) : null,
      staleSite: site ? traceToken(site) : null,
    };
    const pageSteps = [...steps];
    const nativeSteps = await readNativeSteps(getSessionPlugin, read);
    const info = await loadNativeShellInfo().catch(() => null);
    const all = [...pageSteps, nativeSteps].filter(Boolean).join("|");
    // The list is read after the awaits and written back in the same run, so a record stored
    // meanwhile isn't overwritten. An overlong step text loses its beginning, as the latest steps
    // tell where it stopped.
    store([
      ...readStored(),
      { ...trace, buildNumber: info?.build ?? null, steps: all.slice(-MAX_STEPS_LENGTH) },
    ]);
    await flushSignInTraces();
  }
  // The attempt goes on after this, so one that takes longer than 20 seconds leaves two records:
  // "slow" and its real outcome.
  const slow = setTimeout(() => void record("slow", "peekSignInTrace"), SLOW_AFTER_MS);

  return {
    mark(next: string, details: StepDetails = {}) {
      stage = traceToken(next);
      // A failure marked after 20 seconds with ms 7 and code "NO NET" gives
      // "failed@20000:7ms/NONET".
      steps.push(`${stage}@${elapsed()}${detailText(details)}`);
    },
    end(
      outcome: Exclude<SignInTrace["outcome"], "slow">,
      errorCode?: string,
      site?: string,
    ): Promise<void> {
      clearTimeout(slow);
      return record(outcome, "takeSignInTrace", { errorCode, site });
    },
  };
}

/**
 * Shared by the whole page: a second flush during the first would send the same records twice.
 */
let isFlushing = false;

/** Sends what waits. Whatever fails, or comes meanwhile, stays for the next time. */
export async function flushSignInTraces(): Promise<void> {
  const session = currentSession();
  const waiting = readStored();
  if (isFlushing || !session || waiting.length === 0) return;
  isFlushing = true;
  // Records are matched by their JSON text, because the list is read anew after sending and holds
  // other objects.
  const sent = new Set<string>();
  try {
    for (const trace of waiting) {
      const issue = describeIssue({
        source: "miniapp",
        code: "uncaught",
        message: `native_sign_in_step: ${trace.provider}/${trace.outcome}`,
        screen: "native-sign-in",
        context: trace,
      });
      try {
        // Loaded inside the try, so a failed load also leaves the record waiting. The loop goes on
        // to the next one.
        const { recordClientIssue } = await telemetryCalls.load();
        await recordClientIssue(session.accessToken, issue);
        sent.add(JSON.stringify(trace));
      } catch {
        // It stays.
      }
    }
    // Read again rather than taken from the first list, which would lose records added while
    // sending.
    store(readStored().filter((trace) => !sent.has(JSON.stringify(trace))));
  } finally {
    isFlushing = false;
  }
}

/**
 * Strips the signs that divide the text ("|", "@", ":" and "/"), so no value can break a step
 * apart.
 */
const traceToken = (text: string | number) =>
  String(text)
    .replace(/[^\w.-]/g, "")
    .slice(0, 40);

function detailText({ status, ms, errorCode, site }: StepDetails): string {
  const details = [status, ms === undefined ? ms : `${ms}ms`, errorCode, site];
  // Tests for undefined and empty text, not for falsy values, so a duration of 0 still shows as
  // "0ms".
  const given = details.filter((detail) => detail !== undefined && detail !== "");
  return given.length > 0 ? `:${given.map((detail) => traceToken(detail ?? "")).join("/")}` : "";
}

const nativeSteps = v.object({
  steps: v.array(
    v.object({
      stage: v.string(),
      atMs: v.number(),
      status: v.optional(v.union([v.string(), v.number()])),
      ms: v.optional(v.number()),
      errorCode: v.optional(v.string()),
    }),
  ),
});

async function readNativeSteps(
  getSessionPlugin: () => NativeSessionPlugin,
  read: "peekSignInTrace" | "takeSignInTrace",
): Promise<string> {
  try {
    // A shell without the method gives undefined, which fails the parse like a malformed reply.
    // Either way the shell's part is empty and the page's steps remain.
    const { steps } = v.parse(nativeSteps, await getSessionPlugin()[read]?.());
    return steps
      .map(({ stage, atMs, ...details }) => {
        // The "n." sets the shell's steps apart from the page's; -3 becomes 0 and 40.4 becomes 40.
        return `n.${traceToken(stage)}@${Math.max(0, Math.round(atMs))}${detailText(details)}`;
      })
      .join("|");
  } catch {
    return "";
  }
}

const readStored = () =>
  readStoredJson(SIGN_IN_TRACE_KEY, (stored) => {
    // One record that doesn't fit makes the whole list count as empty.
    const traces = v.safeParse(v.array(signInTrace), stored);
    return traces.success ? traces.output.slice(-MAX_STORED) : [];
  });

function store(traces: SignInTrace[]): void {
  const kept = traces.slice(-MAX_STORED);
  writeStoredText(SIGN_IN_TRACE_KEY, kept.length > 0 ? JSON.stringify(kept) : null);
}
