import type {
  HapticImpactStyle,
  HapticNotifyType,
  MessengerInsets,
  MessengerMainButtonParams,
  MessengerUser,
  MessengerWebApp,
} from "../../src/core/host/platform";
import { Desk, keptState, setPageVisible } from "../desk";

export interface MessengerOptions {
  initData: string;
  user: MessengerUser;
  startParam?: string;
  version: string;
  platform: string;
}

/** What a test or the frame does on the messenger's side of the page. */
export interface MessengerStandin {
  host: "messenger";
  desk: Desk;
  state: MessengerState;
  pressBack(): void;
  pressMainButton(): void;
  /** The messenger goes to the background, or comes back. */
  setActive(active: boolean): void;
  setFullscreen(fullscreen: boolean): void;
}

interface MessengerState {
  active: boolean;
  fullscreen: boolean;
  backVisible: boolean;
  mainButton: Required<MessengerMainButtonParams> & { progress: boolean };
  headerColor: string;
  backgroundColor: string;
  bottomBarColor: string;
  verticalSwipes: boolean;
  closingConfirmation: boolean;
}

type Listener = () => void;

const NO_INSETS: MessengerInsets = { top: 0, right: 0, bottom: 0, left: 0 };

/** Puts the messenger's bridge into this page. It has to run before the client's first script. */
export function installMessenger(options: MessengerOptions): MessengerStandin {
  const desk = new Desk();
  const cloud = keptState<Record<string, string>>(`standin.cloud.${options.user.id}`, {});
  const listeners = new Map<string, Set<Listener>>();
  const backListeners = new Set<Listener>();
  const mainListeners = new Set<Listener>();
  const state: MessengerState = {
    active: true,
    fullscreen: false,
    backVisible: false,
    mainButton: {
      text: "",
      color: "#2481cc",
      text_color: "#ffffff",
      is_active: true,
      is_visible: false,
      progress: false,
    },
    headerColor: "#ffffff",
    backgroundColor: "#ffffff",
    bottomBarColor: "#ffffff",
    verticalSwipes: true,
    closingConfirmation: false,
  };

  const raise = (event: string) => {
    for (const listener of [...(listeners.get(event) ?? [])]) listener();
  };
  const set = (change: Partial<MessengerState>) => {
    Object.assign(state, change);
    desk.changed();
  };
  const setMainButton = (change: Partial<MessengerState["mainButton"]>) =>
    set({ mainButton: { ...state.mainButton, ...change } });

  function setFullscreen(fullscreen: boolean) {
    if (state.fullscreen === fullscreen) return;
    set({ fullscreen });
    raise("fullscreenChanged");
    raise("safeAreaChanged");
    raise("contentSafeAreaChanged");
    raise("viewportChanged");
  }

  const webApp: MessengerWebApp & { enableVerticalSwipes(): void } = {
    initData: options.initData,
    initDataUnsafe: {
      user: options.user,
      ...(options.startParam ? { start_param: options.startParam } : {}),
    },
    version: options.version,
    platform: options.platform,
    get isActive() {
      return state.active;
    },
    get isFullscreen() {
      return state.fullscreen;
    },
    get viewportHeight() {
      return window.innerHeight;
    },
    get viewportStableHeight() {
      return window.innerHeight;
    },
    get safeAreaInset() {
      return safeArea(state.fullscreen);
    },
    get contentSafeAreaInset() {
      // The band with the messenger's own buttons, which lies over the page in full screen only.
      return state.fullscreen ? { ...NO_INSETS, top: 46 } : NO_INSETS;
    },
    isVersionAtLeast: (version) => compareVersions(options.version, version) >= 0,
    ready: () => desk.note("ready"),
    expand: () => desk.note("expand"),
    requestFullscreen() {
      desk.note("requestFullscreen");
      // The messenger answers with an event, never within the call.
      setTimeout(() => setFullscreen(true));
    },
    disableVerticalSwipes() {
      desk.note("disableVerticalSwipes");
      set({ verticalSwipes: false });
    },
    enableVerticalSwipes() {
      desk.note("enableVerticalSwipes");
      set({ verticalSwipes: true });
    },
    enableClosingConfirmation() {
      desk.note("enableClosingConfirmation");
      set({ closingConfirmation: true });
    },
    setHeaderColor(color) {
      desk.note("setHeaderColor", color);
      set({ headerColor: color });
    },
    setBackgroundColor(color) {
      desk.note("setBackgroundColor", color);
      set({ backgroundColor: color });
    },
    setBottomBarColor(color) {
      desk.note("setBottomBarColor", color);
      set({ bottomBarColor: color });
    },
    // Links stay in the log: a desk has no second app to open them in, and tests no network.
    openLink: (url) => desk.note("openLink", url),
    openTelegramLink: (url) => desk.note("openTelegramLink", url),
    downloadFile(file, done) {
      void desk
        .answer("downloadFile", [file], () => true)
        .then((accepted) => {
          if (accepted === true) download(file.url, file.file_name);
          done?.(accepted === true);
        });
    },
    requestWriteAccess(done) {
      void desk
        .answer("requestWriteAccess", [], () => true)
        .then((allowed) => done?.(allowed === true));
    },
    onEvent(event, listener) {
      listeners.set(event, (listeners.get(event) ?? new Set()).add(listener));
    },
    offEvent: (event, listener) => void listeners.get(event)?.delete(listener),
    HapticFeedback: {
      impactOccurred: (style: HapticImpactStyle) =>
        desk.note("HapticFeedback.impactOccurred", style),
      notificationOccurred: (type: HapticNotifyType) =>
        desk.note("HapticFeedback.notificationOccurred", type),
      selectionChanged: () => desk.note("HapticFeedback.selectionChanged"),
    },
    BackButton: {
      get isVisible() {
        return state.backVisible;
      },
      onClick: (listener) => void backListeners.add(listener),
      offClick: (listener) => void backListeners.delete(listener),
      show() {
        desk.note("BackButton.show");
        set({ backVisible: true });
      },
      hide() {
        desk.note("BackButton.hide");
        set({ backVisible: false });
      },
    },
    MainButton: {
      get isVisible() {
        return state.mainButton.is_visible;
      },
      setParams(params) {
        desk.note("MainButton.setParams", params);
        setMainButton(params);
      },
      onClick: (listener) => void mainListeners.add(listener),
      offClick: (listener) => void mainListeners.delete(listener),
      show() {
        desk.note("MainButton.show");
        setMainButton({ is_visible: true });
      },
      hide() {
        desk.note("MainButton.hide");
        setMainButton({ is_visible: false });
      },
      showProgress(leaveActive) {
        desk.note("MainButton.showProgress", leaveActive);
        setMainButton({ progress: true, ...(leaveActive ? {} : { is_active: false }) });
      },
      hideProgress() {
        desk.note("MainButton.hideProgress");
        setMainButton({ progress: false });
      },
    },
    CloudStorage: {
      getItem(key, done) {
        void desk
          .answer("CloudStorage.getItem", [key], () => cloud.read()[key] ?? "")
          .then(
            (value) => done(null, value as string),
            (error) => done(error.code),
          );
      },
      setItem(key, value, done) {
        void desk
          .answer("CloudStorage.setItem", [key, value], () => {
            cloud.write({ [key]: value });
            return true;
          })
          .then(
            () => done?.(null, true),
            (error) => done?.(error.code),
          );
      },
    },
  };

  window.Telegram = { WebApp: webApp };
  // On a phone the messenger's web view has this; a link in a browser doesn't.
  Object.assign(window, { TelegramWebviewProxy: {} });
  window.addEventListener("resize", () => {
    raise("safeAreaChanged");
    raise("viewportChanged");
  });

  const standin: MessengerStandin = {
    host: "messenger",
    desk,
    state,
    setFullscreen,
    pressBack() {
      if (state.backVisible) for (const listener of [...backListeners]) listener();
    },
    pressMainButton() {
      const { is_visible, is_active } = state.mainButton;
      if (is_visible && is_active) for (const listener of [...mainListeners]) listener();
    },
    setActive(active) {
      set({ active });
      setPageVisible(active);
      raise(active ? "activated" : "deactivated");
    },
  };
  window.sanvelStandin = standin;
  return standin;
}

/** A phone with a notch. Outside full screen the messenger's header keeps the page clear of it. */
function safeArea(fullscreen: boolean): MessengerInsets {
  const landscape = window.innerWidth > window.innerHeight;
  if (landscape) return { top: 0, right: 47, bottom: 21, left: 47 };
  return { top: fullscreen ? 47 : 0, right: 0, bottom: 34, left: 0 };
}

function download(url: string, fileName: string) {
  const link = document.createElement("a");
  link.href = url;
  link.download = fileName;
  link.click();
}

function compareVersions(left: string, right: string): number {
  const [a, b] = [left, right].map((version) => version.split(".").map(Number));
  for (let i = 0; i < Math.max(a?.length ?? 0, b?.length ?? 0); i++) {
    const difference = (a?.[i] ?? 0) - (b?.[i] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}
