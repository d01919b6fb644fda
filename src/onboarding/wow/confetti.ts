/*
 * Throws one burst of confetti on a canvas and reports when it is over. The pieces are made once,
 * then each animation frame clears the canvas, moves every piece by the time passed and draws it
 * in place, changing the same objects throughout. After CONFETTI_MS the last frame leaves the
 * canvas empty and calls onEnd. Stopping earlier cancels the next frame and doesn't call onEnd.
 */
import { clamp } from "../../core/util/clamp";

const CONFETTI_MS = 1400;
const CONFETTI_COUNT = 44;

/** Pixels a second, each second. */
const GRAVITY = 1500;
const DRAG = 1.4;
/**
 * After a stall of 200 ms the pieces move on by 50 ms, not by one long leap.
 */
const MAX_STEP_SEC = 0.05;
/**
 * As a share of the whole run: up to 0.65 the pieces are opaque, at 0.825 half so, at 1 gone.
 */
const FADES_FROM = 0.65;

const RIBBON = { kind: "ribbon", speed: 460, size: 5, sizeRange: 3, weight: 1 } as const;
const PAPER = { kind: "paper", speed: 460, size: 6, sizeRange: 4, weight: 0.8 } as const;
const SPARK = { kind: "spark", speed: 360, size: 4, sizeRange: 3, weight: 0.55 } as const;

interface Point {
  x: number;
  y: number;
}

interface ConfettiPiece extends Point {
  kind: "ribbon" | "paper" | "spark";
  color: string;
  vx: number;
  vy: number;
  size: number;
  angle: number;
  spin: number;
  /** Where it is in its flipping, or twinkling. */
  phase: number;
  weight: number;
}

function colorOf(kind: ConfettiPiece["kind"], index: number) {
  if (kind === "spark") return "#fff3cf";
  if (kind === "paper") return index % 2 === 0 ? "#f2ebdd" : "#b23a52";
  // Ribbons have the indexes 0, 3, 6 and so on, so the division is whole. Index 6 gives place 2,
  // which the array lacks, and so takes the third colour after `??`.
  return ["#dfb162", "#f6dfa4"][(index / 3) % 3] ?? "#ba7c2a";
}

/** A fan that opens upwards. */
function makeConfetti(
  origin: Point,
  random: () => number,
  count = CONFETTI_COUNT,
): ConfettiPiece[] {
  return Array.from({ length: count }, (_, index) => {
    // Kinds take turns, with the spark where the pair has no entry: 44 pieces make 15 ribbons, 15
    // papers and 14 sparks.
    const { kind, weight, ...least } = [RIBBON, PAPER][index % 3] ?? SPARK;
    // From -165 to -15 degrees. The canvas's y grows downwards, so these angles point up.
    const direction = ((-165 + 150 * random()) * Math.PI) / 180;
    const speed = least.speed + 420 * random();
    return {
      ...origin,
      kind,
      weight,
      color: colorOf(kind, index),
      vx: Math.cos(direction) * speed,
      vy: Math.sin(direction) * speed,
      size: least.size + least.sizeRange * random(),
      angle: 2 * Math.PI * random(),
      spin: (random() - 0.5) * 14,
      phase: 2 * Math.PI * random(),
    };
  });
}

interface ConfettiOptions {
  onEnd: () => void;
  random?: () => number;
  count?: number;
}

export function runConfetti(
  canvas: HTMLCanvasElement,
  origin: Point,
  { onEnd, random = Math.random, count }: ConfettiOptions,
): { stop: () => void } {
  const context = canvas.getContext("2d");
  if (!context) {
    // Here onEnd runs before the handle is returned, so a caller's onEnd can't count on having it.
    onEnd();
    return { stop() {} };
  }
  const ratio = clamp(window.devicePixelRatio || 1, 1, 2);
  canvas.width = Math.round((canvas.clientWidth || window.innerWidth) * ratio);
  canvas.height = Math.round((canvas.clientHeight || window.innerHeight) * ratio);
  const pieces = makeConfetti(origin, random, count);
  let startedAt: number | undefined;
  let previous: number | undefined;

  let frame = requestAnimationFrame(function drawFrame(time) {
    startedAt ??= time;
    const progress = (time - startedAt) / CONFETTI_MS;
    // The first frame has no previous time and moves nothing.
    const seconds = clamp((time - (previous ?? time)) / 1000, 0, MAX_STEP_SEC);
    previous = time;
    context.resetTransform();
    context.clearRect(0, 0, canvas.width, canvas.height);
    if (progress >= 1) return onEnd();

    const opacity = Math.min(1, (1 - progress) / (1 - FADES_FROM));
    for (const piece of pieces) {
      move(piece, seconds);
      // Replaces the whole transform, so the turn and scale of the piece before don't carry over.
      context.setTransform(ratio, 0, 0, ratio, piece.x * ratio, piece.y * ratio);
      draw(context, piece, opacity);
    }
    frame = requestAnimationFrame(drawFrame);
  });
  return { stop: () => cancelAnimationFrame(frame) };
}

function move(piece: ConfettiPiece, seconds: number) {
  // At the longest step, 0.05 s, 0.93 of the speed is kept.
  const kept = Math.max(0, 1 - DRAG * seconds);
  piece.vx *= kept;
  piece.vy = piece.vy * kept + GRAVITY * piece.weight * seconds;
  piece.x += piece.vx * seconds;
  piece.y += piece.vy * seconds;
  piece.angle += piece.spin * seconds;
  piece.phase += 12 * seconds;
}

function draw(context: CanvasRenderingContext2D, piece: ConfettiPiece, opacity: number) {
  const { kind, color, size, angle, phase } = piece;
  context.rotate(angle);
  context.fillStyle = color;
  context.globalAlpha = opacity;
  if (kind === "ribbon") {
    context.scale(Math.cos(phase), 1);
    context.fillRect(-size / 2, -1.6 * size, size, 3.2 * size);
  } else if (kind === "paper") {
    // Between 0.2 and 1, so paper never vanishes edge-on as a ribbon does.
    context.scale(1, Math.abs(Math.cos(0.6 * phase)) * 0.8 + 0.2);
    context.fillRect(-size / 2, -size / 2, size, size);
  } else {
    context.globalAlpha = opacity * (0.6 + 0.4 * Math.abs(Math.sin(phase)));
    context.beginPath();
    context.moveTo(0, -size);
    context.quadraticCurveTo(0, 0, size, 0);
    context.quadraticCurveTo(0, 0, 0, size);
    context.quadraticCurveTo(0, 0, -size, 0);
    context.quadraticCurveTo(0, 0, 0, -size);
    context.fill();
  }
}
