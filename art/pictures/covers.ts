/** Covers of the topics: one or two large things on a lit stage, clear at 64 x 40 too. */
import { crowd, drawn, HATS, held, prop, says, she, table } from "../actors";
import { cover, night, type Pictures, under } from "../canvases";
import * as n from "../nouns";

/**
 * Single subjects stand at 80, the middle of the stage, and many pairs are balanced around it,
 * such as 51 and 109. Where two birds talk, the left one is flipped and the right one isn't; the
 * closing talk swaps this, with its arrows pointing outwards. The topic comes from the first
 * argument and not from the key: most lessons use the impromptu one, but the paradoxes use
 * erudition. In the client call, the size and lift of the teal bird are fitted to the screen
 * behind her, so change them together. The synonyms cover is outside the group because its path is
 * written in full.
 */
export const covers: Pictures = {
  ...under("cover", {
    "impromptu-business": cover(
      "impromptu",
      prop("chart", 52, 56, { turn: -3 }),
      prop("coin", 92, 34),
      prop("coin", 116, 24),
    ),
    "impromptu-career": cover(
      "impromptu",
      drawn(n.steps("gold"), 104, 62),
      prop("briefcase", 54, 48),
    ),
    "impromptu-culture": cover(
      "impromptu",
      prop("clapper", 56, 58, { turn: -5 }),
      prop("masks", 108, 56),
    ),
    "impromptu-general": cover(
      "impromptu",
      prop("globe", 80, 64),
      says("", 40, 30, { up: 38 }),
      says("", 122, 26, { up: 44, flip: true }),
    ),
    "impromptu-growth": cover(
      "impromptu",
      prop("sprout", 80, 46, { up: 24 }),
      prop("book", 80, 36),
    ),
    "impromptu-technology": cover("impromptu", prop("laptop", 62, 54), prop("robot", 114, 54)),
    "impromptu-history": cover("impromptu", prop("temple", 64, 58), prop("hourglass", 114, 46)),
    "impromptu-health": cover(
      "impromptu",
      prop("mirror", 56, 66),
      prop("apple", 98, 38),
      prop("shoe", 128, 28),
    ),
    "impromptu-objects": cover(
      "impromptu",
      prop("umbrella", 60, 62, { turn: -14 }),
      prop("key", 102, 50, { up: 18 }),
      drawn(n.crate(), 82, 44),
    ),
    "impromptu-personality": cover("impromptu", prop("mirror", 44, 66), she("calm", 104, 62)),
    "self-interview": cover(
      "speech-analysis",
      she("calm", 38, 60, { ink: "plum", flip: true }),
      drawn(n.page(), 78, 36),
      she("speak", 122, 60),
    ),
    "self-pitch": cover("speech-analysis", prop("rocket", 46, 62), she("point", 104, 70)),
    "self-podcast-guest": cover(
      "speech-analysis",
      prop("mic", 50, 62),
      she("speak", 106, 70, { wears: HATS.headset }),
    ),
    "self-introduction": cover(
      "speech-analysis",
      she("calm", 24, 50, { ink: "blue", flip: true }),
      she("calm", 56, 50, { ink: "teal", flip: true }),
      she("wave", 114, 68),
    ),
    "self-networking": cover(
      "speech-analysis",
      she("hold", 44, 62, { ink: "teal", flip: true, holds: held(n.card("paper"), 26, 2, 54) }),
      she("hold", 116, 62, { holds: held(n.card("gold"), 26, 2, 54) }),
    ),
    "self-new-manager": cover(
      "speech-analysis",
      prop("door", 30, 76),
      she("calm", 72, 60, { ink: "plum", flip: true }),
      she("wave", 126, 60),
    ),
    "self-mentor-meeting": cover(
      "speech-analysis",
      she("comfort", 40, 66, { ink: "gold", flip: true, wears: HATS.darkGlasses }),
      table(84, 34, 22),
      prop("cup", 84, 18, { up: 22, air: true }),
      she("listen", 122, 58),
    ),
    "self-client-call": cover(
      "speech-analysis",
      drawn(n.screen("plum"), 50, 68),
      she("front", 48, 31, { ink: "teal", up: 12.6, legs: "none" }),
      she("speak", 114, 68, { wears: HATS.headset }),
    ),
    "self-career-change": cover(
      "speech-analysis",
      prop("toolbox", 44, 44),
      drawn(n.arrow("gold"), 80, 26, { up: 18 }),
      prop("laptop", 118, 48),
    ),
    "persuasion-manager": cover(
      "persuasion",
      she("stern", 40, 74, { ink: "plum", flip: true }),
      she("speak", 116, 60),
    ),
    "persuasion-salary-negotiation": cover(
      "persuasion",
      prop("money", 54, 46),
      drawn(n.arrow("gold", -90), 96, 62, { air: true }),
      prop("coin", 124, 34),
    ),
    "persuasion-deadline-request": cover(
      "persuasion",
      prop("calendar", 56, 60),
      prop("hourglass", 112, 58),
    ),
    "persuasion-difficult-question": cover(
      "persuasion",
      prop("question", 48, 70),
      she("think", 108, 68),
    ),
    "persuasion-interview": cover("persuasion", prop("briefcase", 44, 44), she("speak", 106, 72)),
    "persuasion-speaking": night(
      "persuasion",
      she("tired", 112, 64, { eye: "open" }),
      prop("mic", 52, 54),
    ),
    "persuasion-team": cover(
      "persuasion",
      she("calm", 51, 62, { ink: "teal", flip: true, far: [4, 1.2] }),
      she("speak", 109, 62, { beak: 0.3, far: [4, 1.2] }),
    ),
    "diction-simple-sounds": cover(
      "diction",
      drawn(n.tile("А"), 52, 62),
      drawn(n.hum("blue"), 108, 52, { up: 10 }),
    ),
    "diction-complex-sounds": cover(
      "diction",
      drawn(n.tile("Р"), 54, 58, { turn: -7 }),
      drawn(n.tile("Л", "blue"), 106, 58, { turn: 7 }),
    ),
    "diction-tongue-twisters": cover(
      "diction",
      drawn(n.mouth(0.7), 80, 66, { up: 4 }),
      drawn(n.tile("Ш"), 28, 28, { turn: -12 }),
      drawn(n.tile("Щ"), 132, 28, { turn: 12 }),
    ),
    "diction-complex-texts": cover(
      "diction",
      drawn(n.page(), 58, 70),
      drawn(n.pause("blue"), 110, 48, { up: 8 }),
    ),
    "erudition-big": cover("erudition", prop("elephant", 66, 74), prop("mouse", 130, 20)),
    "erudition-fast": cover(
      "erudition",
      prop("cheetah", 92, 54, { flip: true }),
      drawn(n.air("violet"), 36, 44, { up: 10, flip: true }),
    ),
    "erudition-beautiful": cover("erudition", prop("peacock", 80, 78)),
    "erudition-smart": cover(
      "erudition",
      prop("books", 80, 28),
      prop("owl", 80, 50, { up: 26, air: true }),
    ),
    "erudition-fear": cover(
      "erudition",
      prop("ghost", 48, 56),
      she("tired", 112, 60, { eye: "wide", beak: 0.7 }),
    ),
    "erudition-speak": cover(
      "erudition",
      drawn(n.mouth(0.8), 56, 60, { up: 4 }),
      says("", 112, 50, { up: 26 }),
    ),
    "erudition-think": cover("erudition", says("", 44, 44, { up: 38 }), she("think", 106, 72)),
    "erudition-walk": cover(
      "erudition",
      prop("feet", 44, 40),
      she("calm", 104, 66, { legs: "jump", flip: true }),
    ),
    "erudition-strong": cover("erudition", prop("muscle", 80, 72)),
    "erudition-sad": cover("erudition", prop("rain", 92, 40, { up: 44 }), she("tired", 84, 58)),
    "erudition-angry": cover(
      "erudition",
      prop("volcano", 50, 64),
      she("stern", 112, 70, { brow: -1.6 }),
    ),
    "erudition-funny": cover(
      "erudition",
      prop("confetti", 40, 40, { up: 26 }),
      she("cheer", 100, 70),
    ),
    "retell-level-1": cover("retell", drawn(n.page("paper", [44, 60]), 80, 72, { turn: -4 })),
    "retell-level-2": cover(
      "retell",
      drawn(n.page(), 96, 68, { turn: 7 }),
      drawn(n.page(), 64, 68, { turn: -6 }),
    ),
    "retell-level-3": cover("retell", prop("newspaper", 80, 66)),
    "learn-ai": cover("impromptu", prop("robot", 80, 70)),
    "learn-economics": cover("impromptu", prop("scales", 58, 66), prop("coin", 114, 40)),
    "learn-education": cover("impromptu", prop("books", 80, 44), prop("cap", 84, 38, { up: 38 })),
    "learn-science": cover("impromptu", prop("microscope", 58, 66), prop("flask", 112, 48)),
    "learn-thinking": cover("impromptu", prop("bulb", 54, 70), prop("puzzle", 112, 50)),
    "learn-psychology": cover("impromptu", prop("brain", 80, 62)),
    "learn-society": cover(
      "impromptu",
      prop("temple", 80, 68, { up: 4 }),
      crowd({ 32: "blue", 56: "gold", 80: "teal", 104: "violet", 128: "green" }, 36),
    ),
    "learn-rhetoric": cover("impromptu", drawn(n.lectern(), 54, 68), prop("target", 112, 52)),
    "learn-paradoxes": cover(
      "erudition",
      prop("egg", 46, 44),
      drawn(n.question(), 74, 26, { up: 44, air: true }),
      she("doubt", 114, 68),
    ),
    "persuasion-close": cover(
      "persuasion",
      drawn(n.arrow("plum", 180), 22, 24, { up: 52, air: true }),
      she("stern", 54, 68, { ink: "plum" }),
      she("speak", 106, 60, { flip: true }),
      drawn(n.arrow("wine"), 138, 24, { up: 52, air: true }),
    ),
    "erudition-tale": cover(
      "erudition",
      drawn(n.book("violet"), 80, 50),
      prop("whale", 82, 52, { up: 38, turn: -10 }),
    ),
  }),
  "/trainers/erudition/mode-synonyms": cover(
    "erudition",
    drawn(n.tile("А"), 54, 58, { turn: -6 }),
    drawn(n.tile("Я", "violet"), 106, 58, { turn: 6 }),
  ),
};
