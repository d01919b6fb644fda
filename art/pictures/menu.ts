/** The menu, and the switches of the trainers: each at rest and chosen. */
import { layers, type Pictures, pair, under } from "../canvases";
import { CREAM, DARK_WINE, type Hex, INKS } from "../inks";
import { word } from "../letters";
import * as n from "../nouns";
import { group, line, muted, on } from "../shapes";

/**
 * The keys are the names of the two states that tab draws. This pair serves each tab that passes
 * no inks of its own; "practice" passes one. A pair that is passed replaces this one whole and is
 * not merged with it, so it must name both inks.
 */
const ON_THE_BAR: Record<"idle" | "active", Hex> = { idle: "#6f5b60", active: CREAM };

/** A line icon in a box of 24: ink on the bar's paper, and light with its body filled on the wine pill. */
function tab(body: string, lines = "", { idle, active } = ON_THE_BAR) {
  // Stretches the box of 24 to the canvas of 100, a factor of about 4.17. The point 12 12 lands on
  // 50 50, and a stroke of 1.75 comes out about 7.3 wide, so widths and coordinates in tab are
  // always in units of the small box.
  const toCanvas = `scale(${100 / 24})`;
  // Body and lines are joined into one path without a separator, so lines must begin with its own
  // M. The body must come first: the small m that opens "courses" counts as absolute only at the
  // start of a path. Only the body is filled, since SVG would close an open stroke such as the
  // microphone's stand with a straight edge and flood it. The fill goes under the strokes, or it
  // would cover their inner half.
  return layers({
    idle: group(line(body + lines, idle, 1.75), toCanvas),
    active: group(
      `<path d="${body}" fill="${active}"/>${line(body + lines, active, 1.75)}`,
      toCanvas,
    ),
  });
}

/**
 * Most switches give one drawing to pair and let it make both states; "impromptu/folder" hands
 * over a second drawing, the open folder, for the chosen one. The die is built from layers by hand
 * because it needs two more frames: faces 3 and 4, turned by 30 and 64 degrees, between a muted
 * rest and a chosen state tilted by -12. "streak-flame-96" is a plain drawing with no states,
 * though it sits among the tabs.
 */
export const menu: Pictures = {
  ...under("/menu", {
    home: tab(
      "M4.5 10.8 12 4.6l7.5 6.2v7.4a1.6 1.6 0 0 1-1.6 1.6h-3v-5.6H9.1v5.6h-3a1.6 1.6 0 0 1-1.6-1.6Z",
    ),
    courses: tab(
      "m3 9.4 9-4.3 9 4.3-9 4.3Z",
      "M6.8 11.6v4.5c1.4 1.4 3.1 2.1 5.2 2.1s3.8-.7 5.2-2.1v-4.5M21 9.6v5",
    ),
    practice: tab(
      "M12 3.2a3.3 3.3 0 0 1 3.3 3.3v4.7a3.3 3.3 0 0 1-6.6 0V6.5A3.3 3.3 0 0 1 12 3.2Z",
      "M5.6 11.5a6.4 6.4 0 0 0 12.8 0M12 18v2.8M9 20.8h6",
      { idle: DARK_WINE, active: INKS.gold[3] },
    ),
    materials: tab(
      "M12 7C10.2 5.5 7.4 5 3.8 5.2v12.4c3.6-.2 6.4 .3 8.2 1.8Z",
      "M12 7c1.8-1.5 4.6-2 8.2-1.8v12.4c-3.6-.2-6.4 .3-8.2 1.8",
    ),
    profile: tab(
      "M15.7 8.2a3.7 3.7 0 1 1-7.4 0 3.7 3.7 0 0 1 7.4 0Z",
      "M4.9 19.8c.9-3.3 3.6-5.1 7.1-5.1s6.2 1.8 7.1 5.1",
    ),
    "streak-flame-96": n.flame(),
  }),
  ...under("/trainers/switch", {
    "diction/cards": pair(n.cards("blue"), { atRest: "normal" }),
    "diction/warmup": pair(
      on(n.mouth(0.3), 50, 38, 0.9) + n.hum("teal", { y: 82, swing: 5, left: 18, right: 82 }),
      { atRest: "normal" },
    ),
    "impromptu/die": layers({
      idle: muted(n.die()),
      active: on(n.die(), 50, 50, 0.94, -12),
      "frame-090": on(n.die(3), 50, 50, 0.9, 30),
      "frame-190": on(n.die(4), 50, 50, 0.9, 64),
    }),
    "impromptu/folder": pair(n.folder(), { chosen: n.folder({ isOpen: true }) }),
    "retell/read": pair(on(n.book("green"), 46, 46, 0.92) + on(n.stopwatch(), 76, 70, 0.5)),
    "retell/text": pair(n.page()),
    "erudition/letters": pair(
      on(n.tile("А"), 34, 42, 0.62, -6) + on(n.tile("Я", "violet"), 66, 58, 0.62, 6),
    ),
    "erudition/list": pair(n.page("paper", [50, 64, 78]) + word("А", 41, 40, 17, "violet")),
    "voice_warmup/breath": pair(on(n.mouth(0.15), 26, 58, 0.5) + on(n.air(), 68, 44, 0.64)),
    "voice_warmup/list": pair(
      n.page("paper", [54, 67, 79]) +
        n.hum("teal", { y: 34, swing: 4, left: 33, right: 60, width: 6 }),
    ),
    "persuasion/random": pair(
      on(n.bubble("wine"), 26, 30, 0.5) +
        on(n.bubble("gold"), 74, 30, 0.5) +
        on(n.die(), 50, 66, 0.6, -8),
      { atRest: "normal" },
    ),
    "persuasion/select": pair(on(n.page(), 38, 54, 0.9) + on(n.bubble("wine"), 74, 30, 0.48), {
      atRest: "normal",
    }),
    "selfpresentation/random": pair(
      on(n.person(), 50, 38, 0.72) +
        on(n.arrow("gold"), 30, 84, 0.42) +
        on(n.arrow("teal", 180), 72, 84, 0.42),
      { atRest: "normal" },
    ),
    "selfpresentation/select": pair(
      n.page("paper", [34, 50, 66]) + on(n.badge(n.tick("paper", 16), "teal"), 72, 74, 0.42),
      { atRest: "normal" },
    ),
  }),
};
