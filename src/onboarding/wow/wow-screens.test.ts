/*
 * Checks that preloading the recording step brings in the question screens too. The mocked modules
 * note their names as their factories run, which happens on import.
 */
import { expect, test, vi } from "vitest";
import { preloadWowStep } from "./wow-screens";

const fetched = vi.hoisted(() => vi.fn());
for (const name of ["WowQuiz", "WowPath", "WowRecord"]) {
  vi.doMock(`./${name}`, () => {
    fetched(name);
    return { [name]: () => null };
  });
}

test("the questions are there before the phrase is over, whatever the network does then", async () => {
  preloadWowStep("rec");
  await vi.waitFor(() => expect(fetched.mock.calls.flat()).toContain("WowPath"));
  expect(fetched.mock.calls.flat()).toContain("WowQuiz");
});
