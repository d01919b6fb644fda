import { getStories, type SECTION_HELP_STORY_KEYS } from "../../api/home/home";
import {
  getTrainerTopics,
  listKnowledgeFavorites,
  listKnowledgeRepeat,
  preloadApiSecondary,
} from "../../api/late";
import { listCourses } from "../../api/learn/courses";
import { getKnowledgeItems, prefetchTongueDeck } from "../../api/learn/knowledge";
import { runDeferred } from "../../core/run-deferred";
import type { TabKey } from "../../core/screen-key";
import { preloadImage } from "../../ui/brand/load-ahead";
import { type ChunkKey, loadScreenChunk } from "../../ui/lazy/screen-chunks";
import { loadDialogsApp, readDialogsAvailability } from "../../ui/switches/dialogs";
import { CoursesScreen, KnowledgeScreen, PracticeHubScreen, ProfileScreen } from "./lazy-screens";

/*
 * Fetches what will be wanted next: the code of screens that nobody has opened yet, and what the tabs
 * show first. Whatever fails here is asked for again by its screen.
 */

/** Pictures that a section shows without scrolling. */
const FIRST_PICTURES = 4;
const QUIET_MS = 1500;

/* Code */

/** One piece after the other, each in a quiet moment. */
function fetchQuietly([next, ...rest]: (() => Promise<unknown>)[]): void {
  if (!next) return;
  runDeferred(() => {
    const goOn = () => fetchQuietly(rest);
    next().then(goOn, goOn);
  }, QUIET_MS);
}

/** Gives a function that does it once a page. */
function once(act: () => void) {
  let isDone = false;
  return () => {
    if (!isDone) act();
    isDone = true;
  };
}

const TABS = {
  practice_hub: PracticeHubScreen,
  courses: CoursesScreen,
  knowledge: KnowledgeScreen,
  profile: ProfileScreen,
};

const fetchTabs = once(() => fetchQuietly(Object.values(TABS).map(({ preload }) => preload)));

const fetchChunks = (keys: readonly ChunkKey[]) => keys.map((key) => () => loadScreenChunk(key));

/** The trainers that most people open. */
export const prefetchTrainerChunks = once(() => {
  for (const fetch of fetchChunks(["trainer", "tongue", "speech"])) void fetch();
});

export const prefetchTrainerRounds = once(() =>
  fetchQuietly([
    ...fetchChunks(["situation", "retell", "voice_warmup", "erudition", "diagnosis"]),
    async () => readDialogsAvailability().dialogs && loadDialogsApp(),
  ]),
);

/* Data */

type Addresses = (string | null | undefined)[];

const noPictures = (work: Promise<unknown>) => work.then((): Addresses => []);

async function storyPictures(
  token: string,
  section: (typeof SECTION_HELP_STORY_KEYS)[number],
): Promise<Addresses> {
  const stories = await getStories(token, { section });
  return stories.slice(0, FIRST_PICTURES).map(({ imageUrl }) => imageUrl);
}

async function covers(list: Promise<{ coverUrl?: string | null }[]>): Promise<Addresses> {
  const addresses = (await list).map(({ coverUrl }) => coverUrl?.trim());
  return addresses.filter(Boolean).slice(0, FIRST_PICTURES);
}

/** The pictures come after all data: they are large, and a screen can be used without them. */
async function warm(works: Promise<Addresses>[]) {
  for (const work of await Promise.allSettled(works)) {
    for (const address of work.status === "fulfilled" ? work.value : []) {
      // Our own drawings lie beside themselves in the smaller format.
      if (address) preloadImage(address.replace(/^(\.?\/.*)\.png$/i, "$1.webp"));
    }
  }
}

/** Each answers with the pictures that belong to it. */
const DATA: Record<keyof typeof TABS, (token: string) => Promise<Addresses>[]> = {
  knowledge: (token) => [
    covers(getKnowledgeItems(token)),
    storyPictures(token, "knowledge"),
    noPictures(listKnowledgeFavorites(token)),
    noPictures(listKnowledgeRepeat(token)),
  ],
  courses: (token) => [covers(listCourses(token)), storyPictures(token, "courses")],
  practice_hub: (token) => [storyPictures(token, "practice"), noPictures(getTrainerTopics(token))],
  profile: () => [],
};

/** A finger is on the tab: its screen will be there when it lets go. */
export function prefetchTab(token: string | undefined, tab: TabKey): void {
  if (!token || tab === "home") return;
  void TABS[tab].preload();
  if (tab === "practice_hub") {
    prefetchTrainerChunks();
    prefetchTongueDeck(token);
  }
  void warm(DATA[tab](token));
}

const warmed = new Set<string>();

/** Everything, once for each token. */
export function scheduleSectionWarmup(token: string): void {
  if (!token || warmed.has(token)) return;
  warmed.add(token);
  preloadApiSecondary();
  prefetchTrainerChunks();
  fetchTabs();
  prefetchTongueDeck(token);
  const works = Object.values(DATA).flatMap((load) => load(token));
  void warm([...works, storyPictures(token, "profile")]);
}
