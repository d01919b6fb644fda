/** Steps of a speech, moving in parts. */
import { layers, type Pictures, piece, under } from "../canvases";
import { CREAM } from "../inks";
import * as n from "../nouns";
import { box, disc, flat, line, on, ring, shape } from "../shapes";

// What moves piece by piece stays within windows that the style sheet cuts: bars, dots and blocks.
const bars = {
  "bar-1": box(34, 57, 8, 18, 3),
  "bar-2": box(44, 49, 8, 26, 3),
  "bar-3": box(54, 39, 8, 36, 3, "gold"),
};
/**
 * The keys serve twice: stage-speech joins the values into one moving layer, while stage-speech-v2
 * spreads them so that each dot is a layer under its own name. Renaming a key therefore renames a
 * layer. With a radius of 5.8 and centres about 13 apart, only some 1.5 units lie between
 * neighbours, so a bigger dot would soon touch the next.
 */
const dots = {
  "dot-1": disc(36.7, 46.5, 5.8),
  "dot-2": disc(49.7, 46.5, 5.8),
  "dot-3": disc(62.9, 46.5, 5.8),
};
/**
 * Two blocks below and one on top, 2 units apart: the lower ones run from 17 to 49 and from 51 to
 * 83, and the upper one, from 34 to 66, is centred over that gap at 50. The lower blocks end at y
 * 82, exactly where the ground begins, so the pile and the ground have to be moved together.
 */
const blocks = {
  "block-left": box(17, 49, 32, 33, 7, "gold"),
  "block-right": box(51, 49, 32, 33, 7, "teal"),
  "block-top": box(34, 15, 32, 32, 7, "wine"),
};
/**
 * Turns named pieces into one string for pictures where they move as a whole. Values come out in
 * the order the keys were written, so a later piece paints over an earlier one. Joining with an
 * empty string matters, since the default would put commas between the shapes. An empty record
 * gives an empty string.
 */
const all = (pieces: Record<string, string>) => Object.values(pieces).join("");

/**
 * Its top at 82 is the line on which the lower blocks rest. The radius of 4.5 is half the height
 * of 9, which rounds the ends fully.
 */
const ground = box(6, 82, 88, 9, 4.5, "bronze");
/**
 * One place and one scale for the flag, the pole and the four cloth frames. They are drawn as
 * separate layers and fit only because they share these numbers; a frame placed on its own would
 * slip off the pole.
 */
const onHill = (noun: string) => on(noun, 56, 36, 0.62);
/**
 * The steps rise by 14, and each box reaches down to the same foot at 88: 74 + 14, 60 + 28, 46 +
 * 42, 32 + 56. Changing a top means changing its height as well. The ball of stage-range, centred
 * at 80 with radius 9.5, has its lowest point at 31.5, just above the gold step at 32.
 */
const stairs =
  box(10, 74, 20, 14, 5, "teal") +
  box(30, 60, 20, 28, 5, "teal") +
  box(50, 46, 20, 42, 5, "teal") +
  box(70, 32, 20, 56, 5, "gold");

/**
 * The -v2 pictures show the same art as their plain twins but give each moving piece a layer of
 * its own, so the layer names matter as much as the shapes. Base is written first and the pieces
 * are spread after it; a piece called base would replace it. In stage-hide the sheet starts at y
 * 36, so it covers the rows from 42 down and leaves the one at 30 in sight. In self-proof the
 * tick, 28 wide about 39, 28, spans 25 to 53 and 14 to 42, the free corner above the two low bars
 * and left of the gold one at 54.
 */
export const steps: Pictures = {
  ...under("/trainers/stages", {
    "stage-proof": layers({ base: n.upright("paper"), move: all(bars) }),
    "stage-proof-v2": layers({
      base: n.upright("paper"),
      ...bars,
    }),
    "stage-position": layers({ base: n.hill(), move: onHill(n.flag()) }),
    "stage-position-v2": layers({
      base: n.hill(),
      pole: onHill(n.flagpole()),
      "cloth-f01": onHill(n.cloth(0)),
      "cloth-f02": onHill(n.cloth(0.25)),
      "cloth-f03": onHill(n.cloth(0.5)),
      "cloth-f04": onHill(n.cloth(0.75)),
    }),
    "stage-book": layers({ base: n.book("green"), move: n.leaf() }),
    "stage-sign": layers({
      base: line("M50 14V92", "gold", 8) + box(34, 88, 32, 7, 3, "plum"),
      move: n.signboard("wine"),
    }),
    "stage-speech": layers({ base: on(n.bubble(), 50, 54.5), move: all(dots) }),
    "stage-speech-v2": layers({
      base: on(n.bubble(), 50, 54.5),
      ...dots,
    }),
    "stage-agreement": layers({ base: n.leftHand(), move: n.rightHand() }),
    "stage-reason": layers({ base: ground, move: all(blocks) }),
    "stage-reason-v2": layers({
      base: ground,
      ...blocks,
    }),
    "stage-objection": layers({
      base: on(n.shield("wine"), 36, 50, 0.82),
      move: line("M90 20 72 42 82 58", "gold", 7.5) + shape("M91 72 73 63 88 52Z", "gold"),
    }),
    "stage-hand": layers({
      base: disc(50, 50, 45, "gold") + flat(50, 50, 37, CREAM),
      move: on(n.hand(), 48, 40, 0.72, -8),
    }),
    "stage-hide": layers({
      base: n.page("paper", [30, 42, 54, 66, 78]),
      move:
        box(14, 36, 72, 52, 9, "wine") +
        line("M36 58Q50 70 64 58M42 66 39 72M50 68V74M58 66 61 72", CREAM, 4.5),
    }),
    "stage-breath": layers({ base: on(n.mouth(0.2), 27, 54, 0.52) + on(n.air(), 70, 48, 0.64) }),
    "stage-range": layers({ base: stairs, move: disc(80, 22, 9.5, "wine") }),
    "stage-resonance": layers({
      base:
        on(n.profile(), 29, 34.5, 0.66) +
        shape("M2 94C3 72 14 62 26 60H37C50 63 58 74 60 94Z", "plum"),
      move: n.hum("teal", { y: 45, swing: 5.4, left: 57, right: 84, width: 5 }),
    }),
  }),
  ...under("/trainers/b10", {
    bulb: n.bulb(false),
    "bulb-on": n.halo() + n.bulb(),
    mic: layers({ idle: piece("mic", 50, 50, 90), active: piece("mic", 50, 50, 90) }),
    "question-top": line("M33 34C33 14 68 14 68 36 68 52 50 50 50 64", "wine", 13),
    "question-dot": disc(50, 83, 8),
    dot: disc(50, 50, 30, "gold"),
    "card-one": n.upright("paper", on(n.person(), 50, 50, 0.4)),
    "card-two": n.upright("paper", on(n.spark(), 50, 50, 0.5)),
    "card-three": n.upright("paper", on(n.arrow("teal", -45), 50, 50, 0.46)),
    "record-done":
      ring(50, 50, 42, "gold", 6) +
      on(n.wave(), 50, 50, 0.58) +
      on(n.badge(n.tick("paper", 18), "teal"), 80, 80, 0.34),
  }),
  ...under("/trainers/self-b10", {
    "self-who": layers({ badge: n.nametag() }),
    "self-use": layers({ hand: n.hand(), gear: on(n.gear(), 60, 30, 0.56) }),
    "self-proof": layers({
      card: n.upright("paper"),
      ...bars,
      check: on(n.tick("teal", 16), 39, 28, 0.28),
    }),
    "self-next": layers({
      path: line("M14 88C52 90 56 72 36 66 16 58 38 46 66 50", "gold", 9),
      pole: line("M66 12V52", "plum", 6),
      flag: shape("M68 13C76 8 84 18 94 13V31C84 36 76 26 68 31Z", "wine"),
    }),
  }),
};
