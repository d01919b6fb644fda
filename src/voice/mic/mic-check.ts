/*
 * Listens to an open microphone stream and decides whether somebody speaks into it. The hook
 * starts a run, which opens sound frames and polls them on a timer; heard blocks go into a voiced
 * timer, whose verdict can end the run early. When time runs out instead, the result depends on
 * whether any block was heard at all. One AbortController per run both stops it and tells whether
 * its result still belongs on the screen.
 */
import { useCallback, useEffect, useRef, useState } from "react";
import { roundToTenth } from "../../core/numbers-ru";
import {
  createAdaptiveFloor,
  dbfsToLevel,
  measureRmsDbfs,
  SPEECH_PEAK_DBFS,
  SPEECH_RANGE_DB,
} from "../measure/loudness";
import { openSoundFrames, type SoundFrames, TICK_MS } from "../measure/sound-frames";

/** "unavailable": the page couldn't listen, which says nothing about the microphone. */
export type MicCheckResult = "heard" | "silent" | "unavailable" | "cancelled";
/**
 * A cancelled check has no status of its own.
 */
export type MicCheckStatus = "idle" | "listening" | Exclude<MicCheckResult, "cancelled">;

export interface MicCheckOptions {
  stream: MediaStream;
  signal?: AbortSignal;
  /** From 0 to 1, after every tick that heard something. */
  onLevel?: (level: number) => void;
  durationMs?: number;
  createContext?: () => AudioContext | null;
}

/** Adds up how long somebody spoke. */
export function createVoicedTimer(minVoicedSec = 0.3) {
  const floor = createAdaptiveFloor();
  let voicedSec = 0;
  let level = 0;

  return {
    push(samples: ArrayLike<number>, seconds: number) {
      const dbfs = measureRmsDbfs(samples);
      // A block without a measurable level or a positive length changes neither the sum nor the
      // last level.
      if (dbfs === null || !Number.isFinite(seconds) || seconds <= 0) return;
      level = dbfsToLevel(dbfs);
      // The floor judges each block against what it has heard so far; voiced time adds up across
      // gaps and isn't reset by silence.
      if (floor.push(dbfs)) voicedSec += seconds;
    },
    /** How loud the last block was, from 0 to 1. */
    level: () => level,
    // Enough voiced time alone won't do: the sound must also have varied and once been loud
    // enough, which rules out an even hum. The small tolerance absorbs rounding when many short
    // blocks are summed.
    heard: () =>
      voicedSec >= minVoicedSec - 1e-6 &&
      floor.maxDb - floor.minDb >= SPEECH_RANGE_DB &&
      floor.maxDb >= SPEECH_PEAK_DBFS,
  };
}

/** Listens until a voice is heard, a few seconds at most. The stream stays with the caller. */
export async function runMicCheck({
  stream,
  createContext,
  ...options
}: MicCheckOptions): Promise<MicCheckResult> {
  if (options.signal?.aborted) return "cancelled";
  const frames = openSoundFrames(stream, createContext);
  if (!frames) return "unavailable";
  // A failed resume isn't reported here: if no block is heard, the time limit turns that into
  // "unavailable".
  frames.resume().catch(() => {});
  const result = await listen(frames, options);
  // Reached after every outcome, since the promise from `listen` resolves even when a tick throws.
  frames.close();
  return result;
}

function listen(
  frames: SoundFrames,
  { signal, onLevel, durationMs = 6000 }: Omit<MicCheckOptions, "stream">,
): Promise<MicCheckResult> {
  const voice = createVoicedTimer();
  const endsAt = performance.now() + durationMs;
  let hasFrames = false;

  function look(): MicCheckResult | null {
    if (frames.listen(voice.push) === "heard") {
      hasFrames = true;
      onLevel?.(voice.level());
      if (voice.heard()) return "heard";
    }
    // Looked at after the block, so a voice completed in the very last tick still counts.
    if (performance.now() < endsAt) return null;
    return hasFrames ? "silent" : "unavailable";
  }

  return new Promise((resolve) => {
    // The one way out for all outcomes; it removes both the timer and the abort listener, so no
    // tick reports a level afterwards.
    function end(result: MicCheckResult) {
      clearInterval(timer);
      signal?.removeEventListener("abort", cancel);
      resolve(result);
    }
    const cancel = () => end("cancelled");
    const timer = setInterval(() => {
      // An error in a tick, also one from `onLevel`, would otherwise leave the promise pending.
      try {
        const result = look();
        if (result) end(result);
      } catch {
        end("unavailable");
      }
    }, TICK_MS);
    signal?.addEventListener("abort", cancel);
  });
}

/** The microphone check of one screen. */
export function useMicCheck() {
  const [status, setStatus] = useState<MicCheckStatus>("idle");
  const [level, setLevel] = useState(0);
  // The run that owns the screen; null when none is under way.
  const running = useRef<AbortController>(null);

  const cancel = useCallback(() => {
    running.current?.abort();
    running.current = null;
  }, []);
  // Leaving the screen stops the check.
  useEffect(() => cancel, [cancel]);

  async function check(stream: MediaStream): Promise<MicCheckResult> {
    // The older run must lose its place before the new one takes it, or its result could still be
    // shown.
    cancel();
    const run = new AbortController();
    running.current = run;
    setLevel(0);
    setStatus("listening");

    const result = await runMicCheck({
      stream,
      signal: run.signal,
      onLevel: (next) => setLevel(roundToTenth(next)),
    });
    // A newer check has the screen by now.
    if (running.current === run) {
      running.current = null;
      setStatus(result === "cancelled" ? "idle" : result);
    }
    return result;
  }

  // Unlike `cancel`, this also clears what is shown. The aborted run no longer owns `running` and
  // can't write its status back.
  function reset() {
    cancel();
    setStatus("idle");
    setLevel(0);
  }

  return { status, level, check, cancel, reset };
}
