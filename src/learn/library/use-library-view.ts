/*
 * Holds what the reader has chosen to see and works out the tabs on offer. The tabs come from the
 * settings and the loaded items on each render, while the chosen tab is state that follows the
 * caller's wish. When the chosen tab is no longer on offer, an effect moves to another and tells
 * the caller. Changes are merged into the last view, so several in a row don't overwrite each
 * other.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { LibraryView } from "./LibraryList";
import { isPodcastMaterial } from "./material";
import { belongsToKnowledgeTab, type KnowledgeTab, parseKnowledgeNavigation } from "./navigation";
import type { Library } from "./use-library";

interface LibraryViewParts {
  library: Library;
  initialTab: KnowledgeTab | "courses";
  navigationConfig: unknown;
  onTabChange: (tab: KnowledgeTab) => void;
  onOpenCourses: () => void;
}

/** What somebody wants to see of the library, and the tabs there are. */
export function useLibraryView({
  library: { items, isLoading },
  initialTab,
  navigationConfig,
  onTabChange,
  onOpenCourses,
}: LibraryViewParts) {
  const [view, setView] = useState<LibraryView>({
    tab: initialTab === "courses" ? "materials" : initialTab,
    showsAll: initialTab === "materials" || initialTab === "courses",
    query: "",
    filter: "all",
    sort: "new",
    segment: "all",
  });
  const change = (changed: Partial<LibraryView>) => setView((last) => ({ ...last, ...changed }));

  const navigation = parseKnowledgeNavigation(navigationConfig);
  const hasPodcasts = items.some(isPodcastMaterial);
  // The podcasts tab needs at least one podcast, even when it is enabled.
  const tabs = navigation.tabs.filter(
    ({ id, enabled }) => enabled && (id !== "podcasts" || hasPodcasts),
  );

  const follow = useEffectEvent(() => {
    if (initialTab === "courses") onOpenCourses();
    else change({ tab: initialTab });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the tab is followed when it is wished anew
  useEffect(() => follow(), [initialTab]);
  const [wishedTab, setWishedTab] = useState(initialTab);
  // Adjusted during render, so a newly wished tab doesn't first appear with everything shown.
  // Courses open elsewhere and leave the view alone.
  if (initialTab !== wishedTab) {
    setWishedTab(initialTab);
    if (initialTab !== "courses") change({ showsAll: false });
  }

  const firstTab = tabs[0]?.id;
  // Waits for loading to end, since the podcasts tab can't appear before its items do.
  const isTabGone = !isLoading && firstTab !== undefined && !tabs.some(({ id }) => id === view.tab);
  const leaveGoneTab = useEffectEvent(() => {
    // Podcasts gives way to materials, any other tab to the first one.
    const tab = view.tab === "podcasts" ? "materials" : firstTab;
    if (!tab) return;
    change({ tab });
    onTabChange(tab);
  });
  useEffect(() => {
    if (isTabGone) leaveGoneTab();
  }, [isTabGone]);

  return {
    view,
    change,
    tabs,
    practiceTabs: navigation.practiceTabs,
    /** Everything that the tabs hold, whatever the search. */
    offered: items.filter((item) => tabs.some(({ id }) => belongsToKnowledgeTab(item, id))),
  };
}
