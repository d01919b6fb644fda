import type { Ref } from "react";
import type { Story } from "../api/home";

export interface StoryViewerHandle {
  /** What its own close button does. */
  close: () => void;
}

export interface StoryViewerProps {
  slides: Story[];
  initialIndex?: number;
  /** The first visit: "Далее" to the end, and a button of its own there. */
  introMode?: boolean;
  introFinishLabel?: string;
  introFinishHref?: string;
  /** Past the last slide, or before the first. True when its owner shows something else now. */
  onSectionEnd?: (direction: "forward" | "backward") => boolean;
  onClose: () => void;
  onMarkSeen: (id: string, updatedAt: string | null) => void;
  onNavigate: (href: string) => void;
  ref?: Ref<StoryViewerHandle>;
}

export function StoryViewer(_props: StoryViewerProps) {
  return null;
}
