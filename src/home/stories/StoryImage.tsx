/*
 * Draws a picture by trying its sources in turn, counting failures until none is left. The count
 * lives in Picture, and StoryImage keys that by src, so another address starts again from zero.
 * Preloading chooses its path by the same steps, so it fetches the copy that is tried first.
 */
import { useState } from "react";
import { resolveArtFallback } from "../../ui/art-fallback";

interface StoryImageProps {
  src: string;
  alt?: string;
  className?: string;
  width?: number;
  height?: number;
  /** On the screen from the start. */
  priority?: boolean;
  sizes?: string;
  onLoad?: () => void;
  onError?: () => void;
}

/** A picture of ours lies next to its PNG in a smaller format. Null for all others. */
const storyWebpPath = (path: string): string | null =>
  /^\.?\/.*\.png$/i.test(path) ? path.replace(/\.png$/i, ".webp") : null;

/** Draws the small copy, else the file itself, else nothing. */
export const StoryImage = (props: StoryImageProps) => <Picture key={props.src} {...props} />;

function Picture({ src, alt = "", priority = false, onError, ...image }: StoryImageProps) {
  const path = resolveArtFallback(src);
  const webpPath = storyWebpPath(path);
  const [failures, setFailures] = useState(0);
  const usesWebp = webpPath !== null && failures === 0;
  // A local /a.png has two tries, webp at 0 failures and the PNG at 1, and draws nothing at 2. Any
  // other path has one.
  if (failures > (webpPath ? 1 : 0)) return null;

  function fail() {
    setFailures(failures + 1);
    // A missing webp stays between us: the caller hears of a failure only when the last source is
    // gone.
    if (!usesWebp) onError?.();
  }
  const drawn = (
    <img
      {...image}
      src={path}
      alt={alt}
      decoding="async"
      draggable={false}
      loading={priority ? "eager" : "lazy"}
      fetchPriority={priority ? "high" : "auto"}
      onError={fail}
    />
  );
  if (!usesWebp) return drawn;
  return (
    <picture>
      <source srcSet={webpPath} type="image/webp" />
      {drawn}
    </picture>
  );
}

function preloadStoryImage(url: string): void {
  const path = url.trim();
  if (!path || typeof Image !== "function") return;
  const image = new Image();
  image.decoding = "async";
  image.src = storyWebpPath(path) ?? path;
}

export function preloadStoryImages(urls: readonly (string | null | undefined)[]): void {
  for (const url of urls) if (url) preloadStoryImage(resolveArtFallback(url));
}
