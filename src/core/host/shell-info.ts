import { isAndroidShell, runsInNativeShell } from "./kind";
import { getNativeShellPlugin, nativePluginOffers } from "./shell-plugin";

export interface NativeShellInfo {
  platform: "ios" | "android";
  bridgeVersion: number;
  /** Always three numbers: "2.4.0". */
  appVersion: string;
  build: string;
  osVersion: string;
  /** Where an Android build came from: "play", "rustore" or "site". */
  store?: string;
  capabilities: Partial<Record<ShellCapability, boolean>>;
}

export type ShellCapability =
  "signInWithGoogle" | "signInWithApple" | "signInWithTelegram" | "push" | "launchSignature";

let request: Promise<NativeShellInfo | null> | undefined;
let loaded: NativeShellInfo | null = null;

/** Asks the shell once; a shell that didn't answer properly is not asked again on this page. */
export function loadNativeShellInfo(): Promise<NativeShellInfo | null> {
  request ??= askShell();
  return request;
}

/** What `loadNativeShellInfo` found, for those who can't wait; null until then. */
export const nativeShellInfo = () => (runsInNativeShell() ? loaded : null);

/** The Android app from the product's site, which store rules don't bind. */
export function isAndroidSiteBuild(): boolean {
  const info = nativeShellInfo();
  return isAndroidShell() && info?.platform === "android" && info.store === "site";
}

export function nativeGoogleSignInAvailable(info: NativeShellInfo | null): boolean {
  return (
    runsInNativeShell() &&
    parseShellInfo(info)?.capabilities.signInWithGoogle === true &&
    nativePluginOffers("SanvelNativeSession", "signInWithGoogle")
  );
}

/** "2.4 (310)" */
export function nativeVersionLabel(info: NativeShellInfo | null): string | null {
  if (info?.platform !== "ios" && info?.platform !== "android") return null;
  const shortVersion = info.appVersion.replace(/^(\d+\.\d+)\.0$/, "$1");
  return `${shortVersion} (${info.build})`;
}

export function iosVersionLine(info: NativeShellInfo | null, suffix: string): string | null {
  return info?.platform === "ios" ? `Версия ${nativeVersionLabel(info)} · ${suffix}` : null;
}

async function askShell(): Promise<NativeShellInfo | null> {
  try {
    loaded = parseShellInfo(await getNativeShellPlugin()?.info?.());
  } catch {
    loaded = null;
  }
  return loaded;
}

export function parseShellInfo(reply: unknown): NativeShellInfo | null {
  if (typeof reply !== "object" || reply === null) return null;
  const { platform, bridgeVersion, appVersion, build, osVersion, store, capabilities } =
    reply as Record<string, unknown>;

  if (platform !== "ios" && platform !== "android") return null;
  if (!Number.isInteger(bridgeVersion) || Number(bridgeVersion) < 1) return null;
  if (typeof appVersion !== "string" || !/^\d+\.\d+(\.\d+)?$/.test(appVersion)) return null;
  if (typeof build !== "string" || !/^\d{1,10}$/.test(build)) return null;
  if (typeof osVersion !== "string") return null;
  if (typeof capabilities !== "object" || capabilities === null) return null;

  return {
    platform,
    bridgeVersion: Number(bridgeVersion),
    appVersion: appVersion.split(".").length === 2 ? `${appVersion}.0` : appVersion,
    build,
    osVersion,
    store: typeof store === "string" ? store : undefined,
    capabilities,
  };
}

/** An app from a store, whose rules leave out some things. */
export const isStoreNativeShell = () => runsInNativeShell() && !isAndroidSiteBuild();
