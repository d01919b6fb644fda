/*
 * Moves a guest who is already using the app to an account of their own, and drives the sheet that
 * asks for it. signInFromGuest gets a grant from the shell and hands it to runSignIn; if the
 * shell's call fails, resumeGuest starts the guest again. createGuestAsk wraps this in the sheet's
 * state and turns the outcome into a closed sheet or an error text. All of it works on one shared
 * gate core, whose isInFlight flag refuses a second attempt, while the attempt's own handle tells
 * whether a late answer still counts.
 */
import {
  type NativeSessionGrant,
  nativeSessionBridge,
  nativeSessionPlugin,
  validateNativeSessionReply,
} from "../../core/session/native-bridge";
import {
  currentSession,
  isGuestSession,
  type SessionRecord,
  staleSessionSite,
} from "../../core/session/scope";
import { clearStoredSession } from "../../core/session/sign-in";
import { spendLastTap } from "../guest/guest-prompt";
import type { GuestSignInOutcome, SignInRequest } from "../guest/guest-sign-in";
import { beginMove } from "./belongings";
import { beginAttempt, type GateCore } from "./gate-core";
import { hasTelegramWay } from "./gate-state";
import { askShell, enter, outcomeOf, runSignIn } from "./run-sign-in";
import { SIGN_IN_COPY } from "./sign-in-copy";
import { signInErrorCode, wayFailedText } from "./sign-in-errors";
import { startSignInTrace } from "./sign-in-trace";

/** A guest who is inside the app already takes one of the ways in. */
export async function signInFromGuest(
  core: GateCore,
  request: SignInRequest,
): Promise<GuestSignInOutcome> {
  const guest = currentSession();
  const { signOutPending, googleOffered } = core.state.get();
  const isOffered =
    (request.kind !== "google" || googleOffered) &&
    (request.kind !== "telegram" || hasTelegramWay(core.state.get()));
  if (!core.isMounted || !guest?.guest || core.isInFlight || signOutPending || !isOffered)
    return "failed";
  // Raised before the first await, so a second tap already finds it at the guard above.
  core.isInFlight = true;
  const own = beginAttempt(core);
  const trace = startSignInTrace(request.kind, nativeSessionPlugin);

  let grant: NativeSessionGrant;
  beginMove(guest);
  try {
    trace.mark("native_call_start");
    grant = validateNativeSessionReply(await askShell(request));
    trace.mark("native_call_done");
    // Not awaited: storing and sending the record must not hold up the sign-in.
    void trace.end("ok");
    // Another attempt has taken over meanwhile, so this grant is dropped. The sheet shows no error
    // for "cancelled".
    if (!own.isCurrent()) return "cancelled";
  } catch (error) {
    const code = signInErrorCode(error);
    const site = staleSessionSite(error) ?? undefined;
    trace.mark("failed", { errorCode: code, site });
    void trace.end(outcomeOf(code), code, site);
    if (!own.isCurrent()) return "cancelled";
    // Awaited before returning, because the sheet looks at openFailure right after the outcome.
    await resumeGuest(core, guest, own.isCurrent);
    return outcomeOf(code);
  } finally {
    // An older attempt that ends late must not lower the flag of a newer one. This also runs on
    // success, before runSignIn starts.
    if (own.isLatest()) core.isInFlight = false;
  }

  // With the same account id the guest's app can stay open; with another id its screens are closed
  // before the grant is handed over.
  const isOther = grant.userId !== guest.accountId;
  const isIn = await runSignIn(
    core,
    async () => {
      if (isOther) await closeGuestApp(core);
      return grant;
    },
    { provider: request.kind },
  );
  core.set({ guestSwitching: false });
  return isIn ? "saved" : "failed";
}

/** What its screens save as they close is still the guest's, and goes along. */
async function closeGuestApp(core: GateCore): Promise<void> {
  core.set({ ready: null, guestSwitching: true });
  // A timeout without a delay lets the work already queued run, so the screens can react to the
  // cleared state first.
  await new Promise((resolve) => setTimeout(resolve));
}

/** A sign-in that failed may have cost the phone its guest. */
async function resumeGuest(
  core: GateCore,
  guest: SessionRecord,
  isCurrent: () => boolean,
): Promise<void> {
  try {
    const grant = validateNativeSessionReply(await nativeSessionBridge().startGuest());
    if (!isCurrent()) return;
    // A guest with another account id is not the one who was here, so it goes the same way as a
    // failed call.
    if (!grant.guest || grant.userId !== guest.accountId) throw new Error("INVALID_RESPONSE");
    enter(core, grant);
  } catch {
    if (!isCurrent()) return;
    clearStoredSession("guest.restore");
    const openFailure = SIGN_IN_COPY.notOpened;
    core.set({ ready: null, showSignIn: true, error: null, openFailure });
  }
}

/** The sheet that asks a guest to sign in. */
export function createGuestAsk(core: GateCore) {
  let wantsAppleRetry = false;

  function askSignIn(): void {
    if (core.isMounted && isGuestSession() && !core.state.get().askOpen)
      core.set({ error: null, askOpen: true });
  }

  async function askSheetSignIn(request: SignInRequest): Promise<void> {
    if (core.isInFlight) return;
    core.set({ error: null, busy: true, busyProvider: request.kind });
    const outcome = await signInFromGuest(core, request);
    core.set({ busy: false, busyProvider: null });
    // Read afresh after the attempt, which may have set either of them.
    const { error, openFailure } = core.state.get();
    if (outcome === "saved") core.set({ askOpen: false });
    // With the app gone, the door says by itself what has failed.
    if (outcome === "timeout" && !openFailure) core.set({ error: SIGN_IN_COPY.timedOut });
    if (outcome === "failed" && !openFailure)
      core.set({ error: error ?? wayFailedText(request.kind) });
    const isRetried = wantsAppleRetry;
    // Cleared before the retry and after any outcome, so one request gives at most one more
    // attempt.
    wantsAppleRetry = false;
    if (isRetried && outcome === "cancelled" && request.kind === "apple") {
      await askSheetSignIn(request);
    }
  }

  function closeAsk(): void {
    if (core.isInFlight) return;
    spendLastTap();
    core.set({ error: null, askOpen: false });
  }

  return {
    askSignIn,
    askSheetSignIn,
    closeAsk,
    requestAppleRetry() {
      // Read only when an attempt ends; set while none runs, it waits for the end of the next one.
      wantsAppleRetry = true;
    },
  };
}
