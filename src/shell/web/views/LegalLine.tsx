/*
 * Shows the line linking to the terms and the privacy notice, each in a new tab so that the
 * sign-in stays open.
 */
import { privacyUrl, termsUrl } from "../../../ui/links";
import { WEB_SIGN_IN_COPY } from "../copy";

export const LegalLine = () => (
  <p className="sv-web-sign-in__legal">
    {WEB_SIGN_IN_COPY.legalBefore}
    <a href={termsUrl} target="_blank" rel="noreferrer">
      {WEB_SIGN_IN_COPY.terms}
    </a>
    {WEB_SIGN_IN_COPY.legalAnd}
    <a href={privacyUrl} target="_blank" rel="noreferrer">
      {WEB_SIGN_IN_COPY.privacy}
    </a>
    .
  </p>
);
