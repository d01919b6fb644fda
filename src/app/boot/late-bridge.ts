import { applyDeviceProfile } from "../../core/device/profile";
import { readTelegramInitData } from "../../core/host/kind";
import { onMessengerBridge } from "../../core/host/platform";
import { telegramWebAppUnlessWebSession } from "../../core/host/web-session";
import { tellMessengerReady } from "../../core/viewport/wait-for-telegram-web-app";
import type { Root } from "../root/root";
import type { HeldBoot } from "./hold-boot";
import { prepareMessengerFrame } from "./messenger-frame";

/**
 * For a start that went on without the bridge: whenever it comes, it is treated like one in time. A start
 * that stopped for want of launch data begins again when the bridge brings it.
 */
export function takeBridgeWhenItComes(
  root: Root,
  sameBoot: HeldBoot,
  startAgain: () => void,
): void {
  const stop = onMessengerBridge(() => {
    stop();
    const webApp = telegramWebAppUnlessWebSession();
    if (!webApp || sameBoot.isOver()) return;
    tellMessengerReady(webApp);
    applyDeviceProfile();
    prepareMessengerFrame(webApp, Boolean(readTelegramInitData()));
    // Last, since the root answers with the colours of the screens, which are to stay.
    root.boot.set({ webApp });
    const { phase, error } = root.boot.get();
    const lackedData = error === "NO_INIT_DATA" || phase === "web-sign-in";
    if (lackedData && readTelegramInitData()) startAgain();
  });
}
