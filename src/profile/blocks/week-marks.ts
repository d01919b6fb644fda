import type { GamificationAchievement } from "../../api/account/profile";
import { listOf, stringValue } from "../../api/readers";
import { DAY_MS } from "../../core/app-day";
import {
  readStoredJson,
  readStoredText,
  writeStoredJson,
  writeStoredText,
} from "../../core/storage";

/* What an account has seen of the week card on this device. */

const noticeKey = (account: string) => `sanvel.progress.seriesNotice.v1:${account}`;
const seenAwardsKey = (account: string) => `sanvel.progress.seenAwards.v1:${account}`;

export const wasNoticeRead = (account: string) => readStoredText(noticeKey(account)) === "1";
export const markNoticeRead = (account: string) => writeStoredText(noticeKey(account), "1");

export const readSeenAwards = (account: string): string[] =>
  readStoredJson(seenAwardsKey(account), (stored) => listOf(stored, stringValue));
export const writeSeenAwards = (account: string, codes: readonly string[]) =>
  writeStoredJson(seenAwardsKey(account), codes);

/** The latest award of the last seven days that nobody has opened. A clock may be a day behind. */
export function pickNewAward(
  awards: readonly GamificationAchievement[],
  seen: readonly string[],
  now: number,
): GamificationAchievement | undefined {
  const timeOf = ({ unlockedAt }: GamificationAchievement) => Date.parse(unlockedAt ?? "");
  return awards
    .filter((award) => award.unlocked && !seen.includes(award.code))
    .filter((award) => timeOf(award) >= now - 7 * DAY_MS && timeOf(award) <= now + DAY_MS)
    .sort((a, b) => timeOf(b) - timeOf(a))[0];
}
