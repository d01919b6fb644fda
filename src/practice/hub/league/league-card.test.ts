/*
 * Checks the league card's texts against a clock fixed at noon UTC on 7 March 2026, so that the
 * days left come out the same on each run. One helper builds a league around a standard week and
 * hands it to leagueCardView, and the tests vary only what they are about.
 */
import { expect, test } from "vitest";
import type { LeagueView } from "../../../trainers/league/league-api";
import { leagueCardView } from "./league-card";

const NOW = Date.parse("2026-03-07T12:00:00Z");
const closing = (hours: number) => ({ closesAt: new Date(NOW + hours * 3_600_000).toISOString() });
const group = {
  division: 2,
  divisionName: "Серебро",
  promotes: 5,
  rows: [{ rank: 5, points: 52 }],
};

function cardOf(week: object, status = "active") {
  // The week's overrides are spread last, so a case can replace the closing time as well as the
  // group or the place.
  const league = {
    member: { status, divisionName: "Серебро", countsFrom: "2026-03-08T21:30:00Z" },
    week: {
      status: "active",
      seasonWeek: 3,
      seasonWeeks: 12,
      group,
      you: { rank: 7, points: 40 },
      ...closing(30),
      ...week,
    },
  };
  return leagueCardView(league as LeagueView, NOW);
}

test("a member sees their place and what is missing to move up; others are invited", () => {
  expect(cardOf({})).toEqual({
    eyebrow: "Серебро · неделя 3 из 12",
    title: "7 место · 40 баллов",
    detail: "До «Золото» — 13 баллов · осталось 2 дня",
  });
  expect(cardOf({}, "excluded")).toBeNull();
});

test.each([
  [
    { you: { rank: 3, points: 70 }, ...closing(5) },
    "В зоне перехода в «Золото» · осталось меньше дня",
  ],
  [{ group: { ...group, division: 5 }, ...closing(-1) }, null],
  [{ status: "starts_next_week" }, "Баллы считаем с понедельника, 9 марта"],
  [
    { status: "waiting", waiting: { members: 3, needed: 2 } },
    "Нужно ещё 2 участника — лига начнётся, когда вас будет 5",
  ],
])("the week %j reads %s", (week, detail) => {
  // A missing card would read as undefined, so expecting null also proves that the card is there
  // without a detail.
  expect(cardOf(week)?.detail).toBe(detail);
});
