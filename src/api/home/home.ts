import { persistResponseCopy, readPersistedCopy } from "../../core/api/cache";
import { filterHelpItemLinks, filtersOutsideLinks } from "../../core/outside-links";
import { ask, cachedRead, isNativeSession } from "../endpoint";
import { accountKey, homeLayoutCacheKey, type StoryChoice, storiesCacheKey } from "../keys";
import { asRecord, listOf, numberValue, oneOf, stringValue, wholeListOf } from "../readers";
import { getBootstrap, normalizeFeatureFlags } from "../start/bootstrap";
import { peekBootstrapCopy } from "../start/bootstrap-stored";
import type { FeatureFlags } from "../start/flags";

const HOME_BLOCK_KEYS = [
  "course_promo",
  "greeting",
  "practice",
  "week_progress",
  "courses",
  "knowledge",
  "cta_custom",
  "word_of_day",
  "social_links",
  "start_now",
  "calendar",
  "support",
] as const;
export type HomeBlockKey = (typeof HOME_BLOCK_KEYS)[number];

/** A piece of the home screen, as the server wants it. */
export interface HomeLayoutBlock {
  key: HomeBlockKey;
  title: string;
  position: number;
  /** What it means is up to the block. */
  config: Record<string, unknown>;
}

/** By account: the blocks that the server has switched off. */
const hiddenBlocks = new Map<string, string[]>();

function readBlock(value: unknown): HomeLayoutBlock | undefined {
  const block = asRecord(value);
  const key = oneOf(block.key, HOME_BLOCK_KEYS);
  return (
    key && {
      key,
      title: stringValue(block.title) ?? key,
      position: numberValue(block.position) ?? 0,
      config: asRecord(block.config),
    }
  );
}

const layouts = cachedRead({
  key: homeLayoutCacheKey,
  ttlMs: 8_000,
  load: async (token) => {
    const { items, hidden } = asRecord(await ask(token, "GET /v1/home/layout"));
    const hiddenKeys = listOf(hidden, stringValue);
    hiddenBlocks.set(accountKey(token), hiddenKeys);
    const blocks = listOf(items, readBlock).sort((a, b) => a.position - b.position);
    persistResponseCopy(STORAGE_KEY, accountKey(token), { blocks, hiddenKeys });
    return blocks;
  },
});

export const getHomeLayout = (token: string): Promise<HomeLayoutBlock[]> => layouts.get(token);
export const peekHomeLayout = (token: string) => layouts.peek(token);

const STORAGE_KEY = "sanvel.homeLayout.v1";

function readLayoutCopy(stored: unknown) {
  const copy = asRecord(stored);
  const blocks = wholeListOf(copy.blocks, readBlock);
  return blocks && { blocks, hiddenKeys: listOf(copy.hiddenKeys, stringValue) };
}

/** Today's layout from before a restart. */
const persistedLayout = (token: string) =>
  readPersistedCopy(STORAGE_KEY, accountKey(token), readLayoutCopy);

export const peekPersistedHomeLayout = (token: string) => persistedLayout(token)?.blocks;

export const homeLayoutHiddenKeys = (token: string): string[] =>
  hiddenBlocks.get(accountKey(token)) ?? persistedLayout(token)?.hiddenKeys ?? [];

export interface WordOfDay {
  id: string;
  word: string;
  meaning: string;
  /** When to say it. */
  usageHint: string;
  example: string | null;
  favorited: boolean;
  remembered: boolean;
}

/** Without its hint a word can still be kept. */
export function readWordOfDay(value: unknown): WordOfDay | undefined {
  const answer = asRecord(value);
  const id = stringValue(answer.id);
  const word = stringValue(answer.word);
  const meaning = stringValue(answer.meaning);
  if (!id || !word || !meaning) return undefined;
  return {
    id,
    word,
    meaning,
    usageHint: stringValue(answer.usageHint) ?? "",
    example: stringValue(answer.example) ?? null,
    favorited: answer.favorited === true,
    remembered: answer.remembered === true,
  };
}

/** Null when the server has no word today, or not all of it. */
export async function getWordOfDayToday(token: string): Promise<WordOfDay | null> {
  const word = readWordOfDay(await ask(token, "GET /v1/word-of-day/today"));
  return word?.usageHint ? word : null;
}

/** One card of the stories on the home screen, or of a section's help. */
export interface Story {
  id: string;
  title: string;
  sectionKey: string;
  body: string;
  teaser: string | null;
  coverGradient: string | null;
  /** Empty for a story that shall have no picture, not even a stand-in. */
  imageUrl: string | null;
  railLabel: string | null;
  href: string | null;
  ctaLabel: string | null;
  position: number;
  /** A story that was changed is unread again. */
  updatedAt: string | null;
}

function readStory(value: unknown): Story | "" | undefined {
  const story = asRecord(value);
  const id = stringValue(story.id);
  const title = stringValue(story.title);
  return (
    id &&
    title && {
      id,
      title,
      sectionKey: stringValue(story.sectionKey) ?? "default",
      body: stringValue(story.body) ?? "",
      teaser: stringValue(story.teaser) ?? null,
      coverGradient: stringValue(story.coverGradient) ?? null,
      imageUrl: typeof story.imageUrl === "string" ? story.imageUrl : null,
      railLabel: stringValue(story.railLabel) ?? null,
      href: stringValue(story.href) ?? null,
      ctaLabel: stringValue(story.ctaLabel) ?? null,
      position: numberValue(story.position) ?? 0,
      updatedAt: stringValue(story.updatedAt) ?? null,
    }
  );
}

const stories = cachedRead({
  key: storiesCacheKey,
  load: async (token, { section, rail }: StoryChoice = {}) => {
    const query = String(
      new URLSearchParams({ ...(section && { section }), ...(rail && { rail: "home" }) }),
    );
    const answer = asRecord(await ask(token, `GET /v1/stories${query && `?${query}`}`));
    return listOf(answer.stories, readStory);
  },
});

/** The cache keeps them as they came: whether links are shown depends on the host. */
const withAllowedLinks = (all: Story[]) =>
  filtersOutsideLinks() ? all.map(filterHelpItemLinks) : all;

export const getStories = async (token: string, choice?: StoryChoice): Promise<Story[]> =>
  withAllowedLinks(await stories.get(token, choice));

export function peekStories(token: string, choice?: StoryChoice): Story[] | undefined {
  const known = stories.peek(token, choice);
  return known && withAllowedLinks(known);
}

/** The tabs with a help button. */
export const SECTION_HELP_STORY_KEYS = ["knowledge", "courses", "practice", "profile"] as const;

/** Something begun that can be gone on with. */
export interface ContinueItem {
  kind: string;
  id: string;
  title: string;
  href: string;
  subtitle?: string;
  progress?: number;
}

export async function getContinueItems(token: string): Promise<ContinueItem[]> {
  const { items } = asRecord(await ask(token, "GET /v1/me/continue"));
  return listOf(items, (value) => {
    const item = asRecord(value);
    const id = stringValue(item.id);
    const title = stringValue(item.title);
    const href = stringValue(item.href);
    const subtitle = stringValue(item.subtitle);
    const progress = numberValue(item.progress);
    return (
      id &&
      title &&
      href && {
        kind: stringValue(item.kind) ?? "material",
        id,
        title,
        href,
        ...(subtitle && { subtitle }),
        ...(progress !== undefined && { progress }),
      }
    );
  });
}

/** The switches alone, for whoever can't wait for the next start. */
export async function getFeatureFlags(token: string): Promise<FeatureFlags> {
  if (!isNativeSession(token)) return normalizeFeatureFlags(await ask(token, "GET /v1/features"));
  return (peekBootstrapCopy(token) ?? (await getBootstrap(token))).features;
}
