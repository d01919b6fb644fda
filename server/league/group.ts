import {
  LEAGUE_GROUP_SIZE,
  LEAGUE_PROMOTED_ONE_IN,
  LEAGUE_TOP_DIVISION,
} from "../../src/api/trainers/league-rules";
import { DAY_MS } from "../../src/core/app-day";
import { leagueMembers, nicknameOf } from "../families/league-members";
import { dayAfter, weekOf } from "../families/progress";
import type { Service } from "../service";
import type { Account } from "../state";
import { chance } from "./chance";
import { type Breakdown, pointsOn } from "./points";
import { beginningOf } from "./season";

/** Somebody of a group: an account, or one whom this server invents to practise beside it. */
export interface Competitor {
  key: string;
  nickname: string;
  points: number;
  account?: Account;
  breakdown?: Breakdown;
  lastDay?: number;
}

/** The group of a division in a week, best first; for a past week as it ended. */
export function groupOf(
  service: Service,
  { monday, division, nicknames }: { monday: string; division: number; nicknames: string[] },
): Competitor[] {
  const today = service.today();
  const days = weekOf(monday).filter((day) => day <= today);
  const members = service.accounts().flatMap((account): Competitor[] => {
    const own = leagueMembers.of(account);
    const isIn = own.countsFrom !== null && own.countsFrom <= monday && own.division === division;
    if (!isIn) return [];
    const { points, breakdown, lastDay } = pointsOn(service, account, days);
    const nickname = nicknameOf(account);
    return [{ key: account.id, nickname, points, account, breakdown, lastDay }];
  });

  // Another part of the list for every division and week
  const start = Math.floor(chance(monday, division) * nicknames.length);
  const others = nicknames.map((_, index) => (start + index) % nicknames.length);
  const invented = others
    .slice(0, Math.max(0, LEAGUE_GROUP_SIZE - members.length))
    .map((index) => ({
      key: `invented-${index}`,
      nickname: nicknames[index] ?? "",
      points: inventedPoints(index, monday, service.now()),
    }));
  return [...members, ...invented].sort((one, other) => other.points - one.points);
}

/** Some practise daily, others once a week; each at an hour of their own, so that points grow all day. */
function inventedPoints(index: number, monday: string, now: number): number {
  const diligence = 0.1 + 0.8 * chance("diligence", index, monday);
  let points = 0;
  for (const day of weekOf(monday)) {
    const practisedAt = beginningOf(day) + (0.1 + 0.75 * chance("hour", index, day)) * DAY_MS;
    if (practisedAt > now || chance("day", index, day) > diligence) continue;
    points += 15 + 5 * Math.floor(9 * chance("attempts", index, day));
  }
  return points;
}

/** Equal points share a place. */
export const rankOf = (group: Competitor[], { points }: Competitor) =>
  1 + group.filter((other) => other.points > points).length;

export const promotesOf = (size: number, division: number) =>
  division < LEAGUE_TOP_DIVISION ? Math.ceil(size / LEAGUE_PROMOTED_ONE_IN) : 0;

export const nextMonday = (monday: string) => dayAfter(monday, 7);
