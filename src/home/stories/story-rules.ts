import type { Story } from "../../api/home/home";
import { clamp } from "../../core/util/clamp";
import { lookupTable } from "../../core/util/lookup-table";

const STORY_DURATION_MS = 4500;
const STORY_DURATION_MAX_MS = 11_000;
const STORY_MS_PER_CHAR = 42;

/** As long as it takes to read it. */
export function storySlideDurationMs({
  title,
  body,
}: Partial<Pick<Story, "title" | "body">>): number {
  const { length } = `${title ?? ""} ${body ?? ""}`.trim();
  return clamp(length * STORY_MS_PER_CHAR, STORY_DURATION_MS, STORY_DURATION_MAX_MS);
}

export const storyAutoplays = (sectionKey: string | null | undefined): boolean =>
  Boolean(sectionKey);

/** A section that explains something. News and home's own stories just pass by. */
export const isV3StorySection = (sectionKey: string | null | undefined): boolean =>
  Boolean(sectionKey) && sectionKey !== "news" && sectionKey !== "home";

/** These lead to what they are about, also where the server gives no link. */
const SECTION_ACTIONS = lookupTable<{ label: string; href: string }>({
  guide: { label: "К практикам", href: "practice" },
  trainer: { label: "К тренажёру", href: "trainer" },
  tongue: { label: "Тренировать дикцию", href: "tongue_deck" },
});

export const storyHasAction = ({ href, ctaLabel, sectionKey }: Story): boolean =>
  Boolean(href || ctaLabel || SECTION_ACTIONS[sectionKey]);

export const storyActionLabel = ({ ctaLabel, sectionKey }: Story): string =>
  ctaLabel || SECTION_ACTIONS[sectionKey]?.label || "Открыть";

/** Null when the button only closes the stories. */
export function storyActionHref({ href, ctaLabel, sectionKey }: Story): string | null {
  if (href || ctaLabel) return href || null;
  return SECTION_ACTIONS[sectionKey]?.href ?? null;
}

/** The end stays until it is answered, where there is something to do or to remember. */
export function storyWaitsOnLastSlide(slides: readonly Story[], index: number): boolean {
  if (index < slides.length - 1) return false;
  const slide = slides[index];
  return !slide || storyHasAction(slide) || isV3StorySection(slide.sectionKey);
}

export interface StoryTimerState {
  autoplays: boolean;
  paused: boolean;
  hidden: boolean;
  closing: boolean;
  mediaPending: boolean;
  waitsOnLast: boolean;
}

export const storyTimerRuns = ({ autoplays, ...reasonsToStand }: StoryTimerState): boolean =>
  autoplays && !Object.values(reasonsToStand).includes(true);

const SALE_PICTURE = /\/tongue-[67]\.svg$/;

/** Two old pictures have an offer drawn into them that is long over. */
export const withoutBakedSalePictures = (slides: readonly Story[]): Story[] =>
  slides.map((slide) =>
    SALE_PICTURE.test(slide.imageUrl ?? "") ? { ...slide, imageUrl: null } : slide,
  );
