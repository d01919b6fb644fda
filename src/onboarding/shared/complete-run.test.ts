/*
 * Checks how the end of a run is retried and how a guest's progress is kept. The first two tests
 * use a test server told to fail a set number of times, then count the calls it received. The last
 * works on stubbed session storage with a clock passed in as numbers.
 */
import { expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { memoryStorage } from "../../core/util/testing";
import { completeFirstRun } from "./complete-run";
import { reportFirstRunProgress } from "./first-progress";
import { takeGuestProgress } from "./guest-progress";

const PATH = "/v1/onboarding/complete";

async function openRun(failures: number) {
  const { token, send } = await signInToTestServer({ onboarded: false });
  await send("POST /local/faults", { path: PATH, status: 500, times: failures });
  const sentRoles = async () =>
    (await send(`GET /local/calls?path=${PATH}`)).body.map(
      ({ body }: { body: { answers: { role: string } } }) => body.answers.role,
    );
  const complete = (role: string, delaysMs: number[]) =>
    completeFirstRun(token, "first-run-v9", { role }, delaysMs);
  return { complete, sentRoles };
}

test("the end of a run is sent until the server has it", async () => {
  const { complete, sentRoles } = await openRun(2);
  // Two failures and one success make three calls; the fourth delay is not used.
  expect(await complete("student", [0, 1, 1, 1])).toBe(true);
  expect(await sentRoles()).toHaveLength(3);
});

test("older answers that wait for a retry never land on newer ones", async () => {
  const { complete, sentRoles } = await openRun(1);
  // This first call uses up the one failure and then waits 50 ms. The newer run takes over
  // meanwhile, so the older wakes, finds itself replaced and returns false without sending again.
  const older = complete("student", [0, 50]);
  await Promise.resolve();
  const newer = complete("founder", [20, 20]);
  expect(await Promise.all([older, newer])).toEqual([false, true]);
  expect((await sentRoles()).filter((role: string) => role === "student")).toHaveLength(1);
});

test("a guest's unanswered progress waits a day for the same account, and is taken once", async () => {
  vi.stubGlobal("sessionStorage", memoryStorage());
  const progress = { scenarioId: "diagnosis-self-intro", fillerCount: 2 };
  const park = () =>
    reportFirstRunProgress({
      progress,
      accountId: "anna",
      waitsForSignIn: true,
      now: 0,
      // No answer, so the parked record is not cleared.
      report: async () => undefined,
    });

  await park();
  // A wrong account gets null and leaves the record for "anna".
  expect(takeGuestProgress("boris", 1)).toBeNull();
  // Parked at 0, the record is good for less than 86,400,000 ms: one millisecond before still
  // counts, the full day doesn't.
  expect(takeGuestProgress("anna", 86_399_999)).toMatchObject(progress);
  expect(takeGuestProgress("anna", 1)).toBeNull();
  await park();
  expect(takeGuestProgress("anna", 86_400_000)).toBeNull();
});
