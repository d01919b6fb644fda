/*
 * Checks the scroll memory on a bare surface, without React or the frame. The tests call
 * beforeNavigation and commit themselves, as navigation would, and let animation frames pass by
 * hand to see each stage of the search for an old place.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { holdFrames } from "../../core/util/testing";
import type { ScrollMemory } from "../root/root";
import { createScrollMemory } from "./scroll-memory";

let surface: HTMLElement;
let content: HTMLElement;
let scroll: ScrollMemory;

beforeEach(() => {
  holdFrames();
  surface = document.createElement("main");
  surface.style.cssText = "height: 400px; overflow: auto";
  content = document.createElement("div");
  surface.append(content);
  document.body.append(surface);
  // In a surface 400 px high, 2000 px of content can scroll down to 1600.
  grow(2000);
  scroll = createScrollMemory(surface);
  // The first commit only makes home the current screen. Without it, beforeNavigation would have
  // no tab to store a place for.
  scroll.commit("home", "anna");
});
afterEach(() => {
  scroll.dispose();
  surface.remove();
  vi.useRealTimers();
});

const grow = (height: number) => {
  content.style.height = `${height}px`;
};

/**
 * Four frames reach past the repeated tries, which take two after the first, and into the hold
 * that follows them.
 */
function frames(count = 4) {
  for (let i = 0; i < count; i += 1) vi.advanceTimersToNextFrame();
}

/** From home at 800 px to another tab, and back to a home that is still short. */
function comeBack() {
  frames();
  surface.scrollTop = 800;
  // This stores 800 for home and must come before the commit, which makes another tab the current
  // one and scrolls to its top.
  scroll.beforeNavigation();
  scroll.commit("courses", "anna");
  expect(surface.scrollTop).toBe(0);
  frames();
  scroll.beforeNavigation();
  grow(600);
  scroll.commit("home", "anna");
}

test("a tab comes back to its place, also when its content comes late", () => {
  comeBack();
  frames();
  // 600 px of content in a 400 px surface scrolls no further than 200, so the wanted 800 is cut to
  // that. Once there is room again, the hold sets it.
  expect(surface.scrollTop).toBe(200);
  grow(2000);
  frames();
  expect(surface.scrollTop).toBe(800);
});

// With no frames passed the touch stops the repeated tries; after four it stops the hold.
test.each([
  ["at once", 0],
  ["a moment later", 4],
])("a finger on the screen ends the search for the old place: %s", (_, waited) => {
  comeBack();
  frames(waited);
  surface.dispatchEvent(new Event("touchstart"));
  grow(2000);
  frames();
  expect(surface.scrollTop).toBe(200);
});

test("a press on the open tab goes to its top, and stays there next time", () => {
  comeBack();
  grow(2000);
  frames();
  scroll.retap();
  frames();
  expect(surface.scrollTop).toBe(0);
  scroll.beforeNavigation();
  scroll.commit("trainer", "anna");
  scroll.commit("home", "anna");
  expect(surface.scrollTop).toBe(0);
});

test("what is opened begins at its top; what it returns to stays where it is", async () => {
  // Each step leaves its screen at 500 px, so a result of 0 shows that the commit did scroll.
  const go = (...[screen, account = "anna"]: [Parameters<ScrollMemory["commit"]>[0], string?]) => {
    surface.scrollTop = 500;
    scroll.beforeNavigation();
    scroll.commit(screen, account);
    return surface.scrollTop;
  };
  expect(go("trainer")).toBe(0);
  expect(go("situation")).toBe(0);
  expect(go("complete")).toBe(0);
  expect(go("home")).toBe(500);
  // No frame has passed since the commit of "complete", so its tries were still under way when
  // home was opened.
  expect(scroll.restoreWasPending()).toBe(true);

  // Somebody else's places are forgotten.
  expect(go("home", "boris")).toBe(0);
});
