/*
 * Draws the profile row for legal documents and, while the panel state names "documents", a layer
 * that lists them. The outer group loads the documents and passes the same result down, so the
 * row's subtitle and the list rest on one load. The layer then asks for consent records, using the
 * consent types found in its rows, and each row's hint combines the two. A press on a row opens
 * that document in a sheet, except for the Apple EULA, which the host opens as an external link.
 * Documents and consents fail separately, each with its own error row and retry.
 */
import { useReducer, useState } from "react";
import type { ConsentRecord } from "../../../api/account/consents";
import { fetchConsentRecords } from "../../../api/account/privacy";
import { getHost } from "../../../core/host/host";
import { useLoad } from "../../../core/session/use-load";
import { useWhenOnline } from "../../../core/util/use-when-online";
import { HubErrorRow } from "../../../practice/loading/HubErrorRow";
import { APPLE_EULA_URL } from "../../../ui/links";
import {
  APPLE_EULA_KIND,
  buildDocumentRows,
  documentRowHint,
  documentsRowSubtitle,
} from "../../documents/document-rows";
import { LegalDocSheet } from "../../documents/LegalDocSheet";
import { useLegalDocs } from "../../documents/use-legal-docs";
import { ProfileLayer } from "../ProfileLayer";
import { ProfileRow, ProfileRowGroup } from "../rows/ProfileRows";
import type { GroupProps } from "./group-props";

const DOCUMENTS_COPY = {
  title: "Документы",
  lead: "Все документы Sanvel: какая версия действует и когда вы её приняли.",
  consentsError: "Не получилось загрузить даты согласий.",
  docsError: "Не получилось загрузить все документы.",
};

export function DocumentsGroup({
  screen: { accessToken, tabActive },
  panels,
}: Omit<GroupProps, "data">) {
  const legal = useLegalDocs(accessToken, tabActive);
  // Until the documents are there, count is the missing value itself and not 0, so the subtitle
  // helper can tell "not loaded yet" from a number of rows.
  const count = legal.docs && buildDocumentRows(legal.docs).length;
  return (
    <ProfileRowGroup id="pf3-docs" head={DOCUMENTS_COPY.title}>
      <ProfileRow
        rowId="docs"
        art="docs"
        icon="doc"
        title={DOCUMENTS_COPY.title}
        subtitle={documentsRowSubtitle(count)}
        haspopup
        onClick={panels.opener("documents")}
      />
      {panels.shown === "documents" && (
        <DocumentsScreen accessToken={accessToken} legal={legal} onBack={panels.close} />
      )}
    </ProfileRowGroup>
  );
}

interface DocumentsScreenProps {
  accessToken: string;
  legal: ReturnType<typeof useLegalDocs>;
  onBack: () => void;
}

function DocumentsScreen({ accessToken, legal, onBack }: DocumentsScreenProps) {
  // The kind of the chosen document, not the document itself; the sheet gets it together with the
  // loaded docs. Null means that none is chosen.
  const [legalDoc, setLegalDoc] = useState<string | null>(null);
  const rows = buildDocumentRows(legal.docs ?? []);
  // A row without a consentType yields an empty array, which flatMap drops, so the request names
  // just the types that rows carry.
  const consents = useConsents(
    accessToken,
    rows.flatMap(({ consentType }) => consentType ?? []),
  );
  const open = (kind: string) =>
    kind === APPLE_EULA_KIND ? getHost().openExternal(APPLE_EULA_URL) : setLegalDoc(kind);

  return (
    <ProfileLayer title={DOCUMENTS_COPY.title} onBack={onBack}>
      <p className="sv-detail__lead">{DOCUMENTS_COPY.lead}</p>
      <div className="sv-rows">
        {rows.map((row) => (
          <ProfileRow
            key={row.kind}
            rowId={`doc-${row.kind}`}
            art="docs"
            icon="doc"
            title={row.title}
            subtitle={documentRowHint(row, consents.records)}
            haspopup
            onClick={() => open(row.kind)}
          />
        ))}
      </div>
      {consents.failed && (
        <HubErrorRow text={DOCUMENTS_COPY.consentsError} onRetry={consents.retry} />
      )}
      {legal.failed && <HubErrorRow text={DOCUMENTS_COPY.docsError} onRetry={legal.retry} />}
      <LegalDocSheet legalDoc={legalDoc} docs={legal.docs} onClose={() => setLegalDoc(null)} />
    </ProfileLayer>
  );
}

/** The last records stay while new ones are loaded, and when that fails. */
function useConsents(token: string, types: string[]) {
  const [records, setRecords] = useState<ConsentRecord[]>([]);
  // The count has no meaning of its own: raising it changes the reason below. The reducer ignores
  // its argument, so retry can be handed over directly as a press handler.
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  // Keeps which request failed instead of a plain flag. If "t 0 a,b" fails and a retry makes the
  // reason "t 1 a,b", the two differ and the error goes away without a reset.
  const [failedFor, setFailedFor] = useState<string>();
  // The types array is new on every render, but in the string it becomes its items joined by
  // commas, so equal contents give an equal reason.
  const reason = `${token} ${attempt} ${types}`;
  useLoad(
    token,
    reason,
    () => fetchConsentRecords(token, types),
    (end) => (end.stage === "ready" ? setRecords(end.data) : setFailedFor(reason)),
  );
  const failed = failedFor === reason;
  // A failed load is also tried again through the online hook, with the same retry that the error
  // row's button uses.
  useWhenOnline(failed, retry);
  return { records, failed, retry };
}
