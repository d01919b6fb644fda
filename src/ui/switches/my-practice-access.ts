import { useEffect, useState } from "react";
import { ask } from "../../api/endpoint";
import { asRecord } from "../../api/readers";
import { nativeRouteMissing } from "../../core/api/native-routes";

const PATH = "/v1/my-practice/access";
const CHECK_EVERY_MS = 30_000;

/**
 * Keeps asking whether this person has the section of their own practice: it is opened and closed on
 * the server while the app runs. A check that fails says nothing, and closes nothing.
 */
function watchMyPracticeAccess(token: string, report: (isEnabled: boolean) => void): () => void {
  let lastCheck = 0;
  let isWatching = true;
  let timer: ReturnType<typeof setInterval> | undefined;

  async function check() {
    lastCheck += 1;
    const thisCheck = lastCheck;
    const isEnabled = await readAccess(token);
    if (isEnabled !== null && isWatching && thisCheck === lastCheck) report(isEnabled);
  }

  async function start() {
    if (await nativeRouteMissing(token, PATH).catch(() => false)) {
      if (isWatching) report(false);
      return;
    }
    if (!isWatching) return;
    // Nobody looks at a hidden page; its next focus asks at once.
    timer = setInterval(() => document.hidden || check(), CHECK_EVERY_MS);
    window.addEventListener("focus", check);
    await check();
  }

  void start();
  return () => {
    isWatching = false;
    clearInterval(timer);
    window.removeEventListener("focus", check);
  };
}

export function useMyPracticeAccess(token: string | null | undefined): boolean {
  const [access, setAccess] = useState<{ token: string; isEnabled: boolean }>();

  useEffect(() => {
    if (token) {
      return watchMyPracticeAccess(token, (isEnabled) => setAccess({ token, isEnabled }));
    }
  }, [token]);

  return access?.token === token && access?.isEnabled === true;
}

/** Null when the server hasn't said. */
async function readAccess(token: string): Promise<boolean | null> {
  try {
    const { enabled } = asRecord(await ask(token, `GET ${PATH}`));
    return typeof enabled === "boolean" ? enabled : null;
  } catch {
    return null;
  }
}
