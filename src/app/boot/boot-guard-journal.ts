import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../core/storage";
import { reportClientIssue } from "../../core/telemetry/issues";
import { parseUrl } from "../../core/util/parse-url";

/*
 * The page looks after its entry before any module runs: it reloads when the entry's file is gone, and
 * turns a second copy of it away. What it did is reported here, loaded only when there is something to say.
 */

/** Left behind by the page that was reloaded. */
export const BOOT_GUARD_REASON_KEY = "sanvel.bootGuard.reason";

const REASONS = ["entry_404", "entry_timeout"] as const;

/** Gives it once. */
export function takeBootGuardReason(storage: Storage | null): (typeof REASONS)[number] | undefined {
  const reason = readStoredText(BOOT_GUARD_REASON_KEY, storage);
  if (reason !== null) writeStoredText(BOOT_GUARD_REASON_KEY, null, storage);
  return REASONS.find((known) => known === reason);
}

export function reportBootGuardReload(storage = sessionStorageOrNull()): void {
  const reason = takeBootGuardReason(storage);
  if (reason) report(`Boot guard reloaded a stale page: ${reason}`, { reason, stale: true });
}

/** `origin`: where the entry came from instead. */
export function reportEntryFallback(origin: string): void {
  const ms = globalThis.performance ? Math.round(performance.now()) : null;
  const context = { reason: "entry_fallback", origin, ms };
  report(`Boot guard loaded the entry from ${hostOf(origin)}`, context);
}

/** `lost`: which copy came too late; `s`: how many seconds. */
export function reportEntryDuplicate(detail: { lost?: unknown; s?: unknown } | null): void {
  const lost = detail?.lost === "page" || detail?.lost === "static" ? detail.lost : "unknown";
  const s = Number.isFinite(detail?.s) ? detail?.s : null;
  const context = { reason: "fallback_dup", lost, s };
  report(`Boot guard turned away a late copy of the entry: ${lost}`, context);
}

const report = (message: string, context: Record<string, unknown>) =>
  reportClientIssue({ source: "miniapp", code: "boot_retry", message, screen: "window", context });

const hostOf = (address: string) => parseUrl(address)?.host ?? address;
