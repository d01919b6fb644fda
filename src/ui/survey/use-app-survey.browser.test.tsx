/*
 * Runs the survey hook in a real browser with the server calls replaced and the clock faked, so
 * that minutes in front of the app pass at once. The tests follow one launch from its announcement
 * through the counted seconds to the opening, the answer and the closing. The last test leaves the
 * hook aside and checks how the host loads, loses and keeps the sheet, for which it needs real
 * time.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render, renderHook } from "vitest-browser-react";
import * as records from "../../api/account/inbox";
import { AppSurveySheetHost, plugInAppSurveySheet } from "./AppSurveySheetHost";
import { markCourseRatedThisLaunch } from "./survey-launch";
import { useAppSurvey } from "./use-app-survey";

// With `spy` the module keeps its own functions and records their calls; the setup below gives set
// answers to those the tests rely on.
vi.mock(import("../../api/account/inbox"), { spy: true });
const api = vi.mocked(records);

const home = { token: "t", onHome: true, overlayBusy: false, appVersion: "1.0", triggersV2: false };
type Options = Parameters<typeof useAppSurvey>[0];

const openHome = (options: Partial<Options> = {}) =>
  renderHook((props?: Options) => useAppSurvey(props ?? home), {
    initialProps: { ...home, ...options },
  });

beforeEach(() => {
  // The launch id and the mark of a rated course live here. Left over, a rating from one test
  // would silence the survey in the next.
  sessionStorage.clear();
  // Has to come before the hook is rendered, or its interval would run on the real clock.
  vi.useFakeTimers();
  api.postAppSurveyLaunch.mockReset().mockResolvedValue({
    surveyKey: "app_v1",
    launchNumber: 5,
    eligible: true,
    reason: "eligible",
    minForegroundSeconds: 10,
  });
  api.postAppSurveyImpression.mockReset().mockResolvedValue();
  api.postAppSurveyResponse.mockReset().mockResolvedValue({ status: "created", responseId: "r" });
});
afterEach(() => {
  vi.useRealTimers();
});

test("it asks once, after enough time in front", async () => {
  const { result, act } = await openHome();
  // One second short of the ten that the server asks for.
  await act(() => vi.advanceTimersByTimeAsync(9000));
  expect(result.current.open).toBe(false);

  // The interval goes on while the page is hidden, but the count stays at nine. That is why a
  // single visible second is enough below.
  const visibility = vi.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(result.current.open).toBe(false);

  visibility.mockReturnValue("visible");
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(result.current.open).toBe(true);
  const launchId = api.postAppSurveyLaunch.mock.calls[0]?.[1];
  // An "l", then the time and eight random characters, all in base 36.
  expect(launchId).toMatch(/^l[a-z0-9]{12,}$/);
  expect(api.postAppSurveyImpression).toHaveBeenCalledExactlyOnceWith("t", launchId);

  await act(() => result.current.close());
  // Six times the needed wait: closing doesn't make the survey due again in this launch.
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(result.current.open).toBe(false);
});

test("it waits for whoever is typing, and leaves those who rated a course in peace", async () => {
  const { result, act } = await openHome();
  const field = document.body.appendChild(document.createElement("textarea"));
  field.focus();
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(result.current.open).toBe(false);
  // Removing the field takes the focus with it, so in the second half only the rating holds the
  // survey back.
  field.remove();
  markCourseRatedThisLaunch();
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(result.current.open).toBe(false);
});

test("time away from home counts only by the newer rules", async () => {
  for (const triggersV2 of [false, true]) {
    const { result, act, rerender, unmount } = await openHome({ onHome: false, triggersV2 });
    await act(() => vi.advanceTimersByTimeAsync(15_000));
    await rerender({ ...home, triggersV2 });
    // By the newer rules this is the sixteenth second, and the survey opens. By the older ones it
    // is the first, since the fifteen away from home weren't counted.
    await act(() => vi.advanceTimersByTimeAsync(1000));
    expect(result.current.open).toBe(triggersV2);
    await unmount();
  }
});

test("a launch that didn't arrive is told again by the newer rules only", async () => {
  api.postAppSurveyLaunch.mockRejectedValue(new Error("offline"));
  for (const [triggersV2, calls] of [
    [false, 1],
    [true, 3],
  ] as const) {
    // Clears the count of calls but keeps the refusal set above.
    api.postAppSurveyLaunch.mockClear();
    const { act, unmount } = await openHome({ triggersV2 });
    // Long enough for every retry: they come 8 and then another 16 seconds after a failure, which
    // makes three calls with the first.
    await act(() => vi.advanceTimersByTimeAsync(120_000));
    expect(api.postAppSurveyLaunch).toHaveBeenCalledTimes(calls);
    await unmount();
  }
});

test("a survey's answer goes out under its launch's key, and only signed in", async () => {
  const { result } = await openHome();
  // The empty comment is left out of what is sent, while the missing choice goes out as null.
  await result.current.submit({ score: 4, comment: "" });
  const launchId = api.postAppSurveyLaunch.mock.calls[0]?.[1];
  expect(api.postAppSurveyResponse).toHaveBeenCalledExactlyOnceWith(
    "t",
    { surveyKey: "app_v1", launchId, score: 4, followupChoice: null, appVersion: "1.0" },
    `app-survey:${launchId}`,
  );

  const { result: signedOut } = await openHome({ token: null });
  await expect(signedOut.current.submit({ score: 4 })).rejects.toThrow("NO_TOKEN");
  expect(api.postAppSurveyResponse).toHaveBeenCalledOnce();
});

const code = {
  AppSurveySheet: ({ open }: { open: boolean }) => <p>{open ? "Опрос" : "Опрос закрыт"}</p>,
};

test("the sheet comes with its first opening; one that doesn't come counts as closed", async () => {
  // The import and the pause below need real time, which the setup has replaced.
  vi.useRealTimers();
  vi.spyOn(console, "error").mockImplementation(() => {});
  // The first import fails and the later ones bring the sheet, so one mock plays both the loss and
  // the recovery.
  const importer = vi.fn(async () => code).mockRejectedValueOnce(new Error("offline"));
  plugInAppSurveySheet(importer);
  const onClose = vi.fn();
  const host = (open: boolean) => (
    <AppSurveySheetHost open={open} onDismiss={vi.fn()} onSubmit={vi.fn()} onClose={onClose} />
  );

  const screen = await render(host(false));
  expect(importer).not.toHaveBeenCalled();
  await screen.rerender(host(true));
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());

  await screen.rerender(host(false));
  await new Promise((resolve) => setTimeout(resolve, 1100));
  await screen.rerender(host(true));
  await expect.element(screen.getByText("Опрос")).toBeVisible();
  // The text changes and doesn't vanish, which shows that the closed sheet is still mounted.
  await screen.rerender(host(false));
  await expect.element(screen.getByText("Опрос закрыт")).toBeVisible();
});
