import type { PracticeProgress } from "../../api/schemas/progress";
import type { ShellArguments } from "../../core/host/platform";
import { callNative, hasNativeCall } from "../../core/host/shell-plugin";
import { clamp } from "../../core/util/clamp";

/* The phone draws widgets beside its app icons; here it learns what to write on them. */

export interface WordWidgetData {
  word: string;
  meaning: string;
  streak: number;
}

export interface ProgressWidgetData {
  /** The days of the week on which somebody practised. */
  week: boolean[];
  minutes: number[];
  todayIndex: number;
  goalDays: number;
  streak: number;
  minutesThisWeek: number;
  weeksGoalStreak: number;
}

const WORD_MAX = 40;
const MEANING_MAX = 240;
const STREAK_MAX = 3650;
const DAY_MINUTES = 24 * 60;

const upTo = (limit: number, value: number) => clamp(Math.floor(value), 0, limit);

/** Null for a word that the widget has no room for. */
export function wordWidgetInput(input: WordWidgetData): WordWidgetData | null {
  const word = input.word.trim();
  const meaning = input.meaning.trim();
  if (!word || !meaning || word.length > WORD_MAX) return null;
  return { word, meaning: shortMeaning(meaning), streak: upTo(STREAK_MAX, input.streak) };
}

const shortMeaning = (meaning: string) =>
  meaning.length > MEANING_MAX
    ? `${meaning.slice(0, MEANING_MAX - 1).replace(/\s+\S*$/, "")}…`
    : meaning;

/** Null when today is no day of this week: it is last week's. */
export function progressWidgetInput(
  { week, streak, minutesThisWeek, weeksGoalStreak }: PracticeProgress,
  todayKey: string,
): ProgressWidgetData | null {
  const todayIndex = week.days.findIndex(({ dayKey }) => dayKey === todayKey);
  if (todayIndex < 0) return null;
  return {
    week: week.days.map(({ practiced }) => practiced),
    minutes: week.days.map(({ minutes }) => upTo(DAY_MINUTES, minutes)),
    todayIndex,
    goalDays: week.goalDays,
    streak: upTo(STREAK_MAX, streak.current),
    minutesThisWeek: upTo(7 * DAY_MINUTES, minutesThisWeek),
    weeksGoalStreak: upTo(520, weeksGoalStreak),
  };
}

/** Tells the shell what is new, and tells it again if it didn't listen. */
function createPublisher<Data extends object>(operation: string) {
  let accepted = "";
  return async (data: Data | null): Promise<void> => {
    const text = JSON.stringify(data);
    if (!data || text === accepted || !hasNativeCall()) return;
    try {
      await callNative("SanvelNativeShell", operation, data as ShellArguments);
      accepted = text;
    } catch {
      // An older shell has no such widget.
    }
  };
}

export const publishWordWidget = createPublisher<WordWidgetData>("publishWidget");
export const publishProgressWidget = createPublisher<ProgressWidgetData>("publishProgress");
