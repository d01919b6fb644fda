/*
 * Loads the module anew under different build settings and plays the browser with a stubbed window
 * and document. No script is fetched: the test collects the script elements and fires their
 * handlers itself.
 */
import { expect, test, vi } from "vitest";

test("usual builds don't load Google's script", async () => {
  const { loadGoogleIdentity } = await import("./google");
  await expect(loadGoogleIdentity()).rejects.toThrow("GOOGLE_SIGN_IN_NOT_HERE");
});

test("others load it once for all buttons, and again only after a failure", async () => {
  vi.stubEnv("VITE_GOOGLE_SIGN_IN", "on");
  // The build flag is read once, when the module is first evaluated, so the copy imported earlier
  // would still have it off.
  vi.resetModules();
  const { loadGoogleIdentity } = await import("./google");
  const page: Pick<Window, "google"> = {};
  const scripts: { onload(): void; onerror(): void; remove(): void }[] = [];
  vi.stubGlobal("window", page);
  vi.stubGlobal("document", {
    createElement: () => ({ remove: vi.fn() }),
    head: { append: (script: (typeof scripts)[number]) => scripts.push(script) },
  });

  const both = Promise.allSettled([loadGoogleIdentity(), loadGoogleIdentity()]);
  // Both calls share one script, and its failure rejects both.
  expect(scripts).toHaveLength(1);
  scripts[0]?.onerror();
  const reason = new Error("GOOGLE_SIGN_IN_UNAVAILABLE");
  expect(await both).toEqual([
    { status: "rejected", reason },
    { status: "rejected", reason },
  ]);
  expect(scripts[0]?.remove).toHaveBeenCalledOnce();

  const next = loadGoogleIdentity();
  const id = { initialize() {}, renderButton() {}, cancel() {} };
  // Google's object must be on the page before `onload`, because the handler looks for it there.
  page.google = { accounts: { id } };
  scripts[1]?.onload();
  expect(await next).toBe(id);
  expect(await loadGoogleIdentity()).toBe(id);
  expect(scripts).toHaveLength(2);
  vi.unstubAllEnvs();
});
