/*
 * Sends made-up events through the real listeners and looks at the issues that reach the
 * plugged-in call. The page, the token and the call are set before each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { telemetryCalls } from "./calls";
import { installIssueCapture } from "./issue-capture";
import { setIssueToken } from "./issues";

const recordClientIssue = vi.fn();
/**
 * One page for all tests: the capture installs itself once, so its listeners stay on the first
 * window it saw.
 */
const page = Object.assign(new EventTarget(), { location: { search: "" } });

beforeEach(() => {
  recordClientIssue.mockReset();
  vi.stubGlobal("window", page);
  telemetryCalls.plugIn(async () => ({ recordClientIssue, recordUserBehaviors: vi.fn() }));
  setIssueToken("token");
  installIssueCapture();
});

/** What was reported of an event of the page. */
async function reportedOf(type: string, details: object) {
  // A bare event has no error, message or filename, so they are put onto it.
  page.dispatchEvent(Object.assign(new Event(type), details));
  // Reporting goes through promises; a timer lets them finish first.
  await new Promise((resolve) => setTimeout(resolve));
  return recordClientIssue.mock.calls.map(([, issue]) => issue);
}

test("what nobody caught is reported once", async () => {
  const error = new TypeError("x is not a function");
  expect(await reportedOf("error", { error, message: "Uncaught TypeError" })).toMatchObject([
    {
      code: "uncaught",
      message: "x is not a function",
      screen: "window",
      context: { kind: "error", errName: "TypeError" },
    },
  ]);
  // The calls add up within a test, so the rejection comes second.
  const [, rejection] = await reportedOf("unhandledrejection", { reason: undefined });
  expect(rejection).toMatchObject({
    message: "unhandledrejection",
    context: { kind: "rejection" },
  });
});

test("errors of foreign scripts name their host, and those of a sleeping page don't count", async () => {
  // The query must not show up in the report, just the host.
  const masked = { message: "Script error.", filename: "https://cdn.example/a.js?user=anna" };
  vi.stubGlobal("document", { hidden: true });
  expect(await reportedOf("error", masked)).toEqual([]);
  vi.stubGlobal("document", { hidden: false });
  const loop = "ResizeObserver loop completed with undelivered notifications.";
  // Still empty, so the sleeping page's error didn't arrive late either.
  expect(await reportedOf("error", { message: loop })).toEqual([]);
  expect(await reportedOf("error", masked)).toMatchObject([
    { message: "Script error.", context: { masked: true, src: "cdn.example" } },
  ]);
});
