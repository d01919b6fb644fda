import { readStoredText, writeStoredText } from "../storage";
import { onAccountChange } from "../store";
import { onPageLeft } from "../util/on-page-left";
import { telemetryCalls } from "./calls";
import {
  type AnalyticsEvent,
  type AnalyticsEventName,
  filterEventParams,
  isCatalogueEvent,
} from "./events";
import { dueReturnStep } from "./return-day";

/** Flat and short: whatever else a screen hands over is left out. */
export type EventParams = Record<string, unknown>;

const BATCH_SIZE = 20;
const FLUSH_DELAY_MS = 2000;
/** The newest events that are kept until someone signs in, and afterwards. */
const MAX_BEFORE_SIGN_IN = 24;
const MAX_QUEUED = 100;

const FIRST_BOOT_KEY = "sanvel.analytics.firstBootAt";
const FIRST_PRACTICE_KEY = "sanvel.analytics.firstPracticeTracked";

let queue: AnalyticsEvent[] = [];
let token: string | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let isWatchingPage = false;
const sentViews = new Set<string>();

/** Notes what a person did. A view with the same details counts once for each page and account. */
export function track(event: AnalyticsEventName, params?: EventParams): void {
  const metadata = filterEventParams(event, params);
  if (event.endsWith("_view")) {
    const details = Object.keys(metadata)
      .sort()
      .map((name) => `|${name}=${metadata[name]}`);
    const view = event + details.join("");
    if (sentViews.has(view)) return;
    sentViews.add(view);
  }
  enqueueBehaviorEvent(event, metadata);
}

/** Like `track`, but every view counts. */
export function enqueueBehaviorEvent(event: AnalyticsEventName, params?: EventParams): void {
  if (!isCatalogueEvent(event)) return;
  const returnStep = dueReturnStep(event);
  if (returnStep) enqueueBehaviorEvent("first_run_step", returnStep);

  queue.push({ action: event, metadata: filterEventParams(event, params) });
  queue = queue.slice(token ? -MAX_QUEUED : -MAX_BEFORE_SIGN_IN);
  if (!token) return;

  flushWhenPageHides();
  if (queue.length >= BATCH_SIZE) flushAnalytics();
  else timer ??= setTimeout(flushAnalytics, FLUSH_DELAY_MS);
}

/** Steps of the first run; the time from its start to the first practice comes out of them. */
export function trackOnboarding(event: AnalyticsEventName, params?: EventParams): void {
  enqueueBehaviorEvent(event, params);
  if (event === "onboarding_boot_ready" || event === "onboarding_welcome_viewed") {
    if (!readStoredText(FIRST_BOOT_KEY)) writeStoredText(FIRST_BOOT_KEY, String(Date.now()));
  }
  if (event === "first_attempt_start") {
    trackFirstPractice(typeof params?.mode === "string" ? params.mode : "unknown");
  }
}

function trackFirstPractice(source: string) {
  const startedAt = Number(readStoredText(FIRST_BOOT_KEY));
  const now = Date.now();
  if (readStoredText(FIRST_PRACTICE_KEY) || !(startedAt > 0 && startedAt <= now)) return;
  // Where that can't be noted, every later practice would count as the first.
  if (!writeStoredText(FIRST_PRACTICE_KEY, "1")) return;
  track("time_to_first_practice", { ms: Math.round(now - startedAt), source });
}

export function flushAnalytics({ keepalive }: { keepalive?: boolean } = {}): void {
  clearTimeout(timer);
  timer = undefined;
  if (!token) return;

  const events = queue;
  queue = [];
  for (let from = 0; from < events.length; from += BATCH_SIZE) {
    void send(token, events.slice(from, from + BATCH_SIZE), keepalive);
  }
}

async function send(sender: string, events: AnalyticsEvent[], keepalive?: boolean) {
  try {
    const { recordUserBehaviors } = await telemetryCalls.load();
    await recordUserBehaviors(sender, events, { keepalive });
  } catch {
    // Lost. Nobody's practice may wait for statistics.
  }
}

/** The access token of whoever is signed in. What has waited for one leaves at once. */
export function setAnalyticsToken(next: string | null): void {
  token = next;
  if (!token) return;
  flushAnalytics();
  // A page that hides has no time left to load anything.
  telemetryCalls.load().catch(() => {});
}

export function resetAnalytics(): void {
  clearTimeout(timer);
  timer = undefined;
  token = null;
  queue = [];
  sentViews.clear();
  writeStoredText(FIRST_BOOT_KEY, null);
  writeStoredText(FIRST_PRACTICE_KEY, null);
}

onAccountChange(resetAnalytics);

function flushWhenPageHides() {
  if (isWatchingPage || typeof document === "undefined") return;
  isWatchingPage = true;
  onPageLeft(() => flushAnalytics({ keepalive: true }));
}
