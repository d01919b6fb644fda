/*
 * Checks the rules behind the stories without drawing anything: grouping, labels and covers, the
 * memory of seen stories, and then reading time, buttons and the timer. Partial stories are filled
 * up by storyWith, so each case names just the fields it is about.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Story } from "../../api/home/home";
import { memoryStorage } from "../../core/util/testing";
import {
  groupStoryHighlights,
  highlightCoverImage,
  isStoryUnread,
  markStorySeen,
} from "./highlights";
import {
  storyActionHref,
  storyHasAction,
  storySlideDurationMs,
  storyTimerRuns,
  storyWaitsOnLastSlide,
} from "./story-rules";
import { storyWith } from "./testing";

/**
 * The change is spread last, so a case can replace the guide section too.
 */
const story = (change: Partial<Story>) => storyWith({ sectionKey: "guide", ...change });
const group = (stories: Partial<Story>[], includeXp = false) =>
  groupStoryHighlights(stories.map(story), { includeXp });

// Grouping reads the seen marks as well, so one left by another test would change what is unread.
beforeEach(() => vi.stubGlobal("localStorage", memoryStorage()));

test("sections stand in the rail's order, and unknown ones behind them", () => {
  // Guide has place 0 and news 8. Zebra and apple both get 10, the length of the order, and their
  // keys break the tie.
  const sections = ["zebra", "news", "apple", "guide"].map((sectionKey) => ({ sectionKey }));
  expect(group(sections).map(({ sectionKey }) => sectionKey)).toEqual([
    "guide",
    "news",
    "apple",
    "zebra",
  ]);
});

// The teaser goes first, then railLabel, the section's label and the cover's title; a blank teaser
// counts as none. The long one is cut to 24 characters, which end in " ,,", and loses those before
// the ellipsis.
test.each([
  [{}, "Гид"],
  [{ railLabel: "О нас", teaser: " " }, "О нас"],
  [{ teaser: "Как говорить с людьми ,, и собой" }, "Как говорить с людьми…"],
  [{ sectionKey: "new" }, "Пауза"],
])("the rail calls %o %j", (change, label) => {
  expect(group([change])[0]?.label).toBe(label);
});

test("stories about points are left out, and their section with them", () => {
  const stories = [{ body: "Ваш Ранг растёт" }, { sectionKey: "news", teaser: "+20 XP" }];
  // Either word in the title, body or teaser is enough, in capitals or not. A section appears only
  // through a story that was kept, so no empty one remains.
  expect(group(stories)).toEqual([]);
  expect(group(stories, true)).toHaveLength(2);
});

test("a story without a picture gets one of its section's, but not where none is wanted", () => {
  // Pictures go by place after sorting, not by position: the story at position 5 is the third and
  // gets the third picture.
  const [retell] = group([0, 1, 5].map((position) => ({ sectionKey: "retell", position })));
  expect(retell?.stories.map(({ imageUrl }) => imageUrl)).toEqual([
    "/trainers/mascot-v1/retell.webp",
    "/highlights/art/retell-round.webp",
    "/highlights/art/retell-review.webp",
  ]);
  expect(group([{ sectionKey: "retell", imageUrl: "" }])[0]?.cover.imageUrl).toBe("");
  // Guide has no pictures to lend, so the cover is the first story that brings its own.
  expect(group([{}, { id: "2", position: 2, imageUrl: "/a.webp" }])[0]?.cover.id).toBe("2");
});

// A drawn card changes to its section's cover only inside the v3 folder, and practice_hub looks
// there under practice. A webp card may lie anywhere and carry a query. News keeps its picture
// whatever its path.
test.each([
  [
    "practice_hub",
    "/highlights/stories-v3/practice-2.svg",
    "/highlights/stories-v3/covers/practice.svg",
  ],
  ["retell", "/x/retell-3.webp?v=2", "/trainers/mascot-v1/retell.webp"],
  ["retell", "/x/retell-3.svg", "/x/retell-3.svg"],
  ["news", "/highlights/stories-v3/news-1.svg", "/highlights/stories-v3/news-1.svg"],
])("the cover of %s with %s is %s", (sectionKey, imageUrl, cover) => {
  const [highlight] = group([{ sectionKey, imageUrl }]);
  expect(highlight && highlightCoverImage(highlight)).toBe(cover);
});

test("a seen story is unread again once it was rewritten", () => {
  const seen = { id: "a", updatedAt: null };
  expect(isStoryUnread(seen)).toBe(true);
  markStorySeen("a", "2026-03-09T10:00:00Z");
  expect(isStoryUnread(seen)).toBe(false);
  // Only a change later than the moment of seeing counts; without a date of change the story stays
  // seen.
  expect(isStoryUnread({ ...seen, updatedAt: "2026-03-09T09:00:00Z" })).toBe(false);
  expect(isStoryUnread({ ...seen, updatedAt: "2026-03-09T11:00:00Z" })).toBe(true);

  // Storage that can't be parsed counts as nothing seen, rather than breaking the rail.
  localStorage.setItem("sanvel.stories.seen", "[1");
  expect(isStoryUnread(seen)).toBe(true);
});

test.each([
  [100, 4500],
  [200, 8400],
  [300, 11_000],
])("%i letters stay for %i ms", (letters, ms) => {
  // One letter of title, a space and the rest make the full count. At 42 ms each, 100 give 4200
  // and are raised to 4500, 200 give 8400, and 300 give 12600 and are cut to 11000.
  expect(storySlideDurationMs({ title: "а", body: "б".repeat(letters - 2) })).toBe(ms);
});

test("the last story waits where there is something to do or to remember", () => {
  // Index 0 of a single slide is the last one. News passes by unless it has a link, courses wait
  // because they explain something, and with two slides the first never waits.
  const lastWaits = (change: Partial<Story>) => storyWaitsOnLastSlide([story(change)], 0);
  expect(lastWaits({ sectionKey: "news" })).toBe(false);
  expect(lastWaits({ sectionKey: "news", href: "home" })).toBe(true);
  expect(lastWaits({ sectionKey: "courses" })).toBe(true);
  expect(storyWaitsOnLastSlide([story({}), story({})], 0)).toBe(false);
});

// A label from the server sets the section's own link aside: with no href beside it, the button
// only closes.
test.each([
  [{ sectionKey: "tongue" }, "tongue_deck"],
  [{ sectionKey: "tongue", ctaLabel: "Понятно" }, null],
  [{ sectionKey: "news", href: "knowledge" }, "knowledge"],
])("the button of %o leads to %j", (change, href) => {
  expect(storyHasAction(story(change))).toBe(true);
  expect(storyActionHref(story(change))).toBe(href);
});

test("a story's timer stops while autoplay is off or its picture loads", () => {
  const runs = {
    autoplays: true,
    paused: false,
    hidden: false,
    closing: false,
    mediaPending: false,
    waitsOnLast: false,
  };
  // Autoplay with no reason to stand still runs; a single reason is enough to stop it.
  expect(storyTimerRuns(runs)).toBe(true);
  expect(storyTimerRuns({ ...runs, autoplays: false })).toBe(false);
  expect(storyTimerRuns({ ...runs, mediaPending: true })).toBe(false);
});
