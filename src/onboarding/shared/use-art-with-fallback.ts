import { useEffect, useState } from "react";
import { isImagePrimed, primeImage } from "../../ui/brand/load-ahead";

/** `src` once it has loaded on this page, and `fallback` until then or without it. */
export function useArtWithFallback(src: string, fallback: string): string {
  const [, setSettled] = useState("");
  useEffect(() => {
    void primeImage(src).then(() => setSettled(src));
  }, [src]);
  return isImagePrimed(src) ? src : fallback;
}
