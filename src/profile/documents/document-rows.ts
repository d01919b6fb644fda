/*
 * Builds the list of legal documents for the profile and the hint under each row. The standard
 * kinds are joined with whatever kinds the server lists, then filtered, sorted and turned into
 * rows; each row carries the consent type by which `documentRowHint` later finds its latest
 * consent record. Versions are compared without their leading "v", which is put back only for
 * display.
 */
import type { ConsentRecord } from "../../api/account/consents";
import { LEGAL_VERSION } from "../../api/account/profile";
import type { LegalDocument } from "../../api/home/content";
import { appleStoreRulesApply } from "../../core/outside-links";
import { countWithPluralRu } from "../../core/plural-ru";
import { isStandardDoc, LEGAL_TITLES } from "./legal-titles";

export interface DocumentRow {
  kind: string;
  title: string;
  version: string;
  /** The consent that dates it. */
  consentType: string | null;
}

export const APPLE_EULA_KIND = "apple_eula";

/**
 * Maps a standard kind to the name its consents are recorded under. Null means that no consent
 * dates the row, so its hint shows the version alone.
 */
const DOC_CONSENT_TYPES = {
  terms: "terms",
  privacy: "privacy",
  marketing: "marketing_notifications",
  minors: null,
};
const DOC_KIND_ORDER = ["terms", "privacy", "marketing", "league_rules", "recording"];
/**
 * Left out under the store's rules, where the Apple EULA row stands at the top of the list.
 */
const STORE_HIDDEN_DOC_KINDS = ["terms", "marketing", "minors"];

/**
 * Drops outer spaces and one leading "v" of either case: " V3 " becomes "3".
 */
const normalizeDocVersion = (version: string) => version.trim().replace(/^v/i, "");

/**
 * The listed kinds weigh 0 to 4, unknown ones 6 and minors 7, which keeps minors last. Equal
 * weights are then sorted by name.
 */
function weightOf(kind: string): number {
  if (DOC_KIND_ORDER.includes(kind)) return DOC_KIND_ORDER.indexOf(kind);
  return DOC_KIND_ORDER.length + (kind === "minors" ? 2 : 1);
}

export function buildDocumentRows(
  documents: readonly LegalDocument[],
  storeRules = appleStoreRulesApply(),
): DocumentRow[] {
  // The set keeps a kind that is both standard and served, or served twice, to a single row.
  const kinds = new Set([
    ...Object.keys(LEGAL_TITLES),
    ...documents.map(({ documentType }) => documentType),
  ]);
  const rows = [...kinds]
    .filter((kind) => !(storeRules && STORE_HIDDEN_DOC_KINDS.includes(kind)))
    .sort((a, b) => weightOf(a) - weightOf(b) || a.localeCompare(b))
    .map((kind) =>
      rowOf(
        kind,
        documents.find(({ documentType }) => documentType === kind),
      ),
    );
  const eula = { kind: APPLE_EULA_KIND, title: LEGAL_TITLES.terms, version: "", consentType: null };
  return storeRules ? [eula, ...rows] : rows;
}

function rowOf(kind: string, served: LegalDocument | undefined): DocumentRow {
  // An empty version falls back to `LEGAL_VERSION` for standard kinds only; another kind keeps it
  // empty, and the hint then leaves it out.
  const version = normalizeDocVersion(served?.version ?? "");
  return isStandardDoc(kind)
    ? {
        kind,
        title: LEGAL_TITLES[kind],
        version: version || LEGAL_VERSION,
        consentType: DOC_CONSENT_TYPES[kind],
      }
    : { kind, title: served?.title.trim() || kind, version, consentType: kind };
}

/** "v1.1 · принято 05.03.2025 (v1.0)" */
export function documentRowHint(row: DocumentRow, consents: readonly ConsentRecord[]): string {
  if (row.kind === APPLE_EULA_KIND) return "стандартное соглашение Apple";
  const timeOf = ({ acceptedAt }: ConsentRecord) => Date.parse(acceptedAt);
  // A date that can't be parsed gives NaN, which fails the `> 0` test. `filter` makes a new array,
  // so sorting it doesn't reorder the caller's records.
  const [latest] = consents
    .filter((record) => record.documentType === row.consentType && timeOf(record) > 0)
    .sort((a, b) => timeOf(b) - timeOf(a));
  return [row.version && `v${row.version}`, latest && consentText(latest, row.version)]
    .filter(Boolean)
    .join(" · ");
}

function consentText(
  { accepted, acceptedAt, documentVersion }: ConsentRecord,
  inForce: string,
): string {
  const day = new Date(acceptedAt).toLocaleDateString("ru-RU");
  if (!accepted) return `отозвано ${day}`;
  const version = normalizeDocVersion(documentVersion);
  // The accepted version is named only when both versions are known and differ: 1.0 accepted with
  // 1.1 in force adds "(v1.0)", while "v1.1" against 1.1 adds nothing.
  return version && inForce && version !== inForce
    ? `принято ${day} (v${version})`
    : `принято ${day}`;
}

/**
 * Zero and a count not yet known both give the subtitle without a number.
 */
export const documentsRowSubtitle = (count: number | undefined) =>
  count
    ? `${countWithPluralRu(count, "документ", "документа", "документов")} · версии и когда приняты`
    : "Версии и когда приняты";
