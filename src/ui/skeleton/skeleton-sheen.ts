/** One light crosses all skeletons of the page, whenever each of them came. Gives its remover. */
export function syncSkeletonSheen(page: Document): () => void {
  function alignWithOthers({ animationName, target }: AnimationEvent) {
    if (animationName !== "sv-skel-sheen") return;
    try {
      for (const animation of (target as Element).getAnimations({ subtree: true })) {
        if ((animation as CSSAnimation).animationName === animationName) animation.startTime = 0;
      }
    } catch {
      // Old web views can't move an animation; each light runs in its own time there.
    }
  }
  page.addEventListener("animationstart", alignWithOthers, true);
  return () => page.removeEventListener("animationstart", alignWithOthers, true);
}
