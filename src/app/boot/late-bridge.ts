import { applyDeviceProfile } from "../../core/device/profile";
import { readTelegramInitData } from "../../core/host/kind";
import { onMessengerBridge } from "../../core/host/platform";
import { telegramWebAppUnlessWebSession } from "../../core/host/web-session";
import { tellMessengerReady } from "../../core/viewport/wait-for-telegram-web-app";
import type { Root } from "../root/root";
import type { HeldBoot } from "./hold-boot";
import { prepareMessengerFrame } from "./messenger-frame";

/** For a start that went on without the bridge: whenever it comes, it is treated like one in time. */
export function takeBridgeWhenItComes(root: Root, sameBoot: HeldBoot): void {
  const stop = onMessengerBridge(() => {
    stop();
    const webApp = telegramWebAppUnlessWebSession();
    if (!webApp || sameBoot.isOver()) return;
    tellMessengerReady(webApp);
    applyDeviceProfile();
    prepareMessengerFrame(webApp, Boolean(readTelegramInitData()));
    // Last, since the root answers with the colours of the screens, which are to stay.
    root.boot.set({ webApp });
  });
}
