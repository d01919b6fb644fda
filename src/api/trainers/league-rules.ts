/* The league counts on the server. The app knows its numbers to explain them. */

export const LEAGUE_POINTS = {
  day: 10,
  attempt: 5,
  level: 50,
  duel: 5,
  /** On top of the duel. */
  duelWin: 15,
  friend: 30,
} as const;

/** Days of practice before somebody may join. */
export const LEAGUE_REQUIRED_DAYS = 7;
export const LEAGUE_ATTEMPT_MIN_SECONDS = 20;
export const LEAGUE_ATTEMPTS_PER_TRAINER = 2;
export const LEAGUE_ATTEMPTS_PER_DAY = 4;
/** The rules of duels in `duels.json` name it too. */
export const LEAGUE_DUELS_PER_DAY = 3;
/** For the day itself, attempts and duels together. */
export const LEAGUE_REPEATABLE_CAP = 60;
/** At most, and for a league to begin at all. */
export const LEAGUE_GROUP_SIZE = 20;
export const LEAGUE_SMALLEST_GROUP = 5;
/** One in so many moves up, 5 of 20: «первая четверть» in words. */
export const LEAGUE_PROMOTED_ONE_IN = 4;
/** Weeks with points in one season that earn its emblem. */
export const LEAGUE_EMBLEM_WEEKS = 8;

/** By their ids, which begin with 1. */
const LEAGUE_DIVISIONS = ["Бронза", "Серебро", "Золото", "Рубин", "Легенда"] as const;
/** Nobody is promoted from it. */
export const LEAGUE_TOP_DIVISION = LEAGUE_DIVISIONS.length;

export const divisionName = (id: number) => LEAGUE_DIVISIONS[id - 1] ?? LEAGUE_DIVISIONS[0];
