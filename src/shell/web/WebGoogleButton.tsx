/*
 * Draws Google's sign-in button into a host element and hands each credential on with the id of
 * the challenge it was drawn for. One effect does the work: it loads the script and a challenge
 * together, draws the button and sets a timer that raises `renewals`, which runs the effect again.
 * A change of `busy`, `tries`, `clientId` or `google` restarts it too, and its cleanup silences
 * the former draw. Until a draw succeeds, or while busy, a disabled likeness is shown.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { clamp } from "../../core/util/clamp";
import { GoogleMark } from "../../ui/icons/SignInMarks";
import { WebAuthError } from "./auth";
import { WEB_SIGN_IN_COPY } from "./copy";
import type { GoogleIdentity, WebGoogleService } from "./google";
import "./WebGoogleButton.css";

/** Google's tokens carry the challenge that the button was drawn with, and challenges grow old. */
const GOOGLE_NONCE_RENEW_MS = 240_000;
const GOOGLE_NONCE_RETRY_MS = 15_000;

/** Google's own button, drawn by its script. A likeness stands in its place until it is there. */
export function WebGoogleButton({
  clientId,
  busy,
  tries,
  google,
  onCredential,
}: WebGoogleButtonProps) {
  const host = useRef<HTMLDivElement>(null);
  // "gone" lasts until the component is mounted anew: it then renders no host, and a later run of
  // the effect stops where it looks for one.
  const [stage, setStage] = useState<"loading" | "ready" | "gone">("loading");
  const [renewals, setRenewals] = useState(0);
  // Calls the newest onCredential without making it a dependency, so a new function from the
  // parent doesn't redraw the button.
  const passOn = useEffectEvent(onCredential);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each try and renewal needs a new challenge
  useEffect(() => {
    setStage((current) => (current === "gone" ? current : "loading"));
    if (busy) return;
    let identity: GoogleIdentity | undefined;
    let isOver = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const renewAfter = (ms: number) => {
      timer = setTimeout(() => setRenewals((count) => count + 1), ms);
    };

    Promise.all([google.load(), google.challenge()]).then(
      ([loaded, { challengeId, nonce }]) => {
        // The answers may come after the cleanup, or when the host is no longer rendered.
        if (isOver || !host.current) return;
        identity = loaded;
        identity.initialize({
          client_id: clientId,
          nonce,
          ux_mode: "popup",
          auto_select: false,
          cancel_on_tap_outside: true,
          context: "signin",
          itp_support: true,
          callback: ({ credential }) => {
            // challengeId is the one fetched with this nonce. A credential from a draw that has
            // been replaced is dropped, since its challenge is no longer the current one.
            if (credential && !isOver) passOn(credential, challengeId);
          },
        });
        // Each renewal draws into the same host, so the former button has to go first.
        host.current.replaceChildren();
        identity.renderButton(host.current, buttonLook(host.current.offsetWidth));
        setStage("ready");
        renewAfter(GOOGLE_NONCE_RENEW_MS);
      },
      (error) => {
        if (isOver) return;
        // Only a WebAuthError other than 404 is tried again, for example a 500. A 404 or any other
        // kind of error takes the button away.
        const mayPass = error instanceof WebAuthError && error.status !== 404;
        if (mayPass) renewAfter(GOOGLE_NONCE_RETRY_MS);
        else setStage("gone");
      },
    );
    return () => {
      isOver = true;
      clearTimeout(timer);
      identity?.cancel();
    };
  }, [busy, clientId, google, renewals, tries]);

  if (stage === "gone") return null;
  return (
    <div className="sv-google-button">
      <div ref={host} className="sv-google-button__host" hidden={busy} />
      {(busy || stage !== "ready") && (
        <button type="button" className="sv-google-button__likeness" aria-disabled="true">
          <GoogleMark />
          {busy ? WEB_SIGN_IN_COPY.signingIn : WEB_SIGN_IN_COPY.signInGoogle}
        </button>
      )}
    </div>
  );
}

/**
 * Google gets a fixed width in pixels, so the host is measured at each draw: 150 becomes 200, 320
 * stays, 500 becomes 400. A host measured as 0 counts as 320.
 */
const buttonLook = (hostWidth: number) => ({
  type: "standard",
  theme: "outline",
  size: "large",
  text: "signin_with",
  shape: "rectangular",
  logo_alignment: "left",
  locale: "ru",
  width: clamp(Math.round(hostWidth) || 320, 200, 400),
});

export interface WebGoogleButtonProps {
  clientId: string;
  /** The person is being signed in already. */
  busy: boolean;
  /** Grows with every exchange. */
  tries: number;
  /**
   * Must be the same object from render to render, as a new one restarts the effect and asks for
   * another challenge.
   */
  google: WebGoogleService;
  onCredential: (idToken: string, challengeId: string) => void;
}
