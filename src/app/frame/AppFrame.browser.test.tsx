/*
 * Mounts the frame in a browser around a tall dummy screen and checks where presses lead, which
 * bars stand around a screen, and that a focused field is brought into view. Each test starts from
 * a fresh root made by renderFrame, acts through buttons or the navigation functions, and reads
 * the outcome from the root's fields or from the page itself.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import "../../ui/tokens.css";
import "../../ui/base.css";
import type { ScreenKey } from "../../core/screen-key";
import { takeChromeHold } from "../../ui/state/chrome-hide";
import { openProgram } from "../../ui/state/practice/program-requests";
import { setProgramSwitches } from "../../ui/switches/switches";
import { openTrainer } from "../navigation/navigation";
import { openScreen } from "../navigation/open-screen";
import { createRoot, RootProvider } from "../root/root";
import { AppFrame } from "./AppFrame";

beforeEach(() => {
  document.documentElement.dataset.motion = "off";
});

/**
 * The person is set as onboarded because useShowsTabs gives nobody else a tab bar. The 2000 px
 * block makes the surface scroll and puts the input far below its first view.
 */
async function renderFrame() {
  const root = createRoot();
  root.person.set({ isOnboarded: true });
  root.boot.set({ phase: "ready" });
  const screen = await render(
    <RootProvider value={root}>
      <AppFrame>
        <div className="sv-screen">
          <div style={{ height: 2000 }} />
          <input aria-label="Имя" />
          <p>Можно изменить позже</p>
        </div>
      </AppFrame>
    </RootProvider>,
  );
  // Read anew at each call, so a test can compare the screen before and after a press.
  const current = () => root.screen.get().screen;
  const press = (name: string) => screen.getByRole("button", { name, exact: true }).click();
  const surface = screen.getByRole("main").element();
  return { root, screen, current, press, surface };
}

test("the practice tab leads out of a trainer, and then to the top", async () => {
  const { root, current, press, surface } = await renderFrame();
  openTrainer(root, "profile");
  await press("Практика");
  expect(current()).toBe("practice_hub");

  // The hub is open by now, so the second press takes the other branch of selectTab: it scrolls
  // and opens nothing.
  surface.scrollTop = 500;
  await press("Практика");
  await vi.waitFor(() => expect(surface.scrollTop).toBe(0));
  expect(current()).toBe("practice_hub");
});

test("the header's back leads where the host's would", async () => {
  const { root, current, press } = await renderFrame();
  openTrainer(root, "profile");
  await press("Назад");
  expect(current()).toBe("profile");
});

test("a field that gets the focus comes out from behind the tab bar", async () => {
  const { screen } = await renderFrame();
  // A screen that has just come is held at its top for three frames.
  for (let frame = 0; frame < 4; frame++) await new Promise(requestAnimationFrame);
  const field = screen.getByLabelText("Имя").element() as HTMLElement;
  // With the browser's own scrolling held back, only the frame's focus handler can bring the field
  // up.
  field.focus({ preventScroll: true });
  const bar = screen.getByRole("navigation").element().getBoundingClientRect();
  await vi.waitFor(() =>
    expect(field.getBoundingClientRect().bottom).toBeLessThanOrEqual(bar.top - 8),
  );
});

// The second column is what shown() must return: the names of the bars that stand, or nothing when
// neither does.
test.each([
  ["home", "tabs"],
  ["trainer", "header tabs"],
  ["program", ""],
  ["ai_mentor", "header"],
  ["speech", "header"],
  ["first_run", ""],
] as const)("around %s stand: %s", async (key, chrome) => {
  const { root, screen } = await renderFrame();
  root.data.set({ flags: { ...root.data.get().flags, practice_ai_mentor: true } });
  openScreen(root, key);
  // The header is told by its back button alone. Home therefore counts as "tabs", though its
  // header is there, just without the button.
  const shown = () =>
    [
      screen.getByRole("button", { name: "Назад" }).query() && "header",
      screen.getByRole("navigation").query() && "tabs",
    ]
      .filter(Boolean)
      .join(" ");
  await vi.waitFor(() => expect(shown()).toBe(chrome));
});

test("a round has the page for itself, a tab never loses its bar to one", async () => {
  const { root, screen } = await renderFrame();
  const release = takeChromeHold(true);
  const bar = screen.getByRole("navigation");
  const go = (key: ScreenKey) => openScreen(root, key);
  // The hold stays in force from here to the release. The trainer is one of the ROUNDS and obeys
  // it; courses isn't, and gets its bar back while the hold still lasts.
  go("trainer");
  await expect.element(bar).not.toBeInTheDocument();
  await expect.element(screen.getByText("Sanvel")).not.toBeInTheDocument();
  go("courses");
  await expect.element(bar).toBeVisible();
  release();
});

test("the program opens from anywhere, once it is switched on", async () => {
  const { root, current } = await renderFrame();
  openProgram({ source: "profile" });
  expect(current()).toBe("home");
  setProgramSwitches({ programV1: true });
  // The same request as before the switch; this time it changes the screen and leaves its source
  // in programEntry.
  openProgram({ source: "profile" });
  await vi.waitFor(() => expect(current()).toBe("program"));
  expect(root.opening.get().programEntry).toEqual({ source: "profile" });
});
