/*
 * Tests the year story from its rail item, with fetch replaced by canned answers and the clock
 * moved by hand. The first test walks through all five slides and closes the story; the second
 * sends a payload with a field taken out and expects an empty page. Both sign in first, since the
 * rail item needs a token.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { holdFrames, signIn } from "../../core/util/testing";
import type { ActiveYear } from "../../trainers/league/your-year";
import { YourYearRailItem } from "../YourYear";

/**
 * The same figures serve each period, so the slides differ only in labels, goals and dates. The 21
 * attempts also cover the singular plural form.
 */
const PRACTICE = { practicedDays: 5, minutes: 42, attempts: 21 };
/**
 * Last month and the previous year are both present, which is what makes the story five slides
 * long.
 */
const YEAR: ActiveYear = {
  status: "active",
  dayOfYear: 64,
  yearDays: 365,
  periodLabel: "этот год",
  year: PRACTICE,
  month: { ...PRACTICE, index: 3, start: "2026-03-01", goalDays: 20, progress: 0.25 },
  lastMonth: { ...PRACTICE, start: "2026-02-01", end: "2026-02-28", goalDays: 20 },
  season: { ...PRACTICE, index: 1, title: "Зима", start: "2026-01-01", end: "2026-03-31" },
  seasons: [{ index: 1, title: "Зима", state: "current" }],
  previousYear: { ...PRACTICE, label: "2025 год" },
};

beforeEach(() => {
  localStorage.clear();
  holdFrames();
});
// void drops the value useRealTimers returns, so the hook itself returns nothing.
afterEach(() => void vi.useRealTimers());

test("the ring tells of the month, and opens five slides that stay on the last", async () => {
  // Each call builds a new Response, because a response body can be read only once.
  const fetch = vi.spyOn(window, "fetch").mockImplementation(async () => Response.json(YEAR));
  const token = signIn("anna");
  const screen = await render(
    <>
      <YourYearRailItem token={token} />
      <YourYearRailItem token={token} />
    </>,
  );
  // The label speaks of the month, 5 of its 20 days, and not of the year's day 64. Two items are
  // on the page, hence first().
  const ring = screen.getByRole("button", { name: "Ваш год: 5 из 20 дней этого месяца" }).first();
  await expect.element(ring).toHaveClass("is-unread");
  // Two items with the same token are rendered, yet one request must serve both.
  expect(fetch).toHaveBeenCalledOnce();

  await ring.click();
  const story = screen.getByRole("dialog", { name: "Ваш год" });
  const kinds = ["year", "month", "report", "season", "previous"];
  // Each pass checks the open slide and then lets just over three seconds go by, which brings up
  // the next one.
  for (const kind of kinds) {
    await expect.element(story).toHaveAttribute("data-story-slide", kind);
    if (kind === "report") {
      await expect.element(story).toHaveTextContent("1 февраля — 28 февраля. Цель была 20 дней.");
    }
    vi.advanceTimersByTime(3050);
  }
  // Together with the last pass of the loop, this leaves the final slide open for some twelve
  // seconds without the story closing.
  vi.advanceTimersByTime(9000);
  await expect.element(story).toHaveTextContent("2025 год: 5 дней практики, 42 мин, 21 попытка.");
  window.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape" }));
  await expect.element(story).not.toBeInTheDocument();
  await expect.element(ring).not.toHaveClass("is-unread");
});

test("a year that can't be read shows nothing, and no error", async () => {
  // Without periodLabel, an active year fails the shape check in readYourYear.
  const { periodLabel: _, ...broken } = YEAR;
  const fetch = vi.spyOn(window, "fetch").mockImplementation(async () => Response.json(broken));
  const { container } = await render(<YourYearRailItem token={signIn("vera")} />);
  // The request has to be awaited first: the container could also be empty before any answer has
  // come, and the next check would then prove nothing.
  await vi.waitFor(() => expect(fetch).toHaveBeenCalled());
  await vi.waitFor(() => expect(container).toBeEmptyDOMElement());
});
