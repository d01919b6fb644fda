/*
 * Talks to the phone's speech plugin and turns its loosely typed answers into a small set of
 * states. `checkRecognition` and `followStatusOf` decide whether following can be offered, and a
 * session then starts, polls and stops one run. Start and poll share `call`, which also takes or
 * frees the microphone according to the state. The module counts open sessions, so a late start
 * can tell whether another run is in progress.
 */
import { asRecord } from "../../../api/readers";
import { acquireMicBusy } from "../../../core/bridge/mic-busy";
import { callNative, hasNativeCall } from "../../../core/host/shell-plugin";
import { reportError } from "../../../core/telemetry/issues";

/* Speech recognition on the device, which only the phone shell has. */

const STATES = ["idle", "starting", "listening", "denied", "unavailable", "failed"] as const;
export type RecognitionState = (typeof STATES)[number];
export type FollowStatus = "hidden" | "ready" | "unavailable";

const RUSSIAN = { locale: "ru-RU" };
const UNSUPPORTED = { supported: false, available: false, onDevice: false, authorized: false };
type RecognitionSupport = typeof UNSUPPORTED;

const ask = async (operation: string, args = {}) =>
  asRecord(await callNative("SanvelNativeSpeech", operation, args));

function isPluginMissing(error: unknown): boolean {
  const { code, message } = asRecord(error);
  if (code === "UNIMPLEMENTED" || code === "UNAVAILABLE") return true;
  // Some failures carry no known code, so the message is searched as well, in any letter case.
  return /not implemented|not available|is not a function|plugin.*not found/is.test(
    String(message),
  );
}

export async function checkRecognition(): Promise<RecognitionSupport> {
  if (!hasNativeCall()) return UNSUPPORTED;
  try {
    const { supported, available, onDevice, authorized } = await ask("available", RUSSIAN);
    // A missing `supported` counts as yes, while the other three need an explicit true.
    return {
      supported: supported !== false,
      available: available === true,
      onDevice: onDevice === true,
      authorized: authorized === true,
    };
  } catch (error) {
    if (!isPluginMissing(error)) {
      reportError({
        error,
        code: "section_blank",
        source: "miniapp",
        screen: "live-speech/available",
        fallbackMessage: "live speech unavailable",
      });
    }
    return UNSUPPORTED;
  }
}

export function followStatusOf({
  supported,
  authorized,
  onDevice,
}: RecognitionSupport): FollowStatus {
  if (!supported) return "hidden";
  // Without permission the status is "ready", even if `onDevice` is false. That flag rules
  // recognition out only once permission has been given.
  return authorized && !onDevice ? "unavailable" : "ready";
}

let openSessions = 0;

/** One run of the recogniser. While it listens, the microphone counts as busy. */
export class RecognitionSession {
  private releaseMic: (() => void) | null = null;
  private isStopped = false;

  constructor() {
    openSessions += 1;
  }

  async start(): Promise<RecognitionState> {
    const { state } = await this.call("start", RUSSIAN);
    // The system's question was answered after the reader had left: nobody would stop it again.
    if (state === "listening" && this.isStopped && openSessions === 0) await this.stop();
    return state;
  }

  poll = () => this.call("poll");

  async stop(): Promise<void> {
    // `stop` can run twice, by the caller and from a late `start`, but the session leaves the
    // count once.
    if (!this.isStopped) openSessions -= 1;
    this.isStopped = true;
    await ask("stop").catch(() => {});
    this.holdMic(false);
  }

  private async call(operation: string, args = {}) {
    const failure = { state: hasNativeCall() ? "failed" : "unavailable", text: "" };
    const answer = await ask(operation, args).catch(() => failure);
    const state = STATES.find((known) => known === answer.state) ?? "failed";
    // An answer that arrives after the stop must not take the microphone again, as nothing would
    // release it.
    if (!this.isStopped) this.holdMic(state === "listening");
    return { state, text: typeof answer.text === "string" ? answer.text : "" };
  }

  private holdMic(isHeld: boolean) {
    if (!isHeld) this.releaseMic?.();
    // Repeated "listening" answers keep the first hold instead of taking another with each poll.
    this.releaseMic = isHeld ? (this.releaseMic ?? acquireMicBusy()) : null;
  }
}
