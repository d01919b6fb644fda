import { runsInNativeShell } from "./kind";
import { callNative, tellNativeShell } from "./shell-plugin";

const PERMISSION_STATES = ["granted", "denied", "restricted", "undetermined"] as const;
export type PermissionState = (typeof PERMISSION_STATES)[number];

export interface NativePermissionState {
  microphone: PermissionState;
  /** Speech recognition, and whether it can do without the network. */
  speech: PermissionState;
  speechOnDevice: boolean;
}

/** What the phone allows the app. Null outside the shell, and whenever the shell gives no proper answer. */
export const nativePermissions = {
  read: () => ask("permissions"),
  /** The system shows its question unless it was answered before. */
  requestMicrophone: () => ask("requestMicrophone"),
  requestSpeech: () => ask("requestSpeech"),
  openSettings: () => tellNativeShell("openSettings"),
};

async function ask(operation: string): Promise<NativePermissionState | null> {
  if (!runsInNativeShell()) return null;
  try {
    return parse(await callNative("SanvelNativeSpeech", operation));
  } catch {
    return null;
  }
}

function parse(answer: unknown): NativePermissionState | null {
  if (typeof answer !== "object" || answer === null) return null;
  const { microphone, speech, speechOnDevice } = answer as Record<string, unknown>;
  if (!isPermissionState(microphone) || !isPermissionState(speech)) return null;
  return { microphone, speech, speechOnDevice: speechOnDevice === true };
}

const isPermissionState = (value: unknown): value is PermissionState =>
  (PERMISSION_STATES as readonly unknown[]).includes(value);
