import type { Story } from "../../api/home/home";
import { asRecord } from "../../api/readers";
import { dateOf } from "../../core/dates-ru";
import { readStoredJson, writeStoredJson } from "../../core/storage";
import { STORY_FALLBACK_ART, STORY_SECTIONS, STORY_V3_COVERS } from "./sections";
import { isV3StorySection } from "./story-rules";

/** A section of stories, as the rail shows it. */
export interface StoryHighlight {
  sectionKey: string;
  label: string;
  /** Whose picture the rail shows. */
  cover: Story;
  stories: Story[];
  unread: boolean;
}

const LABEL_MAX = 24;
const SEEN_KEY = "sanvel.stories.seen";

/** The sections in the rail's order. `includeXp` keeps the stories about points and ranks. */
export function groupStoryHighlights(
  stories: readonly Story[],
  { includeXp }: { includeXp: boolean },
): StoryHighlight[] {
  const sections = new Map<string, Story[]>();
  for (const story of stories) {
    if (!includeXp && isAboutXp(story)) continue;
    sections.set(story.sectionKey, [...(sections.get(story.sectionKey) ?? []), story]);
  }
  return [...sections.keys()]
    .sort(bySectionOrder)
    .map((key) => highlightOf(key, sections.get(key) ?? []));
}

const isAboutXp = ({ title, body, teaser }: Story) =>
  /xp|ранг/i.test([title, body, teaser].join(" "));

const ORDER = Object.keys(STORY_SECTIONS);

/** What this version doesn't know comes last, by its key. */
function bySectionOrder(a: string, b: string): number {
  const place = (key: string) => (ORDER.includes(key) ? ORDER.indexOf(key) : ORDER.length);
  return place(a) - place(b) || a.localeCompare(b);
}

function highlightOf(sectionKey: string, all: Story[]): StoryHighlight {
  const art = STORY_FALLBACK_ART[sectionKey];
  const stories = [...all]
    .sort((a, b) => a.position - b.position)
    .map((story, index) => ({
      ...story,
      imageUrl: story.imageUrl ?? art?.[index] ?? art?.at(-1) ?? null,
    }));
  const cover = stories.find(({ imageUrl }) => imageUrl) ?? (stories[0] as Story);
  const section = STORY_SECTIONS[sectionKey];
  const own = stories.map(
    ({ teaser, railLabel }) => shortRailLabel(teaser) ?? shortRailLabel(railLabel),
  );
  return {
    sectionKey,
    label: own.find(Boolean) ?? section?.label ?? cover.title,
    cover,
    stories,
    unread: stories.some(isStoryUnread),
  };
}

/** Null for nothing; a long text ends after a whole thought, not at a comma. */
function shortRailLabel(text: string | null): string | null {
  const label = text?.trim() ?? "";
  if (label.length <= LABEL_MAX) return label || null;
  return `${label.slice(0, LABEL_MAX).replace(/[\s,.;:–—-]+$/, "")}…`;
}

/* Seen stories are remembered by the device, whoever uses it. */

const readSeen = (): Record<string, unknown> =>
  readStoredJson(SEEN_KEY, (seen) => (Array.isArray(seen) ? {} : asRecord(seen)));

/** Once seen, a story is unread again when it was rewritten after that. */
export function isStoryUnread({ id, updatedAt }: Pick<Story, "id" | "updatedAt">): boolean {
  const seenAt = readSeen()[id];
  if (!seenAt) return true;
  const changed = dateOf(updatedAt);
  const seen = dateOf(String(seenAt));
  return changed !== null && seen !== null && changed > seen;
}

export function markStorySeen(id: string, time = new Date().toISOString()): void {
  writeStoredJson(SEEN_KEY, { ...readSeen(), [id]: time });
}

const V3_FOLDER = "/highlights/stories-v3/";

/** One card's picture would say too little in the rail: there the section has a cover. */
export function highlightCoverImage({ sectionKey, cover }: StoryHighlight): string | null {
  const path = cover.imageUrl;
  if (!path || !isV3StorySection(sectionKey)) return path;
  const key = sectionKey === "practice_hub" ? "practice" : sectionKey;
  const [, folder, section, isDrawn] =
    /^(.*\/)([^/]+)-\d+\.(?:(svg)|webp(?:[?#].*)?)$/.exec(path) ?? [];
  if (section !== key) return path;
  if (!isDrawn) return STORY_V3_COVERS[key] ?? path;
  return folder === V3_FOLDER ? `${V3_FOLDER}covers/${key}.svg` : path;
}
