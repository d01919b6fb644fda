import type { ReactNode } from "react";
import type { StoryHighlight } from "./highlights";

export interface StoryHighlightsRailProps {
  highlights: StoryHighlight[];
  loading: boolean;
  onSelect: (highlight: StoryHighlight) => void;
  leading?: ReactNode;
  trailing?: ReactNode;
  title?: string;
}

export function StoryHighlightsRail(_props: StoryHighlightsRailProps) {
  return null;
}

export function YearRailSkeleton() {
  return null;
}
