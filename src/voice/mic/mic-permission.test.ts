/*
 * Checks what the app believes about access to the microphone, from three sources: what it
 * remembers itself, what the browser answers and what a phone shell reports. The helpers replace
 * the global `window` and `navigator`, so each test chooses its platform before it creates an
 * adapter. Fresh storage and a signed-in user before each test keep remembered grants and refusals
 * from leaking into the next.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { PhoneShell } from "../../core/host/platform";
import { memoryStorage, signIn } from "../../core/util/testing";
import {
  createMicPermissionAdapter,
  markMicGranted,
  markMicRefused,
  micSettingsHint,
} from "./mic-permission";

const location = new URL("https://app.example/");

beforeEach(() => {
  vi.stubGlobal("localStorage", memoryStorage());
  signIn("anna");
});

/** A browser whose own answer is this; null where it doesn't know the question. */
function openBrowser(state: PermissionState | null) {
  // Null makes the query reject, as in browsers that don't know this permission name.
  const query = vi.fn(async () => {
    if (!state) throw new TypeError("no such permission");
    return { state };
  });
  vi.stubGlobal("window", { location });
  vi.stubGlobal("navigator", { userAgent: "", permissions: { query } });
  return query;
}

/**
 * The shell is found on `window`; the promise given here answers all its operations.
 */
function openShell(platform: string, nativePromise: PhoneShell["nativePromise"]) {
  const phoneShell: PhoneShell = {
    isNativePlatform: () => true,
    getPlatform: () => platform,
    nativePromise,
  };
  vi.stubGlobal("window", { location, phoneShell });
}

test("a browser is asked only until the microphone was once opened", async () => {
  const query = openBrowser("prompt");
  expect(await createMicPermissionAdapter().read()).toBe("ask");
  markMicGranted();
  // The browser would still say "prompt", but the remembered grant answers first, and the query
  // count stays at one.
  expect(await createMicPermissionAdapter().read()).toBe("granted");
  expect(query).toHaveBeenCalledOnce();

  // The memory belongs to the user: another one on the same device is asked again.
  signIn("boris");
  expect(await createMicPermissionAdapter().read()).toBe("ask");
});

test("a remembered refusal is told once, and then the platform decides anew", async () => {
  openBrowser(null);
  // Created before the refusal, this adapter doesn't report it; the one created afterwards does.
  const before = createMicPermissionAdapter();
  markMicGranted();
  markMicRefused();
  expect(await before.read()).toBe("granted");

  const after = createMicPermissionAdapter();
  // The reads run one after the other: the first uses up the refusal, the second falls back to the
  // remembered grant.
  expect([await after.read(), await after.read()]).toEqual(["refused", "granted"]);
  expect(await after.request()).toBe("ask");

  openBrowser("denied");
  // Now the refusal comes from the browser itself, so it is repeated on each read and outweighs
  // the grant.
  expect([await after.read(), await after.read()]).toEqual(["refused", "refused"]);
});

// The first column is what the messenger calls its client, the second the user agent; the hint
// must name the settings that belong to both.
test.each([
  ["android", "Linux; Android 15", /Настройки → Приложения → Telegram → Разрешения → Микрофон/],
  ["ios", "iPhone", /настройки телефона → Telegram → Микрофон/],
  ["tdesktop", "Windows NT 10.0", /для Telegram в настройках компьютера/],
  ["weba", "Windows NT 10.0", /для этого сайта в настройках браузера/],
])(
  "in the messenger %s on %s the way to the microphone is that of the device",
  (platform, userAgent, way) => {
    openBrowser(null);
    // Replaces the window that `openBrowser` has just set, this time with the messenger's own
    // object.
    vi.stubGlobal("window", { location, Telegram: { WebApp: { platform } } });
    vi.stubGlobal("navigator", { userAgent, maxTouchPoints: 0 });
    expect(micSettingsHint("telegram")).toMatch(way);
  },
);

test("a phone shell tells what the system allows, and a silent one doesn't stand in the way", async () => {
  // Keyed by the name of the shell's operation: reading and requesting get different answers, and
  // "restricted" reads as refused.
  const answers = { permissions: "restricted", requestMicrophone: "granted" };
  openShell("android", async (_, operation) => ({
    microphone: answers[operation as keyof typeof answers],
    speech: "undetermined",
  }));
  const android = createMicPermissionAdapter();
  expect([android.host, await android.read(), await android.request()]).toEqual([
    "android",
    "refused",
    "granted",
  ]);

  // With speech "unknown", a denied microphone still reads as "ask", and a request goes through as
  // granted.
  openShell("ios", async () => ({ microphone: "denied", speech: "unknown" }));
  const ios = createMicPermissionAdapter();
  expect([ios.host, await ios.read(), await ios.request()]).toEqual(["ios", "ask", "granted"]);
});
