/** Scenes of the roles: a place or an event, by night where the story is dark. */
import { crowd, drawn, HATS, prop, she, TIE, table } from "../actors";
import { cover, night, under } from "../canvases";
import * as n from "../nouns";
import { box, disc, line, shape } from "../shapes";

/** A painting, one half of it clean again. */
const restoredPainting =
  box(6, 8, 88, 84, 6, "gold") +
  '<path d="M15 17H85V83H15Z" fill="#cfc3b6"/><path d="M15 17H58Q48 34 56 50T48 83H15Z" fill="#bfd6de"/>' +
  shape("M15 83V62L30 42 46 64 51 58Q52 70 48 83Z", "green") +
  disc(32, 29, 6, "gold") +
  '<path d="M62 30H76M66 44H78M60 60H74" stroke="#b3a598" stroke-width="3" stroke-linecap="round"/>';
/**
 * The outline mirrors itself about x 50: 42 answers 58, 20 answers 80 and 8 answers 92, so a point
 * moved on one side needs its twin moved too. One C followed by twelve numbers makes two curves in
 * a row. The first pair of curves meets at 50 54, which is the crotch where the two arms part. The
 * stem is 16 wide at its foot, from 42 to 58, and the two gold dashes run down its middle from 94
 * to 70, stopping well short of the crotch so that they mark only the shared part of the road.
 */
const forkedRoad =
  shape(
    "M42 100C44 70 40 62 8 44L20 36C44 46 48 50 50 54 52 50 56 46 80 36L92 44C60 62 56 70 58 100Z",
    "paper",
  ) + line("M50 94V84M50 76V70", "gold", 3.4);

/**
 * A key is a role and a number, and the first argument of cover or night is the setting, which
 * stays the same through the three scenes of a role. Places are measured about a middle of 80
 * here, not 50: the helmets of rescue-3 stand at 34 and 126, each 46 away from it. In guide-3 the
 * plinth runs from y 52 to 92, so 40 of its 100 units at size 54 make 21.6, and she is raised by
 * 21.5 to stand on top; change one and the other must follow. The crowd takes its places from
 * object keys, 25 apart, so no two figures can share one.
 */
export const scenes = under("scene", {
  "anchor-1": night(
    "speech-analysis",
    prop("city", 42, 54),
    she("speak", 110, 66, { far: null, holds: TIE }),
  ),
  "anchor-2": night(
    "speech-analysis",
    prop("siren", 44, 50),
    prop("hand-mic", 82, 40, { up: 8 }),
    she("speak", 122, 62),
  ),
  "anchor-3": cover("speech-analysis", prop("bouquet", 46, 48), she("wave", 108, 68)),
  "captain-1": night(
    "diction",
    prop("storm", 120, 34, { up: 46 }),
    prop("ship", 74, 54, { turn: -7 }),
    prop("sea", 128, 40),
  ),
  "captain-2": night("diction", prop("moon", 120, 24, { up: 54 }), prop("ship", 66, 50)),
  "captain-3": cover(
    "diction",
    she("front", 30, 44, { ink: "blue" }),
    she("front", 58, 44, { ink: "teal" }),
    she("speak", 116, 66, { wears: HATS.captain }),
  ),
  "chef-1": cover("impromptu", prop("bread", 80, 58)),
  "chef-2": cover("impromptu", prop("wind", 92, 34, { up: 40 }), prop("pan", 74, 54)),
  "chef-3": cover(
    "impromptu",
    prop("tomato", 40, 44),
    prop("cheese", 82, 44),
    prop("basil", 124, 46),
  ),
  "pilot-1": cover(
    "diction",
    prop("cloud", 124, 36, { up: 12 }),
    prop("plane", 78, 60, { up: 18, turn: 8 }),
    prop("cloud", 34, 30, { up: 6 }),
  ),
  "pilot-2": cover("diction", prop("plane", 50, 54, { up: 14, turn: 44 }), prop("clock", 116, 54)),
  "pilot-3": night(
    "diction",
    prop("rain", 34, 40, { up: 44 }),
    prop("plane", 62, 50, { up: 42, turn: 90 }),
    drawn(n.dots("gold", 5), 126, 34, { up: -12, air: true }),
  ),
  "founder-1": cover(
    "retell",
    she("calm", 42, 62, { ink: "plum", flip: true }),
    she("wave", 116, 62),
  ),
  "founder-2": cover("retell", prop("falling", 52, 62), she("tired", 116, 58)),
  "founder-3": cover("retell", prop("puzzle", 80, 66)),
  "lawyer-1": cover("persuasion", prop("scales", 44, 64), she("speak", 108, 68)),
  "lawyer-3": cover("persuasion", prop("gavel", 58, 56), drawn(n.page(), 112, 56)),
  "professor-1": cover("erudition", prop("clock", 54, 64), prop("hourglass", 112, 56)),
  "professor-3": cover("erudition", prop("window", 80, 74), prop("sun", 80, 32, { up: 26 })),
  "guide-1": cover("impromptu", prop("painting", 80, 66)),
  "rescue-1": night("retell", prop("torch", 56, 50), prop("map", 112, 46)),
  "rescue-2": night(
    "retell",
    prop("tree", 38, 76),
    prop("tree", 130, 64),
    she("tired", 86, 52, { ink: "blue" }),
  ),
  "commentator-1": cover("retell", prop("stadium", 60, 60), prop("ball", 122, 34)),
  "commentator-3": cover("retell", prop("trophy", 56, 66), she("cheer", 112, 58)),
  "guide-2": cover(
    "impromptu",
    drawn(restoredPainting, 64, 70),
    prop("brush", 120, 50, { turn: 8 }),
  ),
  "guide-3": cover(
    "impromptu",
    drawn(box(26, 60, 48, 32, 4, "bronze") + box(18, 52, 64, 10, 4, "gold"), 80, 54),
    she("calm", 83, 52, { ink: "silver", up: 21.5 }),
  ),
  "lawyer-2": cover(
    "persuasion",
    she("tired", 38, 60, { ink: "teal", flip: true, eye: "open" }),
    drawn(n.page(), 80, 36, { turn: -4 }),
    she("comfort", 122, 60),
  ),
  "professor-2": cover(
    "erudition",
    drawn(forkedRoad, 80, 96, { width: 0 }),
    drawn(n.signpost("violet"), 80, 50, { up: 40, air: true }),
  ),
  "rescue-3": cover(
    "retell",
    prop("map", 80, 50, { up: 27 }),
    table(80, 128, 30),
    drawn(n.rescueHelmet(), 34, 32, { up: 27, air: true }),
    drawn(n.rescueHelmet(), 126, 32, { up: 27, air: true }),
  ),
  "commentator-2": cover(
    "retell",
    crowd({ 18: "gold", 43: "blue", 68: "green", 93: "plum", 118: "gold", 143: "teal" }, 34, {
      up: 30,
      eye: "happy",
      beak: 0.6,
    }),
    she("wave", 76, 62, { ink: "teal", wears: box(8, 9, 46, 7, 3, "paper") }),
    prop("ball", 122, 26),
  ),
});
