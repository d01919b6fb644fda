import { getNativeShellPlugin, type NativeShellPlugin } from "../../core/host/shell-plugin";

/** The start doesn't wait longer for a shell that says nothing. */
const LATEST_ANSWER_MS = 1500;

let detection: Promise<boolean> | null = null;
let wasReloaded: boolean | null = null;

/** Whether the phone had ended the page in the background, and this is its second start. */
export function detectPageReload(): Promise<boolean> {
  const plugin = getNativeShellPlugin();
  if (!detection && plugin?.takePageResume) detection = askShell(plugin);
  return detection ?? Promise.resolve(false);
}

/** Null until the shell has answered, and always where there is none. */
export const pageWasReloaded = () => wasReloaded;

/** The shell forgets its answer once it has given it, so it is asked once. */
async function askShell(plugin: NativeShellPlugin): Promise<boolean> {
  const tooLate = new Promise<null>((resolve) => setTimeout(resolve, LATEST_ANSWER_MS, null));
  try {
    const reply = (await Promise.race([plugin.takePageResume?.(), tooLate])) as {
      reloaded?: unknown;
    } | null;
    wasReloaded = reply?.reloaded === true;
  } catch {
    wasReloaded = false;
  }
  return wasReloaded;
}
