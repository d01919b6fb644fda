/*
 * Holds the look of the orb as plain values, with no canvas or clock. The conversation's status is
 * mapped to one of four states, and stepping a frame returns a new one whose colours and level
 * have moved towards that state. The movement is exponential in the time passed, so for a steady
 * target its pace doesn't depend on the frame rate. A last check tells the caller when it may stop
 * stepping.
 */
import { clamp } from "../../../core/util/clamp";

/** What the coach is doing. */
export type CoachOrbState = "idle" | "listen" | "think" | "speak";

/** Light, body, deep and accent, each of three channels from 0 to 255. */
type OrbPalette = readonly (readonly number[])[];

/**
 * "#e9a3b0" is cut at 1, 3 and 5 into e9, a3 and b0, which gives 233, 163 and 176. A pair that
 * can't be parsed becomes 0.
 */
const parse = (colour: string) =>
  [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16) || 0);

const COACH_ORB_PALETTES: Record<CoachOrbState, OrbPalette> = {
  idle: ["#f6d7dc", "#e9a3b0", "#c85b72", "#f3dcc0"].map(parse),
  listen: ["#ffd6de", "#e0405a", "#8a2a3a", "#f5c26b"].map(parse),
  think: ["#eadcf5", "#a47bd0", "#5b2a7a", "#f2c57a"].map(parse),
  speak: ["#f8cdb1", "#d9534f", "#6b1f2a", "#e2c27a"].map(parse),
};

export interface CoachOrbFrame {
  palette: OrbPalette;
  /** The pulse, from 0 to 1. */
  level: number;
  /** Seconds of animation. */
  time: number;
}

const IDLE_LEVEL = 0.06;
const STILL_LEVEL = 0.15;
const PALETTE_MS = 180;
const RISE_MS = 50;
const FALL_MS = 220;
/** After a pause the orb goes on where it was, and doesn't jump. */
const LONGEST_STEP_MS = 100;
const THINKING_SPEED = 2.2;

/** What the mentor's conversation looks like on the orb. */
export function coachOrbStateOf({
  status,
  recording,
  starting,
  ending,
}: {
  status?: string;
  recording?: boolean;
  starting?: boolean;
  ending?: boolean;
}): CoachOrbState {
  // The order decides when several hold: a recording made while the talk is ending still shows as
  // listening.
  if (recording || status === "listening") return "listen";
  if (starting || ending || status === "thinking") return "think";
  return status === "speaking" ? "speak" : "idle";
}

export const firstOrbFrame = (state: CoachOrbState, still: boolean): CoachOrbFrame => ({
  palette: COACH_ORB_PALETTES[state],
  level: still ? STILL_LEVEL : IDLE_LEVEL,
  time: 0,
});

const share = (value: number) => (Number.isFinite(value) ? clamp(value, 0, 1) : 0);
/**
 * The share of the way covered in that time: 0 ms gives 0, and one full constant gives about 0.63.
 */
const approach = (ms: number, constantMs: number) => 1 - Math.exp(-ms / constantMs);

function orbTargetLevel(state: CoachOrbState, rawLevel: number, time: number): number {
  // Thinking has no voice to follow, so it pulses by itself between 0.10 and 0.40.
  if (state === "think") return 0.25 + 0.15 * Math.sin(5.5 * time);
  return state === "idle" ? IDLE_LEVEL : share(rawLevel);
}

/** Up at once with the voice, and slowly down. */
function smoothOrbLevel(current: number, target: number, ms: number): number {
  const [from, to] = [share(current), share(target)];
  return from + (to - from) * approach(ms, to > from ? RISE_MS : FALL_MS);
}

export function stepCoachOrb(
  frame: CoachOrbFrame,
  {
    state,
    rawLevel,
    ms: passedMs,
    still,
  }: { state: CoachOrbState; rawLevel: number; ms: number; still: boolean },
): CoachOrbFrame {
  // A negative or non-finite time counts as 0, so the animation can't run backwards or turn into
  // NaN.
  const ms = Number.isFinite(passedMs) ? clamp(passedMs, 0, LONGEST_STEP_MS) : 0;
  const wanted = COACH_ORB_PALETTES[state];
  const palette = frame.palette.map((colour, role) =>
    colour.map((channel, index) => {
      const target = wanted[role]?.[index] ?? 0;
      return channel + (target - channel) * approach(ms, PALETTE_MS);
    }),
  );
  // A still orb keeps its time and level, but its colours go on blending to the new state.
  if (still) return { palette, level: STILL_LEVEL, time: frame.time };
  const time = frame.time + (ms / 1000) * (state === "think" ? THINKING_SPEED : 1);
  const level = smoothOrbLevel(frame.level, orbTargetLevel(state, rawLevel, time), ms);
  return { palette, level, time };
}

/** False once the next frame would look like this one. */
export function orbNeedsFrame(
  { palette, level }: CoachOrbFrame,
  state: CoachOrbState,
  still: boolean,
): boolean {
  const wanted = COACH_ORB_PALETTES[state];
  // The exponential approach never quite arrives, so a channel less than 0.6 away counts as there.
  // Without this margin the loop would run on for changes nobody sees.
  const isBlending = palette.some((colour, role) =>
    colour.some((channel, index) => Math.abs(channel - (wanted[role]?.[index] ?? 0)) >= 0.6),
  );
  if (isBlending) return true;
  if (still) return false;
  // Listening, thinking and speaking keep moving, while idle comes to rest once its level is
  // within 0.005 of 0.06.
  return state !== "idle" || Math.abs(level - IDLE_LEVEL) > 0.005;
}
