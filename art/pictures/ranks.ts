/** Levels, ranks, leagues and challenges: metals rise from bronze to gold. */
import { drawn, HATS, prop, she } from "../actors";
import { figure, level, medal, type Pictures, piece, under } from "../canvases";
import { CREAM } from "../inks";
import * as n from "../nouns";
import { disc, flat, on } from "../shapes";

/**
 * "level-6" needs .svg because level returns an object while on takes markup; at 0.9 the whole
 * emblem shrinks to make room, and its crown moves from 12 to about 18 down. "rank-1-novice" lays
 * two waves over each other, where the zeros hold empty places so that the gold bar of 84 falls in
 * the middle of five. In "rank-5-master-complete" eight beads stand 45 degrees apart, and the turn
 * of 22.5 is half a step, which leaves the top free for the crown. Their circle of 33 lies between
 * the face at 25 and the edge at 41.
 */
export const ranks: Pictures = {
  ...under("/levels/v7", {
    "level-1": level(1, "bronze"),
    "level-2": level(2, "bronze", { face: "#fff3df" }),
    "level-3": level(3, "silver"),
    "level-4": level(4, "gold", { face: "#fff3df" }),
    "level-5": level(5, "gold", {
      face: "#7a1f2e",
      ink: "#f0d28a",
      above: on(n.crown(), 50, 12, 0.28),
    }),
    "level-6": on(
      level(6, "gold", {
        face: "#7a1f2e",
        ink: "#f0d28a",
        behind: n.laurel("gold", 8, 44.5),
        above: on(n.crown(), 50, 12, 0.28),
      }).svg,
      50,
      52,
      0.9,
    ),
    "level-locked": level(null, "grey", { face: "#f4f0ea" }),
    "level-6-locked": level(null, "grey", {
      face: "#f4f0ea",
      above: on(n.crown("grey"), 50, 12, 0.28),
    }),
  }),
  ...under("/ranks/v1", {
    "rank-1-novice": medal(
      "grey",
      "wine",
      n.wave([28, 52, 0, 52, 28], "#e6d3c2") + n.wave([0, 0, 84, 0, 0], "gold"),
    ),
    "rank-2-orator": medal("bronze", "wine", n.wave([28, 52, 84, 52, 28], CREAM)),
    "rank-3-confident": medal("silver", "wine", n.wave([28, 52, 84, 52, 28], "gold"), {
      behind: n.laurel("silver", 5),
    }),
    "rank-4-strong": medal("gold", "plum", n.wave([28, 52, 84, 52, 28], "gold"), {
      behind: n.halo() + n.laurel("gold", 6),
    }),
    "rank-5-master": medal("gold", "wine", n.wave([28, 52, 84, 52, 28], "#fff0c8"), {
      behind: n.halo() + n.laurel("gold", 8),
      above: on(n.crown(), 50, 13, 0.34),
    }),
    "rank-locked": medal("grey", "paper", n.lock("silver")),
  }),
  ...under("/league", {
    "division-1": n.shield("bronze", on(n.star("paper"), 50, 48, 0.44)),
    "division-2":
      n.wings("silver") + on(n.shield("silver", on(n.star("wine"), 50, 48, 0.44)), 50, 50, 0.84),
    "division-3": n.wings() + on(n.shield("gold", on(n.star("wine"), 50, 48, 0.44)), 50, 50, 0.84),
    "division-4":
      n.laurel("gold", 7) + on(n.shield("wine", on(n.star(), 50, 48, 0.44)), 50, 50, 0.8),
    "division-5":
      on(n.halo(), 50, 50, 0.92) +
      n.laurel("gold", 7) +
      on(n.shield("plum", on(n.star(), 50, 48, 0.44)), 50, 52, 0.76) +
      on(n.crown(), 50, 12, 0.34),
    shield: n.shield("wine", on(n.star(), 50, 46, 0.5)),
    "season-q1": n.badge(piece("snowflake"), "paper"),
    "season-q2": n.badge(piece("blossom"), "paper"),
    "season-q3": n.badge(piece("sun"), "paper"),
    "season-q4": n.badge(piece("maple"), "paper"),
    "duel-synonyms": piece("books"),
    "duel-story": piece("top-hat"),
    "duel-device": piece("masks"),
    "duel-tongue": piece("stopwatch"),
  }),
  ...under("/challenges/v1", {
    "trial-locked": n.shield("grey", on(n.lock("silver"), 50, 48, 0.46)),
    "trial-open": n.shield("wine", on(n.mic("paper"), 50, 48, 0.5)),
    "trial-passed": n.shield("gold", on(n.tick("wine", 15), 50, 48, 0.56)),
    "master-impromptu": n.medal(n.die(), "bronze"),
    "master-diction": n.medal(n.tile("Р"), "blue"),
    "master-retell": n.medal(n.book(), "green"),
    "master-voice": n.medal(n.air("paper"), "teal"),
    "rank-mascot-v1-2": figure(she("cheer", 50, 74, { legs: "stand" })),
    "rank-mascot-v1-4": figure(she("cheer", 60, 70), prop("trophy", 20, 36)),
    "rank-mascot-v1-5": figure(she("cheer", 52, 70, { wears: HATS.crown, legs: "stand" })),
    "complete-ribbon": n.rosette(),
    "master-erudition": n.medal(
      on(n.tile("А"), 32, 40, 0.66, -8) + on(n.tile("Я", "gold"), 68, 62, 0.66, 8),
      "violet",
    ),
    "master-persuasion": n.medal(piece("handshake", 50, 50, 100), "plum"),
    "master-self": n.medal(n.nametag("blue"), "wine"),
    "master-speech": n.medal(n.lectern("paper"), "wine"),
    "rank-5-master-complete":
      disc(50, 55, 41, "gold") +
      flat(50, 55, 25, "#7a1f2e") +
      on(n.star(), 50, 54, 0.42) +
      on(
        n.beads(["gold", "blue", "wine", "violet", "silver", "green", "teal", "plum"], {
          radius: 33,
          size: 5.6,
          turn: 22.5,
        }),
        50,
        55,
      ) +
      on(n.crown(), 50, 14, 0.36),
    "rank-mascot-v1-3": figure(
      she("cheer", 58, 72, { legs: "stand" }),
      drawn(n.cup("silver"), 20, 36, { up: 50, turn: -8 }),
    ),
  }),
  "/trainers/v5/challenge-card": n.shield("plum", on(n.cup(), 50, 47, 0.66)),
};
