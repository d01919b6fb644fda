/*
 * Runs a weekly league: joining and leaving, hiding and reporting others, and the table with its
 * promotions and season emblems. No timer closes a week; the first view, join or leave after a
 * Monday closes all the weeks that have passed, for every account at once. Results go into each
 * member's list of closed weeks, from which last week and the emblems are read. The running week
 * is computed anew from its group on each request, and others appear in it under references
 * instead of their keys.
 */
import { LEAGUE_REPORT_MAX } from "../../src/api/text-limits";
import {
  divisionName,
  LEAGUE_EMBLEM_WEEKS,
  LEAGUE_REPEATABLE_CAP,
  LEAGUE_REQUIRED_DAYS,
  LEAGUE_SMALLEST_GROUP,
} from "../../src/api/trainers/league-rules";
import { readBody, refuse } from "../answers";
import content from "../content/league.json" with { type: "json" };
import { defineFamily } from "../family";
import { type Competitor, groupOf, nextMonday, promotesOf, rankOf } from "../league/group";
import { beginningOf, mondayOf, placeInSeason, seasonOf } from "../league/season";
import { hashOf } from "../secrets";
import type { Service } from "../service";
import type { Account } from "../state";
import { duelById, sideOf } from "./duels";
import { type ClosedWeek, leagueMembers, nicknameOf, readNickname } from "./league-members";
import { progress } from "./progress";

const REASONS = ["nickname", "cheating", "other"];

/** The week's league. Its groups are filled with invented people, whose points grow with the clock. */
export const league = defineFamily({
  name: "league",
  // One value for all accounts. It is empty until somebody first looks, and that look sets the
  // current week without closing any.
  shared: () => ({
    /** The Monday of the week that runs. Those before it are closed. */
    monday: "",
  }),
  content,
  routes(app, service) {
    const member = (account: Account) => leagueMembers.of(account);

    app.get("/v1/league", (c) => c.json(viewOf(service, service.account(c))));

    app.post("/v1/league/join", async (c) => {
      const account = service.account(c);
      const { acceptRules, adult, nickname } = await readBody(c);
      const blocks = [
        ...blocksOf(account),
        ...(acceptRules === true ? [] : ["rules"]),
        ...(adult === true ? [] : ["adult"]),
      ];
      // All reasons are gathered before refusing, so the person sees everything that is missing at
      // once.
      if (blocks.length > 0) refuse(409, "LEAGUE_JOIN_BLOCKED", { blocks });
      const own = member(account);
      // A rejected nickname ends the request here, before membership is written.
      own.nickname = readNickname(nickname);
      closeWeeks(service);
      // Points count from the next Monday: whoever joins on Wednesday, 4 February, starts on the
      // 9th.
      own.countsFrom = nextMonday(mondayOf(service.today()));
      return c.json(viewOf(service, account));
    });

    app.post("/v1/league/leave", (c) => {
      const account = service.account(c);
      // Must run before the membership is cleared. Closing skips those without a start date, so a
      // week that has already ended would otherwise be lost to the person leaving.
      closeWeeks(service);
      member(account).countsFrom = null;
      return c.json(viewOf(service, account));
    });

    app.post("/v1/league/blocks", async (c) => {
      const account = service.account(c);
      const key = personBehind(service, account, await readBody(c));
      const { hidden } = member(account);
      if (!hidden.includes(key)) hidden.push(key);
      return c.json({ ok: true });
    });

    app.delete("/v1/league/blocks/duels/:id", (c) => {
      const account = service.account(c);
      const key = personBehind(service, account, { duelId: c.req.param("id") });
      const own = member(account);
      own.hidden = own.hidden.filter((other) => other !== key);
      return c.json({ ok: true });
    });

    app.post("/v1/league/reports", async (c) => {
      const account = service.account(c);
      const { reason, comment, ...target } = await readBody(c);
      // The target is looked up before the reason is checked, so an unknown person is refused
      // first.
      const about = personBehind(service, account, target);
      if (!REASONS.includes(String(reason))) refuse(400, "REASON_UNKNOWN");
      if (comment !== undefined && String(comment).length > LEAGUE_REPORT_MAX) {
        refuse(400, "COMMENT_TOO_LONG");
      }
      member(account).reports.push({
        about,
        reason: String(reason),
        comment: comment === undefined ? undefined : String(comment),
        at: service.isoNow(),
      });
      return c.json({ ok: true });
    });
  },
});

/** Stands for somebody of the group, and tells nobody who they are. */
const refOf = (viewer: Account, { key }: Competitor) => hashOf(`${viewer.id} ${key}`).slice(0, 20);

function personBehind(service: Service, account: Account, target: Record<string, unknown>): string {
  const { ref, duelId } = target;
  // A duel takes precedence over a reference. The refusal covers a duel that doesn't exist, one
  // the account has no part in, and one with nobody on the other side yet.
  if (typeof duelId === "string") {
    const duel = duelById(service, duelId.toLowerCase());
    const side = duel && sideOf(duel, account);
    const other = side && duel.people[side === "challenger" ? "opponent" : "challenger"];
    return other ?? refuse(404, "DUEL_NOT_FOUND");
  }
  const group = currentGroup(service, account);
  // Hashes can't be turned back into keys, so each member's reference is computed again and
  // compared. The caller's own entry never matches.
  const person = group.find((one) => refOf(account, one) === ref && one.key !== account.id);
  return person?.key ?? refuse(404, "MEMBER_NOT_FOUND");
}

const group = (service: Service, monday: string, division: number) =>
  groupOf(service, { monday, division, nicknames: league.content(service).nicknames });

const currentGroup = (service: Service, account: Account) =>
  group(service, mondayOf(service.today()), leagueMembers.of(account).division);

/** Ends the weeks that have passed since somebody last looked: places, promotions, new seasons. */
function closeWeeks(service: Service): void {
  const shared = league.shared(service);
  const current = mondayOf(service.today());
  shared.monday ||= current;
  // Dates written as year, month and day compare as text in time order. Weeks close one by one,
  // oldest first, because the division won in one decides the group of the next. From 2 to 23
  // February the loop runs three times.
  while (shared.monday < current) {
    const monday = shared.monday;
    // All places are worked out before any division changes, so no result depends on a promotion
    // written a moment earlier.
    const ended = service.accounts().flatMap((account) => {
      const own = leagueMembers.of(account);
      if (own.countsFrom === null || own.countsFrom > monday) return [];
      const competitors = group(service, monday, own.division);
      const me = competitors.find(({ key }) => key === account.id);
      // A week in a group that is too small leaves no record and promotes nobody.
      if (!me || competitors.length < LEAGUE_SMALLEST_GROUP) return [];
      const { division } = own;
      const { length: size } = competitors;
      const rank = rankOf(competitors, me);
      // In a group of 20 with 5 promoted, rank 5 goes up and rank 6 stays. Without points nobody
      // does, however high the rank.
      const promoted = me.points > 0 && rank <= promotesOf(size, division);
      return [{ own, week: { monday, division, rank, size, points: me.points, promoted } }];
    });
    for (const { own, week } of ended) {
      own.weeks.push(week);
      if (week.promoted) own.division += 1;
    }
    // Moves on before the season check, which compares the new week with the one just closed. The
    // reset comes after the promotions, so a promotion from a season's last week shows in the
    // record but not in the next division.
    shared.monday = nextMonday(monday);
    if (seasonOf(shared.monday) !== seasonOf(monday)) {
      for (const account of service.accounts()) leagueMembers.of(account).division = 1;
    }
  }
}

const practiceDays = (account: Account) => Object.keys(progress.of(account).days).length;

/**
 * Only what the account itself tells. Consent to the rules and being an adult come with the join
 * request and are checked there.
 */
const blocksOf = (account: Account) => [
  ...(practiceDays(account) < LEAGUE_REQUIRED_DAYS ? ["practice_days"] : []),
  ...(leagueMembers.of(account).countsFrom === null ? [] : ["member"]),
];

function viewOf(service: Service, account: Account) {
  // Comes first, since the division, last week and emblems read below are all changed by it.
  closeWeeks(service);
  const own = leagueMembers.of(account);
  const monday = mondayOf(service.today());
  const blocks = blocksOf(account);
  // Only the week directly before this one; an older result isn't shown as the last.
  const lastWeek = own.weeks.find((week) => nextMonday(week.monday) === monday);
  return {
    rulesVersion: 1,
    week: {
      closesAt: new Date(beginningOf(nextMonday(monday))).toISOString(),
      ...placeInSeason(monday),
      ...weekFor(service, account, monday),
    },
    member:
      own.countsFrom === null
        ? null
        : {
            status: "active",
            nickname: nicknameOf(account),
            nicknameIsDefault: own.nickname === null,
            division: own.division,
            divisionName: divisionName(own.division),
            countsFrom: own.countsFrom,
          },
    lastWeek: lastWeek ? { ...lastWeek, divisionName: divisionName(lastWeek.division) } : null,
    eligibility: {
      canJoin: blocks.length === 0,
      blocks,
      practiceDays: practiceDays(account),
      requiredDays: LEAGUE_REQUIRED_DAYS,
    },
    emblems: emblemsOf(own.weeks, seasonOf(monday)),
    documents: { rules: { documentVersion: league.content(service).rulesVersion } },
  };
}

function weekFor(service: Service, account: Account, monday: string) {
  const { countsFrom, division, hidden } = leagueMembers.of(account);
  if (countsFrom === null) return { status: "not_member" };
  // Covers the days between joining and the first Monday that counts.
  if (countsFrom > monday) return { status: "starts_next_week" };

  const competitors = group(service, monday, division);
  const { length: size } = competitors;
  if (size < LEAGUE_SMALLEST_GROUP) {
    const needed = LEAGUE_SMALLEST_GROUP - size;
    const copy = league.content(service).waiting;
    return { status: "waiting", waiting: { copy, needed, members: size } };
  }
  // The cast relies on the group containing each member whose counting has begun.
  const me = competitors.find(({ key }) => key === account.id) as Competitor;
  return {
    status: "active",
    group: {
      division,
      divisionName: divisionName(division),
      size,
      promotes: promotesOf(size, division),
      // Places count those who are hidden, too.
      rows: competitors
        .filter(({ key }) => !hidden.includes(key))
        .map((one) => ({
          rank: rankOf(competitors, one),
          nickname: one.nickname,
          points: one.points,
          isYou: one === me,
          ref: one === me ? null : refOf(account, one),
        })),
    },
    you: {
      rank: rankOf(competitors, me),
      points: me.points,
      breakdown: me.breakdown,
      today: { points: me.lastDay, repeatableCap: LEAGUE_REPEATABLE_CAP },
    },
  };
}

/** Given when a season is over, to those who had points in enough of its weeks. */
function emblemsOf(weeks: ClosedWeek[], currentSeason: string) {
  // Weeks are stored in the order they closed, so the oldest season comes first.
  const seasons = new Set(weeks.map(({ monday }) => seasonOf(monday)));
  return [...seasons].map((seasonKey) => {
    const ofSeason = weeks.filter(({ monday }) => seasonOf(monday) === seasonKey);
    const weeksWithPoints = ofSeason.filter(({ points }) => points > 0).length;
    // The running season reports its weeks with points but can't be earned yet, even when there
    // are enough of them.
    const earned = seasonKey !== currentSeason && weeksWithPoints >= LEAGUE_EMBLEM_WEEKS;
    return { seasonKey, earned, weeksWithPoints };
  });
}
