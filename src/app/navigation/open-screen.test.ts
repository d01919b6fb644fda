/*
 * Checks what `openScreen` leaves in the root's state: the screen, its motion, the visited tabs,
 * and what a trainer was opened with. The screen transition is replaced by a mock that hands back
 * control of when the change is applied. By default it applies at once; one test holds the changes
 * back to see how two of them meet.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { runScreenTransition } from "../../ui/motion/run-screen-transition";
import { setTileFlightController } from "../../ui/nav/tile-flight";
import { createRoot } from "../root/root";
import { openScreen } from "./open-screen";

vi.mock("../../ui/motion/run-screen-transition", () => ({ runScreenTransition: vi.fn() }));
vi.mock("../../ui/nav/tab-origin", () => ({ applyTabOrigin() {} }));

const transition = vi.mocked(runScreenTransition);

function openApp() {
  const root = createRoot();
  root.boot.set({ phase: "ready" });
  return root;
}

beforeEach(() => {
  // Resets the call count and any implementation a test put in, then applies changes immediately,
  // so the state can be read on the next line.
  transition.mockReset().mockImplementation((apply) => {
    apply("css");
    return "css";
  });
});

test("a screen comes with its motion, and the tabs behind it stay", () => {
  const root = openApp();
  openScreen(root, "profile");
  expect(root.screen.get()).toMatchObject({ screen: "profile", motion: "tab-right" });
  openScreen(root, "trainer");
  expect(root.screen.get()).toMatchObject({
    screen: "trainer",
    motion: "push",
    visitedTabs: ["home", "profile"],
  });
  openScreen(root, "trainer");
  // Opening the trainer while it is showing starts no transition: the two calls are for the
  // profile and the first trainer.
  expect(transition).toHaveBeenCalledTimes(2);

  // The target may be a function of the current screen. Its answer "practice" ends up as
  // `practice_hub`.
  openScreen(root, (current) => (current === "trainer" ? "practice" : "home"));
  expect(root.screen.get()).toMatchObject({ screen: "practice_hub", motion: "pop" });
  openScreen(root, "ai_mentor");
  // With the root as it starts here, the mentor doesn't open and the person stays where they were.
  expect(root.screen.get().screen).toBe("practice_hub");
});

test("what a trainer was opened with is cleared when another screen opens", () => {
  const root = openApp();
  const trainerFocus = { firstSessionId: "7", first: null };
  root.opening.set({ trainerFocus, impromptuResult: { sessionId: "8", title: null } });
  openScreen(root, "trainer");
  // Both survive the opening of the trainer itself; only the move to another screen clears them.
  expect(root.opening.get()).toMatchObject({ trainerFocus, impromptuResult: { sessionId: "8" } });
  openScreen(root, "support");
  expect(root.opening.get()).toMatchObject({ trainerFocus: null, impromptuResult: null });
});

test("of two screens asked for in one moment, the later one comes", () => {
  const draw: (() => void)[] = [];
  // Keeps each change in a queue instead of applying it, as when drawing begins later than the
  // request.
  transition.mockImplementation((apply) => {
    draw.push(() => apply("view-transition"));
    return "view-transition";
  });
  const root = openApp();
  openScreen(root, "courses");
  openScreen(root, "home");
  // Applied in the order asked for, courses first, yet home is what remains.
  for (const next of draw) next();
  expect(root.screen.get()).toMatchObject({ screen: "home", motion: "none" });
});

test("a trainer grows out of its tile and goes back into it", () => {
  const played: string[] = [];
  setTileFlightController({
    // Only "retell" has a tile, both for the way out and for the way back.
    takeTileFlight: (screen) => (screen === "retell" ? "flight" : null),
    playTileOpenFlight: (flight) => {
      played.push(String(flight));
      return null;
    },
    takeTileReturn: (from) => (from === "retell" ? "return" : null),
    prepareTileReturn: (tileReturn) => tileReturn,
    playTileReturn: (prepared) => void played.push(String(prepared)),
  });
  const root = openApp();
  openScreen(root, "retell");
  expect(root.screen.get()).toMatchObject({ screen: "retell", motion: "push" });
  openScreen(root, "home");
  expect(root.screen.get()).toMatchObject({ screen: "home", motion: "none" });
  expect(played).toEqual(["flight", "return"]);
  // The tile's flight takes the place of the usual transition in both directions.
  expect(transition).not.toHaveBeenCalled();
});
