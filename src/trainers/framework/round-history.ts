/*
 * Gives a past round its title and its short Russian date for a list. The first title found wins:
 * the round's own, a known situation's, then one that follows from the mode.
 */
import { SITUATION_TITLES } from "../../api/trainers/situation-titles";
import { dateFormatRu, dateOf } from "../../core/dates-ru";
import { lookupTable } from "../../core/util/lookup-table";

/* How a past round is named in a list. */

interface PastRound {
  topicId: string;
  mode: string;
  topicTitle?: string | null;
}

const MODE_TITLES = lookupTable<string>({
  cuff: "Экспромт",
  research: "Исследование",
});

export function roundTopicTitle({ topicId, topicTitle, mode }: PastRound): string {
  const situation = (SITUATION_TITLES as Partial<Record<string, string>>)[topicId];
  if (topicTitle?.trim()) return topicTitle.trim();
  if (situation) return situation;
  // In a speech round the id is itself the title, as in "Командир: Шторм".
  return mode === "speech" ? topicId : (MODE_TITLES[mode] ?? "Практика");
}

const dayAndShortMonth = dateFormatRu({ day: "numeric", month: "short" });

/** "9 мар."; empty for a text that names no moment. */
export function formatRoundDate(isoTime: string): string {
  const date = dateOf(isoTime);
  return date ? dayAndShortMonth(date) : "";
}
