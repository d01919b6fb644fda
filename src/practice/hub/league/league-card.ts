/*
 * Turns a member's league week into the three texts of a card, or into null when the reader should
 * be invited instead. An active week with a group and a place gets rank, points, the distance to
 * promotion and the time left. Weeks that have not begun get a line on when counting starts or how
 * many members are still needed. The helpers return null for a part that has nothing to say, and
 * the card leaves that part out.
 */
import { divisionName, LEAGUE_TOP_DIVISION } from "../../../api/trainers/league-rules";
import { DAY_MS } from "../../../core/app-day";
import { countLeftRu } from "../../../core/plural-ru";
import type { LeagueView, LeagueWeek } from "../../../trainers/league/league-api";
import {
  daysUntilClose,
  formatPoints,
  pointsCountText,
  seasonWeekText,
  waitingMoreText,
} from "../../../trainers/league/league-copy";

export const LEAGUE_CARD_COPY = {
  title: "Лига недели — по желанию",
  lead: "Баллы — за занятия",
  duels: "дуэли с друзьями",
  member: "Вы в лиге",
  duel: "Дуэль с другом",
  season: "Сезон",
} as const;

export interface LeagueCardView {
  eyebrow: string;
  title: string;
  detail: string | null;
}

/** Null for whoever is to be invited. */
export function leagueCardView({ member, week }: LeagueView, now: number): LeagueCardView | null {
  if (member?.status !== "active") return null;
  const { status, group, you } = week;
  if (status === "active" && group && you) {
    const parts = [promotionText(group, you), leagueClosesText(week.closesAt, now)];
    return {
      eyebrow: [group.divisionName, seasonWeekText(week.seasonWeek, week.seasonWeeks)]
        .filter(Boolean)
        .join(" · "),
      title: `${you.rank} место · ${formatPoints(you.points)}`,
      detail: parts.filter(Boolean).join(" · ") || null,
    };
  }
  const joined = { eyebrow: member.divisionName, title: LEAGUE_CARD_COPY.member };
  if (status === "starts_next_week") {
    return { ...joined, detail: pointsCountText(member.countsFrom) };
  }
  // An active week that still lacks its group or the member's place also ends here with null.
  return status === "waiting" ? { ...joined, detail: leagueWaitingText(week.waiting) } : null;
}

function promotionText(
  { division, promotes, rows }: NonNullable<LeagueWeek["group"]>,
  you: { rank: number; points: number },
): string | null {
  if (division >= LEAGUE_TOP_DIVISION || promotes <= 0) return null;
  const next = divisionName(division + 1);
  if (you.rank <= promotes) return `В зоне перехода в «${next}»`;
  const lastUp = rows.find(({ rank }) => rank === promotes);
  if (!lastUp) return null;
  // One point more than the last promoted row is needed: with 52 there and 40 here that makes 52 -
  // 40 + 1 = 13. The floor of 1 covers a member who trails in rank though not in points.
  return `До «${next}» — ${formatPoints(Math.max(1, lastUp.points - you.points + 1))}`;
}

function leagueClosesText(closesAt: string, now: number): string | null {
  const days = (Date.parse(closesAt) - now) / DAY_MS;
  // Written as a negation so that an unreadable date, which gives NaN, is dropped together with a
  // week that has already closed.
  if (!(days > 0)) return null;
  if (days < 1) return "осталось меньше дня";
  return countLeftRu(daysUntilClose(closesAt, now), "остался", "день", "дня", "дней");
}

function leagueWaitingText(waiting: LeagueWeek["waiting"]): string | null {
  if (!waiting || waiting.needed <= 0) return null;
  const { members, needed } = waiting;
  return `${waitingMoreText(needed)} — лига начнётся, когда вас будет ${members + needed}`;
}

export const leagueOptionalLine = (duels: boolean, storeBuild: boolean) =>
  duels && !storeBuild
    ? `${LEAGUE_CARD_COPY.lead} · ${LEAGUE_CARD_COPY.duels}`
    : LEAGUE_CARD_COPY.lead;
