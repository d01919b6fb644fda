/** Covers of the dialogs: the thing that the talk is about, and at most one person. */
import { drawn, HATS, prop, she } from "../actors";
import { cover, night, under } from "../canvases";
import * as n from "../nouns";
import { box, on, shape } from "../shapes";

/** A wall, half of it in its new colour. */
const paintedWall =
  box(8, 10, 84, 82, 5, "paper") +
  shape("M8 15Q8 10 13 10H62Q52 22 64 34T58 58 66 92H13Q8 92 8 87Z", "teal");

/**
 * The first part of a key doesn't decide the topic: dialogs of influence and of relations both
 * range over several, so each entry has to name its own. Other people are the same bird in another
 * ink, and only the left one in the week of silence keeps the default. That dialog and the loan
 * from the parents show two birds; the others have one or none. Options given after a pose adjust
 * it, as when the stern bird waits for spring with her eye shut and a level brow. The forgotten
 * evening alone uses the night stage, where the tired pose gets an open eye.
 */
export const dialogs = under("/trainers/dialogs", {
  "influence-bank-call": cover("diction", prop("telephone", 56, 60), prop("bank", 114, 54)),
  "influence-friday-deadline": cover(
    "impromptu",
    prop("calendar", 52, 58),
    she("stern", 114, 70, { ink: "plum" }),
  ),
  "influence-name-your-salary": cover(
    "retell",
    prop("money", 50, 48),
    she("listen", 114, 68, { ink: "blue" }),
  ),
  "influence-neighbour-parking": cover(
    "speech-structure",
    prop("parking", 50, 54),
    prop("car", 112, 54),
  ),
  "influence-sign-by-tonight": cover(
    "persuasion",
    drawn(n.page() + on(n.pencil(), 66, 66, 0.6), 54, 68),
    prop("clock", 114, 56),
  ),
  "influence-raw-idea": cover("erudition", prop("bulb", 54, 68), prop("puzzle", 112, 44)),
  "relations-family-dinner": cover("impromptu", prop("plate", 56, 52), prop("pot", 112, 54)),
  "relations-cleaning-turns": cover("diction", prop("plate", 54, 48), prop("broom", 114, 68)),
  "relations-guest-two-weeks": cover(
    "retell",
    prop("luggage", 48, 60),
    she("wave", 112, 68, { ink: "teal" }),
  ),
  "relations-lets-start-over": cover(
    "persuasion",
    prop("bouquet", 44, 52),
    she("tired", 108, 68, { ink: "blue" }),
  ),
  "relations-week-of-silence": cover(
    "speech-structure",
    she("calm", 48, 60),
    she("calm", 112, 60, { ink: "blue", flip: true }),
  ),
  "relations-late-again": cover(
    "speech-analysis",
    prop("clock", 50, 64),
    she("stern", 112, 66, { ink: "teal" }),
  ),
  "influence-chat-blame": cover(
    "speech-analysis",
    drawn(n.bubbles("plum", "blue"), 50, 58, { up: 10 }),
    prop("you", 112, 62),
  ),
  "influence-discount-or-leave": cover(
    "impromptu",
    prop("door", 36, 78),
    prop("tag", 72, 34, { up: 14 }),
    she("stern", 120, 68, { ink: "teal" }),
  ),
  "influence-estimate-grew": cover(
    "diction",
    prop("receipt", 46, 76),
    she("point", 110, 68, { ink: "gold", wears: HATS.builder }),
  ),
  "influence-just-a-minute": cover(
    "retell",
    prop("stopwatch", 46, 54),
    she("speak", 110, 72, { ink: "teal", lean: -8, far: null }),
  ),
  "influence-only-today": cover(
    "persuasion",
    prop("tag", 52, 58, { turn: -6 }),
    prop("clock", 112, 58),
  ),
  "influence-wait-till-spring": cover(
    "erudition",
    prop("snowflake", 40, 40, { up: 34 }),
    prop("blossom", 56, 34),
    she("stern", 112, 70, { ink: "plum", eye: "shut", brow: 0 }),
  ),
  "relations-forgotten-evening": night(
    "speech-analysis",
    prop("plate", 40, 34),
    prop("candle", 78, 50),
    she("tired", 122, 60, { ink: "blue", eye: "open" }),
  ),
  "relations-friend-secret": cover(
    "persuasion",
    drawn(n.bubble("paper", on(n.lock(), 50, 42, 0.44)), 46, 50, { up: 26 }),
    she("speak", 106, 72, { ink: "gold", beak: 0.25, far: null }),
  ),
  "relations-lend-till-payday": cover(
    "impromptu",
    prop("purse", 48, 48),
    she("hold", 110, 70, { ink: "gold", eye: "up" }),
  ),
  "relations-parents-loan": cover(
    "diction",
    drawn(n.page(), 34, 58),
    she("calm", 82, 60, { ink: "gold", wears: HATS.darkGlasses }),
    she("calm", 126, 64, { ink: "bronze" }),
  ),
  "relations-purchase-without-asking": cover(
    "speech-structure",
    prop("tv", 62, 74),
    she("cheer", 128, 50, { ink: "blue", legs: "stand" }),
  ),
  "relations-renovation-their-way": cover(
    "voice-warmup",
    drawn(paintedWall, 42, 76),
    prop("brush", 82, 50),
    she("calm", 124, 60, { ink: "gold" }),
  ),
  "relations-trip-out-of-budget": cover("erudition", prop("map", 54, 56), prop("purse", 114, 42)),
  "relations-weekends-at-parents": cover(
    "retell",
    prop("calendar", 50, 54),
    prop("house", 112, 62),
  ),
});
