/*
 * Draws the documents chapter: the privacy centre where the host has one, a button for each legal
 * text, the version, and the way to sign out. One sheet serves all the legal texts, opened by the
 * kind that was pressed. What the sheet loads is handed back here, so the version line can use it.
 */
import { type ReactNode, useState } from "react";
import { LEGAL_VERSION } from "../../api/account/profile";
import type { LegalDocument } from "../../api/home/content";
import { useNotifyPrivacy } from "../../core/host/shell-switches";
import { Button } from "../../ui/kit/Button";
import { Chapter } from "../../ui/kit/Chapter";
import { Row } from "../../ui/kit/Row";
import { PRIVACY_ROW_COPY, PrivacyCentreHost } from "../blocks/PrivacyCentreHost";
import { useSignOut } from "../blocks/use-sign-out";
import { LegalDocSheet } from "../documents/LegalDocSheet";
import { LEGAL_TITLES } from "../documents/legal-titles";

interface ClassicDocumentsProps {
  accessToken: string;
  /**
   * Passed on to the privacy centre, which may be absent; the parent places its own deletion
   * button through `children`.
   */
  onAskToDelete?: () => void;
  onWebSignOut?: () => void;
  /** Above the way to sign out. */
  children: ReactNode;
}

export function ClassicDocuments({
  accessToken,
  onAskToDelete,
  onWebSignOut,
  children,
}: ClassicDocumentsProps) {
  const hasPrivacyCentre = useNotifyPrivacy();
  // `question` is drawn below, outside the stack of buttons; without it a press that finds a loss
  // would show nothing.
  const { signOut, question } = useSignOut({ onWebSignOut });
  const [isPrivacyOpen, setPrivacyOpen] = useState(false);
  // The kind of the open document; null closes the sheet.
  const [openKind, setOpenKind] = useState<string | null>(null);
  // Held here rather than in the sheet, so the loaded texts outlast its closing.
  const [documents, setDocuments] = useState<LegalDocument[]>([]);
  // Undefined until the documents have loaded. Then, or if the version is empty, the line falls
  // back to `LEGAL_VERSION`.
  const terms = documents.find(({ documentType }) => documentType === "terms");

  return (
    <Chapter title="Документы">
      <div className="sv-profile-stack">
        {hasPrivacyCentre && (
          <div className="sv-rows">
            <Row
              icon="lock"
              title={PRIVACY_ROW_COPY.title}
              subtitle={PRIVACY_ROW_COPY.subtitle}
              onClick={() => setPrivacyOpen(true)}
            />
            <PrivacyCentreHost
              open={isPrivacyOpen}
              accessToken={accessToken}
              onClose={() => setPrivacyOpen(false)}
              onDeleteAccount={onAskToDelete}
            />
          </div>
        )}
        {Object.entries(LEGAL_TITLES).map(([kind, title]) => (
          <Button key={kind} full variant="ghost" onClick={() => setOpenKind(kind)}>
            {title}
          </Button>
        ))}
        <p className="sv-profile-fine is-centred">Версия {terms?.version || LEGAL_VERSION}</p>
        {children}
        {signOut && (
          <Button full variant="ghost" onClick={signOut}>
            Выйти из аккаунта
          </Button>
        )}
      </div>
      {question}
      <LegalDocSheet
        legalDoc={openKind}
        docs={documents}
        onDocsLoaded={setDocuments}
        onClose={() => setOpenKind(null)}
      />
    </Chapter>
  );
}
