import type {
  MessengerInsets,
  MessengerMainButtonParams,
  MessengerUser,
  MessengerWebApp,
} from "../../src/core/host/platform";
import { Desk, isOwnFile, keptState, saveFile, setPageVisible } from "../desk";
import {
  compareVersions,
  IMPACT_STYLES,
  isButtonText,
  isHexColor,
  isHttps,
  isMessengerLink,
  isWebLink,
  NOTIFY_TYPES,
  SINCE,
} from "./rules";

/**
 * `version` decides which calls work, are ignored or throw; `user.id` decides which stored cloud
 * is opened.
 */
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
  /**
   * The live object, not a snapshot. Its nested parts are replaced on change, so a `mainButton`
   * taken out earlier keeps its old values.
   */
  state: MessengerState;
  /** Calls that the bridge threw at, by name. */
  refused: string[];
  /** What the client's listeners threw. The bridge tells nobody. */
  swallowed: string[];
  pressBack(): void;
  pressMainButton(): void;
  /** The messenger goes to the background, or comes back. */
  setActive(active: boolean): void;
  /**
   * Does nothing when the mode is already as asked, or when the version has no full screen.
   */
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
  closed: boolean;
  safeArea: MessengerInsets;
  contentSafeArea: MessengerInsets;
}

type Listener = () => void;

const NO_INSETS: MessengerInsets = { top: 0, right: 0, bottom: 0, left: 0 };

/** The messenger tells its insets a moment after the bridge is there. */
const INSETS_AFTER_MS = 100;

/** Puts the messenger's bridge into this page, as strict as the messenger of that version is. */
export function installMessenger(options: MessengerOptions): MessengerStandin {
  const desk = new Desk();
  // Kept in local storage under the user's id, so it outlives a reload and two users don't share
  // their keys.
  const cloud = keptState<Record<string, string | undefined>>(
    `standin.cloud.${options.user.id}`,
    {},
  );
  // Sets, so a listener that is added twice is called once and removed by one call.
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
    closed: false,
    safeArea: NO_INSETS,
    contentSafeArea: NO_INSETS,
  };

  const refused: string[] = [];
  const swallowed: string[] = [];
  let isAskingToWrite = false;

  const has = (feature: keyof typeof SINCE) =>
    compareVersions(options.version, SINCE[feature]) >= 0;

  // The refusal is logged under a name of its own, so `callsOf("openLink")` finds the accepted
  // calls alone. Logging comes before the throw, so a refusal leaves a trace even when the client
  // catches the error.
  function demand(isMet: boolean, name: string, fault: string) {
    if (isMet) return;
    refused.push(name);
    desk.note(`${name} (refused)`, fault);
    throw new Error(`${name}: ${fault}`);
  }
  // Throws on an old version. Where a call should be quietly ignored instead, the code asks `has`
  // and returns.
  const demandVersion = (feature: keyof typeof SINCE, name: string) =>
    demand(has(feature), name, `needs version ${SINCE[feature]}`);
  // A missing colour passes, since the main button's parameters may leave it out.
  const demandColor = (color: string | undefined, name: string) =>
    demand(color === undefined || isHexColor(color), name, `${color} is no colour`);

  function tell(all: Iterable<Listener> = []) {
    // Goes through a copy, so listeners may add or remove others meanwhile without changing this
    // round. An error is noted and the next listener still gets its turn.
    for (const listener of [...all]) {
      try {
        listener();
      } catch (error) {
        swallowed.push(String(error));
      }
    }
  }
  const raise = (event: string) => tell(listeners.get(event));
  const set = (change: Partial<MessengerState>) => {
    Object.assign(state, change);
    // The event goes out at once, so the frame redraws before `set` returns, and before any
    // messenger event that the caller raises next.
    desk.changed();
  };
  // Merges into a new object: changing the text leaves the colours and the progress as they were.
  const setMainButton = (change: Partial<MessengerState["mainButton"]>) =>
    set({ mainButton: { ...state.mainButton, ...change } });

  function setFullscreen(fullscreen: boolean) {
    // Without this check a second request for full screen would raise the events again though
    // nothing had changed.
    if (state.fullscreen === fullscreen || !has("fullscreen")) return;
    set({ fullscreen });
    raise("fullscreenChanged");
    sendMeasures();
  }

  /** Each inset keeps its old value until its own event. A messenger without full screen has none. */
  function sendMeasures() {
    if (has("fullscreen")) {
      // On entering full screen upright, the first event finds a safe top of 47 and a content top
      // still at 0; the second finds 47 and 46.
      set({ safeArea: safeArea(state.fullscreen) });
      raise("safeAreaChanged");
      // The band with the messenger's own buttons, which lies over the page in full screen only.
      set({ contentSafeArea: { ...NO_INSETS, top: state.fullscreen ? 46 : 0 } });
      raise("contentSafeAreaChanged");
    }
    // Raised on every version, also after a plain resize of the window.
    raise("viewportChanged");
  }

  function setSwitch(name: string, change: Partial<MessengerState>, isObeyed = true) {
    // The log shows what the client asked for, even when the version is too old to obey.
    desk.note(name);
    if (isObeyed) set(change);
  }

  function setColor(
    name: string,
    part: `${"header" | "background" | "bottomBar"}Color`,
    color: string,
  ) {
    // The order matters: a version without colours ignores the call before looking at its value,
    // without a log entry. A later one throws at a malformed colour, and then at a header colour
    // if it is too old for that.
    if (!has("colors")) return;
    demandColor(color, name);
    if (part === "headerColor") demandVersion("hexHeaderColor", name);
    desk.note(name, color);
    set({ [part]: color });
  }

  function playHaptic(name: string, known: readonly string[] = [], ...style: string[]) {
    if (!has("haptics")) return;
    demand(
      style.every((one) => known.includes(one)),
      name,
      `${style} is no style`,
    );
    desk.note(name, ...style);
  }

  function askCloud<T>(
    name: string,
    args: string[],
    usual: () => T,
    done?: (error: unknown, value?: T) => void,
  ) {
    demandVersion("cloud", name);
    // Success and failure are two arguments of one `then`. With a `catch` behind it, an error
    // thrown inside `done` would call `done` a second time. A prepared failure arrives as its code
    // in the first argument.
    void desk.answer(name, args, usual).then(
      (value) => done?.(null, value as T),
      (error) => done?.(error.code),
    );
  }

  function keepInCloud(key: string, value: string | undefined): boolean {
    // Undefined removes the key, because JSON leaves such fields out when the whole record is
    // written back. The true returned below is the value that the client's callback gets.
    cloud.write({ [key]: value });
    return true;
  }

  const webApp: MessengerWebApp & { enableVerticalSwipes(): void } = {
    initData: options.initData,
    initDataUnsafe: {
      user: options.user,
      ...(options.startParam ? { start_param: options.startParam } : {}),
    },
    version: options.version,
    platform: options.platform,
    // Getters, here and below, let the client read the state of the moment; plain fields would
    // stay as they were at installation.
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
      return state.safeArea;
    },
    get contentSafeAreaInset() {
      return state.contentSafeArea;
    },
    isVersionAtLeast: (version) => compareVersions(options.version, version) >= 0,
    ready: () => desk.note("ready"),
    expand: () => desk.note("expand"),
    // Marks the messenger as closed and no more: the page's code goes on running.
    close: () => setSwitch("close", { closed: true }),
    requestFullscreen() {
      demandVersion("fullscreen", "requestFullscreen");
      desk.note("requestFullscreen");
      // The messenger answers with an event, never within the call.
      setTimeout(() => setFullscreen(true));
    },
    // On a version without the swipe lock the call is logged but has no effect, and it doesn't
    // throw.
    disableVerticalSwipes: () =>
      setSwitch("disableVerticalSwipes", { verticalSwipes: false }, has("swipeLock")),
    enableVerticalSwipes: () =>
      setSwitch("enableVerticalSwipes", { verticalSwipes: true }, has("swipeLock")),
    enableClosingConfirmation: () =>
      setSwitch("enableClosingConfirmation", { closingConfirmation: true }),
    disableClosingConfirmation: () =>
      setSwitch("disableClosingConfirmation", { closingConfirmation: false }),
    setHeaderColor: (color) => setColor("setHeaderColor", "headerColor", color),
    setBackgroundColor: (color) => setColor("setBackgroundColor", "backgroundColor", color),
    setBottomBarColor: (color) => setColor("setBottomBarColor", "bottomBarColor", color),
    openLink(url) {
      demand(isWebLink(url), "openLink", `${url} is no web page`);
      desk.note("openLink", url);
      // An attachment of the local server is saved; for any other address the log entry is all
      // that happens.
      if (isOwnFile(url)) saveFile(url);
    },
    openTelegramLink(url) {
      demand(isMessengerLink(url), "openTelegramLink", `${url} is not the messenger's`);
      desk.note("openTelegramLink", url);
    },
    downloadFile(file, done) {
      demandVersion("downloads", "downloadFile");
      demand(isHttps(file.url), "downloadFile", `${file.url} is not https`);
      void desk
        .answer("downloadFile", [file], () => true)
        .then((accepted) => {
          // A file is saved on exactly true. A prepared value of false skips it, and the client is
          // told false.
          if (accepted === true) saveFile(file.url, file.file_name);
          done?.(accepted === true);
        });
    },
    requestWriteAccess(done) {
      demandVersion("writeAccess", "requestWriteAccess");
      // A second request throws while the first is open. One prepared as silent stays open, so
      // after it each further request is refused until the page is loaded again.
      demand(!isAskingToWrite, "requestWriteAccess", "is being asked already");
      isAskingToWrite = true;
      void desk
        .answer("requestWriteAccess", [], () => true)
        .then((allowed) => {
          // Cleared before the callback, so the client may ask again from inside it.
          isAskingToWrite = false;
          done?.(allowed === true);
        });
    },
    onEvent(event, listener) {
      // The first listener for an event creates its set; `add` returns the set, which is then
      // stored again.
      listeners.set(event, (listeners.get(event) ?? new Set()).add(listener));
    },
    offEvent: (event, listener) => void listeners.get(event)?.delete(listener),
    HapticFeedback: {
      impactOccurred: (style) => playHaptic("HapticFeedback.impactOccurred", IMPACT_STYLES, style),
      notificationOccurred: (type) =>
        playHaptic("HapticFeedback.notificationOccurred", NOTIFY_TYPES, type),
      selectionChanged: () => playHaptic("HapticFeedback.selectionChanged"),
    },
    BackButton: {
      get isVisible() {
        return state.backVisible;
      },
      onClick: (listener) => void backListeners.add(listener),
      offClick: (listener) => void backListeners.delete(listener),
      // On a version without the button it stays hidden, and `pressBack` therefore reaches no
      // listener.
      show: () => setSwitch("BackButton.show", { backVisible: true }, has("backButton")),
      hide: () => setSwitch("BackButton.hide", { backVisible: false }),
    },
    MainButton: {
      get isVisible() {
        return state.mainButton.is_visible;
      },
      setParams(params) {
        const { text } = params;
        // Text and both colours are checked before anything is logged as accepted or changed, so a
        // refused call leaves the button as it was.
        demand(
          text === undefined || isButtonText(text),
          "MainButton.setParams",
          "takes 1 to 64 characters",
        );
        demandColor(params.color, "MainButton.setParams");
        demandColor(params.text_color, "MainButton.setParams");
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
        // Unless told to leave it active, progress also switches the button off, and
        // `pressMainButton` then does nothing.
        setMainButton({ progress: true, ...(leaveActive ? {} : { is_active: false }) });
      },
      hideProgress() {
        desk.note("MainButton.hideProgress");
        // Switches the button on in any case, even if the client had set `is_active` to false
        // before the progress began.
        setMainButton({ progress: false, is_active: true });
      },
    },
    CloudStorage: {
      // The cloud is read when the answer is due, so a delayed answer includes what was written
      // meanwhile.
      getItem: (key, done) =>
        askCloud("CloudStorage.getItem", [key], () => cloud.read()[key] ?? "", done),
      setItem: (key, value, done) =>
        askCloud("CloudStorage.setItem", [key, value], () => keepInCloud(key, value), done),
      removeItem: (key, done) =>
        askCloud("CloudStorage.removeItem", [key], () => keepInCloud(key, undefined), done),
    },
  };

  window.Telegram = { WebApp: webApp };
  // On a phone the messenger's web view has this; a link in a browser doesn't.
  Object.assign(window, { TelegramWebviewProxy: {} });
  // Turning the phone resizes the page, and the insets depend on which side is longer.
  window.addEventListener("resize", sendMeasures);
  setTimeout(sendMeasures, INSETS_AFTER_MS);

  const standin: MessengerStandin = {
    host: "messenger",
    desk,
    state,
    refused,
    swallowed,
    setFullscreen,
    pressBack() {
      if (state.backVisible) tell(backListeners);
    },
    pressMainButton() {
      const { is_visible, is_active } = state.mainButton;
      if (is_visible && is_active) tell(mainListeners);
    },
    setActive(active) {
      set({ active });
      // The page's visibility changes before the messenger's own event, so listeners to
      // `visibilitychange` run first, and both kinds find `isActive` already up to date.
      setPageVisible(active);
      raise(active ? "activated" : "deactivated");
    },
  };
  window.sanvelStandin = standin;
  return standin;
}

/** A phone with a notch. Outside full screen the messenger's header keeps the page clear of it. */
function safeArea(fullscreen: boolean): MessengerInsets {
  // A square window counts as upright. Sideways the insets are the same in and out of full screen;
  // upright just the top differs, 47 or 0.
  const landscape = window.innerWidth > window.innerHeight;
  if (landscape) return { top: 0, right: 47, bottom: 21, left: 47 };
  return { top: fullscreen ? 47 : 0, right: 0, bottom: 34, left: 0 };
}
