/*
 * Renders the chip and the sheet in a browser and checks what reaches the user: accessible names,
 * the styles in which the celebration ends, and the sheet's paragraphs. The chip's tests spread
 * the same basic props and override what they are about.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { HomeStreakSheet } from "../HomeStreakSheet";
import { progressWith } from "../sample-progress";
import { HomeStreakChip } from "./HomeStreakChip";

const chip = { loading: false, atRisk: false, onOpen: () => {} };

test("the chip says the streak, and that one missed day would be forgiven", async () => {
  const onOpen = vi.fn();
  const progress = progressWith({ streak: { current: 5, freeMissRemaining: 1 } });
  const screen = await render(<HomeStreakChip {...chip} v11 progress={progress} onOpen={onOpen} />);
  await screen
    .getByRole("button", {
      name: "Серия: 5 дней. Открыть неделю. Один пропуск серия простит",
      exact: true,
    })
    .click();
  expect(onOpen).toHaveBeenCalledOnce();

  // The same free miss goes unmentioned without `v11`. `exact` matters here, as the plain name is
  // also the beginning of the longer one.
  await screen.rerender(<HomeStreakChip {...chip} progress={progress} />);
  const plain = screen.getByRole("button", { name: "Серия: 5 дней. Открыть неделю", exact: true });
  await expect.element(plain).toBeVisible();
});

test("a met goal is celebrated once, and the chip is itself again", async () => {
  const onPlayed = vi.fn();
  const progress = progressWith({ practiced: [0, 1, 2], streak: { current: 3 } });
  // Each call makes a new reward object with the same index and callback, so the rerender below
  // proves that a new object alone doesn't start a second celebration.
  const show = (barIndex: number) => (
    <HomeStreakChip {...chip} progress={progress} reward={{ barIndex, onPlayed }} />
  );
  const screen = await render(show(2));
  await screen.rerender(show(2));
  expect(onPlayed).toHaveBeenCalledOnce();
  const fill = screen.container.querySelector(".sv-streak-chip__fill") as HTMLElement;
  // The identity matrix is `scaleY(1)`: the fill has reached its full height. The fade comes
  // later, so each style is waited for in turn.
  await vi.waitFor(() => expect(getComputedStyle(fill).transform).toBe("matrix(1, 0, 0, 1, 0, 0)"));
  await vi.waitFor(() => expect(getComputedStyle(fill).opacity).toBe("0"));
});

const RULE =
  "Серия — дни практики подряд. За 3, 7, 30, 90 и 180 дней в профиле появляются награды.";

// A row holds the test's name, the streak, the risk, and the paragraphs in their order. The whole
// list is compared, so a line too many fails as well: without a streak neither a best one nor a
// forgiven day may appear.
test.each([
  [
    "a streak at risk",
    { current: 5, longest: 12, freeMissRemaining: 1 },
    true,
    [
      "5 дней подряд",
      "Сегодня занятий ещё не было. До 05:00 по Москве осталось 2 ч 5 мин.",
      "День 3 из 7",
      "Лучшая — 12 дней",
      "Один раз можно пропустить день — серия сохранится",
      RULE,
    ],
  ],
  ["no streak yet", {}, false, ["Серии пока нет", "День 3 из 7", RULE]],
])("the sheet explains %s", async (_, streak, atRisk, lines) => {
  // 23:55 UTC is 02:55 in Moscow, which leaves 2 h 5 min until five. Only `Date` is faked;
  // rendering and waiting keep their real timers.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date("2026-03-09T23:55:00Z") });
  try {
    const screen = await render(
      <HomeStreakSheet
        open
        progress={progressWith({ streak })}
        week={null}
        minutes={null}
        atRisk={atRisk}
        dayLine="День 3 из 7"
        onClose={() => {}}
      />,
    );
    const sheet = screen.getByRole("dialog", { name: "Серия" });
    const shown = [...sheet.element().querySelectorAll(".sv-sheet-body p")];
    // No-break spaces in the copy become plain ones, so that the expected lines can be typed as
    // usual.
    expect(shown.map((line) => line.textContent?.replaceAll("\u00a0", " "))).toEqual(lines);
  } finally {
    // Must run after a failure too, or the next row would start with this faked date.
    vi.useRealTimers();
  }
});
