import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import type { EntryReel } from "./props";
import { createReelEngine, type ReelRules } from "./reel-engine";

/** An entry's reels. They keep what they drew while they are out of sight (without a `reel`). */
export function useReels(reel: EntryReel | undefined, rules: ReelRules) {
  const [engine] = useState(() => createReelEngine(reel, rules));
  useLayoutEffect(() => engine.follow(reel));
  useEffect(() => engine.open(), [engine]);
  return { engine, ...useSyncExternalStore(engine.subscribe, engine.get) };
}
