/*
 * Checks which document rows are built, in which order and with which version, and how a row's
 * hint follows from the consent records. The expected 1.1 of documents that aren't served comes
 * from `LEGAL_VERSION`, so changing that constant changes these results.
 */
import { expect, test } from "vitest";
import type { LegalDocument } from "../../api/home/content";
import { buildDocumentRows, documentRowHint } from "./document-rows";

const served = (documentType: string, version: string) =>
  ({ documentType, version, title: documentType }) as LegalDocument;
/**
 * Noon without a zone is read as local time, so the printed day is the same wherever the test
 * runs.
 */
const consent = (day: string, documentVersion: string, accepted = true) => ({
  documentType: "terms",
  documentVersion,
  accepted,
  acceptedAt: `${day}T12:00:00`,
  source: null,
});

// Terms are served twice and the first one wins, giving 1.2. With the store's rules the EULA row
// has an empty version, hence the space at the end of its string.
test("each kind is listed once and in its order; the store's rules hide what they replace", () => {
  const documents = [
    served("rules", "2"),
    served("recording", "V3"),
    served("terms", "v1.2"),
    served("terms", "1.0"),
  ];
  const listed = (storeRules: boolean) =>
    buildDocumentRows(documents, storeRules).map(({ kind, version }) => `${kind} ${version}`);

  expect(listed(false)).toEqual([
    "terms 1.2",
    "privacy 1.1",
    "marketing 1.1",
    "recording 3",
    "rules 2",
    "minors 1.1",
  ]);
  expect(listed(true)).toEqual(["apple_eula ", "privacy 1.1", "recording 3", "rules 2"]);
});

// In order: no consent, consent to an older version, a date that can't be parsed and is skipped,
// and a later withdrawal that outweighs an acceptance.
test.each([
  [[], "v1.1"],
  [[consent("2025-03-05", "v1.0")], "v1.1 · принято 05.03.2025 (v1.0)"],
  [[consent("никогда", "1.0"), consent("2025-03-05", "1.1")], "v1.1 · принято 05.03.2025"],
  [
    [consent("2025-03-05", "1.1"), consent("2025-04-01", "1.0", false)],
    "v1.1 · отозвано 01.04.2025",
  ],
])("a row is dated by its latest consent: %#", (consents, hint) => {
  expect(
    documentRowHint({ kind: "terms", title: "", version: "1.1", consentType: "terms" }, consents),
  ).toBe(hint);
});
