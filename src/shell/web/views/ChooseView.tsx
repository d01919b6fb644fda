/*
 * Draws the first step of signing in, where a person picks a way in. Telegram, Google and email
 * appear only if the sign-in context offers them, while the store link and the link into the
 * messenger are there in any case. Presses on the sign-in ways go to the shared flow, which does
 * the work. The view keeps no state of its own and redraws when the context changes.
 */
import { botHandle } from "../../../core/bot-link";
import { PRODUCT_DOMAIN } from "../../../core/domains";
import { miniAppLink } from "../../../core/start-param";
import { AppleMark } from "../../../ui/icons/SignInMarks";
import { Button } from "../../../ui/kit/Button";
import { WEB_SIGN_IN_COPY } from "../copy";
import { googleSignInOnSite } from "../google";
import { WebGoogleButton } from "../WebGoogleButton";
import { LegalLine } from "./LegalLine";
import { EnvelopeMark } from "./marks";
import { SignInCard } from "./SignInCard";
import { TelegramButton } from "./TelegramButton";
import { useSignIn } from "./use-sign-in";

/** The iPhone app's page in the store. */
const WEB_IOS_APP_URL: string =
  import.meta.env.VITE_IOS_APP_URL || `https://${PRODUCT_DOMAIN}/iphone`;

const WEB_SIGN_IN_START_PARAM = "site__web";

export function ChooseView() {
  const signIn = useSignIn();
  const { flow, open, telegramSignIn, emailSignIn, googleClientId } = signIn;
  // Needs both a client id and a site where Google may be used. The null check also narrows
  // googleClientId to a string for the button below, which works only while both are constants.
  const hasGoogle = googleClientId !== null && googleSignInOnSite;
  const { lead, leadWithGoogle, leadWithoutTelegram } = WEB_SIGN_IN_COPY;
  // Counts only while Telegram is on offer. Without it the card shows leadWithoutTelegram, whether
  // Google is there or not.
  const usualLead = hasGoogle ? leadWithGoogle : lead;

  // Google's button is busy during its own request and also once a session exists. The last button
  // bypasses the flow and leaves the page by open; it grows from ghost to secondary when
  // telegramSignIn is false.
  return (
    <SignInCard
      step="choose"
      title={WEB_SIGN_IN_COPY.title}
      lead={<p>{telegramSignIn ? usualLead : leadWithoutTelegram}</p>}
    >
      {telegramSignIn && (
        <>
          <TelegramButton onClick={() => void flow.startTelegram()} />
          <p className="sv-web-sign-in__or">{WEB_SIGN_IN_COPY.or}</p>
        </>
      )}
      {hasGoogle && (
        <>
          <WebGoogleButton
            clientId={googleClientId}
            busy={signIn.isGoogleBusy || signIn.session !== null}
            tries={signIn.googleTries}
            google={signIn.google}
            onCredential={(idToken, challengeId) =>
              void flow.signInWithGoogle(idToken, challengeId)
            }
          />
          <p className="sv-small">{WEB_SIGN_IN_COPY.googleHint}</p>
        </>
      )}
      {emailSignIn && (
        <Button full variant="secondary" iconSlot={<EnvelopeMark />} onClick={flow.openEmail}>
          {WEB_SIGN_IN_COPY.signInEmail}
        </Button>
      )}
      <a
        className="sv-button sv-button-quiet sv-button-md sv-button-full"
        href={WEB_IOS_APP_URL}
        target="_blank"
        rel="noreferrer"
      >
        <AppleMark />
        {WEB_SIGN_IN_COPY.downloadIos}
      </a>
      <Button
        full
        variant={telegramSignIn ? "ghost" : "secondary"}
        onClick={() => open(miniAppLink(botHandle, WEB_SIGN_IN_START_PARAM))}
      >
        {WEB_SIGN_IN_COPY.telegram}
      </Button>
      <LegalLine />
    </SignInCard>
  );
}
