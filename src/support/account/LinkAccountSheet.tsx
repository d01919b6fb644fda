/*
 * Links two accounts from either side: it can ask the server for a code to show, and it can claim
 * a code typed in from the other device. Both actions run for the given access token and share one
 * error line, which each of them clears as it starts. If the server needs to know which account to
 * keep, two choices take the place of both forms, and the answer goes out as a second claim.
 */
import { type FormEvent, useState } from "react";
import { hapticNotify } from "../../core/bridge/haptics";
import { serverNow } from "../../core/server-time";
import { useAction } from "../../core/session/use-action";
import { useClock } from "../../core/util/use-clock";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { ErrorNotice } from "../../ui/kit/ErrorNotice";
import { Row } from "../../ui/kit/Row";
import { Sheet } from "../../ui/sheet/Sheet";
import { formatDuration } from "../../voice/mic/audio";
import {
  claimLink,
  createLinkCode,
  LinkChoiceRequiredError,
  type LinkClaimResult,
  type LinkCode,
} from "./link-api";
import {
  candidateReasonsText,
  LINK_ACCOUNT_COPY,
  LINK_CONFLICT_LEAD,
  type LinkSide,
  linkErrorText,
} from "./link-copy";
import "../../ui/patterns/Field.css";
import "./LinkAccountSheet.css";

interface LinkAccountSheetProps {
  open: boolean;
  side: LinkSide;
  accessToken: string;
  onClose: () => void;
  onLinked: (result: LinkClaimResult) => void;
}

/** Makes one account of two: one device shows a code, and the other takes it. */
export const LinkAccountSheet = ({ open, ...sheet }: LinkAccountSheetProps) =>
  open ? <OpenLinkSheet {...sheet} /> : null;

/**
 * Lives only while the sheet is open, so the code, the typed text and a conflict don't survive a
 * closing.
 */
function OpenLinkSheet({
  side,
  accessToken,
  onClose,
  onLinked,
}: Omit<LinkAccountSheetProps, "open">) {
  const copy = LINK_ACCOUNT_COPY[side];
  const [code, setCode] = useState<LinkCode | null>(null);
  const [typed, setTyped] = useState("");
  const [conflict, setConflict] = useState<LinkChoiceRequiredError | null>(null);
  const [errorLine, setErrorLine] = useState<string | null>(null);

  const [asking, askForCode] = useAction(accessToken, async (sameSession) => {
    setErrorLine(null);
    try {
      // The answer passes through `sameSession` before it is kept, and an error that `isOver`
      // recognises is dropped without a message.
      setCode(sameSession(await createLinkCode(accessToken)));
    } catch (error) {
      if (!sameSession.isOver(error)) setErrorLine(linkErrorText(error));
    }
  });

  const [claiming, claim] = useAction(accessToken, async (sameSession, keep?: string) => {
    setErrorLine(null);
    try {
      // The first claim has no `keep`. The second sends the same `typed` text, which can't change
      // in between because the input is gone while the choices are shown.
      const result = sameSession(await claimLink(accessToken, typed, keep));
      hapticNotify("success");
      onLinked(result);
    } catch (error) {
      // A conflict is a question and not a failure, so it is sorted out before the error line is
      // set. It is never reset here: if the second claim fails, the choices stay and the error
      // appears below them.
      if (error instanceof LinkChoiceRequiredError) setConflict(error);
      else if (!sameSession.isOver(error)) setErrorLine(linkErrorText(error));
    }
  });

  const isClaiming = claiming.stage === "running";
  // Counts letters and digits only, so the dash is optional: `ABCD-EFGH` and `ABCDEFGH` both give
  // 8, and `ABCD-EFG` gives 7. Lower case would not count, which is why the input stores capitals.
  const isComplete = typed.replace(/[^A-Z0-9]/g, "").length === 8;

  function submit(event: FormEvent) {
    // Otherwise the browser would submit the form itself and load the page anew.
    event.preventDefault();
    if (isComplete) void claim();
  }

  return (
    <Sheet
      open
      title={copy.title}
      className="sv-link-account"
      footer={errorLine && <ErrorNotice text={errorLine} />}
      onClose={onClose}
    >
      <p>
        <BoundText text={conflict ? LINK_CONFLICT_LEAD : copy.lead} />
      </p>
      {conflict ? (
        <div>
          {(["mine", "theirs"] as const).map((whose) => (
            <Row
              key={whose}
              title={copy[`${whose}Label`]}
              subtitle={candidateReasonsText(conflict[whose])}
              trailing={
                <Button
                  size="sm"
                  variant="secondary"
                  loading={isClaiming}
                  onClick={() => void claim(conflict[whose].userId)}
                >
                  Оставить
                </Button>
              }
            />
          ))}
        </div>
      ) : (
        <>
          <section className="sv-link-account__block">
            <h3>{copy.mineTitle}</h3>
            {code && <output>{code.code}</output>}
            <p className="sv-small">
              <BoundText text={copy.mineHint} />
              {code && <CodeCountdown key={code.expiresAt} expiresAt={code.expiresAt} />}
            </p>
            <Button
              size="sm"
              variant={code ? "ghost" : "secondary"}
              loading={asking.stage === "running"}
              onClick={askForCode}
            >
              {code ? "Новый код" : "Показать код"}
            </Button>
          </section>
          <form className="sv-link-account__block" onSubmit={submit}>
            <h3>{copy.theirsTitle}</h3>
            <p className="sv-small">{copy.theirsHint}</p>
            <input
              className="sv-input"
              aria-label="Код"
              placeholder="ABCD-EFGH"
              maxLength={9}
              autoCapitalize="characters"
              autoComplete="off"
              autoCorrect="off"
              spellCheck={false}
              value={typed}
              onChange={(event) => setTyped(event.target.value.toUpperCase())}
            />
            <Button full size="sm" type="submit" loading={isClaiming} disabled={!isComplete}>
              Связать
            </Button>
          </form>
        </>
      )}
    </Sheet>
  );
}

/**
 * Counts against the server's time, so a device whose clock is wrong doesn't take a fresh code for
 * an expired one. The caller's `key` gives each new expiry a countdown of its own.
 */
function CodeCountdown({ expiresAt }: { expiresAt: string }) {
  // Called for the repeated render alone; the time left is worked out afresh each time.
  useClock(1000);

  // An expiry that is no date leaves no time either.
  const leftMs = Date.parse(expiresAt) - serverNow();
  // `Date.parse` gives `NaN` for a bad date, and `NaN > 0` is false. Otherwise part seconds are
  // cut off: 589,900 ms left count as 589 seconds.
  return leftMs > 0
    ? ` Код действует ещё ${formatDuration(Math.floor(leftMs / 1000))}.`
    : " Код уже истёк.";
}
