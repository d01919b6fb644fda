/*
 * Renders the chart in a browser and checks its spoken summary, how many dots and lines it draws,
 * which days it names, and that no grid line runs through the note about too few days.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { ScoreTrendChart } from "./ScoreTrendChart";

/**
 * Days run on from 2 March 2026 in UTC, so the dates don't shift with the machine's time zone. A
 * null score makes a day without sessions.
 */
const trendOf = (scores: (number | null)[]) =>
  scores.map((score, index) => ({
    day: new Date(Date.UTC(2026, 2, 2 + index)).toISOString().slice(0, 10),
    score,
    sessions: score === null ? 0 : 1,
  }));
/**
 * Fifteen days of 60 and fifteen of 50 average 55, with a change of −10.
 */
const month = trendOf(Array.from({ length: 30 }, (_, day) => (day < 15 ? 60 : 50)));

test.each([
  {
    name: "single days have no line between them",
    points: trendOf([61, null, 62, null, null, null, null]),
    says: "Средний балл 62, изменение +1 за неделю. Дней с разбором: 2 из 7.",
    draws: { circle: 2, polyline: 0 },
  },
  {
    name: "one day is no trend",
    points: trendOf([61, null, null, null, null, null, null]),
    says: "Пока меньше двух дней с разбором, график появится позже.",
    draws: { circle: 0, polyline: 0 },
  },
  {
    name: "a month names every seventh day",
    points: month,
    says: "Средний балл 55, изменение −10 за месяц. Дней с разбором: 30 из 30.",
    draws: { circle: 30, polyline: 1 },
    days: ["03.03", "10.03", "17.03", "24.03", "31.03"],
  },
])("$name", async ({ points, says, draws, days }) => {
  const screen = await render(
    <ScoreTrendChart points={points} days={points.length === 7 ? 7 : 30} />,
  );
  await expect.element(screen.getByRole("img", { name: says, exact: true })).toBeVisible();
  for (const [part, count] of Object.entries(draws)) {
    expect(screen.container.querySelectorAll(part)).toHaveLength(count);
  }
  const note = screen
    .getByText("Нужно хотя бы два дня с разбором")
    .query()
    ?.getBoundingClientRect();
  // Where the note is absent this passes for each line.
  for (const line of screen.container.querySelectorAll("line")) {
    const { top } = line.getBoundingClientRect();
    expect(note && top > note.top && top < note.bottom).toBeFalsy();
  }
  const texts = [...screen.container.querySelectorAll("text")].map((text) => text.textContent);
  // Texts with a dot are taken for day names, which leaves out the chart's other texts.
  if (days) expect(texts.filter((text) => text?.includes("."))).toEqual(days);
});
