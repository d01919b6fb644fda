/*
 * Carries one sign-in or restore from the phone's reply to an open app. The reply is validated and
 * entered as the current session, then the bootstrap bundle is fetched and handed over as ready,
 * which is what opens the app. After a page reload a saved copy may open first, with the fetched
 * bundle following as news. Each wait is followed by a check that the attempt still counts, and
 * failures end in takeFailure, which picks the message and what is offered next.
 */
import { type BootstrapBundle, getBootstrap } from "../../api/start/bootstrap";
import { peekBootstrapCopy } from "../../api/start/bootstrap-stored";
import { markBootReady, markBootStart } from "../../core/boot-marks";
import { markGuestSaved } from "../../core/guest-saved";
import { storeAccessToken } from "../../core/session/access-token";
import {
  type NativeSessionGrant,
  nativeSessionBridge,
  nativeSessionPlugin,
  validateNativeSessionReply,
  withSignInTimeout,
} from "../../core/session/native-bridge";
import {
  assertSessionScope,
  currentSession,
  isGuestSession,
  type SessionRecord,
  setCurrentSession,
  staleSessionSite,
} from "../../core/session/scope";
import { accountSignInResumed, clearStoredSession } from "../../core/session/sign-in";
import { reportClientIssue } from "../../core/telemetry/issues";
import { errorCodeOf } from "../../core/util/error-fields";
import { detectPageReload } from "../../ui/resume/page-reload";
import { publishResumeBundle } from "../../ui/resume/resume-bundle";
import { spendLastTap } from "../guest/guest-prompt";
import type { SignInKind, SignInRequest } from "../guest/guest-sign-in";
import { moveBelongings, rememberGuest } from "./belongings";
import { hasFirstRunSession } from "./first-run-progress";
import { abandonAttempt, beginAttempt, type GateCore } from "./gate-core";
import { forgetDeviceSignIn, markReturningDevice } from "./returning-device";
import {
  type FailedSignIn,
  isSessionRefused,
  mayOpenLater,
  type SignInStep,
  signInErrorCode,
  signInErrorText,
} from "./sign-in-errors";
import { startSignInTrace } from "./sign-in-trace";
import { signInWithTelegramBridge } from "./telegram-sign-in";

/**
 * The long limit is for people who have nothing on screen yet. The short one applies when an open
 * app can go on with the bundle it has.
 */
const BOOTSTRAP_TIMEOUT_MS = 45_000;
const NEWS_TIMEOUT_MS = 10_000;

interface SignInOptions {
  /** None for a restored session and for a guest's start. */
  provider?: SignInKind;
  /**
   * Used only when the attempt fails, where it is passed on to choose the message.
   */
  isGuestStart?: boolean;
}

/** True when somebody is in the app. */
export async function runSignIn(
  core: GateCore,
  call: () => Promise<unknown>,
  { provider, isGuestStart = false }: SignInOptions = {},
): Promise<boolean> {
  // One attempt at a time, and none while a sign-out still waits for the server. A refused call
  // returns false and changes no state.
  if (!core.isMounted || core.isInFlight || core.state.get().signOutPending) return false;
  core.isInFlight = true;
  markBootStart();
  core.set({ busy: true, busyProvider: provider ?? null, error: null });
  if (!provider) core.set({ openFailure: null });
  const own = beginAttempt(core);
  // Taken before enter replaces the session, as afterwards the guest's account id could no longer
  // be read from it.
  const formerGuest = isGuestSession() ? currentSession() : null;
  const trace =
    provider && provider !== "telegram" ? startSignInTrace(provider, nativeSessionPlugin) : null;
  // Where the attempt stands, for errors and reports. A timeout while restoring reads
  // "restore/native" before the reply is accepted and "restore/bootstrap" after.
  let step: SignInStep = "native";
  let isWarm = false;
  // What the trace records if the attempt returns early, with no reply or after being overtaken.
  // Success and failure overwrite it.
  let end: Parameters<NonNullable<typeof trace>["end"]> = ["cancelled"];

  try {
    trace?.mark("native_call_start");
    const reply = await call();
    trace?.mark("native_call_done");
    if (!own.isCurrent()) return false;
    // No reply means that the phone knows nobody, so a session still held here is cleared as well.
    // This is not an error and shows no message.
    if (!reply) {
      if (currentSession()) clearStoredSession("entry.none");
      return false;
    }

    const grant = validateNativeSessionReply(reply);
    // Begun before enter, while the former session is still the current one, and ended only after
    // the bundle has come. Guests have nothing moved.
    const move = grant.guest ? null : moveBelongings(grant, !provider);
    const identity = enter(core, grant);
    own.brought(identity);
    accountSignInResumed();
    const saved = peekBootstrapCopy(identity.accessToken);
    if (own.isLatest()) core.set({ bootStep: "bootstrap", savedBundle: saved });

    // Only a restored member whose saved copy shows finished onboarding may start warm. A press on
    // a provider's button, a guest or a missing copy waits for the server.
    const mayBeWarm = !provider && !grant.guest && saved?.profile.onboardingCompleted === true;
    if (mayBeWarm && own.isLatest() && (await detectPageReload()) && own.isCurrent()) {
      isWarm = true;
      // Detecting the reload took a wait, during which the session could have changed.
      assertSessionScope(identity);
      markBootReady("warm_cache");
      markReturningDevice();
      // Lowered early so that somebody in the warm app can sign out while the bundle is still
      // being fetched.
      core.isInFlight = false;
      core.set({ stageOverApp: false, returning: false, busy: false });
      handOver(core, saved);
    }

    step = "bootstrap";
    trace?.mark("bootstrap_start");
    const startedAt = Date.now();
    // A guest who has just got an account is in their own app already. It goes on without news.
    const ownApp = isWarm ? null : core.state.get().ready;
    const bundle = await withSignInTimeout(
      () => getBootstrap(identity.accessToken),
      ownApp ? NEWS_TIMEOUT_MS : BOOTSTRAP_TIMEOUT_MS,
    ).catch((error) => {
      // Without an open app there is nothing to fall back on, and a refused session must not go on
      // behind one. Any other error keeps the old bundle.
      if (!ownApp || isSessionRefused(errorCodeOf(error))) throw error;
      return ownApp.bundle;
    });
    trace?.mark("bootstrap_done", { ms: Date.now() - startedAt });
    if (!own.isCurrent()) return false;
    assertSessionScope(identity);
    move?.end().catch(() => {});
    end = ["ok"];
    // The app is already open, so the fresh bundle is published to it and handOver isn't called a
    // second time.
    if (isWarm) {
      publishResumeBundle(bundle, identity.accountId);
      return true;
    }

    markBootReady("bootstrap");
    markReturningDevice();
    if (formerGuest && !grant.guest) noteGuestOutcome(grant, formerGuest.accountId);
    // If the fetch failed, bundle is the very object the app already has, and there is no news to
    // publish.
    if (ownApp && bundle !== ownApp.bundle) publishResumeBundle(bundle, identity.accountId);
    if (!grant.guest) core.set({ askOpen: false });
    // Has to be read here, because the finally block sets returning to false.
    core.set({ stageOverApp: core.state.get().returning });
    handOver(core, bundle);
    return true;
  } catch (error) {
    // A warm app stays open when its refresh fails, for instance on a timeout, and the attempt
    // counts as a success. Only a refused session or one that is gone falls through to the failure
    // path.
    if (isWarm && currentSession() && !isSessionRefused(errorCodeOf(error))) {
      end = ["ok"];
      return true;
    }
    const code = signInErrorCode(error);
    const site = staleSessionSite(error) ?? undefined;
    trace?.mark("failed", { errorCode: code || "unknown", site });
    end = [outcomeOf(code), code ? `${step}.${code}` : step, site];
    // A refusal that cost this attempt its session is reported even if the attempt is no longer
    // current, since the person has been put out and needs to be told.
    const isOut = isSessionRefused(code) && own.hasLostSession();
    if (!own.isCurrent() && !isOut) return false;
    takeFailure(core, { code, provider, isGuestStart, step });
    return false;
  } finally {
    void trace?.end(...end);
    // After a warm start the app is open already, and may be signing out by now.
    if (own.isLatest() && !isWarm) {
      core.isInFlight = false;
      core.set({ busy: false, busyProvider: null, returning: false });
    }
  }
}

/** The phone says who is signed in. */
export const restoreSignIn = (core: GateCore) =>
  runSignIn(core, async () => {
    // The phone wraps the session in a reply. A null reply or a missing session becomes undefined,
    // which runSignIn treats as nobody signed in.
    const reply = (await nativeSessionBridge().restoreSession()) as { session?: unknown } | null;
    return reply?.session;
  });

/** As at the phone's launch, with the boot stage in place of whatever was there. */
export function restoreAnew(core: GateCore): void {
  const attempt = core.state.get().attempt + 1;
  // Setting returning here also makes runSignIn raise stageOverApp at its handover, so the app
  // opens beneath the boot stage.
  const stage = { ready: null, returning: true, bootStep: "signin", savedBundle: null } as const;
  abandonAttempt(core, { ...stage, attempt });
  void restoreSignIn(core);
}

/**
 * Makes the grant the current session. Its caller must have validated it and read whatever it
 * needs from the former session.
 */
export function enter(
  core: GateCore,
  { userId, accessToken, expiresIn, guest }: NativeSessionGrant,
): SessionRecord {
  const session = setCurrentSession({
    provider: "native",
    accountId: userId,
    accessToken,
    expiresIn,
    guest,
  });
  if (guest) rememberGuest(session);
  // Only the same account's app is still there to hear of it.
  if (core.state.get().ready) storeAccessToken(accessToken);
  return session;
}

/**
 * Opens the app by setting ready. The identity comes from the current session and not from the
 * caller, so if the session has ended meanwhile nothing opens.
 */
export function handOver(core: GateCore, bundle: BootstrapBundle): void {
  const identity = currentSession();
  if (!identity) return;
  // The press that began it is no reason to ask a guest to sign in.
  if (identity.guest) spendLastTap();
  core.set({ openFailure: null, ready: { identity, bundle, startAgain: () => restoreAnew(core) } });
}

function takeFailure(core: GateCore, failed: FailedSignIn): void {
  const { code, provider, step } = failed;
  if (code === "TIMEOUT") {
    const way = provider ?? "restore";
    reportClientIssue({
      source: "miniapp",
      code: "uncaught",
      message: `native_sign_in_timeout: ${way}/${step}`,
      screen: "native-entry",
      context: { provider: way, stage: step },
    });
  }
  // A refused session would fail again at the next launch, so the stored one goes together with
  // the mark of a returning device.
  if (isSessionRefused(code)) {
    clearStoredSession("entry.refused");
    forgetDeviceSignIn();
  }
  // A way that can't work on this phone is withdrawn, so the person isn't led to press it again.
  if (code === "PROVIDER_UNAVAILABLE" && provider === "google") core.set({ googleOffered: false });
  if (code === "UNCONFIGURED" && provider === "telegram") core.set({ telegramOffered: false });
  const isOpenable = mayOpenLater(failed);
  // On the welcome a member would begin anew, as a guest.
  if (isOpenable || (!provider && code !== "CANCELLED")) core.set({ showSignIn: true });
  // The state is read after the changes above, so the text is chosen knowing, for example, that
  // Google has just been withdrawn.
  const text = signInErrorText(failed, core.state.get());
  // The text goes to one place only: openFailure when opening may be tried again later, error
  // otherwise.
  core.set(isOpenable ? { openFailure: text } : { error: text });
}

export async function askShell(request: SignInRequest): Promise<unknown> {
  if (request.kind === "telegram") return signInWithTelegramBridge();
  const bridge = nativeSessionBridge();
  if (request.kind === "review") {
    const { login, password } = request;
    return bridge.reviewLogin({ login, password });
  }
  return request.kind === "apple" ? bridge.signInWithApple() : bridge.signInWithGoogle();
}

/**
 * Reduces the error code to the trace's three outcomes. Any code besides CANCELLED and TIMEOUT
 * counts as failed.
 */
export function outcomeOf(code: string): "cancelled" | "timeout" | "failed" {
  if (code === "CANCELLED") return "cancelled";
  return code === "TIMEOUT" ? "timeout" : "failed";
}

/**
 * Guest work counts as saved only if the account took the guest over and a first run is recorded
 * under the guest's id. A "merged" guest without one gives "signedIn", with no report; a missing
 * outcome also gives "signedIn" and is reported as "none".
 */
function noteGuestOutcome({ guestOutcome }: NativeSessionGrant, guestId: string): void {
  const isKept = guestOutcome === "merged" || guestOutcome === "promoted";
  markGuestSaved(isKept && hasFirstRunSession(guestId) ? "saved" : "signedIn");
  if (isKept) return;
  reportClientIssue({
    source: "miniapp",
    code: "uncaught",
    message: `guest_sign_in_not_saved: ${guestOutcome ?? "none"}`,
    screen: "native-entry",
    context: { guestOutcome },
  });
}
