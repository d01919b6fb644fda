import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { getHost } from "./host";
import { createNativeHost } from "./native-host";
import type { PhoneShell } from "./platform";

const PAGE = "https://sanvel.example/s/7";
const clipboard = { writeText: vi.fn() };

beforeEach(() => {
  clipboard.writeText.mockReset().mockResolvedValue(undefined);
  vi.stubGlobal("navigator", { userAgent: "Linux; Android 15", maxTouchPoints: 5, clipboard });
});

afterEach(() => {
  delete window.phoneShell;
  delete window.Telegram;
  localStorage.clear();
});

function openShell(shell: PhoneShell) {
  window.phoneShell = { isNativePlatform: () => true, ...shell };
  return createNativeHost();
}

test("in the messenger the browser's adapter serves", () => {
  window.Telegram = { WebApp: { initData: "user=1" } };
  expect(getHost().kind).toBe("web");
});

test("a script address from content neither runs nor reads what the page keeps", async () => {
  const open = vi.spyOn(window, "open");
  localStorage.setItem("sanvel.accessToken", "secret");
  const script = "javascript:localStorage.setItem('stolen', localStorage['sanvel.accessToken'])";

  getHost().openExternal(script);

  expect(open).toHaveBeenCalledWith(script, "_blank", "noopener,noreferrer");
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(localStorage.getItem("stolen")).toBeNull();
});

test("sharing falls back from the share sheet to the clipboard, and says what came of it", async () => {
  expect(await getHost().share(PAGE, "Послушай")).toBe("copied");
  expect(clipboard.writeText).toHaveBeenLastCalledWith(`Послушай\n${PAGE}`);

  const share = vi.fn().mockResolvedValue(undefined);
  Object.assign(navigator, { share });
  expect(await getHost().share(PAGE, "Послушай")).toBe("shared");
  expect(share).toHaveBeenCalledWith({ title: "Sanvel", text: "Послушай", url: PAGE });

  share.mockRejectedValue(new DOMException("closed", "AbortError"));
  expect(await getHost().share(PAGE, "Послушай")).toBe("cancelled");

  share.mockRejectedValue(new Error("no share sheet"));
  expect(await getHost().share(PAGE, "Послушай")).toBe("copied");
  expect(clipboard.writeText).toHaveBeenLastCalledWith(PAGE);

  clipboard.writeText.mockRejectedValue(new Error("forbidden"));
  expect(await getHost().share(PAGE, "Послушай")).toBe("failed");
});

test("the phone shell shares secure addresses; others never reach it", async () => {
  const share = vi.fn().mockResolvedValue({ result: "shared" });
  const host = openShell({ Plugins: { SanvelNativeShell: { share } } });

  expect(await host.share(PAGE, "Послушай")).toBe("shared");
  expect(share).toHaveBeenCalledWith({ url: PAGE, text: "Послушай" });
  share.mockResolvedValue({ result: "cancelled" });
  expect(await host.share(PAGE, "Послушай")).toBe("cancelled");

  share.mockClear();
  expect(await host.share("http://sanvel.example/", "Послушай")).toBe("copied");
  expect(await host.share("https://anna:secret@sanvel.example/", "Послушай")).toBe("copied");
  expect(share).not.toHaveBeenCalled();
});

test("a shell without a plugin registry is reached by its generic call, and may refuse", async () => {
  const nativePromise = vi.fn().mockRejectedValue(new Error("busy"));
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  const host = openShell({ nativePromise });

  host.hapticImpact("rigid");
  host.hapticImpact();
  host.hapticNotify("error");
  host.hapticSelection();
  host.setOrientation("portrait");
  host.openExternal(PAGE);

  expect(nativePromise.mock.calls).toEqual([
    ["SanvelNativeShell", "haptic", { kind: "impactMedium" }],
    ["SanvelNativeShell", "haptic", { kind: "impactLight" }],
    ["SanvelNativeShell", "haptic", { kind: "error" }],
    ["SanvelNativeShell", "haptic", { kind: "selection" }],
    ["SanvelNativeShell", "setOrientation", { mode: "portrait" }],
    ["SanvelNativeShell", "openExternal", { url: PAGE }],
  ]);
  expect(open).not.toHaveBeenCalled();

  host.openExternal("http://sanvel.example/");
  expect(open).toHaveBeenCalledWith("http://sanvel.example/", "_blank", "noopener,noreferrer");
});

test("the browser's install prompt is held and shown once, on request", async () => {
  const homeScreen = getHost().homeScreen;
  const onAdded = vi.fn();
  const stop = homeScreen?.onAdded(onAdded);
  expect(await homeScreen?.add()).toBe("unavailable");

  const offer = Object.assign(new Event("beforeinstallprompt", { cancelable: true }), {
    prompt: vi.fn().mockResolvedValue(undefined),
    userChoice: Promise.resolve({ outcome: "accepted" }),
  });
  // The page starts to listen when it is idle.
  await vi.waitFor(() => {
    window.dispatchEvent(offer);
    expect(offer.defaultPrevented).toBe(true);
  });
  expect(await homeScreen?.check()).toBe("missed");
  expect(await homeScreen?.add()).toBe("accepted");
  expect(await homeScreen?.add()).toBe("unavailable");

  window.dispatchEvent(new Event("appinstalled"));
  stop?.();
  window.dispatchEvent(new Event("appinstalled"));
  expect(onAdded).toHaveBeenCalledOnce();
});
