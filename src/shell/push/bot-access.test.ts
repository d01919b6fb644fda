/*
 * Checks when the messenger can be asked for write access and how its answers count. The order
 * matters: a yes is remembered in the module for the rest of the page, so the states expected to
 * be "askable" are checked before the only yes, at the end.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { askToWrite } from "../../core/bridge/write-access";
import { requestWriteAccess, writeAccessState } from "./bot-access";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test("only a messenger that can ask is asked", () => {
  // Has no isVersionAtLeast, and the version is then not checked, so this alone is enough for
  // "askable".
  const asks = { requestWriteAccess: () => {} };
  const user = { allows_write_to_pm: true };
  expect(writeAccessState(undefined)).toBe("unavailable");
  expect(writeAccessState({ ...asks, isVersionAtLeast: () => false })).toBe("unavailable");
  expect(writeAccessState(asks)).toBe("askable");
  expect(writeAccessState({ ...asks, initDataUnsafe: { user } })).toBe("granted");
});

test("who asks while the question is open shares its answer", async () => {
  const webApp = { requestWriteAccess: vi.fn<(done?: (allowed: boolean) => void) => void>() };
  const other = vi.fn();
  // Opens the question directly; the request below joins it, so the messenger is called once.
  askToWrite(webApp, other);
  const asking = requestWriteAccess(webApp);
  expect(webApp.requestWriteAccess).toHaveBeenCalledOnce();

  webApp.requestWriteAccess.mock.calls[0]?.[0]?.(false);
  expect(await asking).toBe(false);
  expect(other).toHaveBeenCalledWith(false);
  // After the answer the question is closed, so asking again reaches the messenger a second time.
  askToWrite(webApp, other);
  expect(webApp.requestWriteAccess).toHaveBeenCalledTimes(2);
});

test("a refusal, no answer and an error count as no, and a yes is remembered by the page", async () => {
  const answers = (answer: boolean) => ({
    requestWriteAccess: (done?: (allowed: boolean) => void) => done?.(answer),
  });
  expect(await requestWriteAccess(answers(false))).toBe(false);
  // Never calls back, so the 30-second limit has to settle it as a no.
  const silent = requestWriteAccess({ requestWriteAccess: () => {} });
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await silent).toBe(false);
  const failing = () => {
    throw new Error("closed");
  };
  expect(await requestWriteAccess({ requestWriteAccess: failing })).toBe(false);
  // The three noes above have left nothing remembered.
  expect(writeAccessState(answers(true))).toBe("askable");

  expect(await requestWriteAccess(answers(true))).toBe(true);
  // These answers carry no launch data, so "granted" can come only from the remembered yes.
  expect(writeAccessState(answers(true))).toBe("granted");
});
