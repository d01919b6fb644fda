import type { Story } from "../../api/home";

/** A section of stories, as the rail shows it. */
export interface StoryHighlight {
  sectionKey: string;
  label: string;
  /** Whose picture the rail shows. */
  cover: Story;
  stories: Story[];
  unread: boolean;
}
