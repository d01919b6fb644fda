/*
 * Works out an account's league points for a list of days from what the families have stored.
 * Daily practice, attempts and duels are summed day by day under a shared cap, while levels and
 * invited friends are counted once over all the days and added without a cap. Nothing is written,
 * so the same records and days give the same result.
 */
import {
  LEAGUE_ATTEMPT_MIN_SECONDS,
  LEAGUE_ATTEMPTS_PER_DAY,
  LEAGUE_ATTEMPTS_PER_TRAINER,
  LEAGUE_DUELS_PER_DAY,
  LEAGUE_POINTS,
  LEAGUE_REPEATABLE_CAP,
} from "../../src/api/trainers/league-rules";
import { playedDuels } from "../families/duels";
import { invites } from "../families/invites";
import { levels } from "../families/levels";
import { progress } from "../families/progress";
import { roundTrainer, trainerRounds } from "../families/trainer-rounds";
import type { Service } from "../service";
import type { Account } from "../state";

export type Breakdown = Record<"day" | "attempt" | "duel" | "level" | "friend", number>;

/** What somebody earned on these days, and on the last of them by what can be done every day. */
export function pointsOn(service: Service, account: Account, days: string[]) {
  const breakdown: Breakdown = { day: 0, attempt: 0, duel: 0, level: 0, friend: 0 };
  // Read once for all days. Each day then keeps the last few of its duels, so the order of this
  // list decides which ones count.
  const played = playedDuels(service, account);
  let repeatable = 0;
  for (const day of days) {
    const earned = {
      day: progress.of(account).days[day] ? LEAGUE_POINTS.day : 0,
      attempt: LEAGUE_POINTS.attempt * attemptsOn(service, account, day),
      duel: played
        .filter((duel) => duel.day === day)
        .slice(-LEAGUE_DUELS_PER_DAY)
        .reduce(
          (sum, { isWon }) => sum + LEAGUE_POINTS.duel + (isWon ? LEAGUE_POINTS.duelWin : 0),
          0,
        ),
    };
    // Starting again here gives each day a cap of its own, and leaves the last day's sum behind
    // for `lastDay`, which is 0 if there are no days.
    repeatable = 0;
    for (const source of ["day", "attempt", "duel"] as const) {
      // Sources fill the cap in the order listed. Were it 50, earnings of 10, 30 and 20 would
      // count as 10, 30 and 10.
      const counted = Math.min(earned[source], LEAGUE_REPEATABLE_CAP - repeatable);
      breakdown[source] += counted;
      repeatable += counted;
    }
  }
  breakdown.level = LEAGUE_POINTS.level * levelsOn(service, account, days);
  breakdown.friend = LEAGUE_POINTS.friend * friendsOn(service, account, days);
  const points = Object.values(breakdown).reduce((sum, part) => sum + part, 0);
  return { points, breakdown, lastDay: repeatable };
}

function attemptsOn(service: Service, account: Account, day: string): number {
  const byTrainer: Record<string, number> = {};
  for (const { completedAt, speakElapsedSec, mode, topicId } of trainerRounds.of(account).rounds) {
    if (speakElapsedSec < LEAGUE_ATTEMPT_MIN_SECONDS) continue;
    if (service.today(Date.parse(completedAt)) !== day) continue;
    const trainer = roundTrainer(mode, topicId);
    // Limited per trainer before the limit for the day: with limits of 2 and 5, say, six rounds in
    // one trainer make 2.
    byTrainer[trainer] = Math.min(LEAGUE_ATTEMPTS_PER_TRAINER, (byTrainer[trainer] ?? 0) + 1);
  }
  const count = Object.values(byTrainer).reduce((sum, attempts) => sum + attempts, 0);
  return Math.min(count, LEAGUE_ATTEMPTS_PER_DAY);
}

const levelsOn = (service: Service, account: Account, days: string[]) =>
  Object.values(levels.of(account).reached).filter(
    ({ reachedAt }) => reachedAt && days.includes(service.today(Date.parse(reachedAt))),
  ).length;

/** A friend counts on the day of their first analysed speech. */
const friendsOn = (service: Service, host: Account, days: string[]) =>
  service.accounts().filter((friend) => {
    // Only the first analysis is looked at, so a friend counts once however much they practise.
    const [first] = progress.of(friend).analyses;
    return invites.of(friend).invitedBy === host.id && first && days.includes(first.day);
  }).length;
