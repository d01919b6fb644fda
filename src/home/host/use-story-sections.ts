import { useMemo, useReducer, useState } from "react";
import type { Story } from "../../api/home/home";
import { prepareHelpSlides } from "../../ui/help/section-help";
import { groupStoryHighlights, markStorySeen, type StoryHighlight } from "../stories/highlights";

const GUIDE = "guide";

/**
 * The stories by their sections: first in the order of their kind, then as the rail shows them, with
 * unread ones first. What has shown once keeps its place when it is read.
 */
export function useStorySections(stories: Story[], includeXp: boolean) {
  const [seenCount, countSeen] = useReducer((count: number) => count + 1, 0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a story that was seen changes its section
  const sections = useMemo(
    () => groupStoryHighlights(stories, { includeXp }).map(withGuideCovers),
    [stories, includeXp, seenCount],
  );

  const [order, setOrder] = useState<readonly string[]>([]);
  const added = sections
    .filter(({ sectionKey }) => !order.includes(sectionKey))
    .sort((a, b) => Number(b.unread) - Number(a.unread));
  if (added.length > 0) setOrder([...order, ...added.map(({ sectionKey }) => sectionKey)]);

  const rail = useMemo(
    () => order.flatMap((key) => sections.find(({ sectionKey }) => sectionKey === key) ?? []),
    [order, sections],
  );
  return {
    sections,
    rail,
    markSeen(id: string) {
      markStorySeen(id);
      countSeen();
    },
  };
}

const withGuideCovers = (section: StoryHighlight): StoryHighlight =>
  section.sectionKey === GUIDE
    ? { ...section, stories: prepareHelpSlides(GUIDE, section.stories) }
    : section;
