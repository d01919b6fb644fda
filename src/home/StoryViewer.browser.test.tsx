/*
 * Runs the story viewer in a real browser and checks how it turns, waits, reports and closes. Each
 * test opens it through one helper that builds the stories and hands back the callback mocks. Only
 * animation frames are faked, so slide time moves when a test advances it, while the closing delay
 * runs on the real clock. That is why closings are awaited with waitFor, and turns come after
 * advanceTimersByTime.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { Story } from "../api/home/home";
import { updateDeviceSettings } from "../core/device/settings";
import { fingerOn } from "../ui/gestures/testing";
import { readSectionHelpSeen } from "../ui/help/section-help";
import { loadGestures } from "../ui/sheet/motion-v3";
import { setBrandArt } from "../ui/switches/switches";
import { StoryViewer, type StoryViewerProps } from "./StoryViewer";
import { storyWith } from "./stories/testing";

beforeEach(() => {
  // Marks stored by one test, such as a section read, must not reach the next.
  localStorage.clear();
  // The stories' time runs with the frames, and these come when a test says so.
  vi.useFakeTimers({ toFake: ["requestAnimationFrame", "cancelAnimationFrame"] });
});
// The clock, the device settings and the art switch live outside the rendered tree, so unmounting
// wouldn't reset them.
afterEach(() => {
  vi.useRealTimers();
  updateDeviceSettings({ reduceMotion: false });
  setBrandArt(false, false);
});

/**
 * Stories get the ids "1", "2" and so on, unless a slide brings its own. The props come last and
 * may replace a callback; the mock returned under that name would then stay uncalled.
 */
async function open(slides: Partial<Story>[], props: Partial<StoryViewerProps> = {}) {
  const told = { onClose: vi.fn(), onMarkSeen: vi.fn(), onNavigate: vi.fn() };
  const stories = slides.map((slide, index) => storyWith({ id: `${index + 1}`, ...slide }));
  const screen = await render(<StoryViewer slides={stories} {...told} {...props} />);
  const text = screen.getByLabelText("Содержание истории");
  return {
    screen,
    text,
    ...told,
    // The height is fixed, as only the side matters here: x = 60 goes back and x = 200 goes on.
    tapAt: (x: number) => text.click({ position: { x, y: 200 } }),
    shows: (place: string) => expect.element(screen.getByText(place)).toBeVisible(),
  };
}

// The first tap goes back from the first story, which only restarts it and reports nothing.
// Stories are reported on leaving, so the second is reported by the arrow key. The later visits
// add no calls, which leaves exactly two.
test("taps and arrows turn the stories, each counts as seen once, and the end closes them", async () => {
  const { tapAt, shows, onMarkSeen, onClose } = await open([{}, { updatedAt: "2026-03-09" }]);
  await tapAt(60);
  await shows("1 из 2");
  expect(onMarkSeen).not.toHaveBeenCalled();

  await tapAt(200);
  await shows("2 из 2");
  window.dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowLeft" }));
  await shows("1 из 2");
  await tapAt(200);
  await shows("2 из 2");
  await tapAt(200);
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(onMarkSeen.mock.calls).toEqual([
    ["1", null],
    ["2", "2026-03-09"],
  ]);
});

// Holding and pausing are checked one after the other: 9000 ms must change nothing in either,
// while 4600 ms afterwards turns one story.
test("they go on by themselves, but never from under a finger or during a pause", async () => {
  const { screen, text, shows } = await open([{}, {}, {}]);
  const pause = screen.getByRole("button", { name: "Пауза" });

  // Separate pointer events keep the finger down, which a click would lift at once.
  text.element().dispatchEvent(new PointerEvent("pointerdown", { isPrimary: true, bubbles: true }));
  // The class shows that the hold has been rendered. Advancing the frames earlier could still move
  // a running timer.
  await expect.element(screen.getByRole("dialog")).toHaveClass("is-held");
  vi.advanceTimersByTime(9000);
  await shows("1 из 3");
  text.element().dispatchEvent(new PointerEvent("pointerup", { isPrimary: true, bubbles: true }));
  await expect.element(screen.getByRole("dialog")).not.toHaveClass("is-held");
  vi.advanceTimersByTime(4600);
  await shows("2 из 3");

  // The locator looks the button up anew on each use, so it works again once the label has changed
  // back.
  await pause.click();
  await expect.element(screen.getByRole("button", { name: "Продолжить" })).toBeVisible();
  vi.advanceTimersByTime(9000);
  await shows("2 из 3");
  await screen.getByRole("button", { name: "Продолжить" }).click();
  await expect.element(pause).toBeVisible();
  vi.advanceTimersByTime(4600);
  await shows("3 из 3");
});

// The data URL holds no readable image, so loading fails. The failure has to be on screen before
// the frames advance, because the timer stands still while the picture is pending.
test("a story waits for its picture, and does without one that never comes", async () => {
  const { screen, shows } = await open([{ imageUrl: "data:image/png,no" }, {}]);
  await expect.element(screen.getByText(/^Изображение не загрузилось/)).toBeVisible();
  vi.advanceTimersByTime(4600);
  await shows("2 из 2");
});

test("who asks for less motion turns the stories alone", async () => {
  // Has to come before opening: the viewer reads the motion preference once, when it mounts.
  updateDeviceSettings({ reduceMotion: true });
  const { screen, shows } = await open([{}, {}]);
  vi.advanceTimersByTime(20_000);
  await shows("1 из 2");
  expect(screen.getByRole("button", { name: "Пауза" }).elements()).toHaveLength(0);
});

// Index 9 is clamped to 1, the last of two. Time alone neither turns nor closes this story, and
// the section stays unread until the button is pressed.
test("a section's last story waits, marks the section as read and leads on", async () => {
  const tongue = { sectionKey: "tongue" };
  const { screen, shows, onNavigate } = await open([tongue, tongue], { initialIndex: 9 });
  await shows("2 из 2");
  vi.advanceTimersByTime(20_000);
  expect(readSectionHelpSeen("tongue")).toBeNull();
  await screen.getByRole("button", { name: "Тренировать дикцию" }).click();
  // Navigation is called within the click itself, so no waiting for the closing delay is needed.
  expect(onNavigate).toHaveBeenCalledExactlyOnceWith("tongue_deck");
  expect(readSectionHelpSeen("tongue")).toBe("1:0|2:0");
});

// Going back and forth once shows that the way to the last button stays open. No finish link is
// given, so that button just closes.
test("the first visit is led through to its own button", async () => {
  const { screen, onClose } = await open([{}, {}], { introMode: true, introFinishLabel: "Начнём" });
  await screen.getByRole("button", { name: "Далее" }).click();
  await screen.getByRole("button", { name: "Назад" }).click();
  await screen.getByRole("button", { name: "Далее" }).click();
  await screen.getByRole("button", { name: "Начнём" }).click();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());
});

// A single story is both first and last, so each tap reaches an end. Returning true means the
// owner has taken over, and the viewer must not close.
test("its owner may go on with the next section", async () => {
  const onSectionEnd = vi.fn(() => true);
  const { tapAt, onClose } = await open([{}], { onSectionEnd });
  await tapAt(60);
  await tapAt(200);
  expect(onSectionEnd.mock.calls).toEqual([["backward"], ["forward"]]);
  // A real wait of 300 ms outlasts the viewer's 280 ms closing delay, so a close started by
  // mistake would have been reported by now.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(onClose).not.toHaveBeenCalled();
});

// The button stands for the page behind. It has focus before the viewer opens, is inert meanwhile,
// and gets both back after the unmount.
test("a finger pulls them away, and the page can be used again", async () => {
  const button = document.createElement("button");
  document.body.append(button);
  button.focus();
  // Awaited first, so that the gesture code is there when the finger moves.
  await loadGestures();
  const { screen, text, onClose } = await open([{}, {}]);
  expect(button.inert).toBe(true);

  const finger = fingerOn(text.element());
  finger.down(200, 200);
  finger.move(0, 200);
  finger.up();
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  await screen.unmount();
  expect(button.inert).toBe(false);
  expect(document.activeElement).toBe(button);
  // It was added to the body by hand, so unmounting the viewer doesn't remove it.
  button.remove();
});

// The title and the body each mention AI once, so two sparks are expected in the dialog.
test("old texts about AI speak of the analysis where we have its picture", async () => {
  setBrandArt(true, true);
  const { screen } = await open([{ title: "Подключайте 🤖 AI", body: "🤖 AI-разборы" }]);
  await expect.element(screen.getByRole("heading")).toHaveTextContent("Подключайте разбор");
  expect(screen.getByRole("dialog").element().querySelectorAll(".sv-story__spark")).toHaveLength(2);
});
