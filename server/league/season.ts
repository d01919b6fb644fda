import { dayAfter, weekOf } from "../families/progress";

/* Weeks begin on Monday; a season is a quarter, and holds the weeks that begin in it. */

export const mondayOf = (day: string) => weekOf(day)[0] as string;

const quarterOf = (day: string) => Math.ceil(Number(day.slice(5, 7)) / 3);

/** "2026-Q1" */
export const seasonOf = (monday: string) => `${monday.slice(0, 4)}-Q${quarterOf(monday)}`;

/** Which week of its season begins on a Monday, and how many there are. */
export function placeInSeason(monday: string) {
  const season = seasonOf(monday);
  let seasonWeek = 1;
  while (seasonOf(dayAfter(monday, -7 * seasonWeek)) === season) seasonWeek += 1;
  let seasonWeeks = seasonWeek;
  while (seasonOf(dayAfter(monday, 7 * (seasonWeeks - seasonWeek + 1))) === season) {
    seasonWeeks += 1;
  }
  return { seasonKey: season, seasonWeek, seasonWeeks };
}

/** When an app day begins: at five in Moscow. */
export const beginningOf = (day: string) => Date.parse(`${day}T02:00:00Z`);
