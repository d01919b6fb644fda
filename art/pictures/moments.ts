/** Ceremonies, moments and support, in layers: what stands still, what arrives, what glows. */
import { HATS, prop, she } from "../actors";
import { figure, layers, type Pictures, under } from "../canvases";
import { word } from "../letters";
import * as n from "../nouns";
import { box, disc, flat, group, line, on, ring, shape } from "../shapes";

/**
 * Two strips, each 20 wide at the top, that slant inwards to the same foot between x = 44 and 56.
 * The blue one is painted second and so lies over the wine one where they cross. The foot at 32
 * reaches just past the top of the medal at 31.5, which leaves no gap between them.
 */
const ribbon = shape("M26 4H46L56 32H44Z", "wine") + shape("M74 4H54L44 32H56Z", "blue");
/**
 * A full gold disc, not a hollow ring: it runs from 31.5 to 96.5 in height, and only its rim shows
 * once the face lies on it.
 */
const medalRing = disc(50, 64, 32.5, "gold");
/**
 * Shares the centre 50, 64 with the gold disc, and its radius of 25 leaves a rim of 7.5. Move both
 * together, and keep the face after the disc in joined markup, or the disc hides it.
 */
const medalFace = flat(50, 64, 25, "#7a1f2e") + on(n.star(), 50, 64, 0.42);
/** A phone that asks for something, with the button that her wing reaches for. */
const asking = (sign: string, x = 32) =>
  on(
    n.phone(sign + line("M39 50H61M42 57H58", n.WRITING, 3.4) + box(37, 64, 26, 10, 4, "teal")),
    x,
    50,
    0.98,
  );
/**
 * Three frames of one movement, spread into both v2 entries below. Her place and size, 74 and 48,
 * are the same in each, so only the far wing and at last the beak change; alter one frame alone
 * and she would jump. The phone stands at x = 32 by default to leave her this side, with its teal
 * button about 69 down. The first permission picture has no bird and therefore centres its phone
 * at 50.
 */
const reaching = {
  "mascot-f01": figure(she("calm", 74, 48)),
  "mascot-f02": figure(she("calm", 74, 48, { far: [-12, 1] })),
  "mascot-f03": figure(she("calm", 74, 48, { far: [-3, 1.36], beak: 0.4 })),
};

/**
 * Layers that belong together must share one frame. The lit filament is wrapped in the same shift
 * and scale of 0.8 as the bulb, so its points can be given in the bulb's own coordinates.
 * "support-hero" draws the same bird twice at 50 and 80, once whole and once as the wing alone.
 * The handle of "day-stamp" is drawn around the origin, and SVG applies the rightmost transform
 * first: it tilts by 32 degrees, then travels to 76 32. In "faq-home-screen" the moving tile at
 * 51, 36 fills the free fourth place of the grid.
 */
export const moments: Pictures = {
  ...under("/rituals", {
    "layers/course-complete/course-complete": layers({
      books: figure(prop("books", 50, 32)),
      mascot: figure(she("cheer", 53, 52, { legs: "stand", up: 30 })),
      cap: figure(prop("cap", 46, 22, { up: 74, turn: -8 })),
      scroll: figure(prop("scroll", 14, 22, { up: 52, turn: 30 })),
      "scroll-open": figure(prop("scroll", 14, 30, { up: 48 })),
    }),
    "layers/guru/guru": layers({
      glow: n.halo(),
      steps: box(10, 84, 80, 12, 4, "gold") + box(26, 72, 48, 14, 4, "gold"),
      mascot: figure(she("cheer", 52, 45, { legs: "stand", up: 24 })),
      wreath: on(n.laurel("gold", 8), 48, 15, 0.27) + on(n.star(), 48, 15, 0.13),
    }),
    "streak-halo": layers({ base: on(n.flame(), 50, 50, 0.72), glow: n.halo() }),
    "analysis-ready": layers({ base: on(n.bulb(false), 50, 50, 0.8), "v3-glow": n.halo() }),
    "step-done": n.badge(n.tick("paper", 16), "gold", 0.66),
    "lesson-done": n.seal() + on(n.tick("paper", 15), 50, 50, 0.44),
    "analysis-ready-v2": layers({
      base: on(n.bulb(false), 50, 50, 0.8),
      "filament-lit": on(
        on(n.halo(), 50, 46, 0.56) + line("M42 42 47 50 53 42 58 50", "#e0901f", 5),
        50,
        50,
        0.8,
      ),
    }),
    "streak-halo-v2": layers({ base: on(n.flame(), 50, 50, 0.72), glow: n.halo() }),
    "achievement-medal": layers({ glow: n.halo(), base: ribbon + medalRing + medalFace }),
    "achievement-medal-v2": layers({
      glow: n.halo(),
      "ring-back": medalRing,
      "medal-front": medalFace,
      ribbon,
    }),
    "analysis-papers": layers({
      base:
        group(box(12, 14, 44, 78, 7, "grey"), "rotate(-7 34 54)") +
        group(box(34, 7, 50, 88, 7, "paper") + on(n.wave(), 59, 36, 0.38), "rotate(1.15 50 50)"),
      move: line("M43 71H74M43 80H74M43 89H62", "#b98f78", 4.5),
    }),
    "weekly-confetti": layers({ move: n.confetti() }),
    "day-stamp": layers({
      ink: ring(40, 62, 27, "teal", 7) + on(n.tick("teal", 15), 40, 62, 0.52),
      base:
        `<ellipse cx="56" cy="92" rx="34" ry="5" fill="url(#floor)"/>` +
        box(70, 78, 26, 12, 4, "plum"),
      move: group(
        box(-19, 12, 38, 13, 5, "wine") +
          box(-5.5, -8, 11, 22, 3, "gold") +
          disc(0, -13, 10, "gold"),
        "translate(76 32) rotate(32)",
      ),
    }),
  }),
  ...under("/support", {
    "support-hero": layers({
      base: figure(she("calm", 50, 80, { wears: HATS.headset, wing: [0, 0] })),
      move: figure(she("calm", 50, 80, { wing: [146, 1.2], only: "wing" })),
      glow: `<circle cx="50" cy="50" r="44" fill="none" stroke="#f6d890" stroke-width="7" opacity=".7" filter="url(#soft)"/>`,
    }),
    "faq-contact": layers({ base: n.envelope(), move: on(n.plane("gold"), 70, 26, 0.56) }),
    "status-wait": layers({ base: n.bubble("paper", on(n.hourglass(), 50, 42, 0.44)) }),
    "status-answer": layers({ base: n.bubble("paper", on(n.tick(), 50, 42, 0.5)) }),
    "status-closed": layers({ base: n.envelope() }),
    "faq-home-screen": layers({
      base: n.phone(
        box(33.5, 18, 15, 15, 4.5, "blue") +
          box(51, 18, 15, 15, 4.5, "teal") +
          box(33.5, 36, 15, 15, 4.5, "gold"),
      ),
      move: box(51, 36, 15, 15, 4.5, "wine"),
    }),
    "status-turn": layers({ base: n.bubble("paper", on(n.arrow("gold", 90, 16), 50, 42, 0.52)) }),
    "status-cancel": layers({
      base: ring(50, 50, 37, "grey", 12) + line("M26 74 74 26", "grey", 12),
    }),
  }),
  ...under("/moments", {
    "remind-bell": layers({
      base:
        box(34, 5, 32, 8, 4, "plum") +
        line("M50 10V20", "plum", 6) +
        line("M12 38Q4 52 12 66M88 38Q96 52 88 66", "gold", 6.5),
      move: on(n.bell(), 50, 56, 0.82),
    }),
    "voice-compare": layers({
      glow: on(n.halo(), 54, 50, 0.9),
      base: n.wave([10, 22, 34, 18, 26, 12], "#cba89a", { y: 54, left: 8, right: 38 }),
      move: n.wave([26, 50, 76, 40, 62, 84, 48, 30], "wine", { left: 48, right: 94 }),
    }),
    "week-two": layers({
      base: on(n.calendar("wine", word("2", 50, 80, 34)), 50, 58, 0.82),
      move: on(n.flame(), 50, 31, 0.42),
    }),
  }),
  ...under("/firstrun/mic", {
    "onboarding-mic-permission": layers({
      base: asking(on(n.mic(), 50, 34, 0.2), 50),
      move: on(n.mic(), 50, 62, 0.6),
    }),
    "onboarding-mic-permission-v2": layers({ base: asking(on(n.mic(), 50, 34, 0.2)), ...reaching }),
    "onboarding-mic-denied-v2": layers({
      base: asking(on(n.mic("grey"), 50, 34, 0.2) + line("M41 25 59 43", "wine", 4)),
      ...reaching,
    }),
  }),
};
