import type { StoryResultProps } from "./props";

export const StoryResultV2 = (_props: StoryResultProps) => null;
