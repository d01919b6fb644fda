/*
 * Mounts the root's effects in a browser and checks what they do to the root's state, one
 * behaviour per test. Each test builds its root through openRoot, then changes state, opens
 * screens or dispatches events, and reads the result. The server is faked: the shared flags
 * variable decides what it says about features, so tests that need a flag set it before they open
 * the root. What must not happen is checked after a fixed pause, as there is nothing to wait for.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render, renderHook } from "vitest-browser-react";
import type { FeatureFlags } from "../../api/start/flags";
import { normalizeUsageCounters, patchCachedQuota } from "../../api/trainers/usage";
import { invalidateCache } from "../../core/api/cache";
import { AI_DAILY_CAP_EVENT } from "../../core/api/errors";
import { fakeNetwork } from "../../core/api/testing";
import { setApiErrorCodeListener } from "../../core/util/api-error-code";
import { signIn } from "../../core/util/testing";
import { isOptInUnasked } from "../../ui/state/seen-marks";
import { useResultV3 } from "../../ui/switches/trainer-looks";
import { openScreen } from "../navigation/open-screen";
import { createRoot, RootProvider } from "../root/root";
import { closeReminderOptIn, noteFirstValue } from "./first-value";
import { RootEffects } from "./RootEffects";
import { useSwitches } from "./switches";

let flags: Partial<FeatureFlags["flags"]> = {};

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  document.documentElement.dataset.motion = "off";
  invalidateCache();
  flags = {};
  // The handler reads flags when a request comes in, not when it is installed, so reassigning the
  // variable inside a test still counts. Other requests get 503, so the effects have to live with
  // failure.
  fakeNetwork(({ url }) =>
    url.endsWith("/v1/features") ? Response.json({ flags, config: {} }) : 503,
  );
});
afterEach(() => void vi.useRealTimers());

function Effects() {
  useSwitches();
  return <RootEffects />;
}

/** The root of somebody who has just started the app. */
async function openRoot({
  isOnboarded = true,
  leadStoriesPending = false,
  accessToken = signIn("anna"),
} = {}) {
  const root = createRoot();
  const profile = { id: "anna", status: "active", locale: "ru" };
  root.person.set({ isOnboarded, leadStoriesPending });
  root.boot.set({
    phase: "ready",
    isFinished: true,
    session: { accessToken, expiresIn: 3600, profile },
  });
  await render(
    <RootProvider value={root}>
      <Effects />
    </RootProvider>,
  );
  const screen = () => root.screen.get().screen;
  return { root, screen, token: accessToken };
}

test("what the server has switched on holds for the next screen", async () => {
  // This hook mounts before the flag arrives and must keep its first answer through a rerender, so
  // that an open screen doesn't change its look. A hook mounted afterwards reads true.
  const open = await renderHook(useResultV3);
  flags = { result_v3: true };
  const { root } = await openRoot();
  await vi.waitFor(() => expect(root.data.get().flags.result_v3).toBe(true));

  await open.rerender();
  expect(open.result.current).toBe(false);
  expect((await renderHook(useResultV3)).result.current).toBe(true);
});

test("reminders are offered after the first result, once the person is back from it", async () => {
  const { root } = await openRoot();
  openScreen(root, "trainer");
  // An attempt alone records the first value but makes no offer due; the second call, without a
  // kind, does. On the trainer screen the offer still has to wait.
  noteFirstValue(root, "attempt");
  noteFirstValue(root);
  await new Promise((resolve) => setTimeout(resolve, 30));
  expect(root.sheets.get().reminderOptIn).toBe(false);

  // The open sheet holds the offer back without using it up: it stays due and appears once
  // dailyCap is false again.
  root.sheets.set({ dailyCap: true });
  openScreen(root, "home");
  await new Promise((resolve) => setTimeout(resolve, 30));
  expect(root.sheets.get().reminderOptIn, "two sheets at once").toBe(false);
  root.sheets.set({ dailyCap: false });
  await vi.waitFor(() => expect(root.sheets.get().reminderOptIn).toBe(true));
  // The question counts as asked from the moment the sheet opens, not when it is answered, so the
  // later noteFirstValue can't bring it up again.
  expect(isOptInUnasked()).toBe(false);
  closeReminderOptIn(root);
  openScreen(root, "trainer");
  noteFirstValue(root);
  openScreen(root, "home");
  await new Promise((resolve) => setTimeout(resolve, 30));
  expect(root.sheets.get().reminderOptIn).toBe(false);
});

test("stories that home can't show don't hold up a newcomer", async () => {
  // Only these two are faked; other timing runs for real. 7900 ms stays short of the 8000 ms limit
  // for the stories, and 200 more make 8100 and cross it.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const { root } = await openRoot({ isOnboarded: false, leadStoriesPending: true });
  await vi.advanceTimersByTimeAsync(7900);
  expect(root.person.get()).toMatchObject({ isOnboarded: false, leadStoriesPending: true });
  await vi.advanceTimersByTimeAsync(200);
  expect(root.person.get()).toMatchObject({ isOnboarded: true, leadStoriesPending: false });
  expect(localStorage.getItem("sanvel.welcome.intro")).toBe("1");
});

test("an onboarding screen gives way once onboarding has ended", async () => {
  const { root, screen } = await openRoot();
  openScreen(root, "quiz");
  await vi.waitFor(() => expect(screen()).toBe("home"));
});

test("a link into support waits until it is known that there is one", async () => {
  flags = { support_chat: true };
  const { root, screen } = await openRoot();
  root.opening.set({ pendingSupportRoute: { view: "thread", ticketId: "7" } });
  await vi.waitFor(() => expect(screen()).toBe("support"));
  expect(root.opening.get().supportRoute).toEqual({ view: "thread", ticketId: "7" });

  root.data.set({ flags: { ...root.data.get().flags, support_chat: false } });
  await vi.waitFor(() => expect(screen()).toBe("home"));
});

test("the root hears of spent uses and of the day's limit from whoever notices", async () => {
  const { root, token } = await openRoot();
  const counter = { allowed: true, reason: "ok", remaining: 2, used: 1, limit: 3 } as const;
  root.data.set({ quotas: normalizeUsageCounters({}) });
  patchCachedQuota(token, "speech", counter);
  expect(root.data.get().quotas?.counters.speech).toEqual(counter);
  window.dispatchEvent(new Event(AI_DAILY_CAP_EVENT));
  expect(root.sheets.get().dailyCap).toBe(true);
});

test("nobody asks guests of the phone apps to sign in behind their back", async () => {
  const refuse = vi.fn();
  setApiErrorCodeListener(refuse);
  flags = { support_chat: true, first_minute_ai: true };
  const { root } = await openRoot({
    accessToken: signIn("guest", { guest: true, provider: "native" }),
  });
  // The flags are also set by hand, so the effects behind them get their chance during the pause
  // whether or not the faked answer has arrived.
  root.data.set({ flags: { ...root.data.get().flags, ...flags } });
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(refuse).not.toHaveBeenCalled();
});
