/*
 * Checks how the shell's answer is parsed, and how startIosPush follows tapped routes and reports
 * the device to the server. A fetch that records method and token, a fake port and a private event
 * target take the place of network, plugin and window. The push module holds its route opener,
 * waiting route and token records in module variables that outlive a test, so every start has to
 * be stopped.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { runSignOutTasks } from "../../core/bridge/sign-out";
import { signIn } from "../../core/util/testing";
import { handOverRoute, PUSH_ROUTE_EVENT, parsePushState, startIosPush } from "./push";

/**
 * 32 times two hex digits make 64, the shortest address the iOS pattern takes. The Android one has
 * 8 characters before the colon, the least allowed, and 48 after it, where 40 would do.
 */
const IOS = "0a".repeat(32);
const ANDROID = `device_1:${"aB-9".repeat(12)}`;

test.each([
  ["a phone's address", { permission: "granted", token: IOS }, { token: IOS, platform: "ios" }],
  [
    "capitals, which no iPhone has",
    { permission: "granted", token: IOS.toUpperCase() },
    { token: null },
  ],
  [
    "Android, which has no sandbox",
    { permission: "granted", token: ANDROID, platform: "android", environment: "sandbox" },
    { token: ANDROID, environment: "production" },
  ],
  ["a route nobody knows", { permission: "denied", route: "casino" }, { route: null }],
  ["no permission", { permission: "maybe", token: IOS }, null],
  ["no answer", null, null],
])("the shell's answer with %s", (_, answer, expected) => {
  const state = parsePushState(answer);
  if (expected) expect(state).toMatchObject(expected);
  else expect(state).toBeNull();
});

let calls: string[];
let stop = () => {};

beforeEach(() => {
  calls = [];
  vi.stubGlobal("fetch", async (_: RequestInfo, init?: RequestInit) => {
    calls.push(`${init?.method} ${JSON.parse(String(init?.body)).token}`);
    return Response.json({ device: { enabled: true } });
  });
});
afterEach(() => stop());

function start(answer: object) {
  const open = vi.fn();
  const target = new EventTarget();
  const pushStatus = vi.fn(async () => parsePushState(answer));
  const accessToken = signIn("anna", { provider: "native" });
  stop = startIosPush({ accessToken, open, port: { pushStatus }, target });
  return { open, target, pushStatus };
}

test("the last tap before the start is followed, and later ones until the end", async () => {
  // No opener is set yet, so the second route overwrites the first. "support" is opened as soon as
  // the start sets the opener, and "today" follows once the status has been read.
  handOverRoute("courses");
  handOverRoute("support");
  const { open, target } = start({ permission: "undetermined", route: "today" });
  await vi.waitFor(() => expect(open.mock.calls).toEqual([["support"], ["today"]]));
  // The event carries no route: it makes the status be read again, and that still says "today".
  target.dispatchEvent(new Event(PUSH_ROUTE_EVENT));
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(3));
  stop();
  target.dispatchEvent(new Event(PUSH_ROUTE_EVENT));
  await Promise.resolve();
  expect(open).toHaveBeenCalledTimes(3);
  expect(calls).toEqual([]);
});

test("the server knows a phone from the permission until somebody signs out or refuses", async () => {
  start({ permission: "granted", token: IOS });
  await vi.waitFor(() => expect(calls).toEqual([`POST ${IOS}`]));
  await runSignOutTasks();
  // The first run clears the known token after its DELETE, so the second finds nothing to send.
  await runSignOutTasks();
  expect(calls.slice(1)).toEqual([`DELETE ${IOS}`]);
  stop();

  // The sign-out left no record of a refusal, so the first denied start sends a DELETE. The second
  // finds the record of the first and sends none.
  for (const _ of [1, 2]) {
    const { pushStatus } = start({ permission: "denied", token: IOS });
    await vi.waitFor(() => expect(pushStatus).toHaveBeenCalled());
    stop();
  }
  await vi.waitFor(() => expect(calls.slice(2)).toEqual([`DELETE ${IOS}`]));
});
