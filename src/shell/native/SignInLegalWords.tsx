/*
 * Words the consent given by signing in, with links to the platform's terms and the privacy
 * policy.
 */
import { LegalLink } from "../../onboarding/shared/WelcomeStage";
import { privacyUrl, termsUrlForPlatform } from "../../ui/links";

export const SignInLegalWords = () => (
  <>
    Вход означает согласие с <LegalLink url={termsUrlForPlatform()}>условиями</LegalLink>{" "}
    <span className="sv-keep">
      и <LegalLink url={privacyUrl}>политикой конфиденциальности</LegalLink>.
    </span>
  </>
);
