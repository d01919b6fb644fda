/*
 * Shows the way to the bot while a Telegram attempt waits for its confirmation: a QR code, the
 * steps, a link and the time left. The link and the expiry come from the attempt, and the session
 * from the context tells when it is done. The countdown redraws the view each second, so the code
 * is drawn once per link and kept. Nothing here ends the attempt at zero; the view only shows the
 * time.
 */
import { useMemo } from "react";
import { Icon } from "../../../ui/icons/Icon";
import { Button } from "../../../ui/kit/Button";
import { formatCountdown, WEB_SIGN_IN_COPY } from "../copy";
import { encodeQrMatrix, qrSvgPath } from "../qr";
import type { WebTelegramAttempt } from "../telegram";
import { SignInCard } from "./SignInCard";
import { useSignIn } from "./use-sign-in";
import { useTimeLeft } from "./use-time-left";
import "../../../ui/patterns/Steps.css";

/** Until the person has confirmed in the messenger. Wide screens also show the way there to a phone. */
export function WaitView({ attempt }: { attempt: WebTelegramAttempt }) {
  const { flow, session } = useSignIn();
  // Once the session is there the link loses its href, so it can't lead to the bot again, and its
  // text says that the sign-in goes on.
  const isDone = session !== null;
  const timeLeft = useTimeLeft(attempt.expiresAt);

  return (
    <SignInCard
      step="wait"
      title={WEB_SIGN_IN_COPY.waitTitle}
      hidesAlert
      onBack={flow.cancelTelegram}
    >
      <div className="sv-web-sign-in__guide">
        <BotLinkCode link={attempt.link} />
        <ol className="sv-guide">
          <li className="sv-web-sign-in__on-phone">{WEB_SIGN_IN_COPY.stepOpenPhone}</li>
          <li className="sv-web-sign-in__on-computer">{WEB_SIGN_IN_COPY.stepOpenComputer}</li>
          <li>{WEB_SIGN_IN_COPY.stepConfirm}</li>
          <li>{WEB_SIGN_IN_COPY.stepReturn}</li>
        </ol>
      </div>
      <a
        className="sv-button sv-button-primary sv-button-lg sv-button-full"
        href={isDone ? undefined : attempt.link}
        target={isCoarsePointer() ? undefined : "_blank"}
        rel="noreferrer"
        aria-disabled={isDone || undefined}
      >
        <Icon name="send" />
        {isDone ? WEB_SIGN_IN_COPY.signingIn : WEB_SIGN_IN_COPY.openBot}
      </a>
      <p className="sv-web-sign-in__time" aria-live="polite">
        {WEB_SIGN_IN_COPY.linkWorks}
        {formatCountdown(timeLeft)}
      </p>
      <Button full variant="ghost" onClick={flow.cancelTelegram}>
        {WEB_SIGN_IN_COPY.cancel}
      </Button>
      <p className="sv-web-sign-in__warning">{WEB_SIGN_IN_COPY.warning}</p>
    </SignInCard>
  );
}

function BotLinkCode({ link }: { link: string }) {
  // The parent renders with each tick of the countdown. Without the memo the same link would be
  // encoded anew every second.
  const code = useMemo(() => drawCode(link), [link]);
  // The steps and the button beside it carry the same link, so the view still works without the
  // picture.
  if (!code) return null;
  return (
    <svg
      className="sv-web-sign-in__code"
      viewBox={`0 0 ${code.side} ${code.side}`}
      shapeRendering="crispEdges"
      role="img"
      aria-label={WEB_SIGN_IN_COPY.qrLabel}
    >
      <path d={code.path} fill="#18181b" />
    </svg>
  );
}

/**
 * Empty space on each side of the code, measured in its modules.
 */
const MARGIN = 2;

function drawCode(link: string) {
  try {
    const matrix = encodeQrMatrix(link);
    // The margin counts twice in the side: a matrix of 25 rows gives 29. The path gets the same
    // margin, and the two must agree or the drawing would sit off centre in its viewBox.
    return { side: matrix.length + 2 * MARGIN, path: qrSvgPath(matrix, MARGIN) };
  } catch {
    // Too long for a code; the button does without.
    return null;
  }
}

/** On a phone the messenger takes the page's place, and a second tab would only be in the way. */
function isCoarsePointer(): boolean {
  try {
    return window.matchMedia("(pointer: coarse)").matches;
  } catch {
    // If the browser can't answer, it counts as a computer and the link opens in a new tab.
    return false;
  }
}
