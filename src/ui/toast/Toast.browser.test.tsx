/*
 * Drives toasts through their whole life under fake timers: waiting in the queue, coming, staying,
 * leaving and being announced. Some tests render `Toast` alone to measure its times and live
 * regions, others go through `ToastHost` and the queue. The queue is shared by the module, so
 * tests that use it end with it empty.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { Toast } from "./Toast";
import { ToastHost } from "./ToastHost";
import { dismissToast, enqueueToast, toastToneFor, useToast } from "./toast-queue";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  // Two cases write this attribute on the page itself, where it would otherwise change the times
  // of later tests.
  delete document.documentElement.dataset.motion;
});

const shown = () =>
  [...document.querySelectorAll(".sv-toast__text")].map(({ textContent }) => textContent);

/** Lets React draw what a timer has changed. */
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

// With motion the time is 250 ms to come, 4000 to stay and 250 to leave; without it only the 4000
// remain.
test.each([
  ["on", 4500],
  ["off", 4000],
])("with motion %s a toast is gone after %d ms", async (motion, ms) => {
  document.documentElement.dataset.motion = motion;
  const onClose = vi.fn();
  await render(<Toast message="Запись сохранена" onClose={onClose} />);

  await pass(ms - 1);
  expect(onClose).not.toHaveBeenCalled();
  await pass(1);
  expect(onClose).toHaveBeenCalledOnce();
});

test("one toast at a time, and the same text only once", async () => {
  await render(<ToastHost />);
  const first = enqueueToast({ message: "Связь слабая" });
  expect(enqueueToast({ message: "Связь слабая" })).toBe(first);
  const onDone = vi.fn();
  // A callback makes this its own entry despite the equal text, since merging it would leave the
  // caller without an answer.
  enqueueToast({ message: "Связь слабая" }, onDone); // somebody waits for this one
  const dropped = enqueueToast({ message: "Уже не важно" });

  await vi.waitFor(() => expect(shown()).toEqual(["Связь слабая"]));
  // This one is still third in line, so removing it changes nothing on the screen.
  dismissToast(dropped);
  // The first toast is over. The same text is shown again, now by the entry with the callback,
  // which must not have been told yet.
  await pass(4500);
  await vi.waitFor(() => expect(shown()).toEqual(["Связь слабая"]));
  expect(onDone).not.toHaveBeenCalled();
  await pass(4500);
  expect(onDone).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(shown()).toEqual([]));
});

/**
 * Stands in for a screen: its message is also the key, so each instance owns one toast.
 */
function Owner({ message }: { message: string }) {
  useToast({ message }, () => {}, message);
  return null;
}

test("a screen takes its toast along, also one that was still waiting", async () => {
  const screen = await render(
    <>
      <ToastHost />
      <Owner message="Первый" />
      <Owner message="Второй" key="second" />
    </>,
  );
  await vi.waitFor(() => expect(shown()).toEqual(["Первый"]));
  // Both owners unmount, and their effects remove the visible toast and the waiting one.
  await screen.rerender(<ToastHost />);
  await vi.waitFor(() => expect(shown()).toEqual([]));
});

test("trouble interrupts those who listen, news wait their turn", async () => {
  const said = (role: string) =>
    document.querySelector(`.sv-sr-only[role=${role}]`)?.textContent ?? "";
  const say = (message: string) => (
    <Toast message={message} tone={toastToneFor(message)} onClose={() => {}} />
  );
  const screen = await render(say("Не удалось отправить запись"));
  // The text is written in the next animation frame, and 20 ms is enough for that.
  await pass(20);
  expect([said("alert"), said("status")]).toEqual(["Не удалось отправить запись", ""]);

  // The word for an error stands in the middle here. Only the beginning of a text decides the
  // tone, so this goes to the polite region and the alert region is emptied.
  await screen.rerender(say("Запись отправлена, ошибка исправлена"));
  await pass(20);
  expect([said("alert"), said("status")]).toEqual(["", "Запись отправлена, ошибка исправлена"]);

  await screen.unmount();
  expect(said("status")).toBe("");
});

test("what needs an answer stays until it gets one, once", async () => {
  const [onClose, undo] = [vi.fn(), vi.fn()];
  const screen = await render(
    <Toast
      message="Запись удалена"
      action={{ label: "Вернуть", onClick: undo }}
      durationMs={Number.POSITIVE_INFINITY}
      onClose={onClose}
    />,
  );
  await pass(60_000);
  expect(onClose).not.toHaveBeenCalled();
  await expect.element(screen.getByRole("button", { name: "Закрыть" })).toBeVisible();

  // The second click finds the toast already leaving and is ignored, so the action and the closing
  // each happen once.
  await screen.getByRole("button", { name: "Вернуть" }).dblClick();
  await pass(250);
  expect([undo, onClose].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
