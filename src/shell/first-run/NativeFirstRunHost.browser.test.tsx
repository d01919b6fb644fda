/*
 * Runs the phone's first-run screens in a browser against a faked shell and a mocked
 * completeFirstRun. The test mounts the host twice for the same account, so the second mount has
 * only localStorage to tell it where the first one stopped, and then follows the run to its end.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { completeFirstRun } from "../../onboarding/shared/complete-run";
import { NativeFirstRunHost } from "./NativeFirstRunHost";

vi.mock("../../onboarding/shared/complete-run", () => ({ completeFirstRun: vi.fn() }));

/**
 * The faked shell reads this at each call, so a test can change the answer while the screen is
 * mounted.
 */
let microphone = "denied";
beforeEach(() => {
  // The stage is stored under the account id, and a leftover one would start the test past the
  // first screen.
  localStorage.clear();
  const permissions = async () => ({ microphone, speech: "undetermined", speechOnDevice: true });
  window.phoneShell = {
    isNativePlatform: () => true,
    getPlatform: () => "ios",
    nativePromise: permissions,
  };
});
afterEach(() => void delete window.phoneShell);

const button = (name: string) => page.getByRole("button", { name });

async function begin() {
  const onFinish = vi.fn();
  const screen = await render(
    <NativeFirstRunHost
      accessToken="token"
      accountId="anna"
      firstMinute
      followVoice={false}
      onFinish={onFinish}
    />,
  );
  return { onFinish, screen };
}

test("an interrupted run goes on where it was, and sees what the settings have changed", async () => {
  const { screen } = await begin();
  await button("Начать первую минуту").click();
  await expect.element(button("Открыть Настройки")).toBeVisible();
  await expect.element(page.getByText("Без микрофона голосовые")).toBeVisible();
  await expect.element(page.getByText("Распознавание речи")).not.toBeInTheDocument();
  // Unmounting drops the component's state, so the next begin() can only go by the stored stage.
  await screen.unmount();

  const { onFinish } = await begin();
  await expect.element(page.getByText("Запрещено")).toBeVisible();
  microphone = "granted";
  // Imitates the return from the system settings, after which the screen must show the new answer.
  document.dispatchEvent(new Event("visibilitychange"));
  await expect.element(page.getByText("Разрешено")).toBeVisible();
  await button("Продолжить").click();
  expect(onFinish).toHaveBeenCalledExactlyOnceWith({ microphone: "granted" });
  expect(completeFirstRun).toHaveBeenCalledExactlyOnceWith("token", "onboarding-ios-start-v1", {});
});
