import { resolveSession } from "../core/session/scope";

/*
 * Where the answers of each account lie in the response cache. `invalidateCache` drops whatever
 * begins with a key, so none of these may begin with another.
 */

/** Tells tokens apart without keeping them. */
export const tokenTail = (token: string) => token.slice(-12);

/** One section's stories, or those of the home rail; otherwise all. */
export interface StoryChoice {
  section?: string;
  rail?: boolean;
}

const keyOfToken = (area: string) => (token: string) => area + tokenTail(token);

export const homeLayoutCacheKey = keyOfToken("home:layout:");
export function storiesCacheKey(token: string, { section, rail }: StoryChoice = {}): string {
  const choice = section ? `section:${section}` : "all";
  return `stories:${rail ? "rail:home" : choice}:${tokenTail(token)}`;
}

export const notificationsCacheKey = keyOfToken("me:notifications:");
export const supportTicketsCacheKey = keyOfToken("me:tickets:");
export const profileStatsCacheKey = keyOfToken("me:stats:");
export const yourYearCacheKey = keyOfToken("me:year:");
export const gamificationCacheKey = keyOfToken("me:gamification:");
/** Dropping the whole list drops those of one type too. */
export const knowledgeItemsCacheKey = (token: string, type = "") =>
  keyOfToken("knowledge:items:")(token) + (type && `:type:${type}`);
export const knowledgeFavoritesCacheKey = keyOfToken("knowledge:favorites:");
export const knowledgeRepeatCacheKey = keyOfToken("knowledge:repeat:");
export const trainerTopicsCacheKey = keyOfToken("trainer:topics:");
export const visitStreakCacheKey = keyOfToken("visit-streak:");
export const quotasCacheKey = keyOfToken("quotas:");
export const dictionSummaryCacheKey = keyOfToken("diction:summary:");
export const practiceProgressCacheKey = keyOfToken("progress:");

/** The courses outlive a renewed token. */
export const coursesListCacheKey = (token: string) => `courses:list:${sessionIdentityKey(token)}`;

/** Who a token belongs to, or its tail when that is nobody who is signed in. */
export function sessionIdentityKey(token: string): string {
  const session = sessionOf(token);
  return session ? `${accountKey(token)}:${session.epoch}` : tokenTail(token);
}

/** The same for copies on the device: the next start finds them, though it brings a new token. */
export function accountKey(token: string): string {
  const session = sessionOf(token);
  return session ? `${session.provider}:${session.accountId}` : tokenTail(token);
}

function sessionOf(token: string) {
  try {
    return resolveSession(token);
  } catch {
    // That account has left. Nothing lies under the tail, and the call itself will say so.
    return null;
  }
}
