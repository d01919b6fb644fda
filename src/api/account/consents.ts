import { asRecord, oneOf, stringValue } from "../readers";

/** One answer to a document, as the account has it on record. */
export interface ConsentRecord {
  documentType: string;
  documentVersion: string;
  acceptedAt: string;
  accepted: boolean;
  /** Phone apps accept some documents by themselves at their first start. */
  source: "user" | "automatic" | null;
}

export function readConsentRecord(value: unknown): ConsentRecord | "" | undefined {
  const record = asRecord(value);
  const documentType = stringValue(record.documentType);
  const documentVersion = stringValue(record.documentVersion);
  const acceptedAt = stringValue(record.acceptedAt);
  return (
    documentType &&
    documentVersion &&
    acceptedAt && {
      documentType,
      documentVersion,
      acceptedAt,
      accepted: record.accepted === true,
      source: oneOf(record.source, ["user", "automatic"]) ?? null,
    }
  );
}
