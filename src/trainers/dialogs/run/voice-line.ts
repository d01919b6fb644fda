import type { DialogHybridLine, DialogNode } from "../../../api/schemas/dialogs";
import { createStore } from "../../../core/store";
import { clamp } from "../../../core/util/clamp";
import { fnv1aHash } from "../../../ui/fnv1a";
import { formatDuration } from "../../../voice/mic/audio";

/** How a line of the character sounds. */
export interface VoiceLineAudio {
  url: string | null;
  durationMs: number | null;
  playbackRate: number;
  voiced: boolean;
}

export const hybridLineAudio = (line: DialogHybridLine | null): VoiceLineAudio | null =>
  line && {
    url: line.audioUrl,
    durationMs: line.durationMs,
    playbackRate: line.playbackRate,
    voiced: line.voiced,
  };

/** The recording that a node or an outcome came with. */
export const recordedLineAudio = (
  item: Pick<DialogNode, "audio" | "voiced"> | null,
): VoiceLineAudio | null =>
  item && {
    url: item.audio?.url ?? null,
    durationMs: item.audio?.durationMs ?? null,
    playbackRate: 1,
    voiced: item.voiced,
  };

const BAR_COUNT = 26;

/** The outline of a line, the same on every visit, and higher in the middle. */
export function voiceLineBars(id: string): number[] {
  let seed = fnv1aHash(id) || 1;
  return Array.from({ length: BAR_COUNT }, (_, bar) => {
    seed = (Math.imul(seed, 1664525) + 1013904223) >>> 0;
    const envelope = 0.55 + 0.45 * Math.sin((Math.PI * (bar + 0.5)) / BAR_COUNT);
    return clamp((0.3 + (0.7 * seed) / 2 ** 32) * envelope, 0.25, 1);
  });
}

/** "0:08" */
export const lineTime = (seconds: number) => formatDuration(Math.round(seconds));

interface LinePlayerState {
  isPlaying: boolean;
  hasFailed: boolean;
  /** From 0 to 1. */
  progress: number;
  /** Whole seconds, as they are heard. */
  elapsedSec: number;
  /** As they are heard; 0 while nobody knows. */
  totalSec: number;
}

/** The one that plays. On the whole page nobody else does meanwhile. */
let current: HTMLAudioElement | null = null;

export function pauseCurrentVoiceLine(): void {
  pause(current);
}

function pause(element: HTMLAudioElement | null) {
  try {
    element?.pause();
  } catch {
    // A web view that can't pause has nothing to play either.
  }
}

/** Plays one line. Its element is made with the first press: a long talk has many lines. */
export function createLinePlayer({ url, durationMs, playbackRate }: VoiceLineAudio) {
  const rate = Number.isFinite(playbackRate) && playbackRate > 0 ? playbackRate : 1;
  const toldSec = Math.max(0, durationMs ?? 0) / 1000;
  const store = createStore<LinePlayerState>({
    isPlaying: false,
    hasFailed: false,
    progress: 0,
    elapsedSec: 0,
    totalSec: toldSec / rate,
  });
  const update = (change: Partial<LinePlayerState>) => store.set({ ...store.get(), ...change });
  let element: HTMLAudioElement | null = null;

  const lengthOf = ({ duration }: HTMLAudioElement) =>
    Number.isFinite(duration) && duration > 0 ? duration : toldSec;

  function makeElement(): HTMLAudioElement {
    const made = new Audio();
    made.preload = "metadata";
    made.src = url ?? "";
    made.defaultPlaybackRate = rate;
    made.playbackRate = rate;
    for (const name of ["preservesPitch", "webkitPreservesPitch", "mozPreservesPitch"]) {
      if (name in made) Object.assign(made, { [name]: true });
    }
    made.onloadedmetadata = () => {
      if (toldSec === 0) update({ totalSec: lengthOf(made) / rate });
    };
    made.ontimeupdate = () => {
      const length = lengthOf(made);
      update({
        progress: length > 0 ? clamp(made.currentTime / length, 0, 1) : 0,
        elapsedSec: Math.floor(made.currentTime / rate),
      });
    };
    made.onplay = () => update({ isPlaying: true });
    made.onpause = () => update({ isPlaying: false });
    made.onended = () => {
      if (current === made) current = null;
      made.currentTime = 0;
      update({ isPlaying: false, progress: 0, elapsedSec: 0 });
    };
    made.onerror = fail;
    return made;
  }

  function fail() {
    if (current === element) current = null;
    pause(element);
    update({ isPlaying: false, hasFailed: true });
  }

  async function play(): Promise<void> {
    try {
      element ??= makeElement();
    } catch {
      return fail();
    }
    const playing = element;
    if (current !== playing) pauseCurrentVoiceLine();
    current = playing;
    update({ isPlaying: true });
    try {
      await playing.play();
    } catch (error) {
      // Released meanwhile.
      if (element !== playing) return;
      // The host waits for a press, or the next line was quicker: this one can still be played.
      const { name } = error as Error;
      if (name !== "NotAllowedError" && name !== "AbortError") return fail();
      if (current === playing) current = null;
      update({ isPlaying: false });
    }
  }

  function release() {
    const released = element;
    element = null;
    if (!released) return;
    if (current === released) current = null;
    released.onerror = null;
    pause(released);
    // Only an element without a source stops loading.
    released.removeAttribute("src");
    released.load();
    update({ isPlaying: false });
  }

  return {
    get: store.get,
    subscribe: store.subscribe,
    play: () => void play(),
    toggle() {
      if (store.get().isPlaying) pause(element);
      else void play();
    },
    release,
  };
}
