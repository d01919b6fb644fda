import type { HostAdapter } from "./host-adapter";
import { runsInNativeShell } from "./kind";
import { createNativeHost } from "./native-host";
import { createWebHost } from "./web-host";

let nativeHost: HostAdapter | undefined;

/** Ask anew each time: only the phone shell's adapter stays the same object. */
export function getHost(): HostAdapter {
  if (!nativeHost && runsInNativeShell()) nativeHost = createNativeHost();
  return nativeHost ?? createWebHost();
}
