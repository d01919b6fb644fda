/*
 * Runs the challenge state in a browser: launches, their single beginning, the attempts kept on
 * the device, start requests and the boundary around the verdict. The active launch lives in a
 * module-wide store, so the tests drive it through the exported functions and read it back through
 * hooks. Attempts are also written to storage, which outlives that store; several tests depend on
 * the difference. State changes go through act where a rendered hook has to show them.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render, renderHook } from "vitest-browser-react";
import { sendReport } from "../../../api/trainers/unsent-reports";
import { fakeNetwork } from "../../../core/api/testing";
import { currentSession } from "../../../core/session/scope";
import { signIn } from "../../../core/util/testing";
import { launchOf } from "../testing";
import { ChallengeResultMount } from "./ChallengeResultMount";
import {
  clearChallengeLaunch,
  markChallengeAttemptSent,
  noteTakeArrived,
  plugInLevelChallengesUi,
  requestChallengeStart,
  setLevelChallengesEnabled,
  startChallengeLaunch,
  useChallengeBeginning,
  useChallengeLaunch,
  useChallengeStartRequest,
  useTrainerChallengeLaunch,
} from "./challenge";

// Switching on also resumes a sent attempt that storage still holds, so a test that marks one as
// sent should clear it before it ends.
beforeEach(() => setLevelChallengesEnabled(true));
afterEach(() => {
  // Real time has to return here because one test replaces Date. Switching off drops the active
  // launch, but leaves the stored attempts alone.
  vi.useRealTimers();
  setLevelChallengesEnabled(false);
});

test("late news of an older attempt leaves the newer one alone", async () => {
  const { result, act } = await renderHook(useChallengeLaunch);
  await act(() => startChallengeLaunch(launchOf("retell", "old")));
  await act(() => startChallengeLaunch(launchOf("retell", "new")));

  // Storage keeps one attempt for each trainer, so "new" has already replaced "old" there. Both
  // calls find nothing under the old id and leave the active launch as it is.
  await act(() => markChallengeAttemptSent("old"));
  await act(() => clearChallengeLaunch("old"));
  expect(result.current).toMatchObject({ launch: { attemptId: "new" }, sent: false });

  await act(() => markChallengeAttemptSent("new"));
  const sent = result.current;
  expect(sent.sent).toBe(true);
  await act(() => markChallengeAttemptSent("new"));
  // toBe compares identity: a repeated mark must not set the store again, or its readers would
  // render for nothing.
  expect(result.current).toBe(sent);

  await act(() => clearChallengeLaunch());
  expect(result.current).toMatchObject({ launch: null, sent: false });
});

test("a press begins one take: whoever leaves and comes back isn't recorded", async () => {
  const begin = vi.fn();
  const open = (isStill: boolean) =>
    renderHook(
      (props?: { isStill: boolean }) =>
        useChallengeBeginning(useTrainerChallengeLaunch("retell"), props?.isStill === true, begin),
      { initialProps: { isStill } },
    );
  // isStill is false at first, so the launch waits unbegun until the rerender turns it true.
  const first = await open(false);
  await first.act(() => startChallengeLaunch(launchOf("retell", "a")));
  expect(begin).not.toHaveBeenCalled();
  await first.rerender({ isStill: true });
  expect(begin).toHaveBeenCalledOnce();
  await first.unmount();

  // The launch is still active but already marked as begun, so a freshly mounted screen gets
  // nothing to record.
  const second = await open(true);
  expect(begin).toHaveBeenCalledOnce();
  // The id is the same, but startChallengeLaunch resets begun, as for a new press; hence the
  // second call.
  await second.act(() => startChallengeLaunch(launchOf("retell", "a")));
  expect(begin).toHaveBeenCalledTimes(2);
});

test("a trainer's screen takes only challenges that it records itself", async () => {
  const { result, act } = await renderHook(() => useTrainerChallengeLaunch("diagnosis"));
  await act(() => startChallengeLaunch(launchOf("retell", "a")));
  expect(result.current).toBeNull();
  // The trainer matches here, but ownScreen hands the recording to a sheet, so the trainer's
  // screen still gets null.
  await act(() => startChallengeLaunch(launchOf("diagnosis", "b", { ownScreen: true })));
  expect(result.current).toBeNull();
  await act(() => startChallengeLaunch(launchOf("diagnosis", "c")));
  expect(result.current?.attemptId).toBe("c");
});

test("switched off, nothing starts, and what was active ends", async () => {
  const { result, act } = await renderHook(useChallengeLaunch);
  await act(() => startChallengeLaunch(launchOf("retell", "a")));
  await act(() => setLevelChallengesEnabled(false));
  expect(result.current.launch).toBeNull();
  await act(() => startChallengeLaunch(launchOf("retell", "b")));
  expect(result.current.launch).toBeNull();
});

test("the verdict on a sent attempt is still due after the page was loaded anew", async () => {
  const { result, act } = await renderHook(useChallengeLaunch);
  // Stands in for a page load: switching off empties the store in memory, and switching on reads
  // the stored attempts again.
  const loadAnew = () =>
    act(() => {
      setLevelChallengesEnabled(false);
      setLevelChallengesEnabled(true);
    });
  await act(() => startChallengeLaunch(launchOf("retell", "a")));
  // This attempt was stored with isSent false. Its takes were never completed, so there is no
  // verdict to resume.
  await loadAnew();
  expect(result.current.launch).toBeNull();

  await act(() => startChallengeLaunch(launchOf("retell", "a")));
  await act(() => markChallengeAttemptSent("a"));
  await loadAnew();
  expect(result.current).toMatchObject({ launch: { attemptId: "a" }, sent: true });
  // Clearing removes the stored copy too; otherwise the next load would bring the verdict back.
  await act(() => clearChallengeLaunch("a"));
  await loadAnew();
  expect(result.current.launch).toBeNull();
});

test("takes that arrive after their screen has gone have their verdicts, one after the other", async () => {
  signIn("anna");
  const { result, act } = await renderHook(useChallengeLaunch);
  const takeIds = ["first", "last"];
  await act(() => startChallengeLaunch(launchOf("situation", "coach", { takeIds })));
  // The warm-up takes over as the active launch, while "coach" stays in storage because it belongs
  // to another trainer.
  await act(() => startChallengeLaunch(launchOf("voice_warmup", "warmup")));
  // "first" isn't the last of takeIds and changes nothing. "last" marks "coach" as sent in
  // storage, but its verdict has to queue behind the active warm-up.
  await act(() => noteTakeArrived("first"));
  await act(() => noteTakeArrived("last"));
  expect(result.current).toMatchObject({ launch: { attemptId: "warmup" }, sent: false });

  fakeNetwork(() => 200);
  const call = "POST /v1/me/voice-warmup";
  const token = currentSession()?.accessToken ?? "";
  // No take id is passed on for a warm-up: the report's call and the day of the attempt are enough
  // to mark it as sent.
  await act(() => sendReport(token, { call, id: "1", bodies: [{}] }));
  expect(result.current).toMatchObject({ launch: { attemptId: "warmup" }, sent: true });
  // Clearing the active launch looks for the next sent attempt, which is how "coach" comes up
  // without a new launch.
  await act(() => clearChallengeLaunch("warmup"));
  expect(result.current).toMatchObject({ launch: { attemptId: "coach" }, sent: true });
  await act(() => clearChallengeLaunch("coach"));
  expect(result.current.launch).toBeNull();
});

test("a request opens one card of its trainer, within three seconds", async () => {
  // Only Date is faked, since the age of a request is measured with Date.now(); timers that
  // rendering may need keep running.
  vi.useFakeTimers({ toFake: ["Date"] });
  const [open, openSecond, openOther] = [vi.fn(), vi.fn(), vi.fn()];
  const cards = await renderHook(
    (props?: { isActive: boolean }) => {
      const isActive = props?.isActive === true;
      // This card is active throughout but belongs to another trainer, so it must neither open nor
      // use up the request.
      useChallengeStartRequest("speech", true, openOther);
      useChallengeStartRequest("retell", isActive, open);
      // Same trainer as the card above: that one empties the store before it opens, so this one
      // finds no request left.
      useChallengeStartRequest("retell", isActive, openSecond);
    },
    { initialProps: { isActive: true } },
  );
  requestChallengeStart("retell");
  expect(open).toHaveBeenCalledOnce();

  await cards.rerender({ isActive: false });
  requestChallengeStart("retell");
  // 2900 ms is within the limit of 3000, so the card serves the waiting request as soon as it
  // becomes active. The 3500 ms below are past it, and the count stays at two.
  vi.advanceTimersByTime(2900);
  await cards.rerender({ isActive: true });
  expect(open).toHaveBeenCalledTimes(2);

  await cards.rerender({ isActive: false });
  requestChallengeStart("retell");
  vi.advanceTimersByTime(3500);
  await cards.rerender({ isActive: true });
  expect(open).toHaveBeenCalledTimes(2);
  expect(openSecond).not.toHaveBeenCalled();
  expect(openOther).not.toHaveBeenCalled();
});

test("a verdict that can't be shown leaves the page as it is", async () => {
  // React reports errors that a boundary catches to the console; the mock keeps this expected one
  // out of the output.
  vi.spyOn(console, "error").mockImplementation(() => {});
  plugInLevelChallengesUi(async () => ({
    ChallengeResultHost: () => {
      throw new Error("no verdict");
    },
    TrainerChallengeCard: () => null,
  }));
  const screen = await render(
    <main>
      Тренажёр <ChallengeResultMount token="token" />
    </main>,
  );
  // The pattern is anchored at both ends, so any text left by the failed verdict would fail the
  // test as well.
  await expect.element(screen.getByRole("main")).toHaveTextContent(/^Тренажёр$/);
});
