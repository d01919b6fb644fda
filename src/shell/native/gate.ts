import { preloadNativeModules } from "../../api/native/preload";
import { type BootstrapBundle, getBootstrap } from "../../api/start/bootstrap";
import { peekBootstrapCopy } from "../../api/start/bootstrap-stored";
import {
  clientUpgradeRequiredState,
  subscribeClientUpgradeRequired,
} from "../../core/api/client-header";
import { primaryOrigin } from "../../core/api/origins";
import { markBootReady, markBootStart } from "../../core/boot-marks";
import { runSignOutTasks, setSignOutHandler } from "../../core/bridge/sign-out";
import { markGuestSaved } from "../../core/guest-saved";
import { isAndroidShell } from "../../core/host/kind";
import {
  loadNativeShellInfo,
  type NativeShellInfo,
  nativeGoogleSignInAvailable,
} from "../../core/host/shell-info";
import { storeAccessToken } from "../../core/session/access-token";
import {
  isAccountJustDeleted,
  subscribeAccountJustDeleted,
} from "../../core/session/account-deleted";
import {
  type NativeSessionGrant,
  nativeSessionBridge,
  nativeSessionPlugin,
  validateNativeSessionReply,
  withSignInTimeout,
} from "../../core/session/native-bridge";
import {
  assertSessionScope,
  clearCurrentSession,
  currentSession,
  isGuestSession,
  onSessionChange,
  type SessionRecord,
  sessionGeneration,
  setCurrentSession,
  staleSessionSite,
} from "../../core/session/scope";
import { accountSignInResumed, clearStoredSession } from "../../core/session/sign-in";
import { createStore } from "../../core/store";
import { reportClientIssue } from "../../core/telemetry/issues";
import { setApiErrorCodeListener } from "../../core/util/api-error-code";
import { errorCodeOf } from "../../core/util/error-fields";
import { detectPageReload } from "../../ui/resume/page-reload";
import { publishResumeBundle } from "../../ui/resume/resume-bundle";
import {
  isNavigationTarget,
  noteTap,
  promptIfGuestRequired,
  registerGuestPromptOpener,
  spendLastTap,
} from "../guest/guest-prompt";
import {
  type GuestSignInOutcome,
  registerGuestSignIn,
  type SignInKind,
  type SignInRequest,
} from "../guest/guest-sign-in";
import { loadNativeAuthOptions, type NativeAuthOptions, OPTIONS_SLOW_MS } from "./auth-options";
import { carryFirstRunProgress, hasFirstRunSession } from "./first-run-progress";
import { type GateState, hasTelegramWay, initialGateState } from "./gate-state";
import { forgetDeviceSignIn, markReturningDevice } from "./returning-device";
import { SIGN_IN_COPY } from "./sign-in-copy";
import {
  isSessionRefused,
  type SignInStep,
  signInErrorCode,
  signInErrorText,
  wayFailedText,
} from "./sign-in-errors";
import { flushSignInTraces, startSignInTrace } from "./sign-in-trace";
import {
  awaitPendingTelegramSignIn,
  hasPendingTelegramSignIn,
  signInWithTelegramBridge,
  telegramSignInCapable,
} from "./telegram-sign-in";

/*
 * From the launch of the phone's app to somebody who is signed in, and back. Whatever is awaited here may
 * have been overtaken meanwhile: by a newer attempt, by a cancel or a sign-out, or by another account. So
 * each attempt takes the next number, and after every wait only the current one may go on.
 */

const BOOTSTRAP_TIMEOUT_MS = 45_000;

interface SignInOptions {
  /** None for a restored session and for a guest's start. */
  provider?: SignInKind;
  isGuestStart?: boolean;
  /** The guest who is signing in. */
  guestFrom?: SessionRecord;
}

export type Gate = ReturnType<typeof createGate>;

export function createGate() {
  const store = createStore<GateState>(initialGateState());
  const state = store.get;
  let attempt = 0;
  let isInFlight = false;
  let cancelledAttempt: number | null = null;
  let isMounted = false;
  let hasStarted = false;
  let hasActedOnWelcome = false;
  let wantsAppleRetry = false;
  let stopOptions: (() => void) | null = null;

  function set(change: Partial<GateState>): void {
    store.set({ ...state(), ...change });
    followOptions();
  }

  /** Takes the place of whatever was under way, whose answer will come to nothing. */
  function beginAttempt() {
    attempt += 1;
    const own = attempt;
    const generation = sessionGeneration();
    let identity: SessionRecord | null = null;
    const isLatest = () => isMounted && attempt === own;
    return {
      isLatest,
      /** From now on the session that it has brought has to stay. */
      brought(session: SessionRecord) {
        identity = session;
      },
      isCurrent: () => isLatest() && sessionGeneration() === (identity?.epoch ?? generation),
    };
  }

  /** True when somebody is in the app. */
  async function runSignIn(
    call: () => Promise<unknown>,
    { provider, isGuestStart = false, guestFrom }: SignInOptions = {},
  ): Promise<boolean> {
    if (!isMounted || isInFlight || state().signOutPending) return false;
    isInFlight = true;
    markBootStart();
    set({ busy: true, busyProvider: provider ?? null, error: null });
    const own = beginAttempt();
    const formerGuest = isGuestSession() ? currentSession() : null;
    const trace =
      provider && provider !== "telegram" ? startSignInTrace(provider, nativeSessionPlugin) : null;
    let step: SignInStep = "native";
    let isWarm = false;
    let end: Parameters<NonNullable<typeof trace>["end"]> = ["cancelled"];

    try {
      trace?.mark("native_call_start");
      const reply = await call();
      trace?.mark("native_call_done");
      if (!own.isCurrent()) return false;
      if (!reply) {
        if (currentSession()) clearStoredSession("entry.none");
        return false;
      }

      const grant = validateNativeSessionReply(reply);
      const identity = enter(grant);
      own.brought(identity);
      accountSignInResumed();
      const saved = peekBootstrapCopy(identity.accessToken);
      if (own.isLatest()) set({ bootStep: "bootstrap", savedBundle: saved });

      const mayBeWarm = !provider && !grant.guest && saved?.profile.onboardingCompleted === true;
      if (mayBeWarm && own.isLatest() && (await detectPageReload()) && own.isCurrent()) {
        isWarm = true;
        assertSessionScope(identity);
        markBootReady("warm_cache");
        markReturningDevice();
        isInFlight = false;
        set({ stageOverApp: false, returning: false, busy: false });
        handOver(saved);
      }

      step = "bootstrap";
      trace?.mark("bootstrap_start");
      const startedAt = Date.now();
      const bundle = await withSignInTimeout(
        () => getBootstrap(identity.accessToken),
        BOOTSTRAP_TIMEOUT_MS,
      );
      trace?.mark("bootstrap_done", { ms: Date.now() - startedAt });
      if (!own.isCurrent()) return false;
      assertSessionScope(identity);
      end = ["ok"];
      if (isWarm) {
        publishResumeBundle(bundle, identity.accountId);
        return true;
      }

      markBootReady("bootstrap");
      markReturningDevice();
      const isKept = grant.guestOutcome === "merged" || grant.guestOutcome === "promoted";
      if (guestFrom && isKept) carryFirstRunProgress(guestFrom.accountId, identity.accountId);
      if (formerGuest && !grant.guest) noteGuestOutcome(grant, formerGuest.accountId);
      // The guest's own app stays, and hears of what has changed.
      if (state().ready) publishResumeBundle(bundle, identity.accountId);
      if (!grant.guest) set({ askOpen: false });
      set({ stageOverApp: state().returning });
      handOver(bundle);
      return true;
    } catch (error) {
      if (isWarm && currentSession() && !isSessionRefused(errorCodeOf(error))) {
        end = ["ok"];
        return true;
      }
      const code = signInErrorCode(error);
      const site = staleSessionSite(error) ?? undefined;
      trace?.mark("failed", { errorCode: code || "unknown", site });
      end = [outcomeOf(code), code ? `${step}.${code}` : step, site];
      // Whoever refuses a session has ended it already, which must not hide the refusal.
      const isOut = isSessionRefused(code) && own.isLatest() && !currentSession();
      if (!own.isCurrent() && !isOut) return false;
      takeFailure({ code, provider, isGuestStart, step });
      return false;
    } finally {
      void trace?.end(...end);
      if (own.isLatest()) {
        isInFlight = false;
        set({ busy: false, busyProvider: null, returning: false });
      }
    }
  }

  function enter({ userId, accessToken, expiresIn, guest }: NativeSessionGrant): SessionRecord {
    const session = setCurrentSession({
      provider: "native",
      accountId: userId,
      accessToken,
      expiresIn,
      guest,
    });
    // Only the same account's app is still there to hear of it.
    if (state().ready) storeAccessToken(accessToken);
    return session;
  }

  function handOver(bundle: BootstrapBundle): void {
    const identity = currentSession();
    if (!identity) return;
    // The press that began it is no reason to ask a guest to sign in.
    if (identity.guest) spendLastTap();
    set({ ready: { identity, bundle } });
  }

  function takeFailure(failed: Parameters<typeof signInErrorText>[0]): void {
    const { code, provider, isGuestStart, step } = failed;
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
    if (isSessionRefused(code)) {
      clearStoredSession("entry.refused");
      forgetDeviceSignIn();
    }
    if (code === "PROVIDER_UNAVAILABLE" && provider === "google") set({ googleOffered: false });
    if (code === "UNCONFIGURED" && provider === "telegram") set({ telegramOffered: false });
    if (isGuestStart && code !== "CANCELLED") set({ showSignIn: true });
    set({ error: signInErrorText(failed, state()) });
  }

  /* The way in */

  const restore = () =>
    runSignIn(async () => {
      const reply = (await nativeSessionBridge().restoreSession()) as { session?: unknown } | null;
      return reply?.session;
    });

  async function start(): Promise<void> {
    const isPending = await hasPendingTelegramSignIn();
    if (!isMounted) return;
    if (!isPending) return void (await restore());
    set({ telegramCapable: true, telegramOffered: true, showSignIn: true, returning: false });
    await runSignIn(awaitPendingTelegramSignIn, { provider: "telegram" });
  }

  function takeShellInfo(info: NativeShellInfo | null): void {
    set({
      googleOffered: nativeGoogleSignInAvailable(info),
      telegramCapable: telegramSignInCapable(info),
      appleOffered: !isAndroidShell() && info?.capabilities.signInWithApple !== false,
    });
  }

  /** What the server offers is asked for whenever the door is about to be seen. */
  function followOptions(): void {
    const isAwaited = isMounted && !state().ready && !state().returning;
    if (isAwaited === (stopOptions !== null)) return;
    if (!isAwaited) {
      stopOptions?.();
      stopOptions = null;
      return;
    }
    let isOver = false;
    let isLate = false;
    const slow = setTimeout(() => {
      isLate = true;
      set({ optionsSlow: true });
    }, OPTIONS_SLOW_MS);
    stopOptions = () => {
      isOver = true;
      clearTimeout(slow);
    };
    let origin: string;
    try {
      origin = primaryOrigin("api", true);
    } catch {
      clearTimeout(slow);
      set({ guestFirstRun: false });
      return;
    }
    void loadNativeAuthOptions(origin).then((options) => {
      clearTimeout(slow);
      if (!isOver) takeOptions(options, isLate);
    });
  }

  function takeOptions(
    { known, guestFirstRun, telegramSignIn }: NativeAuthOptions,
    isLate: boolean,
  ) {
    const former = state().guestFirstRun;
    // The ways in that are on the screen by now don't give place to a welcome.
    const answered = isLate && former === null ? false : guestFirstRun;
    set({
      telegramOffered: telegramSignIn,
      ...(!hasActedOnWelcome && { guestFirstRun: known ? answered : (former ?? false) }),
    });
  }

  function signIn(request: SignInRequest): Promise<boolean> {
    return runSignIn(() => askShell(request), { provider: request.kind });
  }

  function startGuest(): Promise<boolean> {
    hasActedOnWelcome = true;
    return runSignIn(async () => nativeSessionBridge().startGuest(), { isGuestStart: true });
  }

  /* The boot stage */

  function abandonAttempt(change: Partial<GateState>): void {
    attempt += 1;
    isInFlight = false;
    set({ busy: false, busyProvider: null, ...change });
  }

  function retryRestore(): void {
    abandonAttempt({ bootStep: "signin", savedBundle: null, attempt: state().attempt + 1 });
    void restore();
  }

  function openSaved(): void {
    const { savedBundle } = state();
    const session = currentSession();
    if (!savedBundle || !session || session.guest) return;
    abandonAttempt({ returning: false, openedSaved: true, stageOverApp: true });
    markBootReady("warm_cache");
    handOver(savedBundle);
  }

  function signInAgain(): void {
    forgetDeviceSignIn();
    abandonAttempt({ returning: false });
  }

  /* A guest inside the app signs in */

  async function signInFromGuest(request: SignInRequest): Promise<GuestSignInOutcome> {
    const guest = currentSession();
    const { signOutPending, googleOffered } = state();
    const isOffered =
      (request.kind !== "google" || googleOffered) &&
      (request.kind !== "telegram" || hasTelegramWay(state()));
    if (!isMounted || !guest?.guest || isInFlight || signOutPending || !isOffered) return "failed";
    isInFlight = true;
    const own = beginAttempt();
    const trace = startSignInTrace(request.kind, nativeSessionPlugin);

    let grant: NativeSessionGrant;
    try {
      trace.mark("native_call_start");
      grant = validateNativeSessionReply(await askShell(request));
      trace.mark("native_call_done");
      void trace.end("ok");
      if (!own.isCurrent()) return "cancelled";
    } catch (error) {
      const code = signInErrorCode(error);
      const site = staleSessionSite(error) ?? undefined;
      trace.mark("failed", { errorCode: code, site });
      void trace.end(outcomeOf(code), code, site);
      if (!own.isCurrent()) return "cancelled";
      await resumeGuest(guest, own.isCurrent);
      return outcomeOf(code);
    } finally {
      if (own.isLatest()) isInFlight = false;
    }

    if (grant.userId !== guest.accountId) set({ guestSwitching: true });
    const isIn = await runSignIn(async () => grant, { provider: request.kind, guestFrom: guest });
    set({ guestSwitching: false });
    return isIn ? "saved" : "failed";
  }

  /** A sign-in that failed may have cost the phone its guest. */
  async function resumeGuest(guest: SessionRecord, isCurrent: () => boolean): Promise<void> {
    try {
      const grant = validateNativeSessionReply(await nativeSessionBridge().startGuest());
      if (!isCurrent()) return;
      if (!grant.guest || grant.userId !== guest.accountId) throw new Error("INVALID_RESPONSE");
      enter(grant);
    } catch {
      if (!isCurrent()) return;
      clearStoredSession("guest.restore");
      set({ ready: null, showSignIn: true });
    }
  }

  function askSignIn(): void {
    if (isMounted && isGuestSession() && !state().askOpen) set({ error: null, askOpen: true });
  }

  async function askSheetSignIn(request: SignInRequest): Promise<void> {
    if (isInFlight) return;
    set({ error: null, busy: true, busyProvider: request.kind });
    const outcome = await signInFromGuest(request);
    set({ busy: false, busyProvider: null });
    if (outcome === "saved") set({ askOpen: false });
    if (outcome === "timeout") set({ error: SIGN_IN_COPY.timedOut });
    if (outcome === "failed") set({ error: state().error ?? wayFailedText(request.kind) });
    const isRetried = wantsAppleRetry;
    wantsAppleRetry = false;
    if (isRetried && outcome === "cancelled" && request.kind === "apple") {
      await askSheetSignIn(request);
    }
  }

  function closeAsk(): void {
    if (isInFlight) return;
    spendLastTap();
    set({ error: null, askOpen: false });
  }

  /* The way out */

  async function cancelSignIn(): Promise<void> {
    if (!isMounted || cancelledAttempt === attempt) return;
    const own = beginAttempt();
    const number = attempt;
    cancelledAttempt = number;
    isInFlight = true;
    if (currentSession()) clearCurrentSession(true, "entry.cancel");
    set({ busy: true, error: null });
    try {
      await nativeSessionBridge().cancelSignIn();
    } catch {
      if (own.isLatest()) set({ error: SIGN_IN_COPY.cancelFailed });
    }
    if (cancelledAttempt === number) cancelledAttempt = null;
    if (!own.isLatest()) return;
    isInFlight = false;
    set({ busy: false, busyProvider: null });
  }

  async function retryApple(): Promise<void> {
    await cancelSignIn();
    await signIn({ kind: "apple" });
  }

  async function signOut(): Promise<void> {
    if (isInFlight) return;
    isInFlight = true;
    set({ busy: true, error: null, signOutPending: true });
    await runSignOutTasks();
    attempt += 1;
    clearStoredSession("signout");
    forgetDeviceSignIn();
    set({ ready: null, savedBundle: null });
    try {
      await nativeSessionBridge().revokeSession();
      set({ signOutPending: false, error: null });
    } catch {
      // The button that tries again stands among the ways to sign in.
      set({ error: SIGN_IN_COPY.revokeFailed, showSignIn: true });
    }
    isInFlight = false;
    set({ busy: false });
  }

  /* What goes on around the gate */

  function followSession(): void {
    const identity = currentSession();
    const { ready } = state();
    const isSame = ready !== null && identity?.epoch === ready.identity.epoch;
    set({
      ready: isSame && identity ? { ...ready, identity } : null,
      ...(!isSame && { askOpen: false }),
      ...(!identity && !isAccountJustDeleted() && { error: SIGN_IN_COPY.signedOut }),
    });
  }

  /** On the page until the returned function is called. */
  function mount(): () => void {
    isMounted = true;
    const listening = new AbortController();
    const options = { capture: true, signal: listening.signal };
    const tapped = ({ target }: Event) => noteTap(Date.now(), isNavigationTarget(target));
    document.addEventListener("pointerup", tapped, options);
    document.addEventListener("keydown", tapped, options);
    setApiErrorCodeListener((code) => {
      if (code === "GUEST_SIGN_IN_REQUIRED") promptIfGuestRequired(isGuestSession());
    });
    const removers = [
      onSessionChange(followSession),
      subscribeClientUpgradeRequired(() => set({ upgrade: clientUpgradeRequiredState() })),
      subscribeAccountJustDeleted(() => set({ accountDeleted: isAccountJustDeleted() })),
      setSignOutHandler(() => void signOut()),
      registerGuestSignIn({ signIn: signInFromGuest, askSignIn }),
      registerGuestPromptOpener(askSignIn),
    ];
    if (!hasStarted) {
      hasStarted = true;
      void flushSignInTraces();
      preloadNativeModules().catch(() => {});
      void loadNativeShellInfo().then(takeShellInfo);
      void detectPageReload().then((wasReloaded) => wasReloaded && set({ quiet: true }));
      void start();
    }
    followOptions();
    return () => {
      isMounted = false;
      listening.abort();
      setApiErrorCodeListener(null);
      for (const remove of removers) remove();
      followOptions();
    };
  }

  return {
    state: store,
    mount,
    restore,
    signIn,
    startGuest,
    showWays() {
      hasActedOnWelcome = true;
      set({ error: null, showSignIn: true });
    },
    showWelcome: () => set({ error: null, showSignIn: false }),
    retryRestore,
    openSaved,
    signInAgain,
    stageLeft: () => set({ stageOverApp: false }),
    cancelSignIn,
    retryApple,
    signOut,
    askSheetSignIn,
    requestAppleRetry() {
      wantsAppleRetry = true;
    },
    closeAsk,
  };
}

async function askShell(request: SignInRequest): Promise<unknown> {
  if (request.kind === "telegram") return signInWithTelegramBridge();
  const bridge = nativeSessionBridge();
  if (request.kind === "review") {
    const { login, password } = request;
    return bridge.reviewLogin({ login, password });
  }
  return request.kind === "apple" ? bridge.signInWithApple() : bridge.signInWithGoogle();
}

function outcomeOf(code: string): "cancelled" | "timeout" | "failed" {
  if (code === "CANCELLED") return "cancelled";
  return code === "TIMEOUT" ? "timeout" : "failed";
}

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
