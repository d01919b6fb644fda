import type { MessengerWebApp } from "../host/platform";

type Bridge = MessengerWebApp | null | undefined;

/** The bridge's script also runs in plain browsers; only the messenger signs a person's data. */
export const isInsideMessenger = (bridge: Bridge) =>
  Boolean(bridge?.initData?.trim() || bridge?.initDataUnsafe?.user);

/** What the messenger keeps for this person on all devices. Never fails, and never keeps one waiting. */
export function readTelegramCloudItem(
  bridge: Bridge,
  key: string,
  timeoutMs: number,
): Promise<string | null> {
  const cloud = isInsideMessenger(bridge) ? bridge?.CloudStorage : undefined;
  if (!cloud?.getItem) return Promise.resolve(null);

  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve(null), timeoutMs);
    const answer = (text: string | null) => {
      clearTimeout(timer);
      resolve(text);
    };
    try {
      cloud.getItem?.(key, (error, text) => answer(error ? null : (text ?? null)));
    } catch {
      // Older messengers offer the storage and throw when it is used.
      answer(null);
    }
  });
}

export function writeTelegramCloudItem(bridge: Bridge, key: string, value: string): void {
  if (!isInsideMessenger(bridge)) return;
  try {
    bridge?.CloudStorage?.setItem?.(key, value);
  } catch {
    // The copy on this device is the one that counts.
  }
}
