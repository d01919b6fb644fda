/** Roles and listeners, as busts: the wine bird is the user in a role, and other inks listen. */
import { crowd, drawn, HATS, held, heldPiece, prop, she, TIE } from "../actors";
import { type Pictures, piece, portrait, under } from "../canvases";
import * as n from "../nouns";
import { box, shape } from "../shapes";

/**
 * Roles pass no ink and rely on the default of she, while moods and listeners name theirs; a new
 * entry should do the same to stay readable as user or listener. The keys given to crowd are
 * places across the picture, so two heads cannot share one place, and JavaScript lists such
 * whole-number keys in rising order however they are written. The manager's desk is a bare actor
 * that ignores the floor; it runs from x = -40 to 140, well past both sides of a canvas of 100.
 * The coach's picture is cut to a circle through the id "round", which must stay unique in a page.
 */
export const people: Pictures = {
  ...under("role", {
    captain: portrait("diction", she("calm", 50, 94, { wears: HATS.captain })),
    chef: portrait("impromptu", she("speak", 53, 94, { far: null, wears: HATS.chef })),
    pilot: portrait("speech-structure", she("calm", 50, 94, { wears: HATS.pilot })),
    commentator: portrait(
      "retell",
      she("sing", 54, 102, { far: null, eye: "open", wears: HATS.headset }),
    ),
    professor: portrait("erudition", she("think", 54, 86, { wears: HATS.glasses + HATS.scholar })),
    rescue: portrait("speech-analysis", she("calm", 51, 94, { wears: HATS.rescuer })),
    lawyer: portrait(
      "persuasion",
      she("speak", 62, 100, { far: null }),
      prop("scales", 20, 40, { up: 32 }),
    ),
    founder: portrait(
      "retell",
      she("point", 64, 100, { far: null, beak: 0 }),
      prop("rocket", 20, 38, { up: 31 }),
    ),
    guide: portrait("impromptu", prop("painting", 24, 40, { up: 44 }), she("point", 64, 98)),
    "tv-host": portrait(
      "diction",
      she("speak", 62, 102, { far: null }),
      prop("hand-mic", 13, 38, { up: 36 }),
    ),
  }),
  ...under("mood", {
    friendly: portrait("retell", she("wave", 50, 100, { ink: "teal", wing: [112, 1.1] })),
    doubt: portrait("persuasion", she("doubt", 52, 106, { ink: "blue" })),
    tough: portrait("speech-analysis", she("stern", 52, 106, { ink: "plum", brow: -1.4 })),
    hurry: portrait(
      "impromptu",
      she("calm", 60, 102, { ink: "gold", eye: "wide", beak: 0.4 }),
      prop("stopwatch", 20, 36, { up: 34 }),
    ),
    silent: portrait("speech-structure", she("front", 44, 104, { ink: "blue", eye: "half" })),
    interrupts: portrait(
      "diction",
      she("speak", 58, 104, { ink: "plum", beak: 1, far: [40, 1.2] }),
    ),
    numbers: portrait(
      "retell",
      she("think", 58, 102, { ink: "teal", wears: HATS.glasses }),
      prop("abacus", 18, 32, { up: 32 }),
    ),
    decided: portrait(
      "speech-analysis",
      she("stern", 52, 104, { ink: "plum", flip: true, eye: "shut", brow: 0 }),
    ),
  }),
  ...under("listener", {
    mentor: portrait(
      "retell",
      she("hold", 58, 104, {
        ink: "gold",
        wears: HATS.darkGlasses,
        holds: held(n.note(), 38, 2, 56),
      }),
    ),
    investor: portrait(
      "impromptu",
      she("think", 58, 102, { ink: "plum" }),
      prop("coin", 19, 28, { up: 36 }),
    ),
    recruiter: portrait(
      "diction",
      she("hold", 56, 102, { ink: "blue", holds: held(n.page(), 40, 0, 50) }),
    ),
    audience: portrait(
      "persuasion",
      crowd({ 20: "blue", 78: "teal" }, 80),
      she("front", 48, 72, { ink: "plum" }),
    ),
    "new-team": portrait(
      "retell",
      crowd({ 16: "teal", 74: "gold" }, 82, { eye: "happy" }),
      she("front", 45, 72, { ink: "blue", eye: "happy" }),
    ),
    host: portrait(
      "speech-analysis",
      she("speak", 62, 102, { ink: "gold", far: null }),
      prop("hand-mic", 13, 38, { up: 36 }),
    ),
    client: portrait("diction", she("listen", 54, 102, { ink: "teal" })),
    colleagues: portrait(
      "speech-structure",
      she("calm", 26, 84, { ink: "teal", flip: true, holds: held(n.nametag("teal"), 26, 24, 56) }),
      she("calm", 76, 84, { ink: "blue", holds: held(n.nametag("gold"), 26, 24, 56) }),
    ),
    "hr-director": portrait(
      "persuasion",
      she("hold", 64, 102, { ink: "violet", holds: held(n.folder({ isOpen: true }), 46, 2, 50) }),
    ),
    jury: portrait(
      "speech-analysis",
      crowd({ 18: "blue", 50: "plum", 82: "gold" }, 74),
      drawn(n.tile("8"), 16, 25, { up: 30 }),
      drawn(n.tile("9"), 50, 25, { up: 30 }),
      drawn(n.tile("7"), 84, 25, { up: 30 }),
    ),
    manager: portrait("speech-analysis", she("calm", 50, 104, { ink: "plum", holds: TIE }), () =>
      box(-40, 88, 180, 16, 4, "bronze"),
    ),
    organizer: portrait(
      "retell",
      she("hold", 58, 102, {
        ink: "green",
        wears: HATS.headset,
        holds: heldPiece("clipboard", 44, -2, 60),
      }),
    ),
    partner: portrait(
      "impromptu",
      she("speak", 68, 100, { ink: "gold", beak: 0.3, far: null, wing: [4, 1.24] }),
    ),
    stranger: portrait(
      "diction",
      she("calm", 62, 102, { ink: "teal", holds: held(n.nametag("gold"), 24, 19, 62) }),
      prop("cup", 13, 28, { up: 38 }),
    ),
  }),
  // Stands in for the coach's photograph.
  "/talsa-zeltova": `<clipPath id="round"><circle cx="50" cy="50" r="50"/></clipPath><g clip-path="url(#round)"><path d="M0 0H100V100H0Z" fill="#ead8c2"/><circle cx="50" cy="20" r="60" fill="#fff6e6" opacity=".8" filter="url(#softest)"/>${shape("M10 104C10 78 28 74 50 74 72 74 90 78 90 104Z")}${piece("coach", 50, 48, 76)}</g>`,
};
