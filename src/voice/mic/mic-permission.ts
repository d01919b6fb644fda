import { getHostKind, isAndroidShell, isComputer } from "../../core/host/kind";
import { nativePermissions, type PermissionState } from "../../core/host/native-permissions";
import { messengerWebApp } from "../../core/host/platform";
import { accountScopedKey } from "../../core/session/scope";
import { readStoredText, writeStoredText } from "../../core/storage";

type MicPermissionState = "granted" | "refused" | "ask";
export type MicHost = "android" | "ios" | "telegram" | "web";

/** Whether the app may listen, in the words of the host it runs in. Keep one for as long as a screen. */
export interface MicPermissionAdapter {
  host: MicHost;
  read(): Promise<MicPermissionState>;
  /** "ask" on the web: there the platform asks by itself when the microphone is opened. */
  request(): Promise<MicPermissionState>;
  /** Only the phone shell can open its own page of the system's settings. */
  openSettings?(): Promise<void>;
}

export const createMicPermissionAdapter = (): MicPermissionAdapter =>
  getHostKind() === "native" ? nativeAdapter() : webAdapter();

const GRANTED = "sanvel.mic.granted.v1";
const REFUSED = "sanvel.mic.refused.v1";

const isMarked = (key: string) => readStoredText(accountScopedKey(key)) === "1";
function mark(key: string, opposite: string) {
  writeStoredText(accountScopedKey(key), "1");
  writeStoredText(accountScopedKey(opposite), null);
}

/** After the microphone was opened. */
export const markMicGranted = () => mark(GRANTED, REFUSED);
/** After the platform refused it; a request that was only called off is no refusal. */
export const markMicRefused = () => mark(REFUSED, GRANTED);

function nativeAdapter(): MicPermissionAdapter {
  const STATES: Record<PermissionState, MicPermissionState> = {
    granted: "granted",
    denied: "refused",
    restricted: "refused",
    undetermined: "ask",
  };
  return {
    host: isAndroidShell() ? "android" : "ios",
    async read() {
      const answer = await nativePermissions.read();
      return answer ? STATES[answer.microphone] : "ask";
    },
    async request() {
      const answer = await nativePermissions.requestMicrophone();
      // Without an answer, opening the microphone shows what is allowed.
      return answer ? STATES[answer.microphone] : "granted";
    },
    openSettings: nativePermissions.openSettings,
  };
}

function webAdapter(): MicPermissionAdapter {
  const wasRefusedBefore = isMarked(REFUSED);
  let hasReportedRefusal = false;

  return {
    host: getHostKind() === "telegram" ? "telegram" : "web",
    async read() {
      if (isMarked(GRANTED)) return "granted";
      const platformState = await queryPlatform();
      if (platformState !== "ask" || !isMarked(REFUSED)) return platformState;
      if (wasRefusedBefore && !hasReportedRefusal) {
        hasReportedRefusal = true;
        return "refused";
      }
      // The refusal was shown. From here on only opening the microphone tells whether it still holds.
      return "granted";
    },
    request: async () => "ask",
  };
}

async function queryPlatform(): Promise<MicPermissionState> {
  try {
    // Old phones: this throws, like a browser that doesn't know the name.
    const { state } = await navigator.permissions.query({ name: "microphone" });
    if (state === "granted") return "granted";
    return state === "denied" ? "refused" : "ask";
  } catch {
    // Several web views have no such question.
    return "ask";
  }
}

const browserHint = (next: string) =>
  `Разрешите микрофон для этого сайта в настройках браузера и ${next}.`;

/**
 * Tells where to allow the microphone. `next` is what to do then, for a screen whose button isn't
 * called «Записать».
 */
export function micSettingsHint(host: MicHost, next = "нажмите «Записать» ещё раз"): string {
  switch (host) {
    case "android":
      return "Разрешите доступ: Настройки → Приложения → Sanvel → Разрешения → Микрофон.";
    case "ios":
      return "Разрешите доступ: Настройки iPhone → Sanvel → Микрофон.";
    case "web":
      return browserHint(next);
    case "telegram": {
      const platform = messengerWebApp()?.platform;
      if (isComputer()) {
        // "weba" and "webk" are the messenger in a browser, which asks there.
        return platform?.startsWith("web")
          ? browserHint(next)
          : `Разрешите микрофон для Telegram в настройках компьютера. Потом ${next}.`;
      }
      const path = platform?.startsWith("android")
        ? "Настройки → Приложения → Telegram → Разрешения → Микрофон"
        : "настройки телефона → Telegram → Микрофон";
      return `Разрешите микрофон для Telegram: ${path}. Потом ${next}.`;
    }
  }
}
