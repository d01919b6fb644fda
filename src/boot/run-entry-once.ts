/** What the page is told about a copy of the entry that came too late. */
export interface LateEntry {
  /** "page": the entry that the page itself names; "static": one from another place. */
  lost: "page" | "static";
  /** Seconds since the page began. */
  s: number;
}

declare global {
  interface Window {
    __sanvelEntryRan?: true;
    __sanvelEntryDup?: LateEntry;
  }
}

export const LATE_ENTRY_EVENT = "sanvel:entry-dup";

/** A page may get its entry twice, from two places. Two apps in one page would fight over it. */
export function runEntryOnce(entryAddress: string, main: () => void): void {
  if (!window.__sanvelEntryRan) {
    window.__sanvelEntryRan = true;
    main();
    return;
  }
  const isOfPage = new URL(entryAddress).origin === window.location.origin;
  const detail: LateEntry = {
    lost: isOfPage ? "page" : "static",
    s: Math.round(performance.now() / 1000),
  };
  window.__sanvelEntryDup = detail;
  window.dispatchEvent(new CustomEvent(LATE_ENTRY_EVENT, { detail }));
}
