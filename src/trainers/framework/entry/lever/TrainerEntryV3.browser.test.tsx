/*
 * Runs whole trainer entries in a real browser and checks what a user sees and can press: layout,
 * spinning, picking by hand and practice. The setup before each test turns on the lever look,
 * signs in, switches motion off and sets a phone-sized viewport. Tests then mount an entry through
 * open, which puts it into the frame of the app and hands back the lever and the scrolling
 * surface. The two tests that need reels in motion delete the motion flag before they render.
 */
import type { ReactNode } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import { signIn } from "../../../../core/util/testing";
import { SPENT } from "../../../../dev/entries/cases";
import { ImpromptuEntry } from "../../../../dev/entries/ImpromptuEntry";
import { SelfIntroEntry } from "../../../../dev/entries/SelfIntroEntry";
import { popOverlay } from "../../../../ui/state/overlay-stack";
import { setTrainerLooks } from "../../../../ui/switches/trainer-looks";
import "../../../../ui/tokens.css";
import "../../../../ui/base.css";
import "../../../../app/frame/AppFrame.css";

beforeEach(async () => {
  // These switches are shared state outside React, so they are set before an entry is rendered.
  // One test below sets them again with a third switch.
  setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true });
  signIn("anna");
  document.documentElement.dataset.motion = "off";
  await page.viewport(390, 844);
  // Vitest runs a function returned from beforeEach after the test, so the flag doesn't stay on
  // the document. Deleting it twice does no harm when a test has removed it already.
  return () => {
    delete document.documentElement.dataset.motion;
  };
});

/** The entry as it stands in the app, on the whole screen. */
const inApp = (entry: ReactNode) => (
  <div className="app-shell">
    <main className="app-surface">{entry}</main>
  </div>
);

async function open(entry: ReactNode) {
  const screen = await render(inApp(entry));
  // The exact name leaves out the windows, whose names go on after "Крутить:". The first match is
  // taken in case another button has the same name.
  const lever = screen.getByRole("button", { name: "Крутить", exact: true }).first();
  const surface = screen.container.querySelector(".app-surface") as HTMLElement;
  return { ...screen, lever, surface };
}

const centreOf = (element: Element) => {
  const { top, height } = element.getBoundingClientRect();
  return top + height / 2;
};

// The last value is the expected data-fit. Null means that the attribute is absent; a missing
// .sv-reels would give undefined and fail in both cases.
test.each([
  [390, 844, null],
  [320, 568, "compact"],
])("at %d × %d everything is in sight and nothing is cut", async (width, height, fit) => {
  await page.viewport(width, height);
  // Both reels start on their longest text, so the check meets the widest words and not a lucky
  // short draw.
  const longest = ["Знакомство в компании", "Коллеги из других отделов"];
  const { surface, lever, getByRole } = await open(
    <SelfIntroEntry
      top={<div style={{ height: 48 }} />}
      draw={{
        columns: longest.map((item, index) => ({ label: `${index}`, items: [item, "Клиент"] })),
        memoryKey: `fit ${width}`,
        initial: longest,
      }}
    />,
  );
  await expect.element(lever).toBeVisible();
  // The fit is found over several frames, one step at a time, so the attribute is awaited and not
  // read once.
  await vi.waitFor(() =>
    expect(surface.querySelector(".sv-reels")?.getAttribute("data-fit")).toBe(fit),
  );

  // Text is measured only after the fonts have loaded, because their arrival changes its width.
  await document.fonts.ready;
  // Equal heights mean that the surface has nothing left to scroll.
  expect(surface.scrollHeight).toBe(surface.clientHeight);
  const action = getByRole("button", { name: "Говорить" }).element().getBoundingClientRect();
  expect(action.bottom).toBeLessThanOrEqual(height);
  for (const text of surface.querySelectorAll(".is-target > span, .sv-quiet-row > button, h1")) {
    const box = text.getBoundingClientRect();
    // Words in a reel must stay inside that reel; the title and the quiet buttons have no reel
    // around them and are held against the whole surface.
    const frame = (text.closest(".sv-reel") ?? surface).getBoundingClientRect();
    // scrollWidth is a whole number while the box may be fractional, so the box is rounded up: a
    // width of 100.4 allows 101.
    expect(text.scrollWidth, text.textContent ?? "").toBeLessThanOrEqual(Math.ceil(box.width));
    expect(box.left).toBeGreaterThanOrEqual(frame.left);
    expect(box.right).toBeLessThanOrEqual(frame.right);
    expect(box.top).toBeGreaterThanOrEqual(frame.top);
    expect(box.bottom).toBeLessThanOrEqual(frame.bottom);
  }
});

test("each reel shows what was drawn, also when the page was hidden on the way", async () => {
  delete document.documentElement.dataset.motion;
  const { surface, lever, getByText } = await open(<SelfIntroEntry />);
  await expect.element(lever).toBeEnabled();
  await lever.click();
  // Cancelling before the strip moves would test nothing. A count of 0 is falsy, so this waits
  // until an animation exists.
  await vi.waitUntil(() => surface.querySelector(".sv-reel-strip")?.getAnimations().length);

  // A hidden page stops drawing, and some phones drop what was moving.
  for (const animation of document.getAnimations()) animation.cancel();
  // The status is empty while the reels turn, so the match succeeds only after the entry has
  // noticed the end of the spin without its animations.
  const landed = await vi.waitFor(() => {
    const line = surface.querySelector("[role=status].sv-sr-only")?.textContent;
    expect(line).toMatch(/^Выпало: /);
    return line;
  }, 5000);

  const targets = [...surface.querySelectorAll(".sv-reel .is-target")];
  expect(landed).toBe(`Выпало: ${targets.map(({ textContent }) => textContent).join(" · ")}`);
  for (const target of targets) {
    const window = target.closest(".sv-reel") as Element;
    // With 0 digits the two centres may differ by less than half a pixel.
    expect(centreOf(target)).toBeCloseTo(centreOf(window), 0);
  }
  await expect.element(getByText(landed ?? "").last()).toBeVisible();
});

test("with no draws left today there is no way to draw", async () => {
  const { surface, getByText } = await open(<ImpromptuEntry counter={SPENT} />);
  await expect.element(getByText("На сегодня всё")).toBeVisible();
  // A window carries its name in aria-label, which hides its text from assistive tools, so the
  // label is read first and the text only without one.
  const ways = [...surface.querySelectorAll("button")].filter((button) =>
    /Крутить/.test(button.ariaLabel ?? button.textContent ?? ""),
  );
  // The count comes before the loop, which would pass on an empty list too.
  expect(ways).toHaveLength(4); // the lever, both windows and the action
  for (const way of ways) expect(way).toBeDisabled();
});

test("two fast pulls of the lever start one spin", async () => {
  delete document.documentElement.dataset.motion;
  const onPull = vi.fn();
  // Nothing here sets spinning after the first pull, so the entry isn't told by its props that a
  // spin has begun and must hold back the second click itself.
  const game = { windows: [{ label: "Тема", node: "?" }], onPull };
  const practice = { sections: [], onOpen: vi.fn(), onClose: vi.fn() };
  const v3 = { experience: "game", onExperience: vi.fn(), game, practice } as const;
  const { lever } = await open(<SelfIntroEntry v3={v3} />);
  await lever.dblClick();
  // First waits for the pull to arrive, then counts. Counting alone could run before any call was
  // made.
  await vi.waitFor(() => expect(onPull).toHaveBeenCalledWith(false));
  expect(onPull).toHaveBeenCalledOnce();
});

test("a tap right after the reels stop neither starts the take nor spins again", async () => {
  const onClick = vi.fn();
  const onPull = vi.fn();
  const practice = { sections: [], onOpen: vi.fn(), onClose: vi.fn() };
  // One flag drives both the windows and the action, as they change together when a spin ends.
  const entry = (spinning: boolean) => {
    const game = { windows: [{ label: "Тема", node: "?" }], onPull, spinning };
    const v3 = { experience: "game", onExperience: vi.fn(), game, practice } as const;
    const action = { label: "Говорить", onClick, ariaDisabled: spinning };
    return <SelfIntroEntry v3={v3} action={action} />;
  };
  const { lever, getByRole, rerender } = await open(entry(true));
  const show = (spinning: boolean) => rerender(inApp(entry(spinning)));
  const begin = getByRole("button", { name: "Говорить" });
  // Each button gets a tap at 1000 during the spin and another at 1200, after it has stopped. The
  // second comes 200 ms later and must still count as part of the same hurried pressing.
  for (const button of [begin, lever]) {
    await show(true);
    tap(button.element(), 1000);
    await show(false);
    tap(button.element(), 1200);
  }
  expect(onClick).not.toHaveBeenCalled();
  expect(onPull).not.toHaveBeenCalled();
});

/** As a finger does it, which doesn't count its taps. */
function tap(element: Element, timeStamp: number) {
  // A detail of 1 on every tap means that the second can't be told from the first by its click
  // count, only by its time.
  const how = { bubbles: true, cancelable: true, detail: 1, pointerType: "touch" };
  const press = new PointerEvent("click", how);
  // timeStamp is read-only on an event, so an own property is laid over it. This gives exact gaps
  // without waiting.
  element.dispatchEvent(Object.defineProperty(press, "timeStamp", { value: timeStamp }));
}

test("values, settings and scenarios can be picked by hand; a locked one says why", async () => {
  setTrainerLooks({ trainer_entry_v2: true, trainer_entry_v3: true, trainer_entry_v11: true });
  const onClick = vi.fn();
  const { getByRole, getByText } = await open(
    <SelfIntroEntry action={{ label: "Говорить", onClick }} />,
  );
  const begin = getByRole("button", { name: "Говорить" });

  // The same button is pressed for each reel in turn. The action must then receive both values in
  // the order of the reels.
  await getByRole("button", { name: "Выбрать…" }).click();
  await getByRole("button", { name: "Собеседование", exact: true }).click();
  await getByRole("button", { name: "Выбрать…" }).click();
  await getByRole("button", { name: "Слушатель", exact: true }).click();
  await getByRole("button", { name: "Рекрутер", exact: true }).click();
  await begin.click();
  expect(onClick).toHaveBeenLastCalledWith(["Собеседование", "Рекрутер"]);

  await getByRole("button", { name: /Как отвечать/ }).click();
  // The option is locked, so force skips the wait for the button to be ready to click; the press
  // should give a note and not a choice.
  await getByRole("button", { name: /Беседой/ }).click({ force: true });
  await expect
    .element(getByRole("dialog").getByRole("status"))
    .toHaveTextContent("«Беседой»: откроется позже");
  await getByRole("button", { name: /Текстом/ }).click();
  await expect.element(getByRole("button", { name: "Как отвечать Текстом" })).toBeVisible();

  await getByRole("button", { name: "Ещё…" }).click();
  await getByRole("button", { name: /Все сценарии/ }).click();
  await expect.element(getByRole("heading", { name: /сценарии/ })).toHaveFocus();
  await getByRole("button", { name: /Созвон с клиентом/ }).click();
  await getByRole("button", { name: /^Клиент/ }).click();
  await expect.element(getByText("Выбрано: Созвон с клиентом · Клиент")).toBeVisible();
  // A pick from the library must reach the action as a drawn value does, replacing the pair that
  // was picked before.
  await begin.click();
  expect(onClick).toHaveBeenLastCalledWith(["Созвон с клиентом", "Клиент"]);
});

test("practice leads from a card to its task and back, and a locked card says when it opens", async () => {
  const { getByRole } = await open(<SelfIntroEntry />);
  await getByRole("radio", { name: "Случайные условия" }).click();
  // An arrow key moves the choice along the radio group, and focus has to go with it.
  await userEvent.keyboard("{ArrowRight}");
  await expect.element(getByRole("radio", { name: "Выбрать условия" })).toHaveFocus();

  await getByRole("button", { name: /Питч проекта/ }).click({ force: true });
  await expect.element(getByRole("status")).toHaveTextContent(/^Откроется на 3 уровне\. Уровень/);
  await getByRole("button", { name: /Созвон с клиентом/ }).click();
  // The note about the locked card must be gone once an open card is pressed. query gives null for
  // a missing element, where element would throw.
  expect(getByRole("status").query()).toBeNull();
  await getByRole("dialog")
    .getByRole("button", { name: /^Клиент/ })
    .click();

  await expect.element(getByRole("heading", { name: "Созвон с клиентом" })).toHaveFocus();
  await expect.element(getByRole("button", { name: "Говорить" })).toBeEnabled();
  // True means that something was closed: the task page, which leads back to the cards. The second
  // call gives false, as nothing is left to close there.
  expect(popOverlay()).toBe(true);
  await expect.element(getByRole("heading", { name: "Ситуации" })).toBeVisible();
  expect(popOverlay()).toBe(false);
});
