import { HostFailure, keptState } from "../desk";

/** How the local server's page answers a sign-in; see `pages.ts`. */
export interface ShellSession {
  userId: string;
  accessToken: string;
  expiresIn: number;
  guest?: true;
  guestOutcome?: "promoted" | "merged" | "kept";
}

export type SignInWay = "apple" | "google" | "telegram" | "review" | "guest";

/** `renew` asks for a fresh token of an account, `guestId` names the guest who signs in. */
export type SessionRequest = { way: SignInWay; guestId?: string } | { renew: string };

const SESSION_PATH = "/local/shell/session";

const kept = keptState<{ accountId: string | null; guest: boolean }>("standin.session", {
  accountId: null,
  guest: false,
});

/** What comes of a person's next sign-ins. One that is left open ends when the app calls it off. */
export const SIGN_IN_ANSWERS = ["signs in", "is cancelled", "fails", "stays open"] as const;
export type SignInAnswer = (typeof SIGN_IN_ANSWERS)[number];
let signInAnswer: SignInAnswer = "signs in";
let closeSheet = () => {};

export const answerSignIn = (answer: SignInAnswer) => {
  signInAnswer = answer;
};

async function waitForPerson(): Promise<void> {
  if (signInAnswer === "is cancelled") throw new HostFailure("CANCELLED");
  if (signInAnswer === "fails") throw new HostFailure("SERVER_FAILED");
  if (signInAnswer === "signs in") return;
  await new Promise((_, reject) => {
    closeSheet = () => reject(new HostFailure("CANCELLED"));
  });
}

/** Whom the phone knows. */
export const shellAccountId = () => kept.read().accountId;

/** The shell's own memory of who is signed in, and its ways of signing in. */
export function accountPlugin(startAccountId?: string) {
  // An account named in the address is signed in from the first moment on, but can sign out for good.
  if (startAccountId && sessionStorage.getItem("standin.startAccount") !== startAccountId) {
    sessionStorage.setItem("standin.startAccount", startAccountId);
    kept.write({ accountId: startAccountId, guest: false });
  }

  let steps: { stage: string; atMs: number; ms: number }[] = [];

  async function open(request: SessionRequest): Promise<ShellSession> {
    const startedAt = performance.now();
    const answer = await fetch(SESSION_PATH, {
      method: "POST",
      headers: { "content-type": "application/json" },
      body: JSON.stringify(request),
    });
    steps.push({ stage: "server", atMs: 0, ms: Math.round(performance.now() - startedAt) });
    if (answer.status >= 500) throw new HostFailure("SERVER_FAILED");
    if (!answer.ok) {
      kept.write({ accountId: null, guest: false });
      throw new HostFailure("AUTHENTICATION_REQUIRED");
    }
    const session: ShellSession = await answer.json();
    kept.write({ accountId: session.userId, guest: session.guest === true });
    return session;
  }

  async function signIn(way: SignInWay) {
    steps = [];
    await waitForPerson();
    const { accountId, guest } = kept.read();
    return open({ way, ...(accountId && guest && way !== "guest" ? { guestId: accountId } : {}) });
  }

  function renew() {
    const { accountId } = kept.read();
    if (!accountId) throw new HostFailure("AUTHENTICATION_REQUIRED");
    return open({ renew: accountId });
  }

  return {
    restoreSession: async () => (kept.read().accountId ? { session: await renew() } : {}),
    refreshSession: renew,
    signInWithApple: () => signIn("apple"),
    signInWithGoogle: () => signIn("google"),
    signInWithTelegram: () => signIn("telegram"),
    reviewLogin: () => signIn("review"),
    startGuest: () => (kept.read().guest ? renew() : signIn("guest")),
    // A test prepares an answer to have one wait.
    telegramSignInPending: () => ({ pending: false }),
    awaitTelegramSignIn: () => ({}),
    cancelSignIn() {
      closeSheet();
      return {};
    },
    revokeSession() {
      kept.write({ accountId: null, guest: false });
      return {};
    },
    peekSignInTrace: () => ({ steps }),
    takeSignInTrace() {
      const taken = steps;
      steps = [];
      return { steps: taken };
    },
  };
}
