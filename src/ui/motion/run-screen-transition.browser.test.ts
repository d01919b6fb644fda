/*
 * Asks for screen changes and checks which way was taken, "view-transition" or "css"; the answer
 * is returned and also handed to the callback that changes the screen. The mark `data-sv-vt` on
 * the root names the running transition, and its removal tells the tests that it is over.
 */
import { afterEach, expect, test, vi } from "vitest";
import { runScreenTransition } from "./run-screen-transition";
import type { ScreenMotion } from "./screen-motion";

const root = document.documentElement;

afterEach(() => {
  delete root.dataset.motion;
  document.body.innerHTML = "";
});

test("the mark of a change stays until the last of them has ended", async () => {
  const modes: string[] = [];
  const apply = (mode: string) => modes.push(mode);
  expect(runScreenTransition(apply, { kind: "push" })).toBe("view-transition");
  expect(runScreenTransition(apply, { kind: "pop" })).toBe("view-transition");

  // The browser calls back later in a view transition, so neither change need be applied when the
  // calls return.
  await vi.waitFor(() => expect(modes).toHaveLength(2));
  // The first transition's end must not take away the mark of the second.
  expect(root.getAttribute("data-sv-vt")).toBe("pop");
  await vi.waitFor(() => expect(root.hasAttribute("data-sv-vt")).toBe(false));
  expect(modes).toEqual(["view-transition", "view-transition"]);
});

const nothing = () => {};
const stopMotion = () => {
  root.dataset.motion = "off";
};
const openSheet = () => {
  document.body.innerHTML = '<div aria-modal="true"></div>';
};
const refuse = () => {
  vi.spyOn(document, "startViewTransition").mockImplementation(() => {
    throw new Error("not now");
  });
};

test.each([
  ["nothing moves", { kind: "none" }, nothing],
  ["a scroll position comes back", { kind: "push", scrollRestoring: true }, nothing],
  ["motion is off", { kind: "push" }, stopMotion],
  ["a sheet is open", { kind: "push" }, openSheet],
  ["the browser refuses", { kind: "push" }, refuse],
] as const)("when %s, the screen changes at once", (_, options, arrange) => {
  arrange();
  const apply = vi.fn();
  expect(runScreenTransition(apply, options)).toBe("css");
  // Checked without waiting: on this way the screen has changed before the call returns.
  expect(apply).toHaveBeenCalledExactlyOnceWith("css");
  expect(root.hasAttribute("data-sv-vt")).toBe(false);
});

test("a phone that pauses for its pictures again and again changes tabs without them", async () => {
  let now = 0;
  // The clock moves only when a change is applied, so each one seems to take exactly `pauseMs`.
  vi.spyOn(performance, "now").mockImplementation(() => now);
  async function change(kind: ScreenMotion, pauseMs: number) {
    const mode = runScreenTransition(() => (now += pauseMs), { kind });
    await vi.waitFor(() => expect(root.hasAttribute("data-sv-vt")).toBe(false));
    return mode;
  }

  // Three pauses of 90 ms, not all in a row, and these five still get their transitions.
  for (const pauseMs of [20, 90, 20, 90, 90]) {
    expect(await change("tab-left", pauseMs)).toBe("view-transition");
  }
  expect(await change("push", 20)).toBe("view-transition");
  // Its own pause is short; the earlier ones decide, and they count against tabs, not against the
  // push above.
  expect(await change("tab-right", 20)).toBe("css");
});
