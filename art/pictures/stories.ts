/** Stories, highlights and course art. Some are SVG files, so they keep to drawn nouns. */
import { drawn, prop, she } from "../actors";
import { figure, type Pictures, under } from "../canvases";
import { CREAM, type Hex } from "../inks";
import * as n from "../nouns";
import { box, disc, line, on, shape } from "../shapes";

/** A noun on a ground of its own, under the lamp; what is smaller stands behind it. */
const lit = (ground: Hex, noun: string, smaller = "") =>
  `<path d="M0 0H100V100H0Z" fill="${ground}"/><path d="M38-4H62L92 100H8Z" fill="${CREAM}" opacity=".7" filter="url(#soft)"/>${on(smaller, 70, 32, 0.42)}${on(noun, 48, 56, 0.62)}`;

/**
 * A noun handed to lit may overstep its own 100 units, because it is scaled before it lands on the
 * ground. The discs of faq-streak-cover lie at y 104, below the flame, yet at 0.62 about a middle
 * of 56 they come to 56 + 54 × 0.62, about 89.5, still on the square. Five gold and two grey discs
 * keep a step of 12 across both lists. In art/voice-steps the marks near 35 and 65 fall midway
 * between pictures at 20, 50 and 80. The arches of the portal have radii 24 and 16, half their
 * widths of 48 and 32; change both together.
 */
export const stories: Pictures = {
  ...under("/highlights", {
    "faq-practice-cover": lit("#f6e3c1", n.calendar("wine", on(n.tick(), 50, 64, 0.44)), n.sun()),
    "faq-remind-cover": lit("#f6ecee", n.bell(), n.clock()),
    "faq-streak-cover": lit(
      "#fbf1e3",
      n.flame() +
        [14, 26, 38, 50, 62].map((x) => disc(x, 104, 4, "gold")).join("") +
        [74, 86].map((x) => disc(x, 104, 4, "grey")).join(""),
    ),
    "faq-knowledge-cover": lit("#eaeeeb", n.books(), n.headphones("gold")),
    "art/voice-private": figure(drawn(n.lock(), 74, 40), prop("mic", 36, 66)),
    "art/support": figure(
      drawn(n.bubble("paper", on(n.heart(), 50, 42, 0.42)), 50, 56, { up: 10 }),
      drawn(n.headset(), 50, 78, { up: 6, air: true }),
    ),
    "art/retell-review": figure(
      drawn(
        n.page("paper", []) +
          [32, 52, 72]
            .map((y) => on(n.tick(), 34, y, 0.2) + line(`M46 ${y}H66`, n.WRITING, 5))
            .join(""),
        50,
        80,
      ),
    ),
    "art/week-growth": figure(
      drawn(n.bars([26, 42, 58, 76], { left: 12, right: 88, floor: 92 }), 46, 70),
      prop("sprout", 82, 26),
    ),
    "art/week-quote": figure(
      drawn(n.card("paper", on(n.quotes(), 50, 50, 0.6)), 50, 84, { up: 2 }),
    ),
    "art/week-days": figure(drawn(n.calendar("wine", on(n.tick("gold"), 50, 64, 0.46)), 50, 82)),
    "stories-v3/covers/speech": n.lectern(),
    "stories-v3/covers/tongue": on(n.mouth(0.7), 44, 60, 0.8) + on(n.tile("Р"), 80, 22, 0.32, 10),
    "stories-v3/covers/trainer":
      on(n.die(), 42, 60, 0.72, -10) + on(n.bubble("gold"), 76, 24, 0.42),
    "stories-v3/covers/knowledge": n.markedBook(),
    "stories-v3/covers/courses":
      on(n.card("gold"), 58, 40, 0.88) +
      on(n.card("wine", on(n.play("paper"), 50, 50, 0.46)), 46, 56, 0.92),
    "stories-v3/covers/guide": figure(she("wave", 60, 72), prop("compass", 20, 34)),
    "art/retell-round": figure(
      drawn(n.page(), 42, 78),
      drawn(n.curtain("green"), 42, 64, { up: 20, air: true }),
      prop("stopwatch", 82, 36),
    ),
    "art/voice-steps":
      on(n.air(), 20, 50, 0.34) +
      on(n.mouth(0), 50, 50, 0.3) +
      on(n.bars([20, 38, 56, 74], { left: 10, right: 90, floor: 88 }), 80, 46, 0.34) +
      line("M35 50H36M65 50H66", "gold", 4),
    "stories-v3/covers/diagnosis": on(n.nametag("blue"), 60, 60, 0.74) + on(n.mic(), 26, 46, 0.8),
    "stories-v3/covers/faq_talsa":
      on(n.armchair("teal"), 27, 66, 0.56) +
      on(n.armchair("wine"), 73, 66, 0.56) +
      on(n.bubble("gold", on(n.dots("wine"), 50, 42, 0.6)), 50, 24, 0.42),
    "stories-v3/covers/practice": n.dumbbell(),
    "stories-v3/covers/profile":
      on(
        n.card("paper", on(n.person(), 34, 50, 0.44) + line("M58 42H76M58 56H70", n.WRITING, 6)),
        48,
        46,
        1,
      ) + on(n.medal(), 78, 72, 0.44),
    "stories-v3/covers/situation":
      on(n.bubbles("wine", "blue"), 50, 34, 0.68) + on(n.handshake(), 50, 78, 0.62),
  }),
  "/course-art-portal":
    shape("M26 92V44A24 24 0 0 1 74 44V92Z", "gold") +
    `<path d="M34 92V46A16 16 0 0 1 66 46V92Z" fill="#fff3cf"/>` +
    box(14, 86, 72, 7, 3, "paper") +
    box(22, 79, 56, 7, 3, "paper"),
  "/course-art-column":
    box(26, 14, 48, 9, 4, "paper") +
    box(34, 23, 32, 58, 3, "paper") +
    line("M42 27V77M50 27V77M58 27V77", "#dcc3a4", 2.4) +
    box(24, 81, 52, 10, 4, "paper") +
    on(n.note("wine"), 78, 74, 0.3, 8),
  "/course-art-tools":
    on(n.mic("paper"), 34, 46, 0.72) +
    on(n.metronome(), 74, 58, 0.5) +
    on(n.note("teal"), 50, 80, 0.3),
  "/course-art-ornament":
    n.laurel("gold", 8, 38) + on(n.wave([24, 46, 72, 90, 72, 46, 24], "paper"), 50, 50, 0.5),
};
