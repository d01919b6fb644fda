/*
 * Draws the provider buttons and the hint for an Apple window that is slow to open. The buttons
 * keep no state: the parent sets disabled and busy, and busy swaps the words. useSlowFlag times an
 * attempt, and the parent shows AppleSlowHint once it turns true.
 */
import { useEffect, useState } from "react";
import { AppleMark, GoogleMark, TelegramMark } from "../../ui/icons/SignInMarks";
import { APPLE_SLOW_COPY, GUEST_SAVE_COPY } from "./guest-save-copy";
import "../../ui/kit/Button.css";
import "../../ui/kit/Spinner.css";
import "./SignInButtons.css";

interface SignInButtonProps {
  /**
   * Separate from busy, since the ways that aren't running are blocked too.
   */
  disabled: boolean;
  busy: boolean;
  onClick: () => void;
}

const BUTTON = "sv-button sv-button-lg sv-button-full sv-sign-in-button";

/**
 * busy is taken out because it is no attribute of a button; disabled and onClick are spread onto
 * the element.
 */
export const AppleSignInButton = ({ busy, ...button }: SignInButtonProps) => (
  <button type="button" className={`${BUTTON} is-apple`} aria-busy={busy} {...button}>
    <AppleMark />
    {busy ? GUEST_SAVE_COPY.busy : GUEST_SAVE_COPY.apple}
  </button>
);

export const GoogleSignInButton = ({ busy, ...button }: SignInButtonProps) => (
  <button type="button" className={`${BUTTON} sv-button-quiet`} aria-busy={busy} {...button}>
    <GoogleMark />
    {busy ? GUEST_SAVE_COPY.busy : GUEST_SAVE_COPY.google}
  </button>
);

/** The person confirms it in the messenger's app, and may need a while. */
export const TelegramSignInButton = ({ busy, ...button }: SignInButtonProps) => (
  <button
    type="button"
    className={`${BUTTON} sv-button-quiet telegram-sign-in`}
    aria-busy={busy}
    {...button}
  >
    {busy ? <span className="sv-spinner" aria-hidden="true" /> : <TelegramMark />}
    {busy ? GUEST_SAVE_COPY.telegramWaiting : GUEST_SAVE_COPY.telegram}
  </button>
);

interface AppleSlowHintProps {
  onRetry: () => void;
  tone?: "sheet" | "stage";
}

export const AppleSlowHint = ({ onRetry, tone = "sheet" }: AppleSlowHintProps) => (
  <p className={`sv-apple-slow is-${tone}`} role="status">
    {APPLE_SLOW_COPY.text}{" "}
    <button type="button" className="sv-link" onClick={onRetry}>
      {APPLE_SLOW_COPY.retry}
    </button>
  </p>
);

/** True once something has been busy for that long. */
export function useSlowFlag(isBusy: boolean, delayMs = 10_000): boolean {
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    // Starts each attempt afresh. Without it the flag of an earlier slow attempt would show the
    // hint at once in the next.
    setSlow(false);
    if (!isBusy) return undefined;
    const timer = setTimeout(() => setSlow(true), delayMs);
    // An attempt that ends after 4 of the 10 seconds drops its timer here and never counts as
    // slow.
    return () => clearTimeout(timer);
  }, [isBusy, delayMs]);
  // The effect resets isSlow only after a render, so isBusy is checked here to hide the hint in
  // that very render.
  return isBusy && isSlow;
}
