/*
 * Gives the sign-in views their common frame: a header, a picture, the heading, the lead and the
 * alert, with the view's own controls below. The alert comes from the shared context, so a view
 * needn't pass it on, only hide it.
 */
import { type ReactNode, useEffect, useRef } from "react";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { FailureText } from "../../../ui/kit/FailureText";
import { WEB_SIGN_IN_COPY } from "../copy";
import { useSignIn } from "./use-sign-in";
import { Wordmark } from "./Wordmark";
import "../../../ui/patterns/Notice.css";

/** One view: its way back, its heading, which takes the focus, and what went wrong before. */
export function SignInCard({
  step,
  title,
  lead,
  hidesAlert = false,
  onBack,
  children,
}: SignInCardProps) {
  const { alert } = useSignIn();
  const heading = useRef<HTMLHeadingElement>(null);
  // Runs once, when the card is mounted, so that a screen reader starts at the new step. The
  // heading takes focus from a script only because of its tabIndex of -1, which keeps it out of
  // the Tab order. A title that changes in a mounted card doesn't move the focus.
  useEffect(() => heading.current?.focus(), []);

  return (
    <main className="sv-web-sign-in__main" data-step={step}>
      <header className="sv-web-sign-in__top">
        {onBack ? (
          <button type="button" className="sv-web-sign-in__back" onClick={onBack}>
            <span aria-hidden="true">‹ </span>
            {WEB_SIGN_IN_COPY.back}
          </button>
        ) : (
          <Wordmark />
        )}
      </header>
      <section className="sv-web-sign-in__card">
        <img className="sv-web-sign-in__bird" src={BIRD} alt="" />
        <h1 ref={heading} className="sv-title" tabIndex={-1}>
          {title}
        </h1>
        {lead && <div className="sv-web-sign-in__lead">{lead}</div>}
        {alert && !hidesAlert && (
          <p className="sv-notice is-error" role="alert">
            <FailureText text={WEB_SIGN_IN_COPY[alert]} />
          </p>
        )}
        {children}
      </section>
    </main>
  );
}

interface SignInCardProps {
  /**
   * Ends up in data-step on the main element, where styles or scripts can tell the steps apart.
   */
  step: string;
  title: string;
  lead?: ReactNode;
  hidesAlert?: boolean;
  onBack?: () => void;
  children?: ReactNode;
}

/**
 * Stands below the component but is read only when it renders, after the module has been
 * evaluated.
 */
const BIRD = resolveArtFallback("/trainers/reel/mascot-ready.webp");
