/*
 * Shows sections of stories in a viewer whose code is loaded apart from the page. A press, a step
 * to a neighbouring section and the greeting all go through `open`, which notes the wish, waits
 * for the code and then sets the section that `element` renders. Refs hold what has to outlive a
 * render without causing one: the latest wish, whether the greeting was tried and whether its end
 * is still to be reported.
 */
import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import type { Story } from "../../api/home/home";
import { runDeferred } from "../../core/run-deferred";
import { preloadableImport } from "../../ui/lazy/preloadable-import";
import { openOutsideLink } from "../../ui/links";
import type { StoryViewerHandle } from "../StoryViewer";
import { isStoryUnread, type StoryHighlight } from "../stories/highlights";
import { useStorySections } from "./use-story-sections";

/** The first paint does without it; nobody waits for it later. */
const viewerCode = preloadableImport(() => import("../StoryViewer"));

interface StoryViewerOptions {
  stories: Story[];
  storiesReady: boolean;
  includeXp: boolean;
  introMode: boolean;
  finishLabel: string;
  /** Newcomers are greeted with stories; nothing else lies over home. */
  opensByItself: boolean;
  isCovered: boolean;
  onLeadFinished: () => void;
  onContinueHref: (href: string) => void;
}

interface OpenSection {
  sectionKey: string;
  slides: Story[];
  initialIndex: number;
}

const isGuide = ({ sectionKey }: StoryHighlight) => sectionKey === "guide";
/** The practice tab tells that itself. */
const isNoPracticeHelp = ({ sectionKey }: StoryHighlight) => sectionKey !== "faq_practice";

/** The rail's stories, and the viewer that shows them. */
export function useStoryViewer({
  stories,
  storiesReady,
  includeXp,
  introMode,
  finishLabel,
  opensByItself,
  isCovered,
  onLeadFinished,
  onContinueHref,
}: StoryViewerOptions) {
  const { sections, rail, markSeen } = useStorySections(stories, includeXp);
  const [section, setSection] = useState<OpenSection | null>(null);
  const viewer = useRef<StoryViewerHandle>(null);
  const hasTriedLead = useRef(false);
  /** Home itself has opened them, and somebody waits for their end. */
  const isLeadAwaited = useRef(false);

  /** The latest wish: until the code is here, another section or another tab may be open. */
  const wanted = useRef<string | null>(null);

  const open = useCallback(({ sectionKey, stories: slides }: StoryHighlight) => {
    wanted.current = sectionKey;
    // Starts at the first unread slide: with two read ones before it, at index 2. When all are
    // read `findIndex` gives -1, and the viewer starts at 0.
    const initialIndex = Math.max(0, slides.findIndex(isStoryUnread));
    const show = () => {
      // By now another section may be wanted, or none after `drop`; then this one stays shut.
      if (wanted.current === sectionKey) setSection({ sectionKey, slides, initialIndex });
    };
    // If the code can't be loaded, nothing opens and the rejection ends here.
    viewerCode().then(show, () => {});
  }, []);
  useEffect(() => runDeferred(() => void viewerCode.preload()), []);

  const openLead = useEffectEvent(() => {
    // The greeting gets one try: `isLeadDue` can turn false and true again, for instance when
    // something covers home for a while.
    hasTriedLead.current = true;
    const guide = sections.find(isGuide);
    // In `introMode` it is the guide or nothing; otherwise the first section can take its place.
    // With neither, the end is reported at once, since no viewer will close to do it.
    const lead = guide ?? (introMode ? undefined : sections[0]);
    if (!lead) return onLeadFinished();
    isLeadAwaited.current = true;
    open(lead);
  });
  const isLeadDue = opensByItself && storiesReady && !isCovered;
  useEffect(() => {
    if (isLeadDue && !hasTriedLead.current) openLead();
  }, [isLeadDue]);

  const { StoryViewer } = viewerCode.loaded() ?? {};
  const isIntro = introMode || opensByItself;
  function openNeighbour(direction: "forward" | "backward"): boolean {
    const index = rail.findIndex(({ sectionKey }) => sectionKey === section?.sectionKey);
    // At either end the index falls outside the rail: backward from 0 it is `rail[-1]`, which is
    // undefined, so nothing opens and the answer is false.
    const neighbour = rail[index + (direction === "forward" ? 1 : -1)];
    if (neighbour) open(neighbour);
    return neighbour !== undefined;
  }

  return {
    rail: useMemo(() => rail.filter(introMode ? isGuide : isNoPracticeHelp), [rail, introMode]),
    open,
    isOpen: section !== null,
    /** As its own close button does. */
    close: () => viewer.current?.close(),
    /** At once, because home itself is left. */
    drop() {
      wanted.current = null;
      setSection(null);
    },
    element: StoryViewer && section && (
      <StoryViewer
        key={section.sectionKey}
        ref={viewer}
        slides={section.slides}
        initialIndex={section.initialIndex}
        introMode={isIntro}
        introFinishLabel={finishLabel}
        onSectionEnd={isIntro ? undefined : openNeighbour}
        onClose={() => {
          setSection(null);
          // Reports the end of the greeting once: the flag is lowered right after, so sections
          // opened later close without it.
          if (isLeadAwaited.current) onLeadFinished();
          isLeadAwaited.current = false;
        }}
        onMarkSeen={markSeen}
        onNavigate={(href) => {
          // Full web addresses open outside; any other href goes to `onContinueHref`.
          if (/^https?:\/\//i.test(href)) openOutsideLink(href, "home_story");
          else onContinueHref(href);
        }}
      />
    ),
  };
}
