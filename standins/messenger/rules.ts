/* What the messenger's bridge takes, and from which version on. Whatever else it is given, it throws. */

export const IMPACT_STYLES = ["light", "medium", "heavy", "rigid", "soft"];
export const NOTIFY_TYPES = ["success", "warning", "error"];

export const SINCE = {
  /** Below these the call does nothing. */
  backButton: "6.1",
  haptics: "6.1",
  colors: "6.1",
  swipeLock: "7.7",
  /** Below these it throws. */
  hexHeaderColor: "6.9",
  cloud: "6.9",
  writeAccess: "6.9",
  fullscreen: "8.0",
  downloads: "8.0",
};

const MAIN_BUTTON_CHARS = 64;

export const isHexColor = (color: string) => /^#([\da-f]{3}|[\da-f]{6})$/i.test(color);

export const isButtonText = (text: string) =>
  text.trim() !== "" && text.trim().length <= MAIN_BUTTON_CHARS;

const parse = (address: string) => new URL(address, location.href);

export const isHttps = (address: string) => parse(address).protocol === "https:";
export const isWebLink = (address: string) => /^https?:$/.test(parse(address).protocol);
export const isMessengerLink = (address: string) =>
  isWebLink(address) && parse(address).hostname === "t.me";

export function compareVersions(left: string, right: string): number {
  const [a, b] = [left, right].map((version) => version.split(".").map(Number));
  for (let i = 0; i < Math.max(a?.length ?? 0, b?.length ?? 0); i++) {
    const difference = (a?.[i] ?? 0) - (b?.[i] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}
