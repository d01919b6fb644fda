import { appUpdateChannel } from "../../api/start/client-update";
import { runsInNativeShell } from "../../core/host/kind";
import { type NativeShellInfo, parseShellInfo } from "../../core/host/shell-info";
import { findNativePlugin, nativePluginOffers } from "../../core/host/shell-plugin";
import {
  type NativeSessionGrant,
  validateNativeSessionReply,
} from "../../core/session/native-bridge";
import { errorCodeOf } from "../../core/util/error-fields";

/* The way in through the messenger's app. The person may be away in it for long, so nothing times out. */

const PLUGIN = "SanvelNativeSession";
const findPlugin = () =>
  findNativePlugin(PLUGIN, [
    "signInWithTelegram",
    "telegramSignInPending",
    "awaitTelegramSignIn",
  ] as const);

/** The stores' Android apps have no such way. */
export function telegramSignInCapable(info: NativeShellInfo | null): boolean {
  const valid = runsInNativeShell() ? parseShellInfo(info) : null;
  return (
    valid !== null &&
    appUpdateChannel(valid.platform, valid.store) !== null &&
    valid.capabilities.signInWithTelegram === true &&
    nativePluginOffers(PLUGIN, "signInWithTelegram")
  );
}

export async function signInWithTelegramBridge(): Promise<NativeSessionGrant> {
  const plugin = findPlugin();
  if (!plugin?.signInWithTelegram) throw new Error("UNCONFIGURED");
  try {
    return validateNativeSessionReply(await plugin.signInWithTelegram({}));
  } catch (error) {
    const isMissing = ["UNIMPLEMENTED", "UNAVAILABLE"].includes(String(errorCodeOf(error)));
    throw isMissing ? new Error("UNCONFIGURED") : error;
  }
}

/** The phone may have ended the page while its person was confirming in the messenger. */
export async function hasPendingTelegramSignIn(): Promise<boolean> {
  try {
    const reply = (await findPlugin()?.telegramSignInPending?.({})) as { pending?: unknown } | null;
    return reply?.pending === true;
  } catch {
    return false;
  }
}

export async function awaitPendingTelegramSignIn(): Promise<NativeSessionGrant | null> {
  const reply = (await findPlugin()?.awaitTelegramSignIn?.({})) as { session?: unknown } | null;
  return reply?.session ? validateNativeSessionReply(reply.session) : null;
}
