import type { ComponentType } from "react";

/** What a way into the story tells of somebody's year. */
export interface YourYearView {
  status: string;
  month: { index: number };
  season: { title: string };
}

/** What `yearChunk` brings. */
export interface YourYearCode {
  cachedYourYear(token: string): YourYearView | null | undefined;
  getYourYear(token: string): Promise<YourYearView>;
  YourYearStory: ComponentType<{ year: YourYearView; onClose: () => void }>;
}
