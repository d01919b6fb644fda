/*
 * Tests several small helpers that remember something: gesture hints, entrance marks, the wait for
 * a section, stored choices and the picture handed between screens. Time is faked where a limit
 * matters, and animation ends are dispatched by hand instead of being waited for.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { GestureHint } from "./GestureHint";
import { onStageInEnd } from "./play-once";
import { putScreenHandoff, takeScreenHandoff, takeScreenHandoffOnce } from "./screen-handoff";
import { readStoredToggle, writeStoredToggle } from "./stored-toggle";
import { waitSectionReady } from "./wait-section-ready";

// Undoes clock, storage and motion for the next test. The hint's in-memory set of shown ids is not
// reset, so each test needs ids of its own.
afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
  document.documentElement.removeAttribute("data-motion");
});

const hint = () => document.querySelector(".gesture-hint");

test("a gesture is shown once, until it has played or has been made", async () => {
  const first = await render(<GestureHint id="gallery" variant="swipe" />);
  // Stored as soon as the hint appears, not when its animation ends.
  expect(localStorage.getItem("sanvel.gestureHint.gallery")).toBe("1");
  // It must bubble, since React listens at the root of the tree.
  hint()?.dispatchEvent(
    new AnimationEvent("animationend", { animationName: "gesture-hint-swipe", bubbles: true }),
  );
  await vi.waitFor(() => expect(hint()).toBeNull());
  await first.unmount();
  await render(<GestureHint id="gallery" variant="swipe" />);
  expect(hint()).toBeNull();

  const other = await render(<GestureHint id="photo" variant="tap" />);
  expect(hint()).not.toBeNull();
  // The id, and so the key, stays the same: the hint on screen is updated, not mounted anew.
  await other.rerender(<GestureHint id="photo" variant="tap" dismissed />);
  expect(hint()).toBeNull();
});

test("a gesture seen in an earlier launch, or without motion, isn't shown", async () => {
  localStorage.setItem("sanvel.gestureHint.earlier", "1");
  await render(<GestureHint id="earlier" variant="swipe" />);
  document.documentElement.dataset.motion = "off";
  await render(<GestureHint id="still" variant="swipe" />);
  expect(hint()).toBeNull();
  // Without motion the hint returns before it stores anything, so it isn't used up.
  expect(localStorage.getItem("sanvel.gestureHint.still")).toBeNull();
});

test("the end of its entrance marks a direct child, and nothing deeper", async () => {
  const { container } = await render(
    <section onAnimationEnd={onStageInEnd}>
      <div>
        <b>Сегодня</b>
      </div>
    </section>,
  );
  const end = (selector: string, animationName: string) => {
    const element = container.querySelector(selector);
    element?.dispatchEvent(new AnimationEvent("animationend", { animationName, bubbles: true }));
    return element?.hasAttribute("data-stage-played");
  };
  // This event bubbles up to the section as well, but the parent of `b` is the `div`, so no mark
  // is set.
  expect(end("b", "sv-stage-in")).toBe(false);
  expect(end("div", "sv-fade")).toBe(false);
  // Comes last because the mark stays once it is set.
  expect(end("div", "sv-stage-in")).toBe(true);
});

test("a section waits for its data, and only a moment for fonts and its first four pictures", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const asked: string[] = [];
  vi.stubGlobal(
    "Image",
    class {
      set src(url: string) {
        asked.push(url);
      }
      /**
       * Never settles, so only the time limit can end the wait for pictures.
       */
      decode = () => new Promise(() => {});
    },
  );
  let giveData = () => {};
  const data = new Promise<void>((resolve) => {
    giveData = resolve;
  });
  const isReady = vi.fn();
  void waitSectionReady([() => data], ["/1", " ", "/2", "/2", "/5", "/6"]).then(isReady);
  // The blank and the repeat use up two of the four places, so "/5" isn't asked for.
  expect(asked).toEqual(["/1", "/2"]);

  // Pictures have run out of time by now, and only the data still holds the section back.
  await vi.advanceTimersByTimeAsync(800);
  expect(isReady).not.toHaveBeenCalled();
  giveData();
  // Moves no time; it lets the pending promises run.
  await vi.advanceTimersByTimeAsync(0);
  expect(isReady).toHaveBeenCalledOnce();
  // Data that fails rejects the whole wait, unlike slow pictures.
  await expect(waitSectionReady([Promise.reject(new Error("offline"))])).rejects.toThrow("offline");
});

test("a stored choice is on only for what the app itself wrote", () => {
  // The fallback counts only while nothing is stored.
  expect(readStoredToggle("sanvel.impromptu.ai", true)).toBe(true);
  writeStoredToggle("sanvel.impromptu.ai", false);
  expect(readStoredToggle("sanvel.impromptu.ai", true)).toBe(false);
  // A foreign value reads as off, even though the fallback is on.
  localStorage.setItem("sanvel.impromptu.ai", "true");
  expect(readStoredToggle("sanvel.impromptu.ai", true)).toBe(false);
});

test("a picture is handed to one screen, which may mount twice", () => {
  // The handoff's age is measured with `performance.now`, so that clock alone is faked.
  vi.useFakeTimers({ toFake: ["performance"] });
  const handoff = { rect: new DOMRect(1, 2, 3, 4), src: "/lamp.webp" };
  putScreenHandoff({ ...handoff, src: "/older.webp" });
  // There is one slot, so this replaces the older picture.
  putScreenHandoff(handoff);
  expect(takeScreenHandoffOnce()).toBe(handoff);
  // The first take emptied the slot; the repeat comes from a separate record.
  expect(takeScreenHandoff()).toBeNull();
  vi.advanceTimersByTime(999);
  expect(takeScreenHandoffOnce()).toBe(handoff);
  // At exactly 1000 ms the record has expired; at 999 it was still given.
  vi.advanceTimersByTime(1);
  expect(takeScreenHandoffOnce()).toBeNull();
});
