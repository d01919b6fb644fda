import type { BrowserOptions } from "@sentry/browser";
import { afterEach, expect, test, vi } from "vitest";

const sent = vi.hoisted(() => [] as unknown[]);

vi.mock("@sentry/browser", async (importOriginal) => {
  const sentry = await importOriginal<typeof import("@sentry/browser")>();
  const transport = () => ({
    send: async (envelope: unknown) => {
      sent.push(envelope);
      return {};
    },
    flush: async () => true,
  });
  return { ...sentry, init: (options: BrowserOptions) => sentry.init({ ...options, transport }) };
});

const { href } = window.location;
afterEach(() => {
  window.history.replaceState(null, "", href);
  vi.unstubAllEnvs();
});

test("the monitor hears of an error, and not of the data that people sign in with", async () => {
  vi.stubEnv("VITE_ERROR_MONITOR_DSN", "https://key@monitor.example/1");
  window.history.replaceState(null, "", "#tgWebAppData=secret");
  const { captureToErrorMonitor, leaveBreadcrumb } = await import("./error-monitor");

  leaveBreadcrumb({ category: "perf", message: "cold_boot_ready" });
  const error = new Error("it broke");
  error.stack = `Error: it broke\n    at run (${window.location.href}:1:2)`;
  captureToErrorMonitor(error, { operation: "section_error_boundary" });

  const reports = () => JSON.stringify(sent);
  await vi.waitFor(() => expect(reports()).toContain("it broke"));
  expect(reports()).toContain("cold_boot_ready");
  expect(reports()).toContain('"operation":"section_error_boundary"');
  expect(reports()).not.toContain("secret");
});
