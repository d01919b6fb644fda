import type { PhoneShell, ShellArguments } from "../../src/core/host/platform";
import { Desk, HostFailure, isOwnFile, keptState, saveFile, setPageVisible } from "../desk";
import { accountPlugin, answerSignIn, type SignInAnswer, shellAccountId } from "./accounts";
import { expiryOf, shellRecorder, silentTake } from "./recorder";

export interface ShellOptions {
  platform: "ios" | "android";
  /** Where an Android build came from. */
  store: "play" | "rustore" | "site";
  /** Signed in from the start. */
  accountId?: string;
}

export type LaunchAction = "today" | "warmup" | "quickTake" | "devices";
export type PushRoute = "today" | "practice" | "notifications" | "support" | "courses";

/** What a test or the frame does on the phone's side of the page. */
export interface ShellStandin {
  host: "shell";
  desk: Desk;
  state: {
    backInterception: boolean;
    orientation: string;
    bars: string;
    keepAwake: boolean;
    /** The system has ended the app. Whatever opens it begins anew. */
    closed: boolean;
  };
  /** What the phone's settings say. */
  allowed(): Allowed;
  allow(change: Partial<Allowed>): void;
  /** How its owner answers when the system asks. */
  answerQuestions(answer: "granted" | "denied"): void;
  close(): void;
  pressBack(): void;
  /** The app goes to the background, or comes back. */
  setActive(active: boolean): void;
  launch(action: LaunchAction): void;
  tapPush(route: PushRoute): void;
  answerSignIn(answer: SignInAnswer): void;
  /** As when the system ended the page in the background and the shell loads it again. */
  reloadAfterKill(): void;
  /** The device's record button: one press starts, the next one ends the take. */
  pressRecordButton(): Promise<void>;
  /** As if the button had recorded for so long. */
  leaveQuickTake(seconds: number): void;
  /** The recogniser hears these words, if it listens. */
  say(words: string): void;
}

type Permission = "undetermined" | "granted" | "denied" | "restricted";
type Operation = (args: ShellArguments) => unknown;

export interface Allowed {
  push: Permission;
  microphone: Permission;
  speech: Permission;
  liveActivities: boolean;
}

/** Why the record button opened the app in place of recording. */
type OpenReason = "disabled" | "microphone" | "busy" | "pending" | "activities";

const QUICK_TAKE_SEC = 180;
const RELOAD_MARK = "standin.reloaded";

/** Puts the phone shell into this page. It has to run before the client's first script. */
export function installShell(options: ShellOptions): ShellStandin {
  const desk = new Desk();
  const recorder = shellRecorder(shellAccountId);
  const isAndroid = options.platform === "android";
  const phone = keptState("standin.phone", {
    push: "undetermined" as Permission,
    microphone: "undetermined" as Permission,
    speech: "undetermined" as Permission,
    liveActivities: !isAndroid,
    answer: "granted" as "granted" | "denied",
    quickTake: false,
    topic: null as string | null,
  });
  /** What the app was opened for. It waits until the client asks, also through a start of the app. */
  const opening = keptState("standin.opening", {
    action: null as LaunchAction | null,
    route: null as PushRoute | null,
    reason: null as OpenReason | null,
  });
  const state: ShellStandin["state"] = {
    backInterception: false,
    orientation: "auto",
    bars: "dark",
    keepAwake: false,
    closed: false,
  };
  /** All that the recogniser has heard since its start; null while it is off. */
  let heard: string | null = null;
  let buttonRecording: Awaited<ReturnType<typeof recorder.begin>> | null = null;

  const set = (change: Partial<ShellStandin["state"]>) => {
    Object.assign(state, change);
    desk.changed();
    return {};
  };

  /** The system asks once; afterwards only its settings change the answer. */
  function ask(what: "push" | "microphone" | "speech") {
    const { answer, [what]: known } = phone.read();
    if (known === "undetermined") phone.write({ [what]: answer });
  }

  /** Hands out once what the app was opened for. */
  function take<Name extends "action" | "route" | "reason">(name: Name) {
    const value = opening.read()[name];
    opening.write({ [name]: null });
    return value;
  }

  /** A running app comes to the front and hears of it; a closed one starts. */
  function openApp(event?: string) {
    if (state.closed) return location.reload();
    setPageVisible(true);
    if (event) window.dispatchEvent(new Event(event));
  }

  function pushState() {
    const { push } = phone.read();
    const route = take("route");
    return {
      permission: push,
      token: push === "granted" ? deviceToken(isAndroid) : null,
      environment: isAndroid ? "production" : "sandbox",
      route,
      platform: options.platform,
    };
  }

  function permissions() {
    const { microphone, speech } = phone.read();
    return { microphone, speech, speechOnDevice: !isAndroid };
  }

  function deviceStatus() {
    const { quickTake, topic, liveActivities } = phone.read();
    const waiting = recorder.waiting();
    return {
      quickTake,
      topic,
      capSeconds: QUICK_TAKE_SEC,
      supported: { liveActivities, recordFromButton: !isAndroid, controls: !isAndroid },
      recording: buttonRecording && {
        startedAt: buttonRecording.startedAt,
        endsAt: buttonRecording.startedAt + QUICK_TAKE_SEC * 1000,
      },
      waiting: waiting && {
        durationSec: waiting.details.durationSec,
        recordedAt: waiting.recordedAt,
        expiresAt: expiryOf(waiting),
        reason: waiting.details.reason,
        topic: waiting.topic,
      },
      openedFor: null,
    };
  }

  function whyNotRecording(): OpenReason | null {
    const { quickTake, microphone, liveActivities } = phone.read();
    if (!quickTake) return "disabled";
    if (recorder.waiting()) return "pending";
    if (microphone === "denied") return "microphone";
    return liveActivities ? null : "activities";
  }

  async function endButtonRecording() {
    if (!buttonRecording) return;
    const take = await recorder.end(buttonRecording, "user");
    recorder.keepWaiting(take, phone.read().topic);
    buttonRecording = null;
    desk.changed();
  }

  const plugins: Record<string, Record<string, Operation>> = {
    SanvelNativeShell: {
      info: () => ({
        platform: options.platform,
        bridgeVersion: 1,
        appVersion: "1.4.0",
        build: "210",
        osVersion: isAndroid ? "15" : "18.2",
        ...(isAndroid ? { store: options.store } : {}),
        capabilities: {
          signInWithApple: !isAndroid,
          signInWithGoogle: true,
          signInWithTelegram: !isAndroid || options.store === "site",
          push: true,
          launchSignature: !isAndroid,
        },
      }),
      haptic: () => ({}),
      setSystemBars: ({ style }) => set({ bars: String(style) }),
      share: () => ({ result: "shared" }),
      openExternal({ url }) {
        if (isOwnFile(String(url))) saveFile(String(url));
        return {};
      },
      setOrientation: ({ mode }) => set({ orientation: String(mode) }),
      setBackInterception: ({ enabled }) => set({ backInterception: enabled === true }),
      setKeepAwake: ({ enabled }) => set({ keepAwake: enabled === true }),
      launchReady: () => ({}),
      openSettings: () => ({}),
      playSignature: () => ({}),
      publishWidget: () => ({}),
      publishProgress: () => ({}),
      takePageResume() {
        const reloaded = sessionStorage.getItem(RELOAD_MARK) !== null;
        sessionStorage.removeItem(RELOAD_MARK);
        return { reloaded };
      },
      takeLaunchAction: () => ({ action: take("action") }),
    },
    SanvelNativeSession: accountPlugin(options.accountId),
    SanvelNativePush: {
      pushStatus: pushState,
      requestPush() {
        ask("push");
        return pushState();
      },
    },
    SanvelNativeSpeech: {
      available: () => ({
        supported: true,
        available: true,
        onDevice: !isAndroid,
        authorized: phone.read().speech === "granted",
      }),
      start() {
        ask("microphone");
        ask("speech");
        heard = "";
        return { state: "listening" };
      },
      poll: () => ({ state: heard === null ? "idle" : "listening", text: heard ?? "" }),
      stop() {
        heard = null;
        return {};
      },
      permissions,
      requestMicrophone() {
        ask("microphone");
        return permissions();
      },
      requestSpeech() {
        ask("speech");
        return permissions();
      },
    },
    SanvelNativeDevice: {
      status: () => ({ ...deviceStatus(), openedFor: take("reason") }),
      configure({ quickTake, topic }) {
        phone.write({ quickTake: quickTake === true, topic: topic as string | null });
        return deviceStatus();
      },
      async stop() {
        await endButtonRecording();
        return {};
      },
    },
    SanvelNativeCalendar: { addEvent: () => ({ added: true }) },
    SanvelNativeAudio: recorder.plugin,
  };

  async function call(plugin: string, operation: string, args: ShellArguments = {}) {
    const run = plugins[plugin]?.[operation];
    const name = `${plugin}.${operation}`;
    return desk.answer(name, [withoutSecrets(args)], () => {
      if (!run) throw new HostFailure("UNIMPLEMENTED");
      return run(args);
    });
  }

  const shell: PhoneShell = {
    isNativePlatform: () => true,
    getPlatform: () => options.platform,
    Plugins: Object.fromEntries(
      Object.entries(plugins).map(([plugin, operations]) => [
        plugin,
        Object.fromEntries(
          Object.keys(operations).map((name) => [
            name,
            (args?: ShellArguments) => call(plugin, name, args),
          ]),
        ),
      ]),
    ),
    nativePromise: call,
  };
  window.phoneShell = shell;
  keepRequestsLocal();
  // The web view asks the same question as the phone's own recorder.
  const { mediaDevices } = navigator;
  const listen = mediaDevices?.getUserMedia.bind(mediaDevices);
  if (listen) {
    mediaDevices.getUserMedia = async (constraints) => {
      ask("microphone");
      if (phone.read().microphone === "granted") return listen(constraints);
      throw new DOMException("Refused by the phone", "NotAllowedError");
    };
  }

  const standin: ShellStandin = {
    host: "shell",
    desk,
    state,
    pressBack: () => void window.dispatchEvent(new Event("sanvelBack")),
    setActive: (active) => (active ? openApp() : setPageVisible(false)),
    allowed() {
      const { push, microphone, speech, liveActivities } = phone.read();
      return { push, microphone, speech, liveActivities };
    },
    allow(change) {
      phone.write(change);
      desk.changed();
    },
    answerQuestions: (answer) => phone.write({ answer }),
    close() {
      setPageVisible(false);
      set({ closed: true });
    },
    say(words) {
      if (heard !== null) heard = `${heard} ${words}`.trim();
    },
    launch(action) {
      opening.write({ action });
      openApp("sanvelLaunchAction");
    },
    tapPush(route) {
      opening.write({ route });
      openApp("sanvelPushRoute");
    },
    answerSignIn,
    reloadAfterKill() {
      sessionStorage.setItem(RELOAD_MARK, "1");
      location.reload();
    },
    async pressRecordButton() {
      if (buttonRecording) return endButtonRecording();
      const reason = whyNotRecording();
      if (reason) {
        opening.write({ reason, action: "quickTake" });
        return openApp("sanvelLaunchAction");
      }
      buttonRecording = await recorder.begin(QUICK_TAKE_SEC);
      desk.changed();
    },
    leaveQuickTake(seconds) {
      recorder.keepWaiting(silentTake(seconds), phone.read().topic);
    },
  };
  window.sanvelStandin = standin;
  return standin;
}

/**
 * In the shell the client talks to its services at their https address only. The phone's side of the
 * page takes such calls to the local server, so that neither a certificate nor a routed browser is
 * needed, by hand as in tests.
 */
function keepRequestsLocal() {
  const send = window.fetch.bind(window);
  window.fetch = (input, init) => {
    const request = input instanceof Request ? input : null;
    const url = new URL(request?.url ?? String(input), location.href);
    if (url.protocol !== "https:" || url.origin === location.origin) return send(input, init);
    const local = location.origin + url.pathname + url.search;
    return send(request ? new Request(local, request) : local, init);
  };
}

/** The log is shown beside the phone and copied into test reports. */
function withoutSecrets(args: ShellArguments): ShellArguments {
  return "password" in args ? { ...args, password: "…" } : args;
}

/** One token for each kind of phone, in the shape that its push service gives out. */
const deviceToken = (isAndroid: boolean) =>
  isAndroid ? `standin-device:${"standin_".repeat(8)}` : "5a".repeat(32);
