import { isMicBusy } from "../../core/bridge/mic-busy";
import { reloadPage } from "../../core/reload-page";
import { readStoredText, sessionStorageOrNull, writeStoredText } from "../../core/storage";
import { createStore } from "../../core/store";
import { type IssueSnapshot, issueContext } from "../../core/telemetry/issue-context";
import { chunkNameOf, reportChunkFailure } from "../../core/telemetry/issues";
import { pause } from "../../core/util/pause";
import { isEditableField } from "../../core/viewport/focused-field";

/**
 * A screen's code that doesn't load usually belongs to a build that the server no longer has. The page
 * then loads itself anew, which brings the new build; at most once a minute, so that a server in
 * trouble is not met with a page that reloads for ever.
 */
export type StaleBuildState = "idle" | "checking" | "reloading" | "failed";

export interface StaleBuildController {
  /** Takes the error of any code that didn't load. */
  onFailure(error: unknown): Promise<void>;
  /** The server refuses the calls of this build: it is too old. */
  onOutdated(): Promise<void>;
  getState(): StaleBuildState;
  subscribe(listener: () => void): () => void;
}

/** What the controller needs of the page. */
export interface StaleBuildEnvironment {
  now(): number;
  online(): boolean;
  storage(): Storage | null;
  reload(): void;
  /** Somebody records or writes, and would lose it. */
  isInUse(): boolean;
  /** The address of the script that this page began with, as the page spells it. */
  currentEntry(): string | undefined;
  /** The page as the server gives it now, or nothing when it doesn't. */
  fetchIndex(): Promise<string | undefined>;
  report: typeof reportChunkFailure;
  wait(ms: number): Promise<void>;
  snapshot(error: unknown): IssueSnapshot;
  /** The build is current, so another server may have the code that this one lacks. */
  preferNext(): void;
}

export const RELOADED_AT_KEY = "sanvel.chunkReload.at";
const RELOAD_SPACING_MS = 60_000;
const CHECK_SPACING_MS = 10_000;
const IN_USE_CHECK_MS = 2000;
const FETCH_LIMIT_MS = 4000;
const REPORT_LIMIT_MS = 1500;
/** A page that still runs after this was not reloaded. */
const RELOAD_LIMIT_MS = 6000;

export function createStaleBuildController(page: StaleBuildEnvironment): StaleBuildController {
  const state = createStore<StaleBuildState>("idle");
  const seenChunks = new Set<string>();
  let check: Promise<Verdict> | undefined;
  let lastCheckEnd = Number.NEGATIVE_INFINITY;
  let isReloading = false;

  interface Verdict {
    stale: boolean | null;
    mayReload: boolean;
  }

  async function examine(): Promise<Verdict> {
    if (!page.online()) return { stale: null, mayReload: false };
    const stale = await isBuildStale(page);
    if (!stale) quietly(page.preferNext);
    const isFree = !isReloading && page.online() && !page.isInUse();
    const mayReload = stale === true && isFree && reserveReload(page);
    // What somebody says or writes comes first; the new build comes after it.
    if (stale && page.isInUse()) handleOutdated().catch(() => {});
    return { stale, mayReload };
  }

  function startCheck() {
    if (!isReloading) state.set(page.online() ? "checking" : "failed");
    return examine().finally(() => {
      check = undefined;
      lastCheckEnd = page.now();
    });
  }

  async function handleFailure(error: unknown) {
    const chunk = chunkNameOf(error);
    const isFirst = !seenChunks.has(chunk);
    seenChunks.add(chunk);
    const context = isFirst ? page.snapshot(error) : undefined;
    if (!isFirst && (check || page.now() - lastCheckEnd < CHECK_SPACING_MS)) return;

    // Screens that fail together share one look at the server.
    check ??= startCheck();
    const { stale, mayReload } = await check;
    const reloadsNow = mayReload && !isReloading;
    if (reloadsNow) {
      isReloading = true;
      state.set("reloading");
    } else if (!isReloading) {
      state.set("failed");
    }

    if (isFirst) {
      const report = page.report({ chunk, stale, context }).catch(() => {});
      await Promise.race([report, page.wait(REPORT_LIMIT_MS)]);
    }
    if (!reloadsNow) return;

    if (page.online() && !page.isInUse()) {
      page.reload();
      await page.wait(RELOAD_LIMIT_MS);
    } else {
      isReloading = false;
    }
    state.set("failed");
  }

  let isLeaving = false;
  let lastRefusal = Number.NEGATIVE_INFINITY;

  async function handleOutdated() {
    // Every call is refused by now, and one look at the server is enough.
    if (isLeaving || page.now() - lastRefusal < CHECK_SPACING_MS) return;
    isLeaving = true;
    try {
      if (!(await isBuildStale(page))) return;
      while (page.isInUse()) await page.wait(IN_USE_CHECK_MS);
      if (isReloading || !page.online() || !reserveReload(page)) return;
      page.reload();
      await page.wait(RELOAD_LIMIT_MS);
    } finally {
      isLeaving = false;
      lastRefusal = page.now();
    }
  }

  return {
    onFailure: (error) => handleFailure(error).catch(() => {}),
    onOutdated: () => handleOutdated().catch(() => {}),
    getState: state.get,
    subscribe: state.subscribe,
  };
}

/** Null when nobody can tell. */
async function isBuildStale(page: StaleBuildEnvironment): Promise<boolean | null> {
  const running = page.currentEntry();
  if (!running) return null;
  const html = await page.fetchIndex().catch(() => undefined);
  const served = html && entryOf(new DOMParser().parseFromString(html, "text/html"));
  if (!served) return null;
  return withoutRoot(served) !== withoutRoot(running);
}

const entryOf = (page: Document) =>
  page.querySelector('script[type="module" i][src]')?.getAttribute("src") ?? undefined;

const withoutRoot = (address: string) => address.trim().replace(/^\.?\//, "");

/** Holds only if it can be read again: without a memory the page could reload for ever. */
function reserveReload(page: StaleBuildEnvironment): boolean {
  const storage = page.storage();
  const now = page.now();
  if (isRecentReload(readStoredText(RELOADED_AT_KEY, storage), now)) return false;
  writeStoredText(RELOADED_AT_KEY, String(now), storage);
  return readStoredText(RELOADED_AT_KEY, storage) === String(now);
}

/** A clock that was set back makes the last reload lie ahead; that counts as recent, too. */
export function isRecentReload(storedTime: string | null, now: number): boolean {
  const reloadedAt = Number(storedTime);
  return reloadedAt > 0 && Math.abs(now - reloadedAt) < RELOAD_SPACING_MS;
}

function quietly(action: () => void) {
  try {
    action();
  } catch {}
}

declare global {
  interface Window {
    /** Left by a page that can load its entry from more than one place. */
    __sanvelBoot?: { preferNext?(origin: string): void };
  }
}

const FIELDS = "input, textarea, [contenteditable]";

const isWrittenIn = (field: Element) =>
  isEditableField(field) &&
  (field === document.activeElement || ("value" in field ? field.value : field.textContent) !== "");

/** Somebody records or writes on this page, and would lose it with the page. */
export const isPageInUse = () =>
  isMicBusy() || [...document.querySelectorAll(FIELDS)].some(isWrittenIn);

export function pageStaleBuildEnvironment(): StaleBuildEnvironment {
  const currentEntry = () => entryOf(document);
  return {
    now: Date.now,
    online: () => navigator.onLine !== false,
    storage: sessionStorageOrNull,
    reload: reloadPage,
    isInUse: isPageInUse,
    currentEntry,
    async fetchIndex() {
      const limit = new AbortController();
      const timer = setTimeout(() => limit.abort(), FETCH_LIMIT_MS);
      try {
        const { signal } = limit;
        const answer = await fetch("/", { cache: "no-store", credentials: "same-origin", signal });
        return answer.ok ? await answer.text() : undefined;
      } finally {
        clearTimeout(timer);
      }
    },
    report: reportChunkFailure,
    wait: pause,
    snapshot: (error) => issueContext("chunk", error),
    preferNext() {
      const entry = currentEntry();
      if (entry) window.__sanvelBoot?.preferNext?.(new URL(entry, document.baseURI).origin);
    },
  };
}
