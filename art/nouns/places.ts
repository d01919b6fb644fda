/*
 * Draws a door, furniture, a stage curtain, a hill, signs and flags, with nearer parts added after
 * those behind them. The pole and the waving cloth are separate drawings, so a series of cloths at
 * rising `swing` can be set against a pole that stays still.
 */
import { box, type Colour, disc, line, shape } from "../shapes";

export const door = () =>
  box(14, 8, 52, 84, 8, "plum") + shape("M24 12 58 20V92H24Z") + disc(50, 56, 4.5, "gold");
export const armchair = (ink: Colour) =>
  shape("M18 44Q18 20 50 20 82 20 82 44V60H18Z", ink) +
  box(8, 44, 22, 38, 9, ink) +
  box(70, 44, 22, 38, 9, ink) +
  box(26, 58, 48, 22, 6, "gold");
export const lectern = (ink: Colour = "wine") =>
  shape("M40 50H60L64 88H36Z", ink) +
  shape("M12 36Q12 32 16 32H84Q88 32 88 36L78 52Q77 54 74 54H26Q23 54 22 52Z", ink) +
  box(24, 85, 52, 9, 4.5, "gold") +
  line("M50 32Q50 20 38 18", "plum", 5) +
  box(27, 9, 15, 17, 7, "gold");
export const curtain = (ink: Colour = "wine") =>
  shape("M8 10H92V26H8Z", ink) +
  shape("M10 24H36C36 50 26 64 12 88H10Z", ink) +
  shape("M90 24H64C64 50 74 64 88 88H90Z", ink);
/**
 * All three blocks end at x = 90 while their left edges move in by 26 each time, so the stack
 * climbs to the gold one.
 */
export const steps = (ink: Colour) =>
  box(10, 66, 80, 20, 5, ink) + box(36, 46, 54, 20, 5, ink) + box(62, 26, 28, 20, 5, "gold");
export const hill = () => shape("M4 90C14 58 36 52 52 60 70 66 86 74 96 90Z", "green");
export const signboard = (ink: Colour) => shape("M22 22H70L86 36 70 50H22Z", ink);
export const signpost = (ink: Colour) => line("M50 14V92", "gold", 8) + signboard(ink);

export const flagpole = () => line("M28 10V92", "gold", 8);
export const flag = () =>
  flagpole() + shape("M30 14C44 6 56 24 80 15 78 26 78 38 82 50 58 58 46 40 30 50Z");
/** The cloth alone, in the wind: `swing` runs from 0 to 1 through one wave. */
export const cloth = (swing: number) => {
  // Sine and cosine keep the two movements a quarter of a wave apart, and both return to their
  // start at 1, so a repeated wave has no jump. At 0.25, lift is 6 and curl about 0.
  const lift = Math.sin(swing * 2 * Math.PI) * 6;
  const curl = Math.cos(swing * 2 * Math.PI) * 6;
  // The right corners move together, by 3 units at most, which keeps the free edge 36 long. The
  // edge at the pole stays at 30, 14 and 30, 50.
  const [right, topRight, bottomRight] = [82, 14 + lift / 2, 50 + lift / 2];
  const path = [
    `M30 14C44 ${8 - lift} 60 ${22 + curl} ${right} ${topRight}`,
    `L${right} ${bottomRight}C60 ${58 + curl} 44 ${44 - lift} 30 50Z`,
  ];
  // Shortens long decimals: at a swing of 0.125, 8 - lift is 3.757 and so on, and becomes 3.8. No
  // coordinate falls below 2, so the pattern needs no minus sign or exponent.
  return shape(path.join("").replace(/\d+\.\d{2,}/g, (number) => Number(number).toFixed(1)));
};
