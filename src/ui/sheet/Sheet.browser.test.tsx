/*
 * Tests the sheet in a real browser: focus, the back button, the scroll lock, the leaving
 * animation and the pull that closes it. Page stacks two sheets for the tests of order and focus,
 * and Opener shows a single one for the tests of motion. Motion is switched off before each test,
 * and those that watch an animation remove that setting first. Locks, the gesture switch and the
 * Telegram object are global, so they are reset after each test.
 */
import { type ReactNode, useState } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { runTopBackHandler } from "../../core/bridge/back-handlers";
import "../tokens.css";
import "../base.css";
import { fingerOn } from "../gestures/testing";
import { loadGestures, setMotionV3 } from "./motion-v3";
import { Sheet } from "./Sheet";
import { lockBodyScroll, resetBodyScrollLocks, unlockBodyScroll } from "./scroll-lock";

beforeEach(() => {
  document.documentElement.dataset.motion = "off";
});
afterEach(() => {
  delete document.documentElement.dataset.motion;
  delete window.Telegram;
  setMotionV3(false);
  resetBodyScrollLocks();
});

/** A page that scrolls, a sheet, and another sheet over it. */
function Page() {
  // One state drives both sheets: "both" keeps the lower one open too. Closing the upper sheet
  // goes back to "lower", while "Готово" goes to "none" and closes the two in one update.
  const [opened, setOpened] = useState<"none" | "lower" | "both">("none");
  return (
    <main className="app-surface" style={{ height: 400, overflow: "auto" }}>
      <div style={{ height: 400 }} />
      <button type="button" onClick={() => setOpened("lower")}>
        Настроить
      </button>
      <div style={{ height: 900 }} />
      <Sheet open={opened !== "none"} title="Напоминания" onClose={() => setOpened("none")}>
        <button type="button" onClick={() => setOpened("both")}>
          Выбрать время
        </button>
      </Sheet>
      <Sheet
        open={opened === "both"}
        title="Время"
        onClose={() => setOpened("lower")}
        footer={
          <button type="button" onClick={() => setOpened("none")}>
            Готово
          </button>
        }
      >
        <input type="radio" name="time" aria-label="Утром" />
        <input type="radio" name="time" aria-label="Вечером" />
      </Sheet>
    </main>
  );
}

test("two sheets: the upper one has the keys, and the last one gives the page back", async () => {
  // An unusual value, so that giving back the old style can be told from merely clearing it.
  document.body.style.overflow = "clip";
  const screen = await render(<Page />);
  const surface = screen.container.querySelector<HTMLElement>(".app-surface");
  if (!surface) throw new Error("no surface");
  surface.scrollTop = 240;

  await screen.getByRole("button", { name: "Настроить" }).click();
  await screen.getByRole("button", { name: "Выбрать время" }).click();
  const lower = screen.getByRole("dialog", { name: "Напоминания" });
  const upper = screen.getByRole("dialog", { name: "Время" });
  // The presses run past the end of the upper sheet's few controls and then backwards, so the
  // focus has to wrap around instead of reaching the sheet below.
  for (const key of ["{Tab}", "{Tab}", "{Tab}", "{Tab}", "{Shift>}{Tab}{/Shift}"]) {
    await userEvent.keyboard(key);
    expect(upper.element().contains(document.activeElement)).toBe(true);
  }
  surface.scrollTop = 300; // a page can still be moved by its own code

  await userEvent.keyboard("{Escape}");
  expect(upper.query()).toBeNull();
  await expect.element(lower).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Выбрать время" })).toHaveFocus();
  // The lower sheet still holds its lock, so closing the upper one must not let the page scroll.
  expect([document.body.style.overflow, surface.style.overflow]).toEqual(["hidden", "hidden"]);

  await userEvent.keyboard("{Escape}");
  expect(lower.query()).toBeNull();
  expect([document.body.style.overflow, surface.style.overflow]).toEqual(["clip", "auto"]);
  // The position from before the lock comes back, not the 300 set while the sheets were open.
  expect(surface.scrollTop).toBe(240);
  await expect.element(screen.getByRole("button", { name: "Настроить" })).toHaveFocus();
});

test("two sheets that close together give the focus back to where it all began", async () => {
  const screen = await render(<Page />);
  for (const name of ["Настроить", "Выбрать время", "Готово"]) {
    await screen.getByRole("button", { name }).click();
  }
  // The button that opened the upper sheet is gone together with the lower one, so the focus has
  // to go further back, to the button on the page.
  await expect.element(screen.getByRole("button", { name: "Настроить" })).toHaveFocus();
  expect(document.body.style.overflow).toBe("");
});

test("in the messenger its back button closes the upper sheet, and the cross is for keyboards", async () => {
  window.Telegram = {
    WebApp: { initData: "user=1", BackButton: { onClick() {} }, isVersionAtLeast: () => true },
  };
  const screen = await render(<Page />);
  await screen.getByRole("button", { name: "Настроить" }).click();
  await screen.getByRole("button", { name: "Выбрать время" }).click();
  const upper = screen.getByRole("dialog", { name: "Время" });
  const close = upper.getByRole("button", { name: "Закрыть" }).element();
  await expect.element(upper.getByRole("heading", { name: "Время" })).toHaveFocus();
  // One pixel wide, the cross is out of sight but can still take the focus; with the focus it
  // grows to 44.
  expect(close.getBoundingClientRect().width).toBe(1);

  await userEvent.keyboard("{Tab}");
  expect(document.activeElement).toBe(close);
  expect(close.getBoundingClientRect().width).toBe(44);

  // Runs the handler on top of the stack, as a press of the messenger's button would. One press
  // closes one sheet.
  runTopBackHandler();
  await expect.element(upper).not.toBeInTheDocument();
  await expect.element(screen.getByRole("dialog", { name: "Напоминания" })).toBeVisible();
});

test("a new screen is never frozen by what the last one left open", () => {
  const surface = document.createElement("main");
  surface.className = "app-surface";
  document.body.append(surface);
  // Two locks and a single reset: the reset drops them all, however many are held.
  lockBodyScroll();
  lockBodyScroll();
  resetBodyScrollLocks();
  expect([document.body.style.overflow, surface.style.overflow]).toEqual(["", ""]);

  lockBodyScroll();
  unlockBodyScroll();
  // A value set after the last lock was released. An extra unlock must neither put back an old
  // style over it nor upset the count.
  surface.style.overflow = "scroll";
  unlockBodyScroll(); // by somebody who was reset already
  expect(surface.style.overflow).toBe("scroll");
  surface.remove();
});

function Opener({ children }: { children?: ReactNode }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setOpen(!isOpen)}>
        Показать
      </button>
      <Sheet open={isOpen} title="Разбор" onClose={() => setOpen(false)}>
        {children}
      </Sheet>
    </>
  );
}

const ghost = () => document.querySelector<HTMLElement>(".sv-exit");

/** Gives the copy in its first moment: a key sent through the browser would find it on its way or gone. */
async function closeAndCatch() {
  // Sent straight to the page, so that the handlers have run by the time this line ends.
  document.body.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape", bubbles: true }));
  await Promise.resolve();
  const copy = ghost();
  // Paused, the copy stays where it began, and the test can examine it without racing its end.
  for (const motion of copy?.getAnimations({ subtree: true }) ?? []) motion.pause();
  return copy;
}

test("a sheet leaves as a copy that can do nothing", async () => {
  delete document.documentElement.dataset.motion;
  const screen = await render(
    <Opener>
      <canvas id="chart" />
      <p id="long" style={{ height: 2000 }} />
    </Opener>,
  );
  await screen.getByRole("button", { name: "Показать" }).click();
  const body = document.querySelector(".sv-sheet-body");
  if (!body) throw new Error("no sheet");
  // The rise has to be over first, so that the sheet is at rest when it is scrolled and closed.
  await vi.waitUntil(() => document.getAnimations().length === 0);
  body.scrollTop = 120;
  const copy = await closeAndCatch();

  expect(screen.getByRole("dialog").query()).toBeNull();
  // Cloning an element doesn't carry its scroll position, so the copy would jump to the top unless
  // it is set again.
  expect(copy?.querySelector(".sv-sheet-body")?.scrollTop).toBe(120);
  // A cloned canvas is blank, and a repeated id could be found in place of the real element, so
  // the copy may hold neither.
  expect(copy?.querySelector("canvas, [id]")).toBeNull();
  expect(copy?.inert).toBe(true);
  for (const motion of copy?.getAnimations({ subtree: true }) ?? []) motion.play();
  await vi.waitUntil(() => !ghost());
});

test("a sheet that is closed while it rises turns back from there", async () => {
  const page = document.documentElement;
  delete page.dataset.motion;
  // With the rise stretched to a minute, 6000 ms is about a tenth of the way, and the panel hardly
  // moves between the measurements.
  page.style.setProperty("--sv-duration-slow", "60s");
  const screen = await render(<Opener />);
  await screen.getByRole("button", { name: "Показать" }).click();
  const panel = screen.getByRole("dialog").element() as HTMLElement;
  const [rise] = panel.getAnimations();
  if (!rise) throw new Error("it doesn't rise");
  rise.currentTime = 6000;
  await vi.waitUntil(() => Number(rise.currentTime) > 6100);
  const { top } = panel.getBoundingClientRect();
  // At rest the top would be the window's height less the panel's. More than 10 pixels below that,
  // the panel is surely still on its way.
  expect(top).toBeGreaterThan(window.innerHeight - panel.offsetHeight + 10);

  const copy = await closeAndCatch();
  // A precision of -1 allows a difference of less than 5 pixels, for the little the panel moves
  // before it is caught.
  expect(copy?.querySelector(".sv-sheet")?.getBoundingClientRect().top).toBeCloseTo(top, -1);
  page.style.removeProperty("--sv-duration-slow");
});

// The two rows stand on either side of the limit: 79 pixels spring back, 80 close the sheet.
test.each([
  [79, 1],
  [80, 0],
])("a slow pull of %d px leaves %d sheets open", async (distance, left) => {
  setMotionV3(true);
  await loadGestures();
  const screen = await render(<Opener />);
  await screen.getByRole("button", { name: "Показать" }).click();
  const panel = screen.getByRole("dialog").element() as HTMLElement;

  const finger = fingerOn(screen.getByRole("heading").element());
  finger.down(100, 700);
  finger.move(0, distance);
  expect(panel.style.transform).toBe(`translateY(${distance}px)`);
  finger.up();

  // Either ending will do: a closed panel has left the document, and one that sprang back has lost
  // its inline transform.
  await vi.waitFor(() => expect(panel.isConnected && panel.style.transform).toBeFalsy());
  expect(screen.getByRole("dialog").elements()).toHaveLength(left);
});

test("an impatient second press neither closes what the first one opened nor opens it again", async () => {
  const screen = await render(<Opener />);
  const opener = screen.getByRole("button", { name: "Показать" });
  // Opener's button toggles, so a second press that got through would close the sheet again.
  await opener.dblClick();
  await expect.element(screen.getByRole("dialog")).toBeVisible();
});
