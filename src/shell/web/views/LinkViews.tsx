import { Button } from "../../../ui/kit/Button";
import { WEB_SIGN_IN_COPY } from "../copy";
import { SignInCard } from "./SignInCard";
import { useSignIn } from "./use-sign-in";

/** A letter's link was opened in a browser that didn't ask for it. Somebody may have sent it on. */
export function LinkAskView() {
  const { flow } = useSignIn();
  return (
    <SignInCard
      step="link-ask"
      title={WEB_SIGN_IN_COPY.linkAskTitle}
      lead={<p>{WEB_SIGN_IN_COPY.linkAskLead}</p>}
    >
      <p className="sv-web-sign-in__warning">{WEB_SIGN_IN_COPY.codeWarning}</p>
      <Button size="lg" full onClick={flow.confirmLink}>
        {WEB_SIGN_IN_COPY.linkAskYes}
      </Button>
      <Button full variant="ghost" onClick={() => flow.returnToChoice("linkDenied")}>
        {WEB_SIGN_IN_COPY.linkAskNo}
      </Button>
    </SignInCard>
  );
}

/** Signs in, or shows the code for the device that asked. */
export function LinkView() {
  const { shownCode } = useSignIn();
  if (!shownCode) {
    const { signingIn } = WEB_SIGN_IN_COPY;
    return (
      <SignInCard step="link" title={signingIn} lead={<p aria-live="polite">{signingIn}</p>} />
    );
  }
  return (
    <SignInCard step="link" title={WEB_SIGN_IN_COPY.linkCodeTitle}>
      <p className="sv-web-sign-in__digits">
        <span aria-hidden="true">{`${shownCode.slice(0, 3)} ${shownCode.slice(3)}`}</span>
        <span className="sv-sr-only">{[...shownCode].join(" ")}</span>
      </p>
      <p className="sv-lead">{WEB_SIGN_IN_COPY.linkCodeLead}</p>
      <p className="sv-notice is-error">{WEB_SIGN_IN_COPY.codeWarning}</p>
    </SignInCard>
  );
}
