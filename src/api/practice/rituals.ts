/*
 * Reads what the server says an action or a visit has earned. Both kinds share one reader for
 * points, ranks and achievements, which fills gaps with zeros and the first rank; a visit adds its
 * optional words on top. The two entry points differ in what they take for nothing earned.
 */
import { asRecord, listOf, numberValue, stringValue } from "../readers";

/** What an action earned: points, perhaps a rank, perhaps awards. */
export interface RitualOutcome {
  xpGained: number;
  totalXp: number;
  rankKey: string;
  previousRankKey: string;
  rankTitle?: string;
  achievementsUnlocked: { code: string; title: string; xpAwarded: number }[];
}

/** The same for the days on which the person opened the app, with words for the moment. */
export interface VisitRitual extends RitualOutcome {
  code?: string;
  title?: string;
  headline?: string;
}

/**
 * Stands in for a missing current and a missing previous rank alike, so an answer with neither
 * shows no promotion.
 */
const FIRST_RANK = "novice";

function readOutcome(ritual: Record<string, unknown>): RitualOutcome {
  const rankTitle = stringValue(ritual.rankTitle);
  return {
    xpGained: numberValue(ritual.xpGained) ?? 0,
    totalXp: numberValue(ritual.totalXp) ?? 0,
    rankKey: stringValue(ritual.rankKey) ?? FIRST_RANK,
    previousRankKey: stringValue(ritual.previousRankKey) ?? FIRST_RANK,
    ...(rankTitle && { rankTitle }),
    achievementsUnlocked: listOf(ritual.achievementsUnlocked, (item) => {
      const achievement = asRecord(item);
      const code = stringValue(achievement.code);
      const title = stringValue(achievement.title);
      // An achievement needs both a code and a title to yield a record; missing points count as 0.
      return code && title && { code, title, xpAwarded: numberValue(achievement.xpAwarded) ?? 0 };
    }),
  };
}

/** Nothing when the action earned nothing. */
export function normalizeRitual(value: unknown): RitualOutcome | undefined {
  const ritual = asRecord(value);
  // A single key is enough for an outcome, whose other fields then get their defaults.
  return Object.keys(ritual).length > 0 ? readOutcome(ritual) : undefined;
}

/**
 * Gives null only for what is not an object. An empty record still becomes a ritual with zeros
 * here, while normalizeRitual would give undefined for it.
 */
export function normalizeVisitRitual(value: unknown): VisitRitual | null {
  if (typeof value !== "object" || value === null) return null;
  const ritual = asRecord(value);
  const code = stringValue(ritual.code);
  const title = stringValue(ritual.title);
  const headline = stringValue(ritual.headline);
  return {
    ...readOutcome(ritual),
    ...(code && { code }),
    ...(title && { title }),
    ...(headline && { headline }),
  };
}
