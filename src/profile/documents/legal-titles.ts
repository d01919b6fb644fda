/*
 * Gives the titles of the standard legal documents and tells their kinds from others; a null or
 * unknown kind gets the title of the terms.
 */
import type { LegalDoc } from "../../ui/links";

export const LEGAL_TITLES: Readonly<Record<LegalDoc, string>> = {
  privacy: "Политика ПДн",
  terms: "Условия использования",
  minors: "Безопасность несовершеннолетних",
  marketing: "Согласие на рассылку",
};

/**
 * Only own keys count, so a kind such as "toString" isn't taken for a standard one.
 */
export const isStandardDoc = (kind: string | null): kind is LegalDoc =>
  kind !== null && Object.hasOwn(LEGAL_TITLES, kind);

export const legalDocTitle = (kind: string | null) =>
  LEGAL_TITLES[isStandardDoc(kind) ? kind : "terms"];
