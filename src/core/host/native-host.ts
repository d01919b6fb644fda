import type { HostAdapter, ShareOutcome } from "./host-adapter";
import type { HapticImpactStyle } from "./platform";
import { getNativeShellPlugin, tellNativeShell } from "./shell-plugin";
import { createWebHost } from "./web-host";

/** The phones know three strengths, the messenger's styles five. */
const IMPACT_KINDS: Record<HapticImpactStyle, string> = {
  light: "impactLight",
  soft: "impactLight",
  medium: "impactMedium",
  rigid: "impactMedium",
  heavy: "impactHeavy",
};

export function createNativeHost(): HostAdapter {
  const web = createWebHost();

  return {
    ...web,
    kind: "native",
    isPhoneDevice: true,
    homeScreen: undefined,
    setOrientation: (mode) => void tellNativeShell("setOrientation", { mode }),
    hapticImpact: (style = "light") =>
      void tellNativeShell("haptic", { kind: IMPACT_KINDS[style] }),
    hapticNotify: (type = "success") => void tellNativeShell("haptic", { kind: type }),
    hapticSelection: () => void tellNativeShell("haptic", { kind: "selection" }),

    openExternal(url) {
      if (isSafeHttpsUrl(url) && getNativeShellPlugin()?.openExternal) {
        void tellNativeShell("openExternal", { url });
      } else {
        web.openExternal(url);
      }
    },

    async share(url, text): Promise<ShareOutcome> {
      const plugin = getNativeShellPlugin();
      if (!plugin?.share || !isSafeHttpsUrl(url)) return web.share(url, text);
      try {
        const answer = (await plugin.share({ url, text })) as { result?: unknown } | undefined;
        return answer?.result === "shared" ? "shared" : "cancelled";
      } catch {
        return "failed";
      }
    },
  };
}

/** An address that the system may open: secure, and with no login hidden in it. */
export function isSafeHttpsUrl(text: string): boolean {
  try {
    const { protocol, username, password } = new URL(text);
    return protocol === "https:" && username === "" && password === "";
  } catch {
    return false;
  }
}
