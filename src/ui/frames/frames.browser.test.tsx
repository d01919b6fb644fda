/*
 * Lays the frames out in a real browser and judges them by geometry: whether controls can be
 * reached on a small screen, and where lines break. The frames in the table share one bar, one
 * action and a text far too long for the screen. Each test sets its own viewport, and the size
 * from before is put back after it.
 */
import "../tokens.css";
import "../base.css";
import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { DetailFrame } from "./DetailFrame";
import { FrameBar } from "./FrameBar";
import { TakeFrame, TakeText } from "./TakeFrame";
import { WaitFrame } from "./WaitFrame";

const SIZE_BEFORE = [window.innerWidth, window.innerHeight] as const;
afterEach(() => page.viewport(...SIZE_BEFORE));

const LONG = "Мы досматриваем, потому что уйти жалко. ".repeat(80);
const SHARED = {
  bar: <FrameBar title="Экспромт" leave="close" />,
  action: <button type="button">Готово</button>,
};
const take = (
  <TakeFrame {...SHARED} head={<h2>Тема</h2>} clock={<p role="timer">0:37</p>}>
    <TakeText label="Пример">{LONG}</TakeText>
  </TakeFrame>
);

test.each([
  ["a take", take],
  [
    "a take in a column that grows with its content",
    <div key="pane" style={{ display: "flex", flex: "1 0 auto", flexDirection: "column" }}>
      {take}
    </div>,
  ],
  [
    "a wait",
    <WaitFrame key="wait" {...SHARED} title="Разбираем запись">
      {LONG}
    </WaitFrame>,
  ],
  [
    "a long page",
    <DetailFrame key="detail" {...SHARED}>
      {LONG}
    </DetailFrame>,
  ],
])("%s keeps its controls and clock in view on a small phone", async (_, frame) => {
  await page.viewport(320, 568);
  const { container } = await render(<div className="sv-frame-layer">{frame}</div>);
  for (const kept of container.querySelectorAll("button, [role=timer]")) {
    const { x, y, width, height } = kept.getBoundingClientRect();
    // Looks up what lies 2px above the control's bottom edge. Off screen that is null, and under
    // something else it is another element; `contains` is false for both.
    expect(kept.contains(document.elementFromPoint(x + width / 2, y + height - 2))).toBe(true);
  }
});

test("no line of a wait begins with a dash", async () => {
  await page.viewport(390, 844);
  const { container } = await render(
    <WaitFrame
      title="Запись сохранена — отправим, когда появится сеть"
      text="Запись на компьютере — отправьте её ещё раз."
    />,
  );
  const lineOf = (node: Text, at: number) => {
    const letter = document.createRange();
    letter.setStart(node, at);
    letter.setEnd(node, at + 1);
    return letter.getBoundingClientRect().top;
  };
  const texts = document.createTreeWalker(container, NodeFilter.SHOW_TEXT);
  let dashes = 0;
  for (let node = texts.nextNode() as Text | null; node; node = texts.nextNode() as Text | null) {
    const dash = node.data.indexOf("—");
    if (dash < 0) continue;
    dashes += 1;
    // A space stands before the dash, so `dash - 2` is the last letter of the word before it: 17
    // and 15 in the title as written. Equal tops mean one line.
    expect(lineOf(node, dash)).toBe(lineOf(node, dash - 2));
  }
  // Without the count, the test would also pass if the loop met no dash at all.
  expect(dashes).toBe(2);
});
