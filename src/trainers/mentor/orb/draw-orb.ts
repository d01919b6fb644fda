/*
 * Paints one frame of the ball in layers, where the order of the compositing modes does the work.
 * The base ball goes onto a cleared square, the blobs, shade, rim and shine are kept to its pixels
 * by source-atop, and the halo comes last, underneath. Nothing is remembered between calls except
 * what stays set on the context.
 */
import type { CoachOrbFrame } from "./orb-model";

type Circle = readonly [x: number, y: number, radius: number];

const ink = (colour: readonly number[] = [], opacity = 1) =>
  `rgba(${colour.map(Math.round).join(",")},${opacity})`;
const WHITE = [255, 255, 255];

/** A glossy ball on a square of `size` layout pixels. */
export function drawCoachOrb(
  canvas: CanvasRenderingContext2D,
  { palette, level, time }: CoachOrbFrame,
  size: number,
  still: boolean,
): void {
  if (size <= 0) return;
  const [light, body, deep] = palette;
  const centre = size / 2;
  const wobble = still ? 0 : 0.012 * Math.sin(1.4 * time);
  // For size 200, level 1 and a still orb this is 64 * 1.07 = 68.48. The halo at 1.45 of it then
  // reaches 99.3, just inside the half side of 100.
  const radius = 0.32 * size * (1 + 0.07 * level + wobble);

  /** A light from one circle to the other, on a disc of the second's size. */
  function glow(from: Circle, to: Circle, inner: string, outer: string) {
    const gradient = canvas.createRadialGradient(...from, ...to);
    gradient.addColorStop(0, inner);
    gradient.addColorStop(1, outer);
    canvas.fillStyle = gradient;
    canvas.beginPath();
    canvas.arc(...to, 0, 2 * Math.PI);
    canvas.fill();
  }
  const at = (share: number): Circle => [centre, centre, share * radius];

  canvas.clearRect(0, 0, size, size);
  // The previous call left destination-over on the context, which would put the new ball behind
  // whatever is there.
  canvas.globalCompositeOperation = "source-over";
  const lit: Circle = [centre - 0.3 * radius, centre - 0.35 * radius, 0.1 * radius];
  glow(lit, at(1), ink(light), ink(body));
  // Only on the ball. Clipping to its outline would take slow phones half as long again.
  canvas.globalCompositeOperation = "source-atop";

  for (let k = 0; k < 4; k += 1) {
    // A still orb spreads the blobs at fixed angles, 3.4 radians apart. A moving one turns each at
    // its own speed, from 0.35 to 0.71 radians a second, so their pattern keeps changing.
    const angle = (still ? k * 1.7 : time * (0.35 + 0.12 * k)) + 1.7 * k;
    const x = centre + Math.cos(angle) * radius * (0.32 + 0.1 * Math.sin(0.7 * time + k));
    const y = centre + Math.sin(1.13 * angle) * radius * (0.3 + 0.08 * Math.cos(0.9 * time + k));
    const blob = radius * (0.5 + 0.07 * k) * (1 + 0.28 * level);
    const colour = palette[(k + 1) % 4];
    glow([x, y, 0], [x, y, blob], ink(colour, 0.9), ink(colour, 0));
  }

  const shade = deep?.map((channel) => channel * 0.55);
  glow(at(0.62), at(1), ink(shade, 0), ink(shade, 0.42));

  // Canvas y grows downwards, so the arc from 27 to 153 degrees is the lower edge, and the light
  // grows towards the bottom.
  const rim = canvas.createLinearGradient(0, centre + 0.4 * radius, 0, centre + radius);
  rim.addColorStop(0, ink(WHITE, 0));
  rim.addColorStop(1, ink(WHITE, 0.28));
  canvas.strokeStyle = rim;
  canvas.lineWidth = Math.max(1.5, 0.035 * radius);
  canvas.beginPath();
  canvas.arc(...at(0.97), 0.15 * Math.PI, 0.85 * Math.PI);
  canvas.stroke();

  const shine = [centre - 0.35 * radius, centre - 0.45 * radius] as const;
  glow([...shine, 0], [...shine, 0.7 * radius], ink(WHITE, 0.55), ink(WHITE, 0));

  // Its light falls behind it.
  canvas.globalCompositeOperation = "destination-over";
  glow(at(0.6), at(1.45), ink(deep, 0.22 + 0.25 * level), ink(deep, 0));
}
