/** Awards: a ring, her act in it, and the number on the ribbon. Only friends may join her. */
import { crowd, drawn, HATS, held, heldPiece, prop, says, she, TIE, table } from "../actors";
import { award, medal, type Pictures, under } from "../canvases";
import * as n from "../nouns";
import { box, disc, line, on } from "../shapes";

/**
 * Each award names its topic and its ribbon text before the drawings; an empty text stands where
 * there is nothing to count. A number on the ribbon repeats the one in the key, and for referrals
 * the friends add up to it as well: ten are split into crowds of 4, 4 and 2. In a crowd the keys
 * are places and the values inks, so one row can't hold two friends at the same place. Passing
 * undefined to the wave keeps its default heights and changes only the ink. The weekly badge has
 * its full path because it belongs to another folder.
 */
export const awards: Pictures = {
  ...under("/achievements/mascot-v1", {
    practice_first: award(
      "impromptu",
      "",
      she("cheer", 52, 60, { up: 3 }),
      prop("star", 22, 22, { up: 40, turn: -10 }),
    ),
    first_minute: award("impromptu", "1:00", she("wave", 57, 58), prop("stopwatch", 25, 27)),
    clean_minute: award(
      "speech-analysis",
      "",
      she("speak", 58, 60),
      prop("stopwatch", 26, 28),
      prop("sparkles", 22, 16, { up: 46 }),
    ),
    streak_3: award("impromptu", 3, she("calm", 60, 58), prop("fire", 25, 20)),
    streak_7: award(
      "impromptu",
      7,
      she("hold", 52, 58, { holds: heldPiece("lantern", 46, -2, 58) }),
    ),
    streak_30: award("impromptu", 30, prop("fire", 25, 38), she("cheer", 60, 54)),
    streak_90: award(
      "impromptu",
      90,
      she("asleep", 60, 56, { eye: "happy" }),
      prop("fire", 24, 40),
    ),
    streak_180: award(
      "impromptu",
      180,
      prop("fire", 24, 26),
      prop("fire", 80, 26),
      she("front", 48, 56, { wears: HATS.crown }),
    ),
    course_complete: award(
      "retell",
      "",
      she("wave", 55, 56, { wears: HATS.scholar }),
      prop("scroll", 25, 24, { turn: -8 }),
    ),
    knowledge_5: award(
      "retell",
      5,
      prop("books", 50, 27),
      she("read", 53, 44, { up: 23, holds: held(n.book(), 42, 4, 56) }),
    ),
    lesson_10: award(
      "retell",
      10,
      drawn(n.screen("plum", on(n.play(), 50, 44, 0.44)), 27, 36),
      she("point", 62, 54),
    ),
    diction_master: award("diction", "", she("sing", 56, 58), prop("medal", 25, 28)),
    breath_resonance: award(
      "voice-warmup",
      "",
      drawn(n.arcs("gold", 3, 60, -1), 28, 46, { up: 14 }),
      she("sing", 59, 58, { beak: 0, far: null }),
    ),
    ai_speech: award(
      "speech-analysis",
      "",
      she("hold", 53, 58, {
        holds: held(n.page("paper", []) + on(n.wave(undefined, "gold"), 50, 54, 0.5), 42, 1, 56),
      }),
    ),
    ai_interview: award(
      "speech-structure",
      "",
      she("speak", 60, 58, { far: null, holds: TIE }),
      prop("briefcase", 26, 22),
    ),
    ai_fillers: award(
      "voice-warmup",
      "",
      she("hold", 57, 58, { holds: heldPiece("broom", 44, 2, 62, 12) }),
      says("", 24, 13, { up: 2 }),
    ),
    progress_heard: award(
      "voice-warmup",
      "",
      she("calm", 55, 58, {
        eye: "happy",
        wears: line("M33 -3C48 -3 52 8 47 22", "gold", 4.5) + disc(46, 25, 9, "gold"),
      }),
      drawn(n.wave([24, 46, 74, 52], "wine"), 25, 22, { up: 12 }),
    ),
    roles_5: award(
      "persuasion",
      5,
      prop("top-hat", 26, 17, { up: 33, turn: -12 }),
      prop("cap", 40, 17, { up: 55, turn: 6 }),
      prop("crown", 68, 15, { up: 57, turn: 12 }),
      she("cheer", 54, 50),
    ),
    share_item: award("persuasion", "", she("wave", 58, 58), drawn(n.plane(), 23, 27, { up: 32 })),
    structure_speech: award(
      "speech-structure",
      "",
      drawn(
        box(14, 50, 34, 34, 6, "gold") +
          box(52, 50, 34, 34, 6, "teal") +
          box(33, 14, 34, 34, 6, "wine"),
        27,
        34,
      ),
      she("point", 62, 56),
    ),
    retell_level_3: award("retell", "", prop("scroll", 26, 38, { turn: -3 }), she("read", 61, 56)),
    referral_1: award(
      "persuasion",
      1,
      she("calm", 29, 46, { ink: "teal", flip: true }),
      she("wave", 68, 46),
    ),
    referral_3: award(
      "persuasion",
      3,
      crowd({ 28: "blue", 50: "gold", 72: "teal" }, 38, { up: 20, eye: "happy" }),
      she("cheer", 52, 42),
    ),
    visit_streak_7: award(
      "erudition",
      7,
      drawn(n.calendar("wine", on(n.tick(), 50, 64, 0.44)), 26, 32),
      she("point", 62, 56),
    ),
    visit_streak_14: award(
      "erudition",
      14,
      drawn(n.calendar("blue", on(n.tick(), 50, 64, 0.44)), 26, 34),
      she("wave", 62, 56),
    ),
    visit_streak_30: award(
      "erudition",
      30,
      drawn(n.calendar("teal", on(n.star(), 50, 64, 0.44)), 28, 38),
      she("comfort", 60, 56),
    ),
    visit_streak_365: award("erudition", 365, she("cheer", 62, 54), prop("cake", 26, 30)),
    visit_streak_90: award(
      "erudition",
      90,
      drawn(on(n.calendar("teal"), 34, 44, 0.92, -9) + on(n.calendar(), 62, 52, 0.92, 5), 50, 34),
      she("calm", 52, 42, { up: 29, eye: "happy" }),
    ),
    visit_streak_180: award(
      "erudition",
      180,
      she("calm", 52, 54, { eye: "up" }),
      prop("blossom", 24, 14, { up: 44 }),
      prop("blossom", 38, 11, { up: 60 }),
      prop("blossom", 20, 10, { up: 20 }),
      prop("maple", 76, 15, { up: 48, turn: 20 }),
      prop("maple", 62, 11, { up: 60, turn: -14 }),
    ),
    referral_5: award(
      "persuasion",
      5,
      crowd({ 30: "blue", 50: "gold", 70: "teal" }, 38, { up: 18, legs: "none" }),
      crowd({ 25: "violet", 77: "green" }, 40),
      she("wave", 51, 46),
      table(50, 66, 13, "gold"),
    ),
    referral_10: award(
      "persuasion",
      10,
      crowd({ 28: "teal", 43: "gold", 58: "blue", 73: "green" }, 27, { up: 32, eye: "happy" }),
      crowd({ 20: "violet", 35: "teal", 67: "green", 82: "blue" }, 30, { up: 16, eye: "happy" }),
      crowd({ 25: "gold", 78: "violet" }, 32, { eye: "happy" }),
      she("cheer", 52, 44, { up: 2 }),
    ),
  }),
  "/trainers/v6/badge-week1": medal(
    "gold",
    "wine",
    n.beads(Array(7).fill("gold"), { radius: 44, size: 8 }) + on(n.flame(), 50, 48, 0.54),
  ),
};
