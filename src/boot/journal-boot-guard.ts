import { readStoredText, sessionStorageOrNull } from "../core/storage";
import { LATE_ENTRY_EVENT, type LateEntry } from "./run-entry-once";

/** Its presence says that the page had to reload itself; the journal reads the rest. */
const REASON_KEY = "sanvel.bootGuard.reason";

let isFollowingLateEntries = false;

/** Reports what the page did to get its entry. Gives the place that the entry came from instead. */
export function journalBootGuard(entryAddress: string): string | null {
  if (typeof window === "undefined") return null;
  followLateEntries();

  const wasReloaded = readStoredText(REASON_KEY, sessionStorageOrNull()) !== null;
  const { origin } = new URL(entryAddress, window.location.href);
  const fallbackOrigin = origin === window.location.origin ? null : origin;
  if (wasReloaded || fallbackOrigin) {
    withJournal(({ reportBootGuardReload, reportEntryFallback }) => {
      if (wasReloaded) reportBootGuardReload();
      if (fallbackOrigin) reportEntryFallback(fallbackOrigin);
    });
  }
  return fallbackOrigin;
}

function followLateEntries() {
  if (isFollowingLateEntries) return;
  isFollowingLateEntries = true;
  const report = (detail: LateEntry) =>
    withJournal(({ reportEntryDuplicate }) => reportEntryDuplicate(detail));

  if (window.__sanvelEntryDup) report(window.__sanvelEntryDup);
  else {
    const follow = (event: Event) => report((event as CustomEvent<LateEntry>).detail);
    window.addEventListener(LATE_ENTRY_EVENT, follow, { once: true });
  }
}

type Journal = typeof import("../app/boot/boot-guard-journal");

const withJournal = (act: (journal: Journal) => void) =>
  void import("../app/boot/boot-guard-journal").then(act).catch(() => {});
