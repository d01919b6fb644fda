/*
 * Checks that a deferred run waits for the flush and happens once, while one not deferred runs
 * straight away.
 */
import { expect, test, vi } from "vitest";
import { createDeferredRun } from "./create-deferred-run";

test("a run that was deferred is made up for once", () => {
  const ask = vi.fn();
  const run = createDeferredRun(ask);
  run.flush();
  run.submit(true);
  expect(ask).not.toHaveBeenCalled();
  run.flush();
  run.flush();
  expect(ask).toHaveBeenCalledTimes(1);
  run.submit(false);
  expect(ask).toHaveBeenCalledTimes(2);
});
