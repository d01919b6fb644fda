/** Diction: modes, tempo and ratings. */
import { layers, type Pictures, piece, under } from "../canvases";
import { CREAM } from "../inks";
import * as n from "../nouns";
import { box, disc, LIT_LINE, line, on } from "../shapes";

/** One of the three bars of a pause, which arrive one by one. */
const bar = (index: 0 | 1 | 2) => box(39.4 + index * 7.6, 50, 6, 21, 2.6, "blue");
/**
 * A broad stroke makes the body, and a thin darker one along the same bends makes the crease, so
 * the two curves have to change together. The crease must come second or the body would cover it.
 * It goes over a mouth drawn without a tongue, starting at 60 inside the gap and hanging down
 * across the lower lip.
 */
const twistedTongue =
  line("M49 60C66 68 34 76 52 88", "#d0747a", 19, LIT_LINE) +
  line("M49 62C58 68 42 75 50 82", "#a94a56", 2.6);

/**
 * The tone is raised to y = 40, where its swing of 12 keeps it between 28 and 52, so that the
 * lower right is free for the badge. This rating and the next two are constants because two sets
 * of names show the same drawings.
 */
const clean = n.hum("teal", { y: 40 }) + on(n.badge(n.tick("paper", 18), "teal"), 72, 74, 0.4);
/**
 * Two short tones with a break from 40 to 60, even about the middle. Each still has four
 * half-waves, now only 31 / 4 = 7.75 wide, so they look hurried beside the unbroken tone.
 */
const stumbling = n.hum("gold", { left: 9, right: 40 }) + n.hum("gold", { left: 60, right: 91 });
/**
 * The pale tone is painted first and the wine one over it, 14 higher. Their swings cover 48 to 72
 * and 34 to 58, so they overlap by 10 and read as one smeared line.
 */
const blurred = n.hum("#d9aba6", { y: 60 }) + n.hum("wine", { y: 46 });

/**
 * Plain markup here becomes an icon later, while a picture in layers keeps its parts apart so that
 * they can move. The layer keys are part of the contract: the tests join them to the picture's
 * name with a hyphen, and a layer that no file shows fails there. The two pause pictures differ
 * only in this, one moving all three bars together and the other each by itself. The bars start at
 * 39.4, 47 and 54.6 and end at 60.6, so they are centred on 50. In the first mode, the gold box is
 * a separate layer over a grid with a gap.
 */
export const diction: Pictures = {
  ...under("/diction", {
    "modes-v2/sequence":
      on(n.tile("А"), 20, 50, 0.42) +
      on(n.tile("О", "blue"), 50, 50, 0.42) +
      on(n.tile("У"), 80, 50, 0.42),
    "modes-v2/coordination": on(n.gear("blue"), 36, 40, 0.7) + on(n.gear("gold"), 68, 66, 0.6),
    "modes-v2/rhythm":
      on(n.metronome("blue"), 40, 50) +
      on(n.tile("Р"), 82, 30, 0.3, 8) +
      on(n.tile("А", "gold"), 84, 64, 0.3, -6),
    "modes-v2/text-pause": n.page("paper", [32]) + on(n.pause("blue"), 50, 60, 0.36),
    "actions/tempo-slow": piece("snail"),
    "actions/tempo-normal": piece("shoe"),
    "actions/tempo-fast": n.bolt(),
    "round/round-summary": n.cards("paper", on(n.tick(), 50, 50, 0.4)),
    "v11/rate-clean": clean,
    "v11/rate-stumble": stumbling,
    "v11/rate-blur": blurred,
    "v6/rate-clean": clean,
    "v6/rate-stumble": stumbling,
    "v6/rate-blurred": blurred,
    "guide-part": box(6, 36, 88, 28, 10, "paper") + box(6, 36, 32, 28, 10, "blue"),
    "guide-whole": box(6, 36, 88, 28, 10, "blue"),
    "self-rating/self-rating-skipped": n.upright("grey", line("M40 50H60", CREAM, 7)),
    "v11/fast-open": n.lock("gold", { isOpen: true }) + on(n.bolt("paper"), 50, 68, 0.34),

    "modes-v3/diction-mode-all": layers({
      base: n.grid("blue", { hasGap: true }),
      move: box(54, 12, 34, 34, 9, "gold"),
    }),
    "modes-v3/diction-mode-complex": layers({
      base: on(n.gear("blue"), 26, 64, 0.54) + on(n.gear("gold"), 74, 64, 0.54),
      move: on(n.tile("Р"), 50, 27, 0.54),
    }),
    "modes-v3/diction-mode-texts": layers({
      base: n.page("paper", [32]),
      move: bar(0) + bar(1) + bar(2),
    }),
    "modes-v3/diction-mode-texts-v2": layers({
      base: n.page("paper", [32]),
      "pause-1": bar(0),
      "pause-2": bar(1),
      "pause-3": bar(2),
    }),
    "modes-v3/diction-mode-tongue": layers({
      base: n.mouth(0.6, { hasTongue: false }),
      move: twistedTongue,
    }),
    "self-rating/self-rating-clean": layers({
      base: n.hum("teal", { y: 42, swing: 13, left: 8, right: 92 }),
      move: on(n.tick("gold", 17), 81.5, 77.5, 0.4),
    }),
    "self-rating/self-rating-broken": layers({
      base: line("M8 50q9-26 18 0t16 4", "gold", 8) + line("M66 46q7-16 14 0t12 4", "gold", 8),
      move: line("M45 66q6-15 12 0", "wine", 8),
    }),
    "self-rating/self-rating-blur": layers({
      base: n.hum("wine", { y: 44, left: 8, right: 92 }),
      move: n.hum("#d9aba6", { y: 60, left: 8, right: 92 }),
    }),
    "actions/diction-read-aloud": layers({
      base: on(n.book("blue"), 34, 52, 0.68),
      "move-1": n.arc(0),
      "move-2": n.arc(1),
      "move-3": n.arc(2),
    }),
    "actions/diction-record-listen": layers({
      base: n.headphones("blue"),
      move: disc(50, 66, 14, "wine"),
    }),
    "actions/diction-share": layers({
      base: on(n.upright("blue"), 38, 54, 0.92),
      move: on(n.arrow("gold", -40, 15), 68, 34, 0.66),
    }),
  }),
};
