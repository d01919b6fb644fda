/** The first run and the steps on a device: what to expect, in one thing. */
import { drawn, HATS, held, prop, she } from "../actors";
import { type Drawing, figure, layers, type Pictures, piece, under } from "../canvases";
import { word } from "../letters";
import * as n from "../nouns";
import { box, disc, line, on } from "../shapes";

/** Seven days in a row, the first ones of them done. */
const week = (done: number): Drawing => ({
  canvas: [210, 100],
  svg: Array.from({ length: 7 }, (_, day) => {
    // Each day takes a step of 28, a box 24 wide and a gap of 4, and the tick goes to the middle
    // of its box: 8 + 12 = 20 for the first day, 188 for the last, whose box ends at 200 on a
    // canvas of 210. Days count from 0, so week(3) turns days 0, 1 and 2 gold and leaves 3 to 6
    // grey. The tick is made for each day but joined in only when the day is done. With 0 all
    // seven would be grey, and with 7 or more all gold.
    const tick = on(n.tick("wine", 15), 20 + day * 28, 50, 0.2);
    return (
      box(8 + day * 28, 18, 24, 64, 9, day < done ? "gold" : "grey") + (day < done ? tick : "")
    );
  }).join(""),
});

/**
 * Values come in several kinds: plain strings, figures, layers, and the weeks, which carry a wider
 * canvas of their own because seven boxes would not fit a square. The two groups are spread into
 * one object, where a repeated key would silently replace the earlier picture, so the folder in
 * front of the names keeps them apart. Marks are centred by hand: the stop sign in
 * minute-3-recording is 8 wide from 46, 60, so its middle is 50, 64, the same as the disc under
 * it. In observations/pauses the two zeros in the wave leave the room in which the pause sign
 * stands.
 */
export const start: Pictures = {
  ...under("/firstrun", {
    "first-minute": figure(prop("mic", 64, 72), prop("stopwatch", 24, 44)),
    "speech-on-device": n.phone(
      on(n.wave(), 50, 34, 0.3) + line("M38 58H62M38 69H54", n.WRITING, 5),
    ),
    "roles/speaker": figure(drawn(n.lectern(), 18, 52), she("speak", 62, 70)),
    "roles/student": figure(
      prop("backpack", 16, 40),
      she("read", 62, 70, { holds: held(n.book("teal"), 42, 4, 56) }),
    ),
    "roles/manager": figure(
      she("calm", 22, 46, { ink: "blue" }),
      she("hold", 62, 72, { holds: held(n.page(), 36, 2, 56) }),
    ),
    "roles/sales": figure(
      she("calm", 27, 52, { ink: "teal", flip: true, far: [4, 1.16] }),
      she("speak", 71, 52, { beak: 0.3, far: [4, 1.16] }),
    ),
    "roles/founder": figure(prop("shop", 24, 46), she("wave", 64, 68)),
    "roles/specialist": figure(
      prop("laptop", 20, 34),
      she("calm", 61, 73, { wears: HATS.glasses }),
    ),
    "roles/other": figure(she("front", 42, 74), prop("question", 78, 40, { up: 30, turn: 8 })),
    "quiz/days-3": week(3),
    "quiz/days-5": week(5),
    "quiz/days-7": week(7),
    "observations/fillers": layers({
      base: n.bubble(),
      move: disc(24, 90, 6, "gold") + disc(88, 82, 8, "gold") + disc(88, 11, 5, "gold"),
    }),
    "observations/pauses": layers({
      base: n.wave([30, 56, 0, 0, 64, 38], "wine"),
      move: on(n.pause("gold"), 50, 50, 0.3),
    }),
    "observations/pace-base": n.dial() + n.needle(),
  }),
  ...under("/devices", {
    "minute-1-control": n.phone(
      box(32, 18, 16, 16, 5, "grey") +
        box(52, 18, 16, 16, 5, "grey") +
        box(32, 38, 16, 16, 5, "grey") +
        box(52, 38, 16, 16, 5, "wine"),
    ),
    "minute-2-action":
      on(n.phone(), 60, 50) + box(30, 26, 7, 16, 3, "gold") + piece("point", 17, 36, 28),
    "minute-3-recording": n.phone(
      word("0:37", 50, 40, 9) + disc(50, 64, 9) + box(46, 60, 8, 8, 2, "paper"),
    ),
    "minute-4-analysis": n.phone(
      n.bars([12, 22, 32], { left: 36, right: 64, floor: 56 }) +
        line("M38 68H62M38 76H54", n.WRITING, 4),
    ),
  }),
};
