import { brandArtEnabled } from "../switches/switches";
import type { BrandIconId } from "./brand-icon-id";
import { brandIconImageUrls, isWithheldBrandIcon } from "./icons";

function decode(src: string, srcSet = ""): Promise<void> {
  const image = new Image();
  image.decoding = "async";
  image.srcset = srcSet;
  image.src = src;
  return image.decode();
}

const primings = new Map<string, Promise<void>>();
const primed = new Set<string>();

/** Settles when the picture can be shown at once, or when it never will. Asks for it once a page. */
export function primeImage(url: string): Promise<void> {
  if (!url || typeof Image === "undefined") return Promise.resolve();
  const earlier = primings.get(url);
  if (earlier) return earlier;
  const priming = decode(url).then(
    () => void primed.add(url),
    () => {},
  );
  primings.set(url, priming);
  return priming;
}

export const isImagePrimed = (url: string): boolean => primed.has(url);

const preloads = new Set<string>();

/** Fetches a picture that will soon be needed. After a failure the next call tries again. */
export function preloadImage(src: string, srcSet?: string): void {
  if (typeof Image === "undefined" || preloads.has(src)) return;
  preloads.add(src);
  decode(src, srcSet).catch(() => preloads.delete(src));
}

export function preloadBrandIcons(
  ids: readonly BrandIconId[],
  isBrandArtOn = brandArtEnabled(),
): void {
  for (const id of ids) {
    if (isWithheldBrandIcon(id)) continue;
    const urls = brandIconImageUrls(id, isBrandArtOn);
    for (let index = 0; index < urls.length; index += 2) {
      const [src = "", sharper] = urls.slice(index);
      preloadImage(src, `${src} 2x, ${sharper} 3x`);
    }
  }
}
