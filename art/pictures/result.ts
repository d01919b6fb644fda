/** The rows of a result, each in layers that move. */
import { layers, under } from "../canvases";
import { CREAM, DARK_WINE } from "../inks";
import * as n from "../nouns";
import { box, disc, line, on, shape } from "../shapes";

/**
 * Each row splits its picture into the same three layers: base for what stays, move for the part
 * that can shift alone, glow for the light. A part meant to move must stay out of the base string,
 * or a still copy would remain beneath it. Within one string later shapes paint over earlier ones,
 * so in row-share the envelope box from y 52 covers the foot of the flap, which ends at 56.
 * Positions are worked out by hand: in row-compare the boxes end at 46 and begin at 52, and the
 * arrow sits at 49, midway. The light of row-examples needs a filter with the id soft in the page.
 */
export const result = under("/result", {
  "row-numbers": layers({ base: n.dial(), move: n.needle(), glow: n.halo() }),
  "row-speech": layers({
    base: on(n.bubble(), 48, 52, 0.94),
    move: line("M33.5 41.4H62M33.5 48.3H62M33.5 55.2H52", DARK_WINE, 4.4),
    glow: n.halo(),
  }),
  "row-compare": layers({
    base:
      box(8, 20, 38, 56, 8, "grey") +
      box(52, 20, 38, 56, 8, "wine") +
      line("M61 45H77M61 55H71", CREAM, 5),
    move: on(n.arrow("gold", 0, 15), 49, 76, 0.42),
    glow: n.halo(),
  }),
  "row-details": layers({ base: n.page(), move: on(n.lens(), 65, 57, 0.62), glow: n.halo() }),
  "row-facts": layers({
    base: n.page("paper", [30, 42, 54, 66]),
    move: on(n.lens("teal"), 55, 55, 0.62),
    glow: n.halo(),
  }),
  "row-examples": layers({
    base: on(n.lamp(), 46, 48, 0.94) + line("M62 74H90M62 87H80", "#b98f78", 6),
    move: on(n.spark(), 82, 22, 0.34),
    glow: `<path d="M50 46 72 30 98 68V92H56Z" fill="#ffd98a" opacity=".4" filter="url(#soft)"/>`,
  }),
  "row-prep": layers({ base: n.note(), move: on(n.pencil(), 62, 58, 0.62), glow: n.halo() }),
  "row-rate": layers({
    base:
      on(n.card("paper"), 50, 46) +
      [28, 50, 72].map((x) => on(n.star("grey"), x, 37, 0.24)).join(""),
    move: on(n.star(), 35, 68, 0.5),
    glow: n.halo(),
  }),
  "row-share": layers({
    base:
      shape("M14 56 50 34 86 56Z", "bronze") +
      box(12, 52, 76, 40, 8, "paper") +
      line("M20 60 50 78 80 60", n.WRITING, 5),
    move: on(n.plane("gold"), 50, 44, 0.8),
    glow: n.halo(),
  }),
  "row-save": layers({ base: n.page(), move: on(n.bookmark(), 50, 49, 0.84), glow: n.halo() }),
  "row-listen": layers({
    base: on(n.headphones(), 50, 50, 0.74),
    move: on(n.wave([20, 34, 20], "gold"), 50, 58, 0.3),
    glow: n.arcs("gold", 1, 11, -1) + n.arcs("gold", 1, 89),
  }),
  "row-path": layers({
    base: line("M16 86C50 88 52 70 36 64 18 56 40 44 66 46", "gold", 9),
    move: on(n.flag(), 76, 27, 0.46),
    glow: on(n.halo(), 74, 26, 0.6),
  }),
  "row-guest": layers({
    base:
      box(8, 24, 84, 52, 9, "gold") + disc(29.2, 47.2, 12, "paper") + on(n.person(), 66, 52, 0.4),
    move: on(n.tick("teal", 16), 29.2, 47.2, 0.17),
    glow: n.halo(),
  }),
  "row-expert": layers({
    base: n.person("plum"),
    move: line("M66 66 90 16", "gold", 7) + disc(90, 16, 6),
    glow: n.halo(),
  }),
});
