/*
 * Runs the device surfaces against a fake phone shell and checks what they open, what they ask the
 * phone and how often. Each test changes the shell's answers or the host props, fires launch
 * events or calls the surfaces directly, then reads the store, the inbox, the mocks and the log of
 * shell calls. A fresh instance is mounted before every test and unmounted after it, because
 * mounting adds listeners and tasks that would otherwise carry over.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { runSignOutTasks } from "../../../core/bridge/sign-out";
import { memoryStorage, signIn, slowAnswer } from "../../../core/util/testing";
import { type DeviceStatus, setQuickTakeChoice } from "../device-plugin";
import type { InboxServices } from "../quick-take/inbox";
import { createDeviceSurfaces, type DeviceSurfacesHostProps } from "./device-surfaces";

const WAITING = {
  durationSec: 75,
  recordedAt: 1000,
  expiresAt: 90_000_000,
  reason: "user",
  topic: null,
} as const;

let status: DeviceStatus;
/**
 * The shell's queue of presses. Each `takeLaunchAction` removes one, and an empty queue answers
 * null.
 */
let actions: string[];
/**
 * Answers by operation name; a test replaces one entry to delay or change that answer, and an
 * operation without an entry gives undefined.
 */
let answers: Partial<Record<string, () => unknown>>;
let calls: string[];
let props: DeviceSurfacesHostProps;
let device: ReturnType<typeof createDeviceSurfaces>;
let unmount: () => void;

beforeEach(() => {
  status = {
    quickTake: false,
    topic: null,
    capSeconds: 180,
    supported: { liveActivities: true, recordFromButton: true, controls: true },
    recording: null,
    waiting: null,
    openedFor: null,
  };
  actions = [];
  calls = [];
  // Functions that read `status` when called, so a test may assign a new status after the mount.
  answers = {
    status: () => status,
    configure: () => status,
    takeLaunchAction: () => ({ action: actions.shift() ?? null }),
  };
  vi.stubGlobal("localStorage", memoryStorage());
  vi.stubGlobal("document", Object.assign(new EventTarget(), { hidden: false }));
  const phoneShell = {
    isNativePlatform: () => true,
    async nativePromise(_: string, operation: string, args: object) {
      // Only `configure` is logged with its arguments, which is why `count` compares by prefix.
      calls.push(operation === "configure" ? `configure ${JSON.stringify(args)}` : operation);
      return answers[operation]?.();
    },
  };
  const page = { location: new URL("https://app.example/"), phoneShell };
  // A real event target, so that `press` can dispatch the launch event to the listener added on
  // mount.
  vi.stubGlobal("window", Object.assign(new EventTarget(), page));

  props = {
    accessToken: signIn("anna", { provider: "native" }),
    enabled: true,
    canPrompt: true,
    devicesOpen: false,
    onOpenDevices: vi.fn(),
    onCloseDevices: vi.fn(),
    onOpenResult: vi.fn(),
    onLaunchToday: vi.fn(),
    onLaunchWarmup: vi.fn(),
  };
  const services = { refreshQuotas: () => {} } as InboxServices;
  device = createDeviceSurfaces(
    () => props,
    () => services,
  );
  unmount = device.mount();
});
afterEach(() => unmount());

const press = (action: string) => {
  actions.push(action);
  window.dispatchEvent(new Event("sanvelLaunchAction"));
};
const isInboxOpen = () => device.inbox.state.get().isOpen;
const count = (name: string) => calls.filter((call) => call.startsWith(name)).length;

test("a take that waits comes up on a tab, and nowhere else", async () => {
  status = { ...status, waiting: WAITING };
  props.canPrompt = false;
  await device.refresh();
  expect(isInboxOpen()).toBe(false);
  props.canPrompt = true;
  await device.refresh();
  expect(isInboxOpen()).toBe(true);
  status = { ...status, waiting: null };
  await device.refresh();
  expect(isInboxOpen()).toBe(false);
});

test("one press that is reported twice opens the panel once, and says why", async () => {
  // Lets the reading begun on mount finish, so that it isn't counted among the looks below.
  await device.refresh();
  const reasons = ["microphone"];
  // Gives the reason on the first reading and null afterwards.
  answers.status = () => ({ ...status, openedFor: reasons.shift() ?? null });
  const looks = count("status");
  press("quickTake");
  await vi.waitFor(() => expect(props.onOpenDevices).toHaveBeenCalledOnce());
  press("quickTake");
  // Both presses have asked for the status, so the panel stayed shut on the second for being the
  // same press, not for lack of a look.
  await vi.waitFor(() => expect(count("status")).toBe(looks + 2));
  await vi.waitFor(() => expect(count("takeLaunchAction")).toBe(2));
  expect(props.onOpenDevices).toHaveBeenCalledOnce();
  expect(device.state.get().note).toBe("microphone");
});

test("actions that come while one is taken are taken in one more round", async () => {
  // Holds back the first answer, so the later presses arrive while it is being taken.
  const first = slowAnswer();
  answers.takeLaunchAction = () =>
    count("takeLaunchAction") === 1 ? first.answer : { action: "warmup" };
  press("today");
  press("warmup");
  press("warmup");
  first.give({ action: "today" });
  await vi.waitFor(() => expect(props.onLaunchWarmup).toHaveBeenCalledOnce());
  expect(props.onLaunchToday).toHaveBeenCalledOnce();
  // Two presses during the wait set one flag, which makes one extra round, not two.
  expect(count("takeLaunchAction")).toBe(2);
});

test("the phone is told once what is wanted, and again after it was asked anew", async () => {
  setQuickTakeChoice(true);
  await device.refresh();
  await device.configure();
  // The shell still answers `quickTake: false`, so the wish and the status differ; what stops this
  // call is the memory of the configuration already sent.
  await device.configure();
  expect(count("configure")).toBe(1);
  await device.refresh();
  await device.configure();
  expect(calls.filter((call) => call.startsWith("configure"))).toEqual(
    Array(2).fill('configure {"quickTake":true,"topic":null}'),
  );
});

test("another account sees nothing of the last one, whose button is switched off", async () => {
  status = { ...status, waiting: WAITING };
  await device.refresh();
  const late = slowAnswer();
  answers.status = () => late.answer;
  // Begun for the first account and still unanswered when the second one signs in.
  const look = device.refresh();
  status = { ...status, waiting: null };
  answers.status = () => status;
  signIn("boris", { provider: "native" });
  expect([isInboxOpen(), device.inbox.shownTake()]).toEqual([false, null]);

  late.give({ ...status, waiting: WAITING });
  expect(await look).toBeNull();
  await vi.waitFor(() => expect(device.state.get().status).not.toBeNull());
  expect(device.inbox.shownTake()).toBeNull();
  // The one call is the switching off for the account that left.
  expect(count("configure")).toBe(1);
});

test("signing out switches the button off", async () => {
  await runSignOutTasks();
  expect(calls).toContain('configure {"quickTake":false,"topic":null}');
});
