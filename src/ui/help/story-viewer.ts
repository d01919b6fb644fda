import type { Story } from "../../api/home/home";
import { createChunkPort } from "../lazy/chunk-port";

/** The stories' own screen belongs to home, and opens over any other. */
const storyViewer = createChunkPort<{
  StoryViewer: {
    slides: Story[];
    onClose: () => void;
    onMarkSeen: (id: string, updatedAt: string | null) => void;
    onNavigate: (href: string) => void;
  };
}>();
export const plugInStoryViewer = storyViewer.plugIn;
export const loadStoryViewer = storyViewer.load;
export const preloadStoryViewer = storyViewer.preload;
export const LazyStoryViewer = storyViewer.component("StoryViewer");
