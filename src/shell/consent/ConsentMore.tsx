import type { ReactNode } from "react";
import { AI_CONSENT_COPY, aiConsentRecipientText } from "../../api/coach/ai-consent-copy";
import { getHost } from "../../core/host/host";
import { Chevron } from "../../ui/icons/Chevron";
import { privacyUrl } from "../../ui/links";
import "./AiConsentSheet.css";

const FACTS = [
  [AI_CONSENT_COPY.whatLabel, AI_CONSENT_COPY.what],
  [AI_CONSENT_COPY.whoLabel, aiConsentRecipientText()],
  [AI_CONSENT_COPY.whyLabel, AI_CONSENT_COPY.why],
  [AI_CONSENT_COPY.withdrawLabel, AI_CONSENT_COPY.withdraw],
];

/** What goes to AI, to whom and why, folded away under one word. */
export function ConsentMore({ children }: { children?: ReactNode }) {
  return (
    <details className="sv-ai-consent__more">
      {/* The sheet's focus begins with what has a tab index: here, and not on a folded link. */}
      <summary className="sv-link" tabIndex={0}>
        {AI_CONSENT_COPY.more}
        <Chevron to="down" />
      </summary>
      <dl>
        {FACTS.map(([label, text]) => (
          <div key={label} className="sv-ai-consent__fact">
            <dt>{label}</dt>
            <dd>{text}</dd>
          </div>
        ))}
      </dl>
      {children}
      <button type="button" className="sv-link" onClick={() => getHost().openExternal(privacyUrl)}>
        {AI_CONSENT_COPY.policy}
      </button>
    </details>
  );
}
