import { APP_VERSION } from "../app-version";
import { getHostKind, isAndroidShell, isIosShell, runsInNativeShell } from "../host/kind";
import { loadNativeShellInfo } from "../host/shell-info";
import { createStore } from "../store";
import { randomUuid } from "../util/random-uuid";

/*
 * Who calls: each call to the services names its client and the page it came from. A server that
 * finds the client too old says so, and the notice is kept here for the screen that asks to update.
 */

const CLIENT_PLATFORMS = ["telegram-miniapp", "web", "ios-hybrid", "android-hybrid"] as const;
type ClientPlatform = (typeof CLIENT_PLATFORMS)[number];

export interface ClientHeaderFields {
  platform: ClientPlatform;
  /** Three numbers: "0.5.170". */
  version: string;
  build?: number;
  bridge?: number;
  /** Where an Android app came from. */
  store?: string;
}

const CLIENT_HEADER = "X-Sanvel-Client";
const CORRELATION_HEADER = "X-Correlation-Id";
const VERSION = /^(0|[1-9]\d*)(\.(0|[1-9]\d*)){2}$/;
const STORES = ["play", "rustore", "site"];

export function formatClientHeader(fields: ClientHeaderFields): string {
  const { platform, version, build, bridge, store } = fields;
  if (!VERSION.test(version)) throw new Error("INVALID_CLIENT_VERSION");
  if (store && platform !== "android-hybrid") throw new Error("INVALID_CLIENT_STORE");

  let header = `${platform}/${version}`;
  if (build !== undefined) header += `+${build}`;
  if (bridge !== undefined) header += ` bridge/${bridge}`;
  if (store) header += ` store/${store}`;
  return header;
}

/** The value for the host that the page runs in; null when there is nothing sensible to say. */
export async function resolveClientHeader(version = APP_VERSION): Promise<string | null> {
  const fields = runsInNativeShell() ? await shellFields() : pageFields(version);
  return fields && VERSION.test(fields.version) ? formatClientHeader(fields) : null;
}

export async function applyClientHeader(headers: Headers): Promise<void> {
  if (headers.has(CLIENT_HEADER)) return;
  const value = await resolveClientHeader();
  if (value) headers.set(CLIENT_HEADER, value);
}

const pageFields = (version: string): ClientHeaderFields => ({
  platform: getHostKind() === "telegram" ? "telegram-miniapp" : "web",
  version,
});

async function shellFields(): Promise<ClientHeaderFields | null> {
  const info = await loadNativeShellInfo();
  if (!info) {
    // A shell that doesn't tell its version must not be locked out for being too old.
    const version = "999.0.0";
    if (isAndroidShell()) return { platform: "android-hybrid", version };
    return isIosShell() ? { platform: "ios-hybrid", version } : null;
  }
  const { platform, appVersion: version, build, bridgeVersion: bridge, store } = info;
  const numbers = { version, build: Number(build), bridge };
  if (platform === "ios") return { platform: "ios-hybrid", ...numbers };
  const isKnownStore = STORES.includes(store ?? "");
  return { platform: "android-hybrid", ...numbers, ...(isKnownStore && { store }) };
}

const correlationId = randomUuid();

/** One for each load of the page; it ties its calls together, and its issue reports with them. */
export const getSessionCorrelationId = () => correlationId;

export function applyCorrelationId(headers: Headers): void {
  if (!headers.has(CORRELATION_HEADER)) headers.set(CORRELATION_HEADER, correlationId);
}

export interface ClientUpgradeRequiredState {
  error: "CLIENT_UPGRADE_REQUIRED";
  platform: ClientPlatform;
  /** "" when the server didn't say. */
  minVersion: string;
  storeUrl: string | null;
}

const upgradeRequired = createStore<ClientUpgradeRequiredState | null>(null);

export const clientUpgradeRequiredState = upgradeRequired.get;
export const subscribeClientUpgradeRequired = upgradeRequired.subscribe;

/** Reads an answer of status 426. */
export async function noteClientUpgradeRequired(response: Response): Promise<void> {
  const answer = await response
    .clone()
    .json()
    .catch(() => null);
  const error = "CLIENT_UPGRADE_REQUIRED";
  const platform = CLIENT_PLATFORMS.find((one) => one === answer?.platform);
  if (answer?.error !== error || !platform) return;
  const textOf = (value: unknown) => (typeof value === "string" && value ? value : null);
  upgradeRequired.set({
    error,
    platform,
    minVersion: textOf(answer.minVersion) ?? "",
    storeUrl: textOf(answer.storeUrl),
  });
}
