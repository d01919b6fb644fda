import type { MessengerCloudStorage, MessengerWebApp } from "../host/platform";

type Bridge = MessengerWebApp | null | undefined;

/** The bridge's script also runs in plain browsers; only the messenger signs a person's data. */
const isInsideMessenger = (bridge: Bridge) =>
  Boolean(bridge?.initData?.trim() || bridge?.initDataUnsafe?.user);

/** What the messenger keeps for this person on all devices. Never fails, and never keeps one waiting. */
export async function readTelegramCloudItem(
  bridge: Bridge,
  key: string,
  timeoutMs: number,
): Promise<string | null> {
  const text = await askCloud(bridge, timeoutMs, "getItem", key);
  return typeof text === "string" ? text : null;
}

const CONFIRMATION_MS = 10_000;

/** True once the messenger has confirmed it. Few wait for that: the copy on this device counts. */
export const writeTelegramCloudItem = async (
  bridge: Bridge,
  key: string,
  value: string,
): Promise<boolean> => (await askCloud(bridge, CONFIRMATION_MS, "setItem", key, value)) === true;

/** Undefined for an error, for silence, and outside the messenger. */
function askCloud(
  bridge: Bridge,
  timeoutMs: number,
  operation: keyof MessengerCloudStorage,
  ...texts: string[]
): Promise<unknown> {
  const cloud = isInsideMessenger(bridge) ? bridge?.CloudStorage : undefined;
  if (!cloud?.[operation]) return Promise.resolve();

  return new Promise((resolve) => {
    const timer = setTimeout(resolve, timeoutMs);
    const answer = (error: unknown, value?: unknown) => {
      clearTimeout(timer);
      resolve(error ? undefined : value);
    };
    try {
      (cloud as Record<string, (...args: unknown[]) => void>)[operation]?.(...texts, answer);
    } catch (error) {
      // Older messengers offer the storage and throw when it is used.
      answer(error);
    }
  });
}
