import { runsInNativeShell } from "./kind";
import { phoneShell, type ShellArguments, type ShellOperation } from "./platform";

/** The shell's own plugin for system surfaces. An older shell may lack any of these. */
const SHELL_OPERATIONS = [
  "info",
  "haptic",
  "setSystemBars",
  "share",
  "openExternal",
  "setOrientation",
  "setBackInterception",
  "launchReady",
  "openSettings",
  "takePageResume",
  "setKeepAwake",
  "playSignature",
] as const;

export type PluginOperations<Name extends string> = { [name in Name]?: ShellOperation };
export type NativeShellPlugin = PluginOperations<(typeof SHELL_OPERATIONS)[number]>;

export const getNativeShellPlugin = (): NativeShellPlugin | null =>
  findNativePlugin("SanvelNativeShell", SHELL_OPERATIONS);

/**
 * A plugin from the shell's registry. A shell that doesn't list it there may still reach it by name:
 * then the given operations go through the generic call. Null where neither way exists.
 */
export function findNativePlugin<Name extends string>(
  plugin: string,
  operations: readonly Name[],
): PluginOperations<Name> | null {
  const registered = registeredPlugin(plugin);
  if (registered) return registered as PluginOperations<Name>;
  if (!hasNativeCall()) return null;
  const calls = operations.map((name) => [
    name,
    (args?: ShellArguments) => callNative(plugin, name, args),
  ]);
  return Object.fromEntries(calls);
}

/** Whether asking a plugin for an operation makes sense; a generic call only tells when it is made. */
export function nativePluginOffers(plugin: string, operation: string): boolean {
  const registered = registeredPlugin(plugin);
  return registered ? typeof registered[operation] === "function" : hasNativeCall();
}

export const hasNativeCall = () => typeof runningShell()?.nativePromise === "function";

/** The shell's generic call. Rejects with the code "UNCONFIGURED" where the shell has none. */
export async function callNative(
  plugin: string,
  operation: string,
  args: ShellArguments = {},
): Promise<unknown> {
  const shell = runningShell();
  if (!shell?.nativePromise) {
    throw Object.assign(new Error("UNCONFIGURED"), { code: "UNCONFIGURED" });
  }
  return shell.nativePromise(plugin, operation, args);
}

/** Asks the shell plugin for something nobody waits for: a missing plugin or a refusal changes nothing. */
export async function tellNativeShell(
  operation: keyof NativeShellPlugin,
  args?: ShellArguments,
): Promise<void> {
  try {
    await getNativeShellPlugin()?.[operation]?.(args);
  } catch {
    // The page goes on without it.
  }
}

function registeredPlugin(plugin: string) {
  try {
    return runningShell()?.Plugins?.[plugin];
  } catch {
    return undefined;
  }
}

/** The framework's script may be there in a browser too, where its plugins lead nowhere. */
const runningShell = () => (runsInNativeShell() ? phoneShell() : undefined);
