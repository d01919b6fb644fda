import { motionAllowed, readMotionPrefs } from "../../core/device/motion";
import type { ScreenKey } from "../../core/screen-key";
import type { TrainerKey } from "../../core/trainer-key";
import { isScreenChunkLoaded, waitScreenChunk } from "../../ui/lazy/screen-chunks";
import { hasOverlay } from "../../ui/motion/run-screen-transition";
import { setTileFlightController } from "../../ui/nav/tile-flight";
import {
  findHero,
  flyBack,
  flyOut,
  type Ghost,
  isGhostInFlight,
  measureTile,
  placeGhost,
  readTileLook,
  type TileLook,
  type TilePlace,
} from "./tile-ghost";

/*
 * A pressed tile grows into the head of its trainer, and shrinks back into the tile when the trainer is
 * left. Here it is decided whether; tile-ghost.ts moves it. Whatever stands in the way, the trainer opens.
 */

const ENTRIES = {
  home: { screen: "home", root: ":is(.home-v2, .home-v3)" },
  practice: { screen: "practice_hub", root: ".practice-hub-v2" },
} as const;
export type TileEntry = keyof typeof ENTRIES;

const SCREENS: Record<TrainerKey, ScreenKey> = {
  tongue: "tongue_deck",
  trainer: "trainer",
  diagnosis: "speech_diagnosis",
  situation: "situation",
  speech: "speech",
  retell: "retell",
  voice_warmup: "voice_warmup",
  erudition: "erudition",
};

interface TileReturn {
  trainerId: TrainerKey;
  entry: TileEntry;
  look: TileLook;
}

interface TileFlight extends TileReturn {
  from: TilePlace;
}

interface PreparedTileReturn extends TileReturn {
  ghost: Ghost;
}

type Opener = (trainerId: TrainerKey) => void;

const openers = new Map<TileEntry, Opener>();
/** The flight of the pressed tile; set only while its opener runs. */
let pending: TileFlight | null = null;
let wayBack: TileReturn | null = null;

/** The opener must change the screen before it returns. Gives the function that removes it. */
export function registerTileOpener(entry: TileEntry, opener: Opener): () => void {
  openers.set(entry, opener);
  return () => {
    if (openers.get(entry) === opener) openers.delete(entry);
  };
}

function flightSkipReason(tile: Element | null | undefined) {
  const { reducedMotion, motionOff, uiLite } = readMotionPrefs();
  if (reducedMotion) return "reduced-motion";
  if (motionOff) return "motion-off";
  if (uiLite) return "ui-lite";
  if (hasOverlay()) return "overlay-open";
  if (pending || isGhostInFlight()) return "busy";
  return typeof tile?.animate === "function" ? null : "no-tile";
}

/** "none": nobody has registered for the entry, and nothing was opened. */
async function openTileWithFlight(
  tile: Element | null | undefined,
  trainerId: TrainerKey,
  entry: TileEntry = "home",
): Promise<"none" | "plain" | "flight"> {
  const open = openers.get(entry);
  if (!open) return "none";

  const isReady =
    flightSkipReason(tile) === null &&
    (isScreenChunkLoaded(trainerId) || (await waitScreenChunk(trainerId)));
  if (!isReady || !tile?.isConnected || hasOverlay()) {
    open(trainerId);
    return "plain";
  }

  pending = { trainerId, entry, look: readTileLook(tile), from: measureTile(tile) };
  try {
    open(trainerId);
  } finally {
    pending = null;
  }
  return "flight";
}

/** What a press on a tile does: with a flight where there can be one, else by `open` alone. */
export function openFromTile(
  tile: Element | undefined,
  trainerId: TrainerKey,
  entry: TileEntry,
  open: Opener,
): void {
  if (tile && openers.has(entry)) void openTileWithFlight(tile, trainerId, entry);
  else open(trainerId);
}

setTileFlightController<TileFlight, TileReturn, PreparedTileReturn>({
  takeTileFlight(screen) {
    const flight = pending;
    if (!flight || SCREENS[flight.trainerId] !== screen) return null;
    pending = null;
    return flight;
  },

  takeTileReturn(fromScreen, toScreen) {
    const record = wayBack;
    if (!record || SCREENS[record.trainerId] !== fromScreen) return null;
    wayBack = null;
    return ENTRIES[record.entry].screen === toScreen ? record : null;
  },

  playTileOpenFlight({ from, ...record }) {
    const hero = findHero(record.trainerId);
    const animations = hero && flyOut(record.look, from, hero);
    if (animations) wayBack = record;
    return animations;
  },

  prepareTileReturn(record) {
    const hero = motionAllowed() && !hasOverlay() && findHero(record.trainerId);
    return hero ? { ...record, ghost: placeGhost(record.look, hero) } : null;
  },

  playTileReturn({ trainerId, entry, ghost }) {
    const tile = `${ENTRIES[entry].root} .sv-trainer-tile[data-trainer="${trainerId}"]`;
    // Two frames, so that the screen with the tile has been laid out and scrolled.
    requestAnimationFrame(() =>
      requestAnimationFrame(() => flyBack(ghost, document.querySelector(tile))),
    );
  },
});
