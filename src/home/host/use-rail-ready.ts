import { useEffect, useState } from "react";
import type { Story } from "../../api/home/home";
import { waitSectionReady } from "../../ui/kit/wait-section-ready";

/** Whether the fonts and the first covers are there, for those who listen to the screen. */
export function useRailReady(stories: Story[], isLoaded: boolean, isLooking: boolean): boolean {
  const [isReady, setReady] = useState(isLoaded);
  useEffect(() => {
    if (isReady || !isLoaded || !isLooking) return undefined;
    let isOver = false;
    const covers = stories.slice(0, 4).flatMap(({ imageUrl }) => imageUrl ?? []);
    void waitSectionReady([], covers).then(() => isOver || setReady(true));
    return () => {
      isOver = true;
    };
  }, [stories, isReady, isLoaded, isLooking]);
  return isReady;
}
