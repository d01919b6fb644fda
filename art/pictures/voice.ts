/** The voice warm-up: a mouth or a head, and in teal what the voice does. */
import { prop, she } from "../actors";
import { figure, type Pictures, piece, stage, under } from "../canvases";
import * as n from "../nouns";
import { box, disc, line, on } from "../shapes";

/**
 * The rings share one middle, so only the radius and the strength change from one to the next.
 * With no fill, an outer ring does not cover what lies inside it. The three in use have radii 46,
 * 38 and 30 with opacity 0.3, 0.5 and 0.7, so the sound fades by even steps as it spreads. The
 * middle is 47 from the left edge, which makes 46 about the widest ring that fits.
 */
const soundRing = (radius: number, opacity: number) =>
  `<circle cx="47" cy="48" r="${radius}" fill="none" stroke="#62a697" stroke-width="2.4" opacity="${opacity}"/>`;

/**
 * The number given to the mouth goes from 0 in the humming pictures to 1 in yawn-sigh, and
 * moy-may-mey sets 0, 0.8 and 0.35 side by side. In step-range the blocks are all 14 high and
 * climb by 14, so the foot of each is level with the top of the one before: the second spans 60 to
 * 74 and the first starts at 74. The last picture calls stage directly, to set its own width and
 * floor. Its parts are given as a list, where the rings are wrapped in a function that takes no
 * arguments and so gives the same string at each call.
 */
export const voice: Pictures = {
  ...under("/trainers/voice", {
    hum: on(n.mouth(0), 50, 36, 0.72) + n.hum("teal", { y: 80, swing: 5 }),
    "hum-open": on(n.mouth(0), 28, 50, 0.5) + on(n.mouth(0.8), 74, 50, 0.54),
    "step-breathing": on(n.mouth(0.15), 26, 58, 0.5) + on(n.air(), 66, 44, 0.66),
    "step-resonance": n.arcs("gold", 2, 30, -1) + on(n.profile(), 66, 52, 0.74),
    "step-range":
      box(10, 74, 20, 14, 5, "teal") +
      box(30, 60, 20, 14, 5, "teal") +
      box(50, 46, 20, 14, 5, "teal") +
      box(70, 32, 20, 14, 5, "gold") +
      disc(80, 18, 9),
    "la-la": figure(prop("note", 16, 26, { up: 50 }), she("sing", 58, 76)),
    "bom-bom": on(n.bell(), 50, 50, 0.94, -14),
    "soft-siren":
      on(n.mouth(0.4), 28, 50, 0.5) + line("M54 62C62 18 72 18 76 50 80 82 88 82 94 40", "teal", 7),
    "buzz-z": on(n.mouth(0.15), 34, 66, 0.58) + piece("mosquito", 74, 30, 44),
    "buzz-zh": piece("beetle", 38, 62, 56) + on(n.bulb(), 74, 32, 0.5),
    "chewing-hum": on(n.mouth(0), 38, 60, 0.66) + piece("apple", 76, 30, 40),
    "straw-u": piece("straw", 50, 50, 84),
    "moy-may-mey":
      on(n.mouth(0), 18, 50, 0.34) +
      on(n.mouth(0.8), 50, 50, 0.36) +
      on(n.mouth(0.35), 82, 50, 0.34),
    "whisper-voice": n.wave([8, 16, 28, 44, 62, 80], "teal"),
    nyam: on(n.mouth(0.5), 40, 56, 0.68) + piece("spoon", 76, 28, 40),
    "vowel-glide": on(n.mouth(0.5), 30, 36, 0.5) + line("M10 84C40 84 56 70 90 34", "teal", 7),
    "lip-trill":
      on(n.mouth(0.12), 40, 54, 0.68) +
      disc(80, 34, 6, "teal") +
      disc(88, 54, 6, "teal") +
      disc(78, 72, 6, "teal"),
    "buzz-v": piece("scooter", 50, 38, 66) + n.hum("teal", { y: 84, swing: 5 }),
    "hum-count": on(n.mouth(0), 28, 50, 0.5) + piece("hand", 74, 50, 50),
    "nasal-n":
      on(n.profile(), 40, 52, 0.86) +
      on(n.halo(), 72, 46, 0.34) +
      on(n.arcs("teal", 2, 20), 88, 44, 0.5),
    "ng-hum": n.profile() + on(n.bell(), 45, 40, 0.46),
    "vi-vi": n.whistle(),
    "yawn-sigh": on(n.mouth(1), 27, 52, 0.52) + on(n.air(), 74, 50, 0.56),
  }),
  "/trainers/intro/voice-resonance-base": stage("voice-warmup", { width: 100, floor: 96 }, [
    () => soundRing(46, 0.3) + soundRing(38, 0.5) + soundRing(30, 0.7),
    she("sing", 52, 74, { beak: 0, far: null, up: 6 }),
  ]),
};
