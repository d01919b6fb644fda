/*
 * Draws timepieces, a metronome, a gauge, a bar chart and a target, painted in the order in which
 * their parts are added. Some parts come separately from what they sit on: the needle turns about
 * the dial's centre, and the dart's tip is at the target's, 50, 52. When one of such a pair moves,
 * the other must follow.
 */
import { around, box, type Colour, disc, group, LIT_LINE, line, on, shape } from "../shapes";

export const clock = (ink: Colour = "wine") =>
  disc(50, 50, 40, ink) + disc(50, 50, 30, "paper") + line("M50 50V28M50 50 64 58", "#42131a", 6.5);
export const stopwatch = (ink: Colour = "wine") =>
  box(43, 4, 14, 14, 4, "gold") + line("M76 22 82 16", "gold", 8) + on(clock(ink), 50, 56, 0.95);
export const hourglass = (ink: Colour = "wine") =>
  shape(
    "M28 16H72C72 38 56 42 56 50 56 58 72 62 72 84H28C28 62 44 58 44 50 44 42 28 38 28 16Z",
    "paper",
  ) +
  '<path d="M36 30H64C62 40 52 44 50 50 48 44 38 40 36 30ZM34 82C36 68 46 66 50 62 54 66 64 68 66 82Z" fill="#d8a951"/>' +
  box(20, 8, 60, 12, 6, ink) +
  box(20, 80, 60, 12, 6, ink);
export const metronome = (ink: Colour = "wine") =>
  shape("M38 12H62L80 84Q81 90 75 90H25Q19 90 20 84Z", ink) +
  shape("M42 24H58L66 66H34Z", "paper") +
  line("M50 66 68 18", "gold", 6) +
  disc(62, 34, 7, "gold");

const DIAL = { x: 50, y: 57.5 };
/**
 * The radius of 38 is repeated in dial's arc commands and must match them. Wine spans 143 degrees
 * and gold 57, both under half a turn, hence their large-arc flag of 0.
 */
const onDial = (degrees: number) => around(DIAL.x, DIAL.y, 38, degrees);
/** Half a turn of wine, then the gold of what is aimed at. Its needle turns about 50, 57.5. */
export const dial = () =>
  line(`M${onDial(155)}A38 38 0 0 1 ${onDial(-62)}`, "wine", 13, LIT_LINE) +
  line(`M${onDial(-32)}A38 38 0 0 1 ${onDial(25)}`, "gold", 13, LIT_LINE);
/**
 * Drawn upright, then turned 35 degrees clockwise. The hub comes last and covers the needle's
 * foot.
 */
export const needle = () =>
  group(shape("M46 58 50 24 54 58Z", "plum"), `rotate(35 ${DIAL.x} ${DIAL.y})`) +
  disc(DIAL.x, DIAL.y, 8, "plum");

/** Bars on a floor, by their heights; the last one is gold. */
export const bars = (heights: number[], { left = 22, right = 78, floor = 84 } = {}) =>
  heights
    .map((height, index) => {
      // Four bars share 56 units by default, so each has room for 14: a bar 10.64 wide with 1.68
      // free on either side. An empty list never gets here and gives an empty string.
      const room = (right - left) / heights.length;
      const x = left + (index + 0.12) * room;
      const ink = index === heights.length - 1 ? "gold" : "wine";
      return box(x, floor - height, room * 0.76, height, Math.min(6, room * 0.3), ink);
    })
    .join("");
export const target = (ink: Colour = "wine") =>
  disc(50, 52, 40, ink) + disc(50, 52, 28, "paper") + disc(50, 52, 16, ink);
/** It sticks in the target's middle. */
export const dart = () =>
  line("M50 52 78 24", "gold", 7) + shape("M72 30 74 14 86 6 86 18 98 18 90 30Z", "gold");
