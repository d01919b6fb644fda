import { PRODUCT_DOMAIN } from "../../core/domains";

/** Where the Android app can be had outside the stores. */
export const SITE_ANDROID_URL: string =
  import.meta.env.VITE_SITE_ANDROID_URL || `https://${PRODUCT_DOMAIN}/android`;

const VERSION = /^(0|[1-9]\d*)\.(0|[1-9]\d*)\.(0|[1-9]\d*)$/;

const isValidClientVersion = (text: string) => VERSION.test(text);

/** Below zero when `a` is the older one. */
export function compareClientVersions(a: string, b: string): number {
  if (!isValidClientVersion(a) || !isValidClientVersion(b)) {
    throw new Error("INVALID_CLIENT_VERSION");
  }
  const partsOfB = b.split(".").map(Number);
  const differences = a.split(".").map((part, index) => Number(part) - (partsOfB[index] ?? 0));
  return differences.find((difference) => difference !== 0) ?? 0;
}

/** Which apps the product itself may ask to update. */
export function appUpdateChannel(platform: string, store?: string): "ios" | "android_site" | null {
  if (platform === "ios") return "ios";
  return platform === "android" && store === "site" ? "android_site" : null;
}

/** "2.4" is short for "2.4.0". Nothing when it is no version at all. */
function fullVersion(value: unknown): string | null {
  if (typeof value !== "string") return null;
  const version = value.trim().replace(/^\d+\.\d+$/, "$&.0");
  return isValidClientVersion(version) ? version : null;
}

/** The newer version that the site offers to an Android app that came from there. */
export function siteUpdateOffer({
  flagOn,
  platform,
  store,
  appVersion,
  config,
}: {
  flagOn: boolean;
  platform: string;
  store?: string;
  appVersion: string;
  /** The config of "android_site_update_v1". */
  config: unknown;
}): string | null {
  if (!flagOn || appUpdateChannel(platform, store) !== "android_site") return null;
  const latest = fullVersion((config as { latestVersion?: unknown } | null)?.latestVersion);
  const installed = fullVersion(appVersion);
  if (!latest || !installed) return null;
  return compareClientVersions(installed, latest) < 0 ? latest : null;
}
