// biome-ignore-all lint/performance/useDomNodeTextContent: the walk reads what a person sees
// biome-ignore-all lint/suspicious/noDocumentCookie: the clock is noted before a reload can come between
/* What the walk puts into every page before the app's first script. Each function here is sent there
   as text, so it uses nothing from outside itself. */

import type { MessengerStandin } from "../../standins/messenger/bridge.ts";
import type { ShellStandin } from "../../standins/shell/plugins.ts";
import { UPLOADS, type Upload } from "./features.ts";

export interface Control {
  index: number;
  /** "host" for the messenger's own main button. */
  role: string;
  name: string;
  isTyped: boolean;
}

export interface View {
  text: string;
  /** Labels, placeholders and what stands in fields. */
  spoken: string;
  controls: Control[];
  hasDialog: boolean;
  isHome: boolean;
  hasHostBack: boolean;
  /** The app's own key of its screen, and the heading of a page that lies over it. */
  place: string | null;
  /** For how many seconds of the page's clock a recorder has been running. */
  recordedSec: number | null;
  isMicOpen: boolean;
  /** The account whose token the page used last. */
  who: string | null;
  /** The takes whose analysis the app still looks for. */
  awaited: string[];
}

export type PageEvent =
  | { type: "recording" }
  | { type: "take"; id: string; sound: string; owner: string | null; recording: string | null }
  | { type: "parked"; id: string }
  | { type: "unparked"; key: string }
  | { type: "caught"; message: string };

interface Probe {
  look(): View;
  aim(index: number): { x: number; y: number } | null;
  element(index: number): Element | undefined;
  skip(jump: { ms: number; times: number; ahead: number }): Promise<true>;
  /** Until what was done shows. A busy machine takes its time, and a page behind another never draws. */
  painted(): Promise<unknown>;
  setVisible(isVisible: boolean): void;
  pressHostBack(): void;
  pressHostMain(): void;
  /** What the phone outside the app leads to. */
  comeFrom(place: Outside): void;
}

/** A notification's and an icon's ways into the phone shell, and its button that records. */
export const OUTSIDE = {
  push: ["today", "practice", "notifications", "support", "courses"],
  launch: ["today", "warmup", "quickTake", "devices"],
  button: ["75 s"],
} as const;
export type Outside = { [Way in keyof typeof OUTSIDE]: [Way, (typeof OUTSIDE)[Way][number]] }[
  | "push"
  | "launch"
  | "button"];

declare global {
  interface Window {
    walk: Probe;
    walkTell(event: PageEvent): void;
  }
}

/** A call's or a stored record's recording: the client's id for it, and a print of its sound. */
export function takeIn(json: string, uploads: Upload[]): { id: string; sound: string } | null {
  const field = (name: string) => new RegExp(`"${name}":"([^"]+)"`).exec(json)?.[1];
  const audio = uploads.map((upload) => field(upload.audio)).find(Boolean);
  if (!audio) return null;
  let hash = 0;
  for (let at = 0; at < audio.length; at++) hash = (Math.imul(hash, 31) + audio.charCodeAt(at)) | 0;
  const sound = `${audio.length}.${hash >>> 0}`;
  return { id: uploads.map((upload) => field(upload.id)).find(Boolean) ?? sound, sound };
}

export function subjectOf(authorization: string | null | undefined): string | null {
  try {
    const claims = authorization?.split(".")[1] ?? "";
    return JSON.parse(atob(claims.replace(/-/g, "+").replace(/_/g, "/"))).sub ?? null;
  } catch {
    return null;
  }
}

function install(findTake: typeof takeIn, findSubject: typeof subjectOf, uploads: Upload[]) {
  // Pages of nobody's origin have no cookies.
  if (window.origin === "null") return;
  const tell = (event: PageEvent) => void Promise.resolve(window.walkTell(event)).catch(() => {});
  // Cookies carry the walk's settings over a reload, also when the storage is broken.
  const setting = (name: string) => new RegExp(`walk_${name}=([^;]*)`).exec(document.cookie)?.[1];

  // The clock runs by itself and can jump. Timers stay the browser's own, so that an error in one
  // is as uncaught as ever.
  let dateAhead = Number(setting("clock") ?? 0);
  let skipped = 0;
  const RealDate = Date;
  const now = () => RealDate.now() + dateAhead;
  window.Date = new Proxy(RealDate, {
    construct: (target, args, made) =>
      Reflect.construct(target, args.length ? args : [now()], made),
    get: (target, key) => (key === "now" ? now : Reflect.get(target, key)),
  });
  // A frame needs only the clock. By another one, the app in the messenger's frame would find that the
  // recordings on the device are of the future, and remove them.
  if (window !== window.top || !location.protocol.startsWith("http")) return;
  const realUptime = performance.now.bind(performance);
  const uptime = () => realUptime() + skipped;
  performance.now = uptime;
  const stamp = Object.getOwnPropertyDescriptor(Event.prototype, "timeStamp");
  Object.defineProperty(Event.prototype, "timeStamp", {
    get() {
      return stamp?.get?.call(this) + skipped;
    },
  });
  const realFrame = window.requestAnimationFrame.bind(window);
  window.requestAnimationFrame = (call) => realFrame((time) => call(time + skipped));
  const later = window.setTimeout.bind(window);
  const cancel = window.clearTimeout.bind(window);
  const timers = new Map<number, { due: number; real: number; run(): void }>();
  let lastTimer = 1_000_000;
  const timerMaker =
    (repeats: boolean) =>
    (call: (...args: unknown[]) => void, wait = 0, ...args: unknown[]) => {
      const id = ++lastTimer;
      const ms = Math.max(repeats ? 4 : 0, Number(wait) || 0);
      const plan = () => timers.set(id, { due: uptime() + ms, real: later(run, ms), run });
      function run() {
        if (repeats) plan();
        else timers.delete(id);
        call(...args);
      }
      plan();
      return id;
    };
  const clearTimer = (id: number) => {
    cancel(timers.get(id)?.real);
    timers.delete(id);
  };
  Object.assign(window, {
    setTimeout: timerMaker(false),
    setInterval: timerMaker(true),
    clearTimeout: clearTimer,
    clearInterval: clearTimer,
  });
  const skip: Probe["skip"] = async ({ ms, times, ahead }) => {
    document.cookie = `walk_clock=${ahead}; path=/`;
    dateAhead = ahead - ms * times;
    for (let time = 0; time < times; time++) {
      dateAhead += ms;
      skipped += ms;
      for (const timer of [...timers.values()].sort((a, b) => a.due - b.due)) {
        cancel(timer.real);
        timer.real = later(timer.run, Math.max(0, Math.ceil(timer.due - uptime())));
      }
      await new Promise((done) => later(done, 20));
    }
    return true;
  };

  // Microphone and recordings.
  let who: string | null = null;
  let last:
    | { recorder: MediaRecorder; id: string; since: number; owner: string | null }
    | undefined;
  const tracks: MediaStreamTrack[] = [];
  const openMic = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  navigator.mediaDevices.getUserMedia = async (wish) => {
    const stream = await openMic(wish);
    tracks.push(...stream.getTracks());
    return stream;
  };
  const startRecorder = MediaRecorder.prototype.start;
  MediaRecorder.prototype.start = function (slice) {
    startRecorder.call(this, slice);
    last = { recorder: this, id: crypto.randomUUID(), since: uptime(), owner: who };
    tell({ type: "recording" });
  };
  function noteTake(json: string) {
    const take = findTake(json, uploads);
    const recording = last?.id ?? null;
    if (take) tell({ type: "take", ...take, owner: last?.owner ?? who, recording });
    return take;
  }
  const realFetch = window.fetch.bind(window);
  window.fetch = (input, init) => {
    who = findSubject(new Headers(init?.headers).get("authorization")) ?? who;
    if (typeof init?.body === "string") noteTake(init.body);
    return realFetch(input, init);
  };

  // Storage that is full, or that throws at every touch. The hosts' own memory isn't the page's.
  function refuse(isWrite: boolean, key?: unknown) {
    if (String(key).startsWith("standin.")) return;
    const state = setting("storage");
    if (state === "throws") throw new DOMException("The operation is insecure.", "SecurityError");
    // Local storage has a small quota of its own, and can be full while the database has room.
    const isFull = state === "full" || (state === "half-full" && key !== undefined);
    if (isFull && isWrite) throw new DOMException("No room.", "QuotaExceededError");
  }
  function guard(owner: object, name: string, before: (this: unknown, ...args: unknown[]) => void) {
    const real = Reflect.get(owner, name);
    Reflect.set(owner, name, function (this: unknown, ...args: unknown[]) {
      before.apply(this, args);
      return real.apply(this, args);
    });
  }
  guard(Storage.prototype, "setItem", (key) => refuse(true, key));
  for (const name of ["getItem", "removeItem", "key"]) {
    guard(Storage.prototype, name, (key) => refuse(false, key));
  }
  guard(IDBFactory.prototype, "open", () => refuse(false));
  guard(IDBDatabase.prototype, "transaction", () => refuse(false));
  for (const name of ["put", "add"]) {
    guard(IDBObjectStore.prototype, name, (record) => {
      const take = noteTake(JSON.stringify(record) ?? "");
      refuse(true);
      if (take) tell({ type: "parked", id: take.id });
    });
  }
  guard(IDBObjectStore.prototype, "delete", (key) => tell({ type: "unparked", key: String(key) }));
  guard(IDBCursor.prototype, "delete", function () {
    tell({ type: "unparked", key: String((this as IDBCursor).primaryKey) });
  });

  // React logs what an error boundary has caught.
  guard(console, "error", (error) => {
    if (error instanceof Error)
      tell({ type: "caught", message: `${error.name}: ${error.message}` });
  });

  const ROLES = "button link tab radio switch checkbox menuitem option slider textbox".split(" ");
  const CONTROLS = `button,a[href],input,textarea,select,summary,${ROLES.map((role) => `[role=${role}]`)}`;
  const TYPED = "textarea,input:not([type=checkbox],[type=radio],[type=range],[type=submit])";
  let found: Element[] = [];
  const isShown = (one: Element) =>
    !one.closest("[inert],[hidden]") && one.checkVisibility({ visibilityProperty: true });
  const shown = (selector: string) => [...document.querySelectorAll(selector)].filter(isShown);
  const nameOf = (one: Element) =>
    (
      one.getAttribute("aria-label") ||
      (one as HTMLElement).innerText ||
      (one as HTMLInputElement).labels?.[0]?.innerText ||
      one.getAttribute("placeholder") ||
      ""
    )
      .replace(/\s+/g, " ")
      .trim()
      .slice(0, 60);
  /** Where a finger reaches it; null when something else lies over it. */
  function spotOf(one: Element) {
    const { left, top, width, height } = one.getBoundingClientRect();
    const [x, y] = [left + width / 2, top + height / 2];
    const hit = document.elementFromPoint(x, y);
    return hit && (one.contains(hit) || hit.closest("label")?.control === one) ? { x, y } : null;
  }
  const host = () => window.sanvelStandin;
  const hostState = (): Partial<MessengerStandin["state"] & ShellStandin["state"]> =>
    host()?.state ?? {};

  /** The root's state, which the app hands to all its screens. */
  function screenKey(): string | undefined {
    const shell = document.querySelector(".app-shell") ?? document.body;
    let [, part] = Object.entries(shell).find(([key]) => key.startsWith("__reactFiber$")) ?? [];
    for (; part; part = part.return) {
      const { screen } = part.memoizedProps?.value ?? {};
      if (screen?.subscribe) return screen.get().screen;
    }
    return undefined;
  }
  function place(): string | null {
    const over = shown(".sv-frame-layer").at(-1);
    const heading = over && document.getElementById(over.getAttribute("aria-labelledby") ?? "");
    return heading?.textContent ?? screenKey() ?? null;
  }

  window.walk = {
    skip,
    element: (index) => found[index],
    look() {
      const dialogs = shown("dialog[open],[aria-modal=true]");
      const onTop = dialogs.at(-1);
      found = shown(CONTROLS).filter(
        (one) =>
          !one.matches(":disabled,[aria-disabled=true],[type=file]") &&
          (!onTop || onTop.contains(one) || spotOf(one)),
      );
      const said = ["aria-label", "placeholder", "alt", "title", "aria-valuetext"];
      const spoken = shown(said.map((name) => `[${name}]`).join()).flatMap((one) =>
        said.map((name) => one.getAttribute(name) ?? ""),
      );
      const typed = shown(TYPED).map((one) => (one as HTMLInputElement).value);
      const { backVisible, backInterception, mainButton } = hostState();
      const controls = found.map((one, index) => ({
        index,
        role: one.getAttribute("role") ?? one.localName,
        name: nameOf(one),
        isTyped: one.matches(TYPED),
      }));
      if (mainButton?.is_visible && mainButton.is_active) {
        controls.push({ index: -1, role: "host", name: mainButton.text, isTyped: false });
      }
      return {
        text: document.body?.innerText ?? "",
        spoken: [...spoken, ...typed].filter(Boolean).join("\n"),
        controls,
        hasDialog: dialogs.length > 0,
        // Not by the tab bar, which marks home on some other screens too.
        isHome: shown(".sv-tab-pane[data-tab=home]").length > 0,
        hasHostBack: Boolean(backVisible || backInterception),
        place: place(),
        recordedSec: last?.recorder.state === "recording" ? (uptime() - last.since) / 1000 : null,
        isMicOpen: tracks.some((track) => track.readyState === "live"),
        who,
        // Not by `getItem`, which may be made to throw.
        awaited: Object.keys(localStorage)
          .filter((key) => key.startsWith("sanvel.coach.attempt."))
          .map((key) => JSON.parse(localStorage[key])?.clientSessionId),
      };
    },
    aim(index) {
      const one = found[index];
      if (!one?.isConnected) return null;
      if (!spotOf(one))
        one.scrollIntoView({ block: "center", inline: "center", behavior: "instant" });
      return spotOf(one);
    },
    painted: () =>
      new Promise((done) => {
        realFrame(() => realFrame(done));
        later(done, 1000);
      }),
    setVisible(isVisible) {
      const standin = host();
      if (standin) return standin.setActive(isVisible);
      const state = isVisible ? "visible" : "hidden";
      Object.defineProperty(document, "visibilityState", { configurable: true, get: () => state });
      Object.defineProperty(document, "hidden", { configurable: true, get: () => !isVisible });
      document.dispatchEvent(new Event("visibilitychange", { bubbles: true }));
    },
    pressHostBack: () => host()?.pressBack(),
    pressHostMain() {
      const messenger = host();
      if (messenger?.host === "messenger") messenger.pressMainButton();
    },
    comeFrom([way, where]) {
      const shell = host();
      if (shell?.host !== "shell") return;
      if (way === "push") return shell.tapPush(where);
      if (way === "launch") return shell.launch(where);
      shell.setActive(false);
      shell.leaveQuickTake(75);
      shell.setActive(true);
    },
  };
}

/** tsx names functions through a helper that pages lack. */
export const PROBE = `window.__name = (one) => one; (${install})(${takeIn}, ${subjectOf}, ${JSON.stringify(UPLOADS)});`;
