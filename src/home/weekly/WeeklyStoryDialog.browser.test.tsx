/*
 * Runs the weekly story dialog in a browser and checks what a person sees as time passes. Each
 * test opens the dialog through open(), which renders one report without a best criterion or quote
 * and returns fresh spies. Time is moved by hand with advanceTimersByTime, so slide changes and
 * the minutes run happen at known points. Local storage and the motion setting outlive a render,
 * so the hooks around each test reset them.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { WeeklyReport } from "../../api/schemas/weekly-report";
import { runTopBackHandler } from "../../core/bridge/back-handlers";
import { updateDeviceSettings } from "../../core/device/settings";
import { holdFrames } from "../../core/util/testing";
import { WeeklyStoryDialog } from "./WeeklyStoryDialog";

const REPORT: WeeklyReport = {
  weekStart: "2026-03-02",
  minutes: 48,
  practicedDays: 4,
  goalDays: 5,
  bestCriterion: null,
  bestQuote: null,
  nextFocus: { criterion: "structure", trainerId: "speech" },
};

beforeEach(() => {
  // The minutes seen last are kept here; a figure left by an earlier test would change where the
  // next run starts.
  localStorage.clear();
  holdFrames();
});
afterEach(() => {
  vi.useRealTimers();
  // The setting belongs to the device, not to the dialog, so unmounting would not undo it.
  updateDeviceSettings({ reduceMotion: false });
});

async function open() {
  const told = { onClose: vi.fn(), onStart: vi.fn() };
  const screen = await render(<WeeklyStoryDialog report={REPORT} {...told} />);
  const next = screen.getByRole("button", { name: "Следующий слайд" });
  return { screen, next, ...told };
}

test("the week goes by to the trainer of the next one", async () => {
  const { screen, next, onStart } = await open();
  await expect.element(screen.getByText("Вы говорили 4 дня из 7.")).toBeVisible();
  // A little over three seconds takes the story from the minutes slide to the growth slide, which
  // falls back to days practised.
  vi.advanceTimersByTime(3100);
  await expect.element(screen.getByText("4 из 7")).toBeVisible();
  await next.click();
  await expect.element(screen.getByText(/здесь появится ваша сильная фраза/)).toBeVisible();
  expect(document.querySelector("blockquote")).toBeNull();
  window.dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowRight" }));
  await expect.element(next).toBeDisabled();
  // The last slide has no next one to go to: after nine seconds it must still be there with its
  // button.
  vi.advanceTimersByTime(9000);
  await screen.getByRole("button", { name: "Начать" }).click();
  expect(onStart).toHaveBeenCalledExactlyOnceWith("speech");
});

test("the minutes run up from those that were seen last, once", async () => {
  // With 20 stored and 48 in the report, the first figure shown is 20, and 48 is reached within
  // 700 ms.
  localStorage.setItem("sanvel.home.weekMinutesSeen.v1", "20");
  const { screen } = await open();
  await expect.element(screen.getByText("20 мин")).toBeVisible();
  vi.advanceTimersByTime(700);
  await expect.element(screen.getByText("48 мин")).toBeVisible();
  await screen.unmount();
  // The first opening stored 48, so the second shows it at once, with no time advanced.
  await expect.element((await open()).screen.getByText("48 мин")).toBeVisible();
});

test("with less motion nothing moves by itself", async () => {
  // This is set before the dialog is rendered, so that it holds from the first slide on.
  updateDeviceSettings({ reduceMotion: true });
  const { screen } = await open();
  vi.advanceTimersByTime(9000);
  await expect.element(screen.getByText("48 мин")).toBeVisible();
});

test("in the messenger its back button closes the story", async () => {
  vi.stubGlobal("Telegram", {
    WebApp: { initData: "user=1", BackButton: { onClick() {} }, isVersionAtLeast: () => true },
  });
  const { screen, onClose } = await open();
  // Here the messenger's own back button closes the story, so the dialog draws no close button of
  // its own.
  expect(screen.getByRole("button", { name: "Закрыть" }).elements()).toHaveLength(0);
  runTopBackHandler();
  expect(onClose).toHaveBeenCalledOnce();
});
