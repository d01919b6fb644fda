/*
 * Checks in a real browser that topic titles are not cut off by the window that shows them. All
 * topics of two modes are rendered at once in boxes of a fixed size, and the bounds of each text
 * are compared with its box.
 */
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { topicsOf } from "../topics";
import { TopicWindow } from "./TopicWindow";
import "../../../ui/tokens.css";
import "../../../ui/base.css";
import "../../../ui/patterns/Reels.css";

test.each([
  { phone: [320, 568], fit: "compact", size: { width: 122, height: 104 } },
  { phone: [390, 844], fit: undefined, size: { width: 158, height: 156 } },
])("on $phone every topic is whole in its window", async ({ phone, fit, size }) => {
  const [width = 0, height = 0] = phone;
  await page.viewport(width, height);
  document.documentElement.dataset.motion = "off";
  const topics = [...topicsOf("cuff"), ...topicsOf("research")];
  const { container } = await render(
    <div className="sv-reels" data-fit={fit} style={{ display: "block" }}>
      {topics.map((topic) => {
        // Holds just what TopicWindow reads when nothing spins. If that component starts to read
        // more of the screen, the cast below will hide it from the type checker.
        const screen = { isSpinning: false, session: { state: { topic } } };
        return (
          <div key={topic.id} data-window style={size}>
            <TopicWindow screen={screen as ImpromptuScreenModel} />
          </div>
        );
      })}
    </div>,
  );
  // Text measured before its fonts have loaded could have other widths and line breaks.
  await document.fonts.ready;

  const cut = [...container.querySelectorAll("[data-window]")].filter((window) => {
    // A range gives the bounds of the text itself, which may stick out of the element around it.
    const text = document.createRange();
    text.selectNodeContents(window.firstElementChild as Element);
    const frame = window.getBoundingClientRect();
    const { top, bottom, left, right } = text.getBoundingClientRect();
    return top < frame.top || bottom > frame.bottom || left < frame.left || right > frame.right;
  });
  // Comparing titles instead of a count makes a failure name the topics that do not fit.
  expect(cut.map(({ textContent }) => textContent)).toEqual([]);
  // Keeps the test from passing on an empty list; the number has to change with the topics of
  // either mode.
  expect(topics).toHaveLength(614);
});
