import * as v from "valibot";
import type { TrainerTopic } from "../../api/home/content";
import { callNative, findNativePlugin } from "../../core/host/shell-plugin";
import { accountScopedKey, currentSession } from "../../core/session/scope";
import { readStoredText, writeStoredText } from "../../core/storage";
import { createListeners } from "../../core/util/listeners";
import { fnv1aHash } from "../../ui/fnv1a";
import { LONGEST_QUICK_TAKE_SEC, STOP_REASONS } from "./quick-take/stop-reason";

/*
 * The phone's own surfaces: its record button, and whatever else opens the app. An answer that isn't
 * exactly as it should be counts as none.
 */

const TOPIC_MAX = 140;

/** A topic in one line that a lock screen has room for; null when nothing of it is left. */
export function sanitizeTopic(value: unknown): string | null {
  if (typeof value !== "string") return null;
  // biome-ignore lint/suspicious/noControlCharactersInRegex: those are what it looks for
  const controls = /[\u0000-\u001f\u007f-\u009f]/g;
  const topic = value.replace(controls, " ").replace(/\s+/g, " ").trim();
  if (topic.length <= TOPIC_MAX) return topic || null;
  const start = topic.slice(0, TOPIC_MAX - 1);
  return `${start.replace(/\s\S*$/, "") || start}…`;
}

const moment = v.pipe(v.number(), v.finite(), v.gtValue(0));
const topic = v.nullable(v.pipe(v.unknown(), v.transform(sanitizeTopic), v.string()));

const quickTakeSchema = v.pipe(
  v.object({
    durationSec: v.pipe(v.number(), v.minValue(0), v.maxValue(LONGEST_QUICK_TAKE_SEC)),
    recordedAt: moment,
    expiresAt: moment,
    reason: v.picklist(STOP_REASONS),
    topic,
  }),
  v.check(({ recordedAt, expiresAt }) => expiresAt > recordedAt),
);
/** A recording of the button that waits on the phone. Its times are in ms. */
export type QuickTake = v.InferOutput<typeof quickTakeSchema>;

const statusSchema = v.object({
  quickTake: v.boolean(),
  topic,
  capSeconds: v.pipe(v.number(), v.gtValue(0), v.maxValue(LONGEST_QUICK_TAKE_SEC)),
  supported: v.object({
    /** The person allows them for the app. */
    liveActivities: v.boolean(),
    recordFromButton: v.boolean(),
    controls: v.boolean(),
  }),
  recording: v.nullable(v.object({ startedAt: moment, endsAt: moment })),
  waiting: v.nullable(quickTakeSchema),
  openedFor: v.nullable(
    v.picklist([
      "disabled",
      "microphone",
      "busy",
      "pending",
      "activities",
      "recorder",
      "unsupported",
    ]),
  ),
});
export type DeviceStatus = v.InferOutput<typeof statusSchema>;
/** Why the button opened the app in place of recording. */
export type DeviceOpenReason = NonNullable<DeviceStatus["openedFor"]>;

class InvalidDeviceResponse extends Error {
  override name = "InvalidDeviceResponse";

  constructor() {
    super("INVALID_RESPONSE");
  }
}

export function parseDeviceStatus(answer: unknown): DeviceStatus {
  const status = v.safeParse(statusSchema, answer);
  if (!status.success || Array.isArray(answer)) throw new InvalidDeviceResponse();
  return status.output;
}

const getDevicePlugin = () =>
  findNativePlugin("SanvelNativeDevice", ["configure", "status", "stop"]);

let openReason: DeviceOpenReason | null = null;
const openReasons = createListeners();
export const subscribeOpenReason = openReasons.add;

/** Null when the phone doesn't say. Why it opened the app is kept until somebody takes it. */
export async function readDeviceStatus(): Promise<DeviceStatus | null> {
  try {
    const status = parseDeviceStatus(await getDevicePlugin()?.status?.());
    if (status.openedFor) {
      openReason = status.openedFor;
      openReasons.tell();
    }
    return status;
  } catch {
    return null;
  }
}

export function takeOpenReason(): DeviceOpenReason | null {
  const reason = openReason;
  openReason = null;
  return reason;
}

export interface DeviceConfiguration {
  quickTake: boolean;
  /** Shown while the button records. */
  topic: string | null;
}

export async function configureDevice(wanted: DeviceConfiguration): Promise<DeviceStatus | null> {
  if (currentSession()?.provider !== "native") return null;
  const { quickTake } = wanted;
  const shown = quickTake ? sanitizeTopic(wanted.topic) : null;
  try {
    return parseDeviceStatus(await getDevicePlugin()?.configure?.({ quickTake, topic: shown }));
  } catch {
    return null;
  }
}

export const disableDeviceQuickTake = async (): Promise<void> =>
  void (await configureDevice({ quickTake: false, topic: null }));

/** False: it may still be recording. */
export async function stopDeviceRecording(): Promise<boolean> {
  const plugin = getDevicePlugin();
  if (!plugin?.stop) return false;
  try {
    await plugin.stop();
    return true;
  } catch {
    return false;
  }
}

export const isDeviceRecording = async (): Promise<boolean> =>
  Boolean((await readDeviceStatus())?.recording);

const launchSchema = v.object({ action: v.picklist(["today", "warmup", "quickTake", "devices"]) });
export type LaunchAction = v.InferOutput<typeof launchSchema>["action"];

/** What a control or a widget opened the app for. The shell hands it out once. */
export async function takeShellLaunchAction(): Promise<LaunchAction | null> {
  const operation = "takeLaunchAction";
  try {
    const plugin = findNativePlugin("SanvelNativeShell", [operation]);
    const answer = plugin?.[operation]
      ? await plugin[operation]()
      : await callNative("SanvelNativeShell", operation);
    return v.parse(launchSchema, answer).action;
  } catch {
    return null;
  }
}

const CHOICE_KEY = "sanvel.device.quickTake";
const choices = createListeners();

/** Whether the person wants to record with the button. */
export const readQuickTakeChoice = () => readStoredText(accountScopedKey(CHOICE_KEY)) === "on";
export const subscribeQuickTakeChoice = choices.add;
export function setQuickTakeChoice(isOn: boolean): void {
  writeStoredText(accountScopedKey(CHOICE_KEY), isOn ? "on" : "off");
  choices.tell();
}

/** The same for everybody on one app day. */
export function pickDayTopic(
  items: readonly Pick<TrainerTopic, "id" | "title" | "mode">[],
  dayKey: string,
): string | null {
  const topics = items
    .flatMap(({ id, title, mode }) => {
      const text = mode === "cuff" && sanitizeTopic(title);
      return text ? { id, text } : [];
    })
    .sort((a, b) => (a.id < b.id ? -1 : 1));
  return topics[fnv1aHash(dayKey) % topics.length]?.text ?? null;
}
