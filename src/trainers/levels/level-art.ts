import { useEffect, useState } from "react";
import { TOP_LEVEL } from "../../api/trainers/level-keys";
import { createStore, useStore } from "../../core/store";
import { isImagePrimed, primeImage } from "../../ui/brand/load-ahead";

/** Below this size the small variants are sharper. */
const FULL_ART_FROM = 40;

/** `level` is whole, from 1 to 6. All levels that lie ahead look alike, but for the one above the master. */
export function levelArtPath(level: number, size: number, ahead = false): string {
  const reached = `level-${level}`;
  const locked = level === TOP_LEVEL ? "level-6-locked" : "level-locked";
  return `/levels/v7/${ahead ? locked : reached}${size < FULL_ART_FROM ? "-sm" : ""}.webp`;
}

/** Pictures that came, but can't be shown. Every emblem of the page does without them. */
const broken = createStore<ReadonlySet<string>>(new Set());
export const giveUpLevelArt = (path: string) => broken.set(new Set([...broken.get(), path]));

/** The picture's path once it can be shown at once, else null. Asks for it only once a page. */
export function useLevelArt(path: string): string | null {
  const [, noteArrival] = useState("");
  const isBroken = useStore(broken).has(path);

  useEffect(() => {
    if (isImagePrimed(path)) return undefined;
    let isAwaited = true;
    void primeImage(path).then(() => {
      if (isAwaited) noteArrival(path);
    });
    return () => {
      isAwaited = false;
    };
  }, [path]);

  return isImagePrimed(path) && !isBroken ? path : null;
}
