/*
 * Runs the entry of the phone's app as one state machine over a shared core, whose state decides
 * whether the boot stage, the ways to sign in or the app itself is seen. Mounting adds the
 * listeners and, the first time, starts a restore or picks up a pending Telegram sign-in. Ways in
 * go through runSignIn, which sets ready once there is something to open; session changes and
 * sign-out take ready away again. The flag core.isInFlight keeps sign-in and sign-out apart, and
 * core.number tells a late answer from a current one.
 */
import { preloadNativeModules } from "../../api/native/preload";
import {
  clientUpgradeRequiredState,
  subscribeClientUpgradeRequired,
} from "../../core/api/client-header";
import { markBootReady } from "../../core/boot-marks";
import { runSignOutTasks, setSignOutHandler } from "../../core/bridge/sign-out";
import { isAndroidShell } from "../../core/host/kind";
import { loadNativeShellInfo, nativeGoogleSignInAvailable } from "../../core/host/shell-info";
import {
  isAccountJustDeleted,
  subscribeAccountJustDeleted,
} from "../../core/session/account-deleted";
import { nativeSessionBridge } from "../../core/session/native-bridge";
import {
  clearCurrentSession,
  currentSession,
  isGuestSession,
  onSessionChange,
  SIGNED_OUT_REASON,
  sessionEndReason,
} from "../../core/session/scope";
import { clearStoredSession } from "../../core/session/sign-in";
import { setApiErrorCodeListener } from "../../core/util/api-error-code";
import { detectPageReload } from "../../ui/resume/page-reload";
import {
  isNavigationTarget,
  noteTap,
  promptIfGuestRequired,
  registerGuestPromptOpener,
} from "../guest/guest-prompt";
import { registerGuestSignIn, type SignInRequest } from "../guest/guest-sign-in";
import { askOptions } from "./ask-options";
import { beginMove } from "./belongings";
import { abandonAttempt, beginAttempt, createGateCore } from "./gate-core";
import { forgetDeviceSignIn } from "./returning-device";
import { askShell, handOver, restoreAnew, restoreSignIn, runSignIn } from "./run-sign-in";
import { SIGN_IN_COPY } from "./sign-in-copy";
import { createGuestAsk, signInFromGuest } from "./sign-in-from-guest";
import { flushSignInTraces } from "./sign-in-trace";
import {
  awaitPendingTelegramSignIn,
  hasPendingTelegramSignIn,
  telegramSignInCapable,
} from "./telegram-sign-in";

export type Gate = ReturnType<typeof createGate>;

/** From the launch of the phone's app to somebody who is signed in, and back. One for each page. */
export function createGate() {
  const core = createGateCore();
  const { state, set } = core;
  const guestAsk = createGuestAsk(core);
  let hasStarted = false;
  // Number of the attempt begun by a cancel that still waits for the phone, otherwise null. It
  // lets cancelSignIn ignore a second press.
  let cancelledNumber: number | null = null;
  // Held exactly as long as the server's options are being followed, so null also means that
  // following may begin.
  let stopOptions: (() => void) | null = null;

  /* The way in */

  const restore = () => restoreSignIn(core);

  // A Telegram sign-in left pending goes before the ordinary restore. Either path ends in
  // runSignIn, so only one of them may be taken.
  async function start(): Promise<void> {
    const isPending = await hasPendingTelegramSignIn();
    // The gate may have been unmounted during the wait.
    if (!core.isMounted) return;
    if (!isPending) {
      await restore();
      return;
    }
    // The ways are shown at once, without waiting for readShell, and returning is false because no
    // saved session is being restored here.
    set({ telegramCapable: true, telegramOffered: true, showSignIn: true, returning: false });
    await runSignIn(core, awaitPendingTelegramSignIn, { provider: "telegram" });
  }

  // Apple is offered outside Android unless the shell plainly denies it: with info null, the
  // comparison is undefined !== false, which gives true.
  async function readShell(): Promise<void> {
    const info = await loadNativeShellInfo();
    set({
      googleOffered: nativeGoogleSignInAvailable(info),
      telegramCapable: telegramSignInCapable(info),
      appleOffered: !isAndroidShell() && info?.capabilities.signInWithApple !== false,
    });
    if (await detectPageReload()) set({ quiet: true });
  }

  const signIn = (request: SignInRequest) =>
    runSignIn(core, () => askShell(request), { provider: request.kind });

  function startGuest(): Promise<boolean> {
    core.hasActedOnWelcome = true;
    return runSignIn(core, async () => nativeSessionBridge().startGuest(), { isGuestStart: true });
  }

  /* The boot stage */

  function openSaved(): void {
    const { savedBundle } = state.get();
    const session = currentSession();
    // A guest's saved copy is not opened this way, and without a session there would be no
    // identity to hand over.
    if (!savedBundle || !session || session.guest) return;
    // The running attempt is given up before the saved bundle is handed over, so that the two
    // don't both decide what is on screen.
    abandonAttempt(core, { returning: false, openedSaved: true, stageOverApp: true });
    markBootReady("warm_cache");
    handOver(core, savedBundle);
  }

  function signInAgain(): void {
    forgetDeviceSignIn();
    abandonAttempt(core, { returning: false, showSignIn: true });
  }

  /* The way out */

  async function cancelSignIn(): Promise<void> {
    // A repeated press does nothing while the first cancel waits: with cancelledNumber 5 and
    // core.number 5 it returns here. Once another attempt has moved core.number to 6, a cancel
    // goes through again.
    if (!core.isMounted || cancelledNumber === core.number) return;
    // The cancel is an attempt of its own. The sign-in it replaces is then no longer the latest,
    // and its finally block leaves busy and isInFlight alone.
    const own = beginAttempt(core);
    cancelledNumber = own.number;
    core.isInFlight = true;
    if (currentSession()) clearCurrentSession(true, "entry.cancel");
    set({ busy: true, error: null });
    try {
      await nativeSessionBridge().cancelSignIn();
    } catch {
      if (own.isLatest()) set({ error: SIGN_IN_COPY.cancelFailed });
    }
    if (cancelledNumber === own.number) cancelledNumber = null;
    // A newer attempt owns the flags by now, and lowering them here would let a further sign-in
    // start beside it.
    if (!own.isLatest()) return;
    core.isInFlight = false;
    set({ busy: false, busyProvider: null });
  }

  async function retryApple(): Promise<void> {
    // The cancel is awaited because runSignIn returns false at once while core.isInFlight is set.
    await cancelSignIn();
    await signIn({ kind: "apple" });
  }

  // Signs out on the phone first and on the server second. If the server fails, signOutPending
  // stays true and runSignIn refuses every way in until a repeated sign-out succeeds.
  async function signOut(): Promise<void> {
    if (core.isInFlight) return;
    core.isInFlight = true;
    set({ busy: true, error: null, signOutPending: true });
    // These tasks run while the session is still stored, since clearing it comes after the wait.
    await runSignOutTasks();
    // A warm start lowers isInFlight while its bootstrap request still runs, so a sign-out can
    // overlap it. Moving the number on marks that attempt as old.
    core.number += 1;
    clearStoredSession(SIGNED_OUT_REASON);
    forgetDeviceSignIn();
    set({ ready: null, savedBundle: null });
    try {
      await nativeSessionBridge().revokeSession();
      set({ signOutPending: false, error: null });
    } catch {
      // The button that tries again stands among the ways to sign in.
      set({ error: SIGN_IN_COPY.revokeFailed, showSignIn: true });
    }
    core.isInFlight = false;
    set({ busy: false });
  }

  /* What goes on around the gate */

  function followSession(): void {
    const identity = currentSession();
    // Read before the reset below, because the later branches need to know who was in the app and
    // whether that was a guest.
    const { ready } = state.get();
    // The same epoch means the same session with new details, so the app keeps its bundle and only
    // the identity is replaced. Any other epoch closes the app.
    if (identity && identity.epoch === ready?.identity.epoch) {
      set({ ready: { ...ready, identity } });
      return;
    }
    set({ ready: null, askOpen: false });
    // On another device this account was linked to one that the phone knows in its place by now.
    if (!identity && ready && sessionEndReason() === "refresh.user") {
      beginMove(ready.identity);
      restoreAnew(core);
    } else if (!identity && !isAccountJustDeleted()) {
      set({ error: SIGN_IN_COPY.signedOut });
      // On the welcome a member would begin anew, as a guest.
      const isMember = ready && !ready.identity.guest;
      if (isMember && sessionEndReason() !== SIGNED_OUT_REASON) set({ showSignIn: true });
    }
  }

  /** What the server offers is asked for whenever the door is about to be seen. */
  function followOptions(): void {
    const { ready, returning } = state.get();
    // The door counts as about to be seen when the gate is mounted, nobody is in the app and no
    // restore holds the boot stage.
    const isAwaited = core.isMounted && !ready && !returning;
    if (isAwaited && !stopOptions) stopOptions = askOptions(core);
    if (isAwaited || !stopOptions) return;
    stopOptions();
    stopOptions = null;
  }

  /** On the page until the returned function is called. */
  function mount(): () => void {
    core.isMounted = true;
    const listening = new AbortController();
    const options = { capture: true, signal: listening.signal };
    const tapped = ({ target }: Event) => noteTap(Date.now(), isNavigationTarget(target));
    document.addEventListener("pointerup", tapped, options);
    document.addEventListener("keydown", tapped, options);
    setApiErrorCodeListener((code) => {
      if (code === "GUEST_SIGN_IN_REQUIRED") promptIfGuestRequired(isGuestSession());
    });
    const { askSignIn } = guestAsk;
    const removers = [
      state.subscribe(followOptions),
      onSessionChange(followSession),
      subscribeClientUpgradeRequired(() => set({ upgrade: clientUpgradeRequiredState() })),
      subscribeAccountJustDeleted(() => set({ accountDeleted: isAccountJustDeleted() })),
      setSignOutHandler(() => void signOut()),
      registerGuestSignIn({ signIn: (request) => signInFromGuest(core, request), askSignIn }),
      registerGuestPromptOpener(askSignIn),
    ];
    // A second mount only puts the listeners back. Starting again would repeat the restore and the
    // traces.
    if (!hasStarted) {
      hasStarted = true;
      void flushSignInTraces();
      preloadNativeModules().catch(() => {});
      void readShell();
      void start();
    }
    // The subscription reports later changes only, so the state as it stands is looked at once
    // here.
    followOptions();
    return () => {
      core.isMounted = false;
      listening.abort();
      setApiErrorCodeListener(null);
      for (const remove of removers) remove();
      // With isMounted false this call stops the options. The state's own subscription has just
      // been removed and can't do it.
      followOptions();
    };
  }

  return {
    ...guestAsk,
    state,
    mount,
    restore,
    signIn,
    startGuest,
    showWays() {
      core.hasActedOnWelcome = true;
      set({ error: null, showSignIn: true });
    },
    showWelcome: () => set({ error: null, showSignIn: false }),
    retryRestore: () => restoreAnew(core),
    openSaved,
    signInAgain,
    // Lowers the flag that openSaved and runSignIn raise when the app opens beneath the boot
    // stage.
    stageLeft: () => set({ stageOverApp: false }),
    cancelSignIn,
    retryApple,
    signOut,
  };
}
