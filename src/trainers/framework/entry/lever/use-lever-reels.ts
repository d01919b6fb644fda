import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from "react";
import type { EntryReel } from "../props";
import { createReelEngine } from "../reel-engine";

export const REEL3_BASE_MS = 900;
const REEL3_STEP_MS = 430;

/** The machine's reels. They keep what they drew while they are out of sight (without a `reel`). */
export function useLeverReels(reel: EntryReel | undefined) {
  const [engine] = useState(() =>
    createReelEngine(
      reel,
      { baseMs: REEL3_BASE_MS, stepMs: REEL3_STEP_MS },
      ({ columns }, index) => columns[index]?.items ?? [],
    ),
  );
  useLayoutEffect(() => engine.follow(reel));
  useEffect(() => engine.open(), [engine]);
  return { engine, ...useSyncExternalStore(engine.subscribe, engine.get) };
}
