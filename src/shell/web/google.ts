/*
 * Loads Google's script on demand and trades the token that it yields for a session of the site.
 * The order is load, challenge, exchange: the challenge gives a nonce for Google to sign and an
 * id, which goes back to the server along with the signed token. Loading is shared by the whole
 * page through one promise, while each challenge and exchange is a request of its own.
 */
import { asRecord } from "../../api/readers";
import {
  errorCode,
  invalidResponse,
  readWebSession,
  WebAuthError,
  type WebSession,
  webAuthErrorOf,
  webAuthPost,
} from "./auth";

/* Signing in with Google: its own script draws the button and hands over a signed token. */

/** Whether this build offers it at all; the usual one doesn't. */
export const googleSignInOnSite: boolean = import.meta.env.VITE_GOOGLE_SIGN_IN === "on";

/**
 * `||` rather than `??`, so a variable that is set but empty falls back to Google's address too.
 */
const SCRIPT_URL: string =
  import.meta.env.VITE_GOOGLE_IDENTITY_URL || "https://accounts.google.com/gsi/client";

/** What the page uses of Google's script. */
export interface GoogleIdentity {
  initialize(options: {
    client_id: string;
    nonce: string;
    ux_mode: "popup";
    auto_select: boolean;
    cancel_on_tap_outside: boolean;
    context: "signin";
    itp_support: boolean;
    callback: (response: { credential?: string }) => void;
  }): void;
  renderButton(host: HTMLElement, options: Record<string, string | number>): void;
  cancel(): void;
}

/**
 * Each level is optional because nothing is there until the script has run.
 */
declare global {
  interface Window {
    google?: { accounts?: { id?: GoogleIdentity } };
  }
}

/** Goes into the token that Google signs, so that no older token will do. */
interface GoogleChallenge {
  challengeId: string;
  nonce: string;
}

const loadedIdentity = () => window.google?.accounts?.id;

/**
 * The load in progress or done; undefined before the first one and after a failure.
 */
let loading: Promise<GoogleIdentity> | undefined;

export async function loadGoogleIdentity(): Promise<GoogleIdentity> {
  if (!googleSignInOnSite) throw new Error("GOOGLE_SIGN_IN_NOT_HERE");
  const identity = loadedIdentity();
  if (identity) return identity;
  // Callers that come while the script loads get the same promise, so one element is added. A
  // failure clears it before rethrowing; otherwise that rejection would be handed out until the
  // page is reloaded.
  loading ??= addScript().catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
}

function addScript(): Promise<GoogleIdentity> {
  const script = document.createElement("script");
  script.src = SCRIPT_URL;
  script.async = true;
  return new Promise((resolve, reject) => {
    // Serves success and failure alike, as the presence of Google's object is what counts: a
    // script that loads without providing it is a failure too. The dead element is removed, since
    // a retry adds its own.
    const end = () => {
      const identity = loadedIdentity();
      if (identity) return resolve(identity);
      script.remove();
      reject(new Error("GOOGLE_SIGN_IN_UNAVAILABLE"));
    };
    script.onload = end;
    script.onerror = end;
    document.head.append(script);
  });
}

async function startWebGoogleChallenge(): Promise<GoogleChallenge> {
  const answer = await webAuthPost("/v1/web/auth/challenge", { provider: "google" });
  if (!answer.ok) throw new WebAuthError(answer.status, await errorCode(answer));
  // A body that isn't JSON becomes null and ends as INVALID_RESPONSE, like one with a field
  // missing.
  const { challengeId, nonce } = asRecord(await answer.json().catch(() => null));
  if (typeof challengeId !== "string" || typeof nonce !== "string") throw invalidResponse();
  return { challengeId, nonce };
}

/**
 * `challengeId` must come from the same challenge as the nonce inside `idToken`.
 */
async function exchangeWebGoogle(idToken: string, challengeId: string): Promise<WebSession> {
  const body = { provider: "google", idToken, challengeId };
  const answer = await webAuthPost("/v1/web/auth/exchange", body);
  if (!answer.ok) throw await webAuthErrorOf(answer);
  return readWebSession(answer);
}

export const googleService = {
  load: loadGoogleIdentity,
  challenge: startWebGoogleChallenge,
  exchange: exchangeWebGoogle,
};

export type WebGoogleService = typeof googleService;
