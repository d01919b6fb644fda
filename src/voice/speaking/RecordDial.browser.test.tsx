/*
 * Renders the recording dial, the round microphone and the speaking steps in a real browser, and
 * runs the step focus hook by itself. Most checks go through what a person meets: roles,
 * accessible names, visible text and keys. The glow and the progress arc have neither, so they are
 * read from the DOM by class name. The microphone session and the device settings live outside the
 * components, so they are put back after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render, renderHook } from "vitest-browser-react";
import { updateDeviceSettings } from "../../core/device/settings";
import { acquireMicStream, releaseMicSession } from "../mic/mic-session";
import { RecordDial, type RecordDialProps, type RecordDialState } from "./RecordDial";
import { RoundMic } from "./RoundMic";
import { SpeakingSteps } from "./SpeakingSteps";
import { useStepFocus } from "./use-step-focus";

// Both outlive a rendered component: a session left open or reduced motion left on would carry
// over into the next test.
afterEach(() => {
  releaseMicSession();
  updateDeviceSettings({ reduceMotion: false });
});

const STEPS = [
  { id: "a", title: "Мысль", hint: "главное — в первой фразе" },
  { id: "b", title: "Почему" },
  { id: "c", title: "Вывод", hint: "вернитесь к мысли", tag: "В конце" },
];

test("the dial can be pressed, and tells the time to those who listen", async () => {
  const onPress = vi.fn();
  const screen = await render(
    <RecordDial
      state="recording"
      progress={1.2}
      onPress={onPress}
      pressLabel="Закончить запись"
      timerLabel="Осталось 5 секунд"
    />,
  );
  await screen.getByRole("timer", { name: "Осталось 5 секунд" }).getByRole("button").click();
  expect(onPress).toHaveBeenCalledOnce();
  const arc = () => screen.container.querySelector(".sv-record__progress");
  // The progress of 1.2 is clamped to 1, so the arc is drawn as one full turn and no more.
  expect(arc()?.getAttribute("stroke-dasharray")).toBe("1 1");

  await screen.rerender(<RecordDial state="done" progress={0.5} />);
  // Progress counts only while recording: in "done" the share is 0 whatever is passed, and the arc
  // isn't rendered. Without `onPress` the disc is a plain span, so the button goes too.
  expect(arc()).toBeNull();
  await expect.element(screen.getByRole("button")).not.toBeInTheDocument();
});

test("the dial glows with a voice, and not for those who asked for less motion", async () => {
  const glowOf = (container: HTMLElement) =>
    container.querySelector<HTMLElement>(".sv-record__glow")?.style.opacity;
  const given = await render(<RecordDial state="ready" level={0.8} />);
  expect(Number(glowOf(given.container))).toBeGreaterThan(0);
  await given.rerender(<RecordDial state="ready" />);
  // An empty string means that the inline opacity is gone, not that it is zero.
  expect(glowOf(given.container)).toBe("");

  // Chromium's fake microphone beeps once a second.
  await acquireMicStream();
  const metering: RecordDialProps = { state: "recording", meter: true };
  const live = await render(<RecordDial {...metering} />);
  await vi.waitFor(() => expect(Number(glowOf(live.container))).toBeGreaterThan(0.01));
  // `saving` ends the metering though the state is still "recording"; with no `level` given,
  // nothing is left to glow with.
  await live.rerender(<RecordDial {...metering} saving />);
  expect(glowOf(live.container)).toBe("");

  updateDeviceSettings({ reduceMotion: true });
  await given.rerender(<RecordDial state="ready" level={0.8} />);
  expect(glowOf(given.container)).toBe("");
});

test("a round's microphone says whether it records", async () => {
  const lines = { progress: 0, time: "0:10", detail: "", timerLabel: "Осталось 10 секунд" };
  const screen = await render(<RoundMic {...lines} recording={false} />);
  const status = screen.getByRole("status");
  await expect.element(status).toHaveTextContent("Включаем микрофон");
  await screen.rerender(<RoundMic {...lines} recording />);
  await expect.element(status).toHaveTextContent("Идёт запись");
  await screen.rerender(<RoundMic {...lines} recording={false} stopped />);
  await expect.element(status).toHaveTextContent("Запись остановлена");
});

test("the steps are walked through by key, round and round", async () => {
  const onSelect = vi.fn();
  const screen = await render(
    <SpeakingSteps steps={STEPS} spanSec={60} selected={0} onSelect={onSelect} />,
  );
  // Three steps share 60 seconds, 20 for each, so the first runs from 0:00 to 0:20.
  const first = screen.getByRole("button", { name: "Мысль, 0:00–0:20" });
  await expect.element(first).toHaveAttribute("aria-pressed", "true");
  await expect
    .element(screen.getByText("0:00–0:20 · Мысль: главное — в первой фразе"))
    .toBeVisible();

  await userEvent.tab();
  await expect.element(first).toHaveFocus();
  // `selected` stays 0 throughout, since nothing rerenders with the new choice. The keys count
  // from the focused button instead: left from 0 wraps to 2, right from 2 wraps to 0, then End
  // gives 2 and Home gives 0.
  await userEvent.keyboard("{ArrowLeft}{ArrowRight}{End}{Home}");
  expect(onSelect.mock.calls).toEqual([[2], [0], [2], [0]]);
});

test("in focus, one step is told in full", async () => {
  // An index of 9 is clamped to the last step, 2, whose span is 0:40–1:00.
  const screen = await render(
    <SpeakingSteps steps={STEPS} spanSec={60} selected={9} layout="focus" progress={0.5} />,
  );
  const last = screen.getByRole("button", { name: "3. Вывод, 0:40–1:00: вернитесь к мысли" });
  await expect.element(last).toHaveTextContent("Вывод 0:40–1:00В конце Вернитесь к мысли");
  await expect.element(screen.getByRole("button", { name: /^1\./ })).toHaveTextContent(/^1$/);
});

test("a step picked by hand holds until it is time for the next one", async () => {
  const clock = (state: RecordDialState, elapsedMs = 0) => ({
    state,
    elapsedMs,
    total: 60,
    count: 4,
  });
  // The first render passes no props, so the hook starts out in "ready" at 0 ms.
  const { result, rerender, act } = await renderHook((props?: ReturnType<typeof clock>) =>
    useStepFocus(props ?? clock("ready")),
  );
  const focusAt = async (state: RecordDialState, elapsedMs?: number) => {
    await rerender(clock(state, elapsedMs));
    return result.current.focus;
  };
  // Four steps in 60 seconds change every 15. The pick of 3 gives way to step 0 in the countdown,
  // yet is back at 14 s of recording. At 15 s the clock reaches step 1 and the pick is spent:
  // going back to 14 s gives 0, not 3.
  await act(() => result.current.select(3));
  expect(result.current.focus).toBe(3);
  expect(await focusAt("countdown")).toBe(0);
  expect(await focusAt("recording", 14_000)).toBe(3);
  expect(await focusAt("recording", 15_000)).toBe(1);
  expect(await focusAt("recording", 14_000)).toBe(0);
  expect(result.current.focusRef.current).toBe(0);
});
