import type { Story } from "../../api/home/home";
import type { ScreenKey } from "../../core/screen-key";
import { readStoredText, writeStoredText } from "../../core/storage";

/* Every section explains itself in a few stories. The device remembers which version was seen. */

const SECTIONS = {
  home: "guide",
  program: "guide",
  courses: "courses",
  practice_hub: "practice",
  knowledge: "knowledge",
  profile: "profile",
  practice: "practice_day",
  trainer: "trainer",
  coach_history: "trainer",
  tongue_deck: "tongue",
  speech_diagnosis: "diagnosis",
  situation: "situation",
  speech: "speech",
  ai_mentor: "ai_mentor",
  retell: "retell",
  voice_warmup: "voice_warmup",
  erudition: "erudition",
  support: "support",
} as const satisfies Partial<Record<ScreenKey, string>>;

export type SectionHelpKey = (typeof SECTIONS)[keyof typeof SECTIONS];

export const sectionHelpKeyFor = (screen: ScreenKey): SectionHelpKey | null =>
  (SECTIONS as Partial<Record<ScreenKey, SectionHelpKey>>)[screen] ?? null;

type StoryVersion = Pick<Story, "id" | "updatedAt">;

/** Changes with every story that the server adds, takes away or rewrites. */
export const sectionHelpSignature = (stories: readonly StoryVersion[]): string =>
  stories.map(({ id, updatedAt }) => `${id}:${updatedAt ?? "0"}`).join("|");

const seenKey = (section: string) => `sanvel.sectionHelp.seen.${section}`;

export const readSectionHelpSeen = (section: string): string | null =>
  readStoredText(seenKey(section));
export const markSectionHelpSeen = (section: string, signature: string): void =>
  void writeStoredText(seenKey(section), signature);

/** The guide shows the covers of its chapters; pictures of single screens belong to the sections. */
export const prepareHelpSlides = (section: SectionHelpKey, stories: Story[]): Story[] =>
  section === "guide" ? stories.map(keepHighlightCoverImages) : stories;

const keepHighlightCoverImages = (story: Story): Story =>
  /^\/highlights\/(?!how\/)/.test(story.imageUrl ?? "") ? story : { ...story, imageUrl: null };
