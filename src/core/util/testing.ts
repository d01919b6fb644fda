import { vi } from "vitest";
import { setCurrentSession } from "../session/scope";

/* What tests of many folders need. No part of the app imports it. */

let signIns = 0;

/** Signs somebody in and gives their token. Once more for the same name renews the token. */
export function signIn(
  name: string,
  options: { guest?: boolean; provider?: "telegram" | "native" } = {},
): string {
  signIns += 1;
  const payload = btoa(JSON.stringify({ sub: name })).replace(/=+$/, "");
  const accessToken = `test.${payload}.${signIns}`;
  setCurrentSession({
    provider: "telegram",
    accountId: name,
    accessToken,
    expiresIn: 3600,
    ...options,
  });
  return accessToken;
}

/** An answer that comes when the test says so. */
export function slowAnswer<T>() {
  let give: (value: T) => void = () => {};
  let fail: (error: unknown) => void = () => {};
  const answer = new Promise<T>((resolve, reject) => {
    give = resolve;
    fail = reject;
  });
  return { answer, give, fail };
}

/** Node.js has no storage: `vi.stubGlobal("localStorage", memoryStorage())`. */
export function memoryStorage(items: Record<string, string> = {}): Storage {
  const kept = new Map(Object.entries(items));
  return {
    get length() {
      return kept.size;
    },
    key: (index) => [...kept.keys()][index] ?? null,
    getItem: (key) => kept.get(key) ?? null,
    setItem: (key, value) => void kept.set(key, String(value)),
    removeItem: (key) => void kept.delete(key),
    clear: () => kept.clear(),
  };
}

/** No frame comes, and `performance` stands still, until the test moves its clock on. */
export const holdFrames = (...alsoHeld: ("Date" | "setTimeout" | "clearTimeout")[]) =>
  vi.useFakeTimers({
    toFake: ["requestAnimationFrame", "cancelAnimationFrame", "performance", ...alsoHeld],
  });
