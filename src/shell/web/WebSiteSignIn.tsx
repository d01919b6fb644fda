import { WebSignInScreen } from "./WebSignInScreen";
import {
  handOffWebSession,
  webEmailSignInOffered,
  webGoogleClientId,
  webTelegramSignInOffered,
} from "./web-door";

/** The door of the site. Once somebody is in, the app starts anew and takes over their session. */
export function WebSiteSignIn({ emailLinkToken, onDone }: WebSiteSignInProps) {
  return (
    <WebSignInScreen
      telegramSignIn={webTelegramSignInOffered()}
      googleClientId={webGoogleClientId()}
      emailSignIn={webEmailSignInOffered()}
      emailLinkToken={emailLinkToken}
      onSignedIn={(session) => {
        handOffWebSession(session);
        onDone();
      }}
      onSignedInElsewhere={onDone}
    />
  );
}

export interface WebSiteSignInProps {
  /** From the link of a sign-in letter. */
  emailLinkToken: string | null;
  onDone: () => void;
}
