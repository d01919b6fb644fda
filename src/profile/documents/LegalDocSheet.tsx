/*
 * Shows one legal document in a sheet. In the native shell the sheet only leads to the document's
 * page, opened through the host; elsewhere it prints the text itself, taking the served document
 * first and the built-in text where none is served. The in-app sheet uses the list its parent
 * passes, fetches one only when that is missing or empty, and hands what it fetched back through
 * `onDocsLoaded`.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { LEGAL_VERSION } from "../../api/account/profile";
import type { LegalDocument } from "../../api/home/content";
import { listLegalDocuments } from "../../api/late";
import { PRODUCT_DOMAIN } from "../../core/domains";
import { getHost } from "../../core/host/host";
import { runsInNativeShell } from "../../core/host/kind";
import { Button } from "../../ui/kit/Button";
import { APPLE_EULA_URL, legalUrl } from "../../ui/links";
import { Sheet } from "../../ui/sheet/Sheet";
import { BUILT_IN_TEXTS } from "./built-in-texts";
import { isStandardDoc, legalDocTitle } from "./legal-titles";
import "./LegalDocSheet.css";

interface LegalDocSheetProps {
  /** The kind of document; null while the sheet is closed. */
  legalDoc: string | null;
  onClose: () => void;
  /** Without them the sheet loads its own. */
  docs?: readonly LegalDocument[] | null;
  onDocsLoaded?: (docs: LegalDocument[]) => void;
}

/** A document's text; in the phone app, the way to its page. */
export const LegalDocSheet = (props: LegalDocSheetProps) =>
  runsInNativeShell() ? <NativeLegalSheet {...props} /> : <InAppLegalSheet {...props} />;

const NATIVE_LEGAL_COPY = {
  lead: `Актуальная версия — на ${PRODUCT_DOMAIN}.`,
  open: `Открыть на ${PRODUCT_DOMAIN}`,
  eulaLead: "Условия использования приложения — стандартное лицензионное соглашение Apple (EULA).",
  eulaOpen: "Открыть условия",
  noPage: "Этот документ пока не открывается в приложении.",
};

function NativeLegalSheet({ legalDoc, onClose }: LegalDocSheetProps) {
  // The link decides the content: without one there is only the note that the document can't be
  // opened here. The EULA has its own words because the usual ones name the product's domain.
  const link = legalUrl(legalDoc);
  const isEula = link === APPLE_EULA_URL;
  return (
    <Sheet open={legalDoc !== null} title={legalDocTitle(legalDoc)} onClose={onClose}>
      {link ? (
        <div className="sv-profile-stack">
          <p>{isEula ? NATIVE_LEGAL_COPY.eulaLead : NATIVE_LEGAL_COPY.lead}</p>
          <Button variant="secondary" size="lg" full onClick={() => getHost().openExternal(link)}>
            {isEula ? NATIVE_LEGAL_COPY.eulaOpen : NATIVE_LEGAL_COPY.open}
          </Button>
        </div>
      ) : (
        <p>{NATIVE_LEGAL_COPY.noPage}</p>
      )}
    </Sheet>
  );
}

function InAppLegalSheet({ legalDoc, onClose, docs, onDocsLoaded }: LegalDocSheetProps) {
  const [own, setOwn] = useState<LegalDocument[]>([]);
  // An empty list from the parent counts as none, so the sheet's own list is used then.
  const known = docs?.length ? docs : own;
  // Null while the sheet is closed or once a list is known, so it is the opening that starts a
  // request. An empty answer leaves this value as it was, and the effect doesn't run again in a
  // loop.
  const wanted = known.length === 0 ? legalDoc : null;
  // As an effect event it calls the latest `onDocsLoaded`, and a parent that passes a new function
  // on each render doesn't restart the request.
  const take = useEffectEvent((loaded: LegalDocument[]) => {
    setOwn(loaded);
    onDocsLoaded?.(loaded);
  });
  useEffect(() => {
    if (!wanted) return undefined;
    let isAwaited = true;
    // After a failure the built-in text stays, and the next opening asks again.
    listLegalDocuments({ locale: "ru" }).then(
      (loaded) => isAwaited && take(loaded),
      () => {},
    );
    // Closing the sheet or choosing another kind drops an answer that is still on its way.
    return () => {
      isAwaited = false;
    };
  }, [wanted]);

  const served = known.find(({ documentType }) => documentType === legalDoc);
  // Kinds outside the standard four have no built-in text and depend on the served list.
  const builtIn = isStandardDoc(legalDoc) ? BUILT_IN_TEXTS[legalDoc] : undefined;
  const heading = served?.title ?? builtIn?.title;
  // `||` rather than `??`, so that an empty served version falls back too.
  const version = served?.version || LEGAL_VERSION;
  return (
    <Sheet
      open={legalDoc !== null}
      title={served && !builtIn ? served.title : legalDocTitle(legalDoc)}
      onClose={onClose}
    >
      <div className="sv-profile-stack sv-legal-text">
        {heading && (
          <p>
            <b>{heading}</b> (версия {version}).
          </p>
        )}
        <p>{served?.body ?? builtIn?.paragraphs.join("\n\n")}</p>
        <p className="sv-profile-fine">Принятая версия документов: {version}</p>
      </div>
    </Sheet>
  );
}
