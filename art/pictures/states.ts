/** States and empty screens: she comes only where somebody has to comfort or explain. */
import { drawn, prop, says, she } from "../actors";
import { figure, type Pictures, under } from "../canvases";
import { CREAM } from "../inks";
import * as n from "../nouns";
import { box, corners, line, on, shape } from "../shapes";

/**
 * The corners are joined with L, so the first follows M and the others are reached by straight
 * lines, with Z closing the last edge. The inner radius of 34 against 45 is what makes the spikes;
 * nearer values would flatten them towards a plain round shape. It is a finished string built once
 * on loading, and dialog-tension puts it in front of its bubble in the sum so that it paints
 * behind it. There the bubble is scaled to 0.72, about 36 to each side, which lets the points of
 * the burst show around it.
 */
const burst = shape(`M${corners(12, 45, { inner: 34 }).join("L")}Z`, "#c8552f");

/**
 * Figures stand their parts on a floor, and up lifts one off it: in dialog-trust the handshake has
 * size 56 and is raised by 2, so the heart begins at 58, right above it. Signs on a page or a
 * bubble are joined into the noun before it is placed, so they turn and scale with it. In the
 * error bubble the exclamation mark sits at x 42, not 50, to leave room for the jagged crack
 * between 61 and 73. The wave of voice-short ends in two zeros, and the grey dots at x 80 fill
 * that silent end. The last four keys are full paths, outside both groups.
 */
export const states: Pictures = {
  ...under("/states", {
    "analysis-wait": figure(
      drawn(n.page("paper", []) + on(n.wave(), 50, 54, 0.55), 24, 48),
      she("think", 62, 70),
      prop("lens", 26, 30, { up: 20 }),
    ),
    comeback: figure(prop("sun", 22, 32, { up: 6 }), she("wave", 60, 72)),
    "not-heard": figure(
      drawn(n.wave([10, 22, 14, 8], "gold"), 15, 24, { up: 34 }),
      she("listen", 60, 74),
    ),
    "loading-mascot": figure(
      drawn(n.dots("gold", 9), 17, 26, { up: 52 }),
      she("listen", 58, 74, { eye: "shut" }),
    ),
    "round-done": figure(
      drawn(n.badge(n.tick("paper"), "teal"), 20, 32),
      she("cheer", 60, 70, { up: 3 }),
    ),
    "voice-short": figure(
      drawn(n.wave([26, 54, 70, 30, 0, 0], "wine"), 50, 60, { up: 12 }),
      drawn(n.dots("grey", 5), 80, 26, { up: 29 }),
    ),
    "off-topic": figure(prop("target", 66, 56), says("", 26, 34, { up: 46 })),
    "analysis-lost": figure(
      prop("wind", 24, 34, { up: 18 }),
      drawn(n.page(), 64, 56, { up: 16, turn: 14 }),
    ),
  }),
  ...under("/empty", {
    mic: figure(prop("mic", 50, 78)),
    favorites: figure(
      drawn(n.card("paper", on(n.outlineHeart(), 50, 50, 0.42)), 50, 104, { up: -4, width: 70 }),
    ),
    history: figure(drawn(n.folder(), 46, 92), drawn(n.clock(), 80, 42)),
    notifications: figure(prop("bell", 46, 78, { turn: -10 }), drawn(n.moon(), 84, 28, { up: 60 })),
    offline: figure(
      drawn(n.cloud(), 58, 92, { up: 18, air: true }),
      drawn(n.cross(), 58, 38, { up: 42, air: true }),
      prop("plug", 16, 36, { turn: 62 }),
    ),
    search: figure(
      drawn(n.page("paper", []), 42, 88, { turn: -4 }),
      prop("lens", 68, 56, { up: 4 }),
    ),
    error: figure(
      drawn(
        n.bubble(
          "wine",
          on(n.exclaim("paper"), 42, 42, 0.46) + line("M70 13 61 28 73 38 63 54 69 71", CREAM, 3),
        ),
        50,
        94,
        { up: 4 },
      ),
    ),
    courses: figure(
      drawn(
        box(6, 74, 88, 9, 4, "bronze") +
          box(14, 82, 8, 12, 3, "bronze") +
          box(78, 82, 8, 12, 3, "bronze") +
          on(n.card("paper", on(n.play(), 50, 50, 0.46)), 50, 50, 0.74),
        50,
        98,
      ),
    ),
    podcasts: figure(prop("mic", 50, 72), prop("headphones", 50, 62, { up: 33 })),
    "daily-cap": figure(prop("battery", 22, 42), she("asleep", 60, 77)),
  }),
  "/trainers/speech/result-done":
    on(n.lectern(), 46, 50, 0.9) + on(n.badge(n.tick("paper", 15), "teal"), 78, 76, 0.4),
  "/trainers/v5/streak-flame": figure(prop("fire", 50, 84)),
  "/trainers/v6/dialog-tension":
    burst + on(n.bubble("wine", on(n.bolt(), 50, 42, 0.5)), 50, 54, 0.72),
  "/trainers/v6/dialog-trust": figure(
    prop("handshake", 50, 56, { up: 2 }),
    drawn(n.heart(), 50, 30, { up: 58 }),
  ),
};
