import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { Story } from "../../api/home";
import { openOutsideLink } from "../../ui/links";
import { StoryViewer, type StoryViewerHandle } from "../StoryViewer";
import { isStoryUnread, type StoryHighlight } from "../stories/highlights";
import { useStorySections } from "./use-story-sections";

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

  function open({ sectionKey, stories: slides }: StoryHighlight) {
    const initialIndex = Math.max(0, slides.findIndex(isStoryUnread));
    setSection({ sectionKey, slides, initialIndex });
  }

  const openLead = useEffectEvent(() => {
    hasTriedLead.current = true;
    const guide = sections.find(({ sectionKey }) => sectionKey === "guide");
    const lead = guide ?? (introMode ? undefined : sections[0]);
    if (!lead) return onLeadFinished();
    isLeadAwaited.current = true;
    open(lead);
  });
  const isLeadDue = opensByItself && storiesReady && !isCovered;
  useEffect(() => {
    if (isLeadDue && !hasTriedLead.current) openLead();
  }, [isLeadDue]);

  const isIntro = introMode || opensByItself;
  function openNeighbour(direction: "forward" | "backward"): boolean {
    const index = rail.findIndex(({ sectionKey }) => sectionKey === section?.sectionKey);
    const neighbour = rail[index + (direction === "forward" ? 1 : -1)];
    if (neighbour) open(neighbour);
    return neighbour !== undefined;
  }

  return {
    rail: rail.filter(({ sectionKey }) =>
      introMode ? sectionKey === "guide" : sectionKey !== "faq_practice",
    ),
    open,
    isOpen: section !== null,
    /** As its own close button does. */
    close: () => viewer.current?.close(),
    /** At once, because home itself is left. */
    drop: () => setSection(null),
    element: section && (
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
          if (isLeadAwaited.current) onLeadFinished();
          isLeadAwaited.current = false;
        }}
        onMarkSeen={markSeen}
        onNavigate={(href) => {
          if (/^https?:\/\//i.test(href)) openOutsideLink(href, "home_story");
          else onContinueHref(href);
        }}
      />
    ),
  };
}
