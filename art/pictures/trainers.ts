/** Small icons of the trainers: modes, topics, actions, the teleprompter. */
import { layers, type Pictures, piece, under, withLayers } from "../canvases";
import { CREAM } from "../inks";
import { word } from "../letters";
import * as n from "../nouns";
import { box, disc, line, on, shape } from "../shapes";

/**
 * The cloth is 72 by 48, cut into four columns of 18 and three rows of 16. Only the six dark
 * squares are drawn: at x 16 and 52 in the first and last rows, at 34 and 70 in the middle one.
 * The light squares are the paper box showing through, so the box has to come before the path.
 * Moving or resizing the cloth means working out the squares anew, since their places are written
 * into the path. The pole comes first and the cloth overlaps its right edge, which leaves no gap
 * between them.
 */
const chequeredFlag =
  line("M14 8V94", "gold", 7) +
  box(16, 12, 72, 48, 4, "paper") +
  '<path fill="#50303f" d="M16 12h18v16h-18ZM52 12h18v16h-18ZM34 28h18v16h-18ZM70 28h18v16h-18ZM16 44h18v16h-18ZM52 44h18v16h-18Z"/>';

/**
 * Where withLayers is used, a still picture comes first and the moving parts after it, and the two
 * need not match: the microphone of erudition/rec-mic is centred in the still one but shifted to
 * 38 in base, to make room for the arcs on its right. In more-all-modes the grid is asked for a
 * gap, and the gold box is the tile that fills it. The table of situation-meeting follows the
 * person in the sum, so it hides the body from y 62 to 76. Both erudition and retell have a
 * rec-mic; only the folder in front tells them apart. Keys mix hyphens and underscores, so copy
 * them exactly.
 */
export const trainers: Pictures = {
  ...under("/trainers/modes", {
    diction: on(n.mouth(0.7), 44, 58, 0.84) + on(n.tile("А"), 80, 22, 0.34, 10),
    impromptu: on(n.die(), 40, 60, 0.7, -8) + on(n.bubble("gold"), 72, 28, 0.46),
    persuasion: on(n.bubbles(), 50, 36, 0.78) + on(n.handshake(), 50, 80, 0.6),
    retell: n.closedBook("green") + on(n.bubble(), 74, 30, 0.44),
    teleprompter: n.screen("blue", line("M28 38H72M28 50H60", "#7396b0", 6)),
    voice_warmup: on(n.mouth(0.15), 26, 60, 0.5) + on(n.air(), 66, 44, 0.68),
    progress: n.card("paper", line("M26 64 44 50 56 58 76 34", "wine", 7)),
    structure:
      box(12, 54, 34, 34, 7, "gold") + box(54, 54, 34, 34, 7, "teal") + box(33, 14, 34, 34, 7),
    materials: n.books() + on(n.heart(), 78, 22, 0.34),
    ai_mentor: on(n.page(), 44, 52, 0.96) + on(n.spark(), 76, 26, 0.56),
    courses: n.page("paper", [72]) + on(n.play("teal"), 50, 48, 0.48),
    diction_finish: on(n.card("blue"), 50, 64, 0.9) + on(chequeredFlag, 54, 40, 0.78),
    diction_modes: n.grid("blue"),
    diction_prev: n.upright("blue", on(n.arrow("paper", 180), 50, 50, 0.46)),
    diction_today:
      on(n.upright("blue", line("M38 52H62M38 66H54", CREAM, 6)), 44, 54, 0.92) +
      on(n.sun(), 76, 28, 0.5),
    erudition:
      on(n.tile("А"), 34, 40, 0.66, -6) +
      on(n.tile("Я", "violet"), 62, 66, 0.66, 6) +
      on(n.stopwatch("gold"), 82, 24, 0.36),
    practice_day:
      on(n.sun(), 71, 28, 0.56) + on(n.calendar("wine", on(n.tick(), 50, 64, 0.44)), 44, 58, 0.84),
    self_presentation: on(n.nametag(), 39, 58, 0.78) + on(n.mic("wine"), 77, 44, 0.66),
    "more-all-modes": layers({
      base: n.grid("blue", { hasGap: true }),
      move: box(54, 12, 34, 34, 9, "gold"),
    }),
    "more-today": layers({ base: n.upright("blue"), move: on(n.sun(), 50, 46, 0.5) }),
    "more-example": layers({ base: n.book("blue"), move: piece("point", 28, 74, 40) }),
    "more-favorites": layers({ base: n.upright("blue"), move: on(n.heart("paper"), 50, 50, 0.44) }),
    "more-levels": layers({
      base: on(n.steps("blue"), 50, 58, 0.9),
      move: on(n.flag(), 82, 20, 0.4),
    }),
  }),
  ...under("/trainers/impromptu-topics", {
    ai_media: piece("robot"),
    business: n.bars([30, 50, 74]),
    cognition: n.bulb(),
    general: piece("globe"),
    rhetoric: n.target() + n.dart(),
    subjects: n.crate(),
    personality: n.person(),
    tech: piece("laptop"),
    other: disc(30, 36, 18, "wine") + disc(70, 36, 18, "gold") + disc(50, 70, 18, "teal"),
    beauty: piece("mirror"),
    econ: piece("scales", 46, 46, 86) + piece("coin", 78, 78, 38),
    edu: piece("cap"),
    evidence: piece("brain"),
    growth: piece("sprout"),
    history: piece("scroll"),
    media: piece("clapper"),
    paradoxes: n.infinity(),
    science: piece("microscope"),
    society_sys: piece("temple"),
    work: piece("briefcase"),
  }),
  ...under("/trainers/situations", {
    "deadline-request": n.calendar() + on(n.hourglass("gold"), 76, 68, 0.5),
    "difficult-question": n.bubble("paper", on(n.question(), 50, 42, 0.5)),
    "disagree-with-manager": n.bubbles("wine", "plum") + on(n.cross("paper", 17), 66, 35, 0.3),
    "job-interview": n.page() + piece("tie", 74, 70, 48),
    "new-contact": piece("handshake"),
    "presentation-opening": n.curtain() + on(n.screen("plum"), 50, 62, 0.5),
    "salary-negotiation": piece("money", 39, 59, 66) + on(n.arrow("teal", -90), 81, 46, 0.56),
  }),
  ...under("/trainers/entry-actions", {
    again: n.back(),
    more: n.dots(),
    "new-topic": n.card("paper", on(n.spark(), 50, 50, 0.52)),
    pick: piece("point"),
    save: n.bookmark() + on(n.plus("paper", 15), 50, 40, 0.44),
    spin: n.again(),
  }),
  ...under("/trainers/speech", {
    "more-text":
      on(n.page(), 44, 48, 0.96) + on(n.badge(n.plus("paper", 16), "teal"), 74, 74, 0.46),
    "rail-edit": n.pencil(),
    "rail-flip": on(n.arrow("wine"), 58, 32, 0.84) + on(n.arrow("gold", 180), 42, 68, 0.84),
    "rail-font": word("а", 27, 78, 42, "gold") + word("А", 66, 78, 60, "wine"),
    "rail-jump": on(n.arrow("wine", 90), 50, 38, 0.86) + line("M16 84H84", "gold", 11),
    "rail-moon": n.moon(),
    "rail-pause": n.pause(),
    "rail-play": n.play(),
    "rail-restart": n.back(),
    "rail-settings": n.sliders(),
    "rail-speed": n.dial() + n.needle(),
    "rail-sun": n.sun(),
    "situation-intro":
      on(n.person("blue"), 22, 72, 0.44) +
      on(n.person("teal"), 78, 72, 0.44) +
      piece("wave", 50, 40, 62),
    "situation-meeting":
      on(n.person(), 50, 38, 0.7) +
      box(6, 62, 88, 14, 6, "gold") +
      box(18, 74, 9, 18, 3, "bronze") +
      box(73, 74, 9, 18, 3, "bronze"),
    "situation-pitch": piece("rocket"),
    "situation-report":
      n.page("paper", []) + n.bars([18, 30, 44], { left: 31, right: 70, floor: 80 }),
    "situation-standup":
      on(n.person("blue"), 24, 68, 0.52) +
      on(n.person("teal"), 76, 68, 0.52) +
      on(n.person(), 50, 32, 0.52),
  }),
  ...under("/trainers/erudition", {
    "rec-mic": withLayers(n.mic(), {
      base: on(n.mic(), 38, 50),
      move: n.arc(0, 74, 36) + n.arc(1, 76, 36),
    }),
    "modes/erudition-mode-synonyms": layers({
      base: on(n.tile("А"), 27, 66, 0.62) + on(n.tile("Я"), 73, 66, 0.62),
      move: on(n.tile("О", "violet"), 50, 27, 0.62),
    }),
    "modes/erudition-mode-tale": layers({
      base: on(n.book("violet"), 50, 62, 0.86),
      move: piece("whale", 50, 30, 46),
    }),
  }),
  ...under("/trainers/retell", {
    reading: withLayers(n.book("green"), { base: n.book("green"), move: n.leaf() }),
    "rec-mic": n.mic(),
  }),
  "/trainers/flip-hint":
    on(n.phone(), 50, 50, 0.6) +
    line("M84 32A40 40 0 0 0 18 30M16 68A40 40 0 0 0 82 70", "gold", 8) +
    shape("M6 34 26 40 20 18Z", "gold") +
    shape("M94 66 74 60 80 82Z", "gold"),
  "/trainers/persuasion/goal": withLayers(n.target("violet") + n.dart(), {
    base: n.target("violet"),
    move: n.dart(),
  }),
};
