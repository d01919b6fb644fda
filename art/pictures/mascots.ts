/** She at work: trainer mascots, and the scenes of mails and stories. */
import { type Actor, drawn, HATS, held, heldPiece, prop, says, she, table } from "../actors";
import { cover, figure, night, type Pictures, under } from "../canvases";
import { word } from "../letters";
import * as n from "../nouns";
import { at, group, line, on, ring, shape } from "../shapes";

/** Letters that leave her beak, the nearest one smallest. */
const letters: Actor = (floor) =>
  on(n.tile("Р"), 29, floor - 52, 0.15, 8) +
  on(n.tile("А"), 14, floor - 66, 0.22, -10) +
  on(n.tile("Л"), 13, floor - 34, 0.28, 7);
/** A long ribbon of letters that winds about her. */
const ribbon =
  (text: string): Actor =>
  (floor) => {
    // The middle line of the ribbon is a sine wave about a level 30 above the floor. It swings 11
    // either way, so it stays between floor - 41 and floor - 19, and one full wave takes about 119
    // units of x. At x = 10 the sine is zero and the line is exactly at floor - 30.
    const middle = (x: number) => floor - 30 + Math.sin((x - 10) / 19) * 11;
    // Degrees by which a letter leans to follow the wave. The true steepness at x = 10 is 11 / 19,
    // or about 0.58, which is an angle of about 30 degrees, and the cosine eases it to zero at the
    // crests. It is a close fit, not the exact tangent. Change 11 or 19 in the middle line and
    // this 30 must change too, or the letters stop lying along the ribbon.
    const slope = (x: number) => Math.cos((x - 10) / 19) * 30;
    // Samples run from -4 to 164 in steps of 3, close enough for straight pieces to look like a
    // curve. The ends lie 16 units beyond the first and last letters, which stand at 12 and 148.
    const xs = Array.from({ length: 57 }, (_, step) => step * 3 - 4);
    // One side of the ribbon as "x y" pairs, shifted straight up or down from the middle line.
    // Because the shift is vertical, the band looks a little narrower where it is steep. Rounding
    // to one decimal keeps the path short.
    const edge = (offset: number) => xs.map((x) => `${x} ${(middle(x) + offset).toFixed(1)}`);
    // Inside this function the name hides the actor of the same name above. Spreading the text
    // gives whole characters, one group of markup for each.
    const letters = [...text].map((letter, index) => {
      // Letters share out 136 units from x = 12, and the divisor counts the gaps between them so
      // that the last one lands on 148. Ten letters leave nine gaps of about 15.1 units. The text
      // needs at least two letters.
      const x = 12 + (index * 136) / (text.length - 1);
      // The letter is set close to the local origin and only then carried to its place, so it
      // turns about its own spot on the middle line. Set at its final x first, it would swing
      // round a far point instead.
      return group(word(letter, 0, 5.4, 11), at(x, middle(x), 1, slope(x)));
    });
    // The outline runs along the upper edge from left to right and back along the lower edge, and
    // Z closes the left end. Without the reversal the path would jump from the right end back to
    // the left and cross itself. Reversing in place is harmless, as each call of edge makes a new
    // array. The letters come after the band because later markup is painted on top.
    return (
      shape(`M${[...edge(-10), ...edge(10).reverse()].join("L")}Z`, "paper") + letters.join("")
    );
  };
/**
 * Three rows at 34, 54 and 74: two ticked, and the last still open with a grey ring. The ring is
 * drawn large and shrunk to a fifth, so its radius of 30 becomes 6 and it ends at x = 42, clear of
 * the lines that start at 47. A row's mark and its line must keep the same height.
 */
const checklist =
  n.page("paper", []) +
  line("M47 34H67M47 54H67M47 74H67", n.WRITING, 5) +
  on(n.tick(), 36, 34, 0.2) +
  on(n.tick(), 36, 54, 0.2) +
  on(ring(50, 50, 30, "grey", 12), 36, 74, 0.2);

/**
 * An actor is a function that takes the height of the floor and returns markup, so the scene that
 * receives it decides where the ground is. That is why letters is passed bare, while ribbon is
 * first called with its text and hands back the actor. In "onboarding_finish_setup" the index
 * picks the sign: 0 counts as false and gives the microphone at height 32, 1 gives the bell at 62,
 * each with a ticked badge beside it. "practice_reminder_persuasion" stands its birds at 40 and
 * 120, evenly about the table at 80.
 */
export const mascots: Pictures = {
  // The act of each trainer
  ...under("/trainers/mascot-v1", {
    impromptu: figure(
      prop("dice", 20, 34, { turn: -9 }),
      she("speak", 62, 72),
      prop("dice", 87, 17, { turn: 14 }),
    ),
    diction: figure(letters, she("sing", 62, 72)),
    "speech-analysis": figure(prop("mic", 17, 50), she("speak", 61, 74)),
    persuasion: figure(
      she("speak", 75, 47),
      she("calm", 25, 47, { ink: "blue", flip: true }),
      says("", 50, 28, { up: 54 }),
    ),
    "speech-structure": figure(drawn(n.lectern(), 19, 52), she("point", 61, 70)),
    retell: figure(she("speak", 61, 73), prop("closed-book", 21, 30, { turn: -4 })),
    "voice-warmup": figure(
      drawn(n.air(), 15, 40, { up: 32, flip: true }),
      she("sing", 60, 74, { far: null }),
    ),
    erudition: figure(
      drawn(n.tile("Я"), 20, 42, { turn: -4 }),
      drawn(n.tile("А", "gold"), 18, 34, { up: 31, turn: 5, air: true }),
      she("calm", 61, 73, { wears: HATS.glasses }),
    ),
  }),
  ...under("/trainers/reel", {
    "mascot-ready": figure(she("calm", 54, 80, { far: [24, 1.12] })),
    "mascot-pull": figure(she("point", 54, 80, { head: -8, far: [-26, 1.2] })),
    "mascot-cheer": figure(she("cheer", 50, 76, { up: 7 }), prop("sparkles", 12, 20, { up: 66 })),
  }),
  "/trainers/states/diction-done-today": figure(
    drawn(n.card("paper", on(n.tick(), 50, 50, 0.5)), 74, 34, { turn: 5 }),
    she("asleep", 46, 74),
  ),
  // Mails and stories: her act in a place
  ...under("/communications/mascot-v2", {
    materials_reading: cover(
      "retell",
      prop("couch", 110, 74),
      she("read", 74, 56, { holds: held(n.book(), 42, 4, 56) }),
    ),
    impromptu_story: night("impromptu", prop("fire", 50, 40), she("speak", 106, 68)),
    analysis_mirror: cover("speech-analysis", prop("mirror", 44, 76), she("speak", 108, 70)),
    practice_reminder_stage: night("speech-analysis", prop("mic", 52, 52), she("sing", 108, 72)),
    diction_clear_endings: cover(
      "diction",
      drawn(n.tile("Т"), 44, 52),
      she("hold", 104, 70, { holds: heldPiece("soap", 18, -4, 58) }),
    ),
    practice_reminder_habit: cover(
      "impromptu",
      prop("calendar", 42, 50),
      prop("bell", 76, 28, { turn: -8 }),
      she("point", 120, 66),
    ),
    streak_keep: figure(prop("fire", 22, 30), she("comfort", 62, 70)),
    streak_week: figure(prop("fire", 20, 34), she("cheer", 60, 68)),
    analysis_before_meeting: cover(
      "speech-analysis",
      prop("door", 36, 78),
      she("read", 102, 68, { holds: held(n.page(), 40, 2, 55) }),
    ),
    comeback_welcome: cover(
      "retell",
      prop("door", 30, 78),
      she("calm", 66, 58, { ink: "teal", flip: true }),
      she("wave", 122, 62),
    ),
    course_homework: night(
      "impromptu",
      drawn(n.lamp("gold"), 42, 42, { up: 30, air: true }),
      she("read", 100, 66, { up: 4, holds: held(n.page(), 34, 4, 52) }),
      table(80, 116, 28),
    ),
    diction_fillers: cover(
      "diction",
      says("", 24, 20, { up: 62 }),
      says("", 58, 16, { up: 70 }),
      drawn(n.net(), 52, 52, { up: 12 }),
      she("point", 110, 70),
    ),
    diction_tongue_twister: cover(
      "diction",
      she("speak", 84, 74, { eye: "wide" }),
      ribbon("РЛШРЩЛСШРЛ"),
    ),
    diction_warmup: cover(
      "diction",
      prop("mirror", 42, 76),
      she("sing", 106, 70, { far: null, wing: [66, 1.05] }),
    ),
    impromptu_topic: cover(
      "impromptu",
      drawn(n.upright("paper", on(n.spark(), 50, 50, 0.5)), 58, 40, {
        up: 28,
        turn: -8,
        air: true,
      }),
      drawn(n.crate(), 46, 42),
      she("point", 108, 70),
    ),
    materials_checklist: cover(
      "retell",
      drawn(checklist, 44, 74, { turn: -3 }),
      she("hold", 106, 70, { holds: held(n.pencil(), 44, 2, 50) }),
    ),
    materials_new: cover(
      "retell",
      drawn(n.closedBook("teal"), 36, 36, { up: 32, turn: -12, air: true }),
      drawn(n.closedBook(), 58, 36, { up: 36, turn: 10, air: true }),
      drawn(n.crate(), 46, 48),
      she("cheer", 110, 66, { legs: "stand" }),
    ),
    onboarding_finish_setup: cover(
      "speech-analysis",
      drawn(
        n.phone(
          [32, 62]
            .map(
              (y, i) =>
                on(i ? n.bell() : n.mic(), 41, y, 0.17) +
                on(n.badge(n.tick("paper", 18), "teal"), 60, y, 0.16),
            )
            .join(""),
        ),
        46,
        80,
      ),
      she("point", 104, 68),
    ),
    practice_reminder_persuasion: cover(
      "persuasion",
      she("calm", 40, 64, { ink: "blue", flip: true }),
      she("speak", 120, 64),
      table(80, 62, 24),
    ),
    practice_reminder_structure: cover(
      "speech-structure",
      drawn(n.tile("1", "gold"), 20, 34),
      drawn(n.tile("2", "teal"), 48, 34),
      drawn(n.tile("3", "wine"), 76, 34),
      she("point", 124, 64),
    ),
    practice_reminder_voice: cover(
      "voice-warmup",
      prop("window", 40, 76),
      drawn(n.air(), 72, 30, { up: 40, flip: true }),
      she("sing", 116, 68, { beak: 0.3, far: null }),
    ),
  }),
  "/communications/mascot-v1/welcome": figure(she("wave", 56, 84, { wears: HATS.headset })),
  "/trainers/v6/mode-follow-voice": figure(
    drawn(n.hum("teal"), 21, 46, { up: 24, air: true }),
    she("sing", 62, 72, { far: null }),
  ),
  "/web-sign-in/impromptu-minute": figure(
    prop("stopwatch", 18, 36),
    she("speak", 58, 74),
    prop("dice", 86, 22, { turn: 12 }),
  ),
};
