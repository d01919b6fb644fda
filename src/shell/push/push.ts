import { jsonOrNull, send } from "../../api/endpoint";
import { asRecord, oneOf, stringValue } from "../../api/readers";
import { registerSignOutTask } from "../../core/bridge/sign-out";
import { findNativePlugin } from "../../core/host/shell-plugin";

/* Notifications of the phone apps: the system's permission, the device's address, and where a tap leads. */

export const PUSH_ROUTES = ["today", "practice", "notifications", "support", "courses"] as const;
/** What a tapped notification asks for. */
export type PushRoute = (typeof PUSH_ROUTES)[number];

/** The shell says that a notification was tapped; its status tells which. */
export const PUSH_ROUTE_EVENT = "sanvelPushRoute";

export interface PushState {
  permission: "undetermined" | "denied" | "granted";
  /** Where the device is reached. */
  token: string | null;
  environment: "sandbox" | "production";
  route: PushRoute | null;
  platform: "ios" | "android";
}

const TOKEN_SHAPES = {
  ios: /^[0-9a-f]{64,200}$/,
  android: /^[\w-]{8,}:[\w:-]{40,4000}$/,
};

/** Null for an answer without a known permission. */
export function parsePushState(answer: unknown): PushState | null {
  const state = asRecord(answer);
  const permission = oneOf(state.permission, ["undetermined", "denied", "granted"]);
  if (!permission) return null;
  const platform = state.platform === "android" ? "android" : "ios";
  const token = stringValue(state.token);
  const isSandbox = platform === "ios" && state.environment === "sandbox";
  return {
    permission,
    token: token && TOKEN_SHAPES[platform].test(token) ? token : null,
    environment: isSandbox ? "sandbox" : "production",
    route: oneOf(state.route, PUSH_ROUTES) ?? null,
    platform,
  };
}

async function askPlugin(operation: "requestPush" | "pushStatus"): Promise<PushState | null> {
  try {
    const plugin = findNativePlugin("SanvelNativePush", ["requestPush", "pushStatus"]);
    return parsePushState(await plugin?.[operation]?.());
  } catch {
    return null;
  }
}

/** Null outside the phone apps, and where the shell doesn't answer. */
export const nativePush = {
  /** Shows the system's question, if it is still open. */
  requestPush: () => askPlugin("requestPush"),
  pushStatus: () => askPlugin("pushStatus"),
};

const DEVICES = "/v1/native/push/devices";

/** From now on the server reaches this device. */
export async function registerDevice(
  accessToken: string,
  { token, environment, platform }: PushState,
  enabled?: boolean,
): Promise<{ enabled: boolean }> {
  if (!token) throw new Error("PUSH_TOKEN_MISSING");
  const device = {
    token,
    environment,
    enabled,
    ...(platform === "android" && { platform }),
  };
  const answer = await jsonOrNull(await send(accessToken, `POST ${DEVICES}`, device));
  return { enabled: asRecord(asRecord(answer).device).enabled === true };
}

export async function forgetDevice(accessToken: string, deviceToken: string): Promise<void> {
  await send(accessToken, `DELETE ${DEVICES}`, { token: deviceToken });
}

/** The server knows this device by it, until somebody signs out. */
let knownToken: string | null = null;
/** A refusal is reported once. */
let forgotten: { token: string; done: Promise<void> } | null = null;

export function rememberToken(deviceToken: string): void {
  if (!deviceToken) return;
  knownToken = deviceToken;
  if (forgotten?.token === deviceToken) forgotten = null;
}

/** Never rejects; a deletion that failed is tried again by the next call. */
export function forgetDeniedDevice(accessToken: string, deviceToken: string): Promise<void> {
  if (knownToken === deviceToken) knownToken = null;
  if (forgotten?.token === deviceToken) return forgotten.done;
  const record = {
    token: deviceToken,
    done: forgetDevice(accessToken, deviceToken).catch(() => {
      if (forgotten === record) forgotten = null;
    }),
  };
  forgotten = record;
  return record.done;
}

type RouteOpener = (route: PushRoute) => void;

let openRoute: RouteOpener | null = null;
/** The route of the tap that started the app, until `openRoute` is set. */
let waitingRoute: PushRoute | null = null;

export function handOverRoute(route: PushRoute | null): void {
  if (!route) return;
  if (openRoute) openRoute(route);
  else waitingRoute = route;
}

export function setRouteOpener(opener: RouteOpener | null): void {
  openRoute = opener;
  const route = waitingRoute;
  if (!opener || !route) return;
  waitingRoute = null;
  opener(route);
}

interface PushOptions {
  accessToken: string;
  open: RouteOpener;
  port?: Pick<typeof nativePush, "pushStatus">;
  target?: EventTarget;
}

/** Keeps the server's record of this device true while somebody is signed in, on every phone. */
export function startIosPush({
  accessToken,
  open,
  port = nativePush,
  target = window,
}: PushOptions): () => void {
  let hasEnded = false;

  async function readStatus() {
    const state = await port.pushStatus();
    if (hasEnded || !state) return null;
    handOverRoute(state.route);
    return state;
  }

  async function check() {
    const state = await readStatus();
    if (!state?.token) return;
    if (state.permission === "denied") await forgetDeniedDevice(accessToken, state.token);
    if (state.permission === "granted") {
      rememberToken(state.token);
      await registerDevice(accessToken, state);
    }
  }

  async function forgetAtSignOut() {
    if (!knownToken) return;
    await forgetDevice(accessToken, knownToken);
    knownToken = null;
  }

  const follow = () => void readStatus();
  setRouteOpener(open);
  check().catch(() => {}); // the next start registers it
  target.addEventListener(PUSH_ROUTE_EVENT, follow);
  const removeTask = registerSignOutTask(forgetAtSignOut);
  return () => {
    hasEnded = true;
    target.removeEventListener(PUSH_ROUTE_EVENT, follow);
    removeTask();
    setRouteOpener(null);
  };
}
