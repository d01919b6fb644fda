import type { ComponentType } from "react";

interface Practice {
  practicedDays: number;
  minutes: number;
  attempts: number;
}

/** Days are written "2026-03-09". */
export interface ActiveYear {
  status: "active";
  dayOfYear: number;
  yearDays: number;
  periodLabel: string;
  year: Practice;
  /** `progress` is the share of the goal, from 0 to 1. */
  month: Practice & { index: number; start: string; goalDays: number; progress: number };
  lastMonth?: Practice & { start: string; end: string; goalDays: number };
  season: Practice & { index: number; title: string; start: string; end: string };
  seasons: { index: number; title: string; state: string }[];
  previousYear?: Practice & { label: string };
}

/** What a way into the story tells of somebody's year. */
export type YourYearView = ActiveYear | { status: "empty" | "locked" };

/** What `yearChunk` brings. */
export interface YourYearCode {
  cachedYourYear(token: string): YourYearView | null | undefined;
  getYourYear(token: string): Promise<YourYearView>;
  YourYearStory: ComponentType<{ year: ActiveYear; onClose: () => void }>;
  YourYearRailItem: ComponentType<{ token: string }>;
}
