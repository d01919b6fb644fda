/** Small icons of rows, notices, calendar, reader, profile and support: one noun, two at most. */
import { she } from "../actors";
import { avatar, layers, type Pictures, piece, under } from "../canvases";
import { CREAM, DARK_WINE, type Hex, INKS } from "../inks";
import * as n from "../nouns";
import { box, disc, flat, group, line, on } from "../shapes";

/** A page in its frame, and two arrows that point out of it or into it. */
const framedPage =
  box(30, 24, 40, 52, 6, "paper") +
  line("M39 40H61M39 51H61M39 62H53", n.WRITING, 5) +
  line("M9 32V9H32M91 68V91H68", "gold", 8);
/**
 * The arrow is drawn once, for the top right corner, and its copy is turned half a circle about
 * the middle of the canvas, so a point x, y lands on 100 - x, 100 - y. A tip at 91, 9 thus gets
 * its twin at 9, 91. Draw new arrows for the top right only: the gold frame marks of the page
 * already hold the other two corners, and an arrow placed there would run into them.
 */
const inTwoCorners = (arrow: string) => arrow + group(arrow, "rotate(180 50 50)");
/**
 * The head is an elbow whose corner, 91 9, is also the end of the shaft, and that makes the arrow
 * point away from the page. Its twin runs from 26 74 to 9 91. Move the corner and the end of the
 * shaft together, or the head comes loose.
 */
const outwards = inTwoCorners(line("M74 26 91 9M73 9H91V27"));
/**
 * Here the elbow sits at the inner end, 74 26, so the arrow points at the page. The shaft stops at
 * 76 24, just short of that corner. The right edge of the page is at 70, which leaves the head 4
 * units clear of it; the twin's corner at 26 74 keeps the same distance from the left edge at 30.
 */
const inwards = inTwoCorners(line("M92 8 76 24M74 8V26H92"));

/** Thin and unlit, like the line icons beside which it stands. */
const closeLine = (ink: Hex) => line("M27 27 73 73M73 27 27 73", ink, 8);

/**
 * Groups are spread into one object, so if two entries end up with the same key the later one
 * silently wins. Within an entry the order of the plus signs is the order of painting: the seal
 * covers the page in "docs", and the slash must follow the cloud in "toast-offline" to cross it
 * out. The checklist maps the heights 42 and 66 to one tick and one written line each, and joins
 * them with an empty separator because a bare array would put commas into the markup. The two
 * reader icons for full screen share their base and differ only in the moving arrows.
 */
export const icons: Pictures = {
  ...under("/profile/rows", {
    docs: n.page() + on(n.seal(), 70, 74, 0.4),
    history: n.clock() + on(n.again("gold"), 78, 78, 0.4),
    link: n.chain(),
    marketing: n.envelope() + on(n.star(), 78, 74, 0.44),
    motion: line("M10 50H34M16 34H38M16 66H38", "gold", 6) + disc(66, 50, 24),
    quiet:
      on(n.moon("blue"), 46, 52, 0.94) + on(n.spark(), 74, 24, 0.4) + on(n.spark(), 88, 48, 0.2),
    "save-error": n.page("grey", []) + on(n.exclaim(), 50, 56, 0.7),
    settings: n.gear(),
    share: n.joined(),
    signout: n.door() + on(n.arrow("gold"), 76, 52, 0.42),
    sound: n.speaker(),
    vibrate: on(n.phone(), 50, 50, 0.8, 10) + line("M10 36V64M90 36V64", "gold", 6),
  }),
  ...under("/practice/rows", {
    dialogs: on(n.bubble("blue"), 36, 38, 0.74) + on(n.bubble("wine"), 68, 66, 0.66),
    duel: n.bolt(),
    "live-talk": on(n.mic(), 50, 50, 0.96),
    mentor: on(n.headset("wine"), 50, 50, 0.96),
    own: n.target() + on(n.dart(), 66, 34, 0.6),
  }),
  ...under("/notifications/type", {
    achievements: n.medal(),
    analysis: n.page("paper", []) + on(n.wave(), 50, 56, 0.5),
    course: n.page("blue", []) + on(n.play("paper"), 50, 56, 0.46),
    gift: n.gift(),
    other: n.badge(line("M50 46V76", CREAM, 12) + disc(50, 24, 8, CREAM), "blue"),
    reminder: n.bell(),
    support: on(n.headset("teal"), 50, 50, 0.96),
  }),
  ...under("/materials/type", {
    article: n.page(),
    audio: n.headphones(),
    book: n.closedBook(),
    checklist: n.clipboard(
      [42, 66]
        .map((y) => on(n.tick("teal", 17), 38, y, 0.26) + line(`M52 ${y}H68`, n.WRITING, 6))
        .join(""),
    ),
    pdf: n.page("wine", []) + line("M35 45H66M35 59H66M35 73H54", CREAM, 5.5),
    video: n.card("wine", on(n.play("paper"), 50, 50, 0.44)),
  }),
  ...under("/ui-kit", {
    "toast-check": n.badge(n.tick("paper", 15), "teal", 0.7),
    "toast-clock": n.clock("gold"),
    "toast-offline": n.cloud() + line("M22 20 80 84", DARK_WINE, 9),
    "dialog-delete":
      on(n.card("paper", line("M28 42H72M28 56H56", n.WRITING, 7)), 50, 22, 0.5, -12) +
      on(n.bin(), 50, 64, 0.68),
    "dialog-microphone-off": n.mic() + line("M18 16 84 86", "plum", 9),
    "fav-on": n.heart(),
    "fav-off": n.outlineHeart(),
  }),
  ...under("/rating", { "star-on": n.star(), "star-off": n.star("#ddd3cd") }),
  ...under("/calendar", {
    entry: n.calendar(),
    locked: n.lock(),
    next: n.arrow(),
    prev: n.arrow("wine", 180),
    "type/cohort": on(n.person("blue"), 30, 66, 0.62) + on(n.flag(), 64, 46, 0.9),
    "type/mastermind":
      on(n.bulb(), 50, 40, 0.8) +
      on(n.person("blue"), 18, 72, 0.42) +
      on(n.person("teal"), 82, 72, 0.42),
    "type/module":
      on(n.closedBook(), 40, 50, 0.94) + on(n.lock("gold", { isOpen: true }), 72, 66, 0.56),
    "type/psychologist":
      on(n.armchair("teal"), 27, 50, 0.56) + on(n.armchair("wine"), 73, 50, 0.56),
    "type/webinar": n.screen("wine", on(n.person("blue"), 50, 48, 0.4)),
    "type/zoom": n.camera(),
  }),
  ...under("/icons/close", {
    "close-cream": closeLine(CREAM),
    "close-wine": closeLine(INKS.wine[1]),
    "close-disc": flat(50, 50, 48, INKS.plum[1]) + on(closeLine(CREAM), 50, 50, 0.68),
  }),
  ...under("/profile/art", {
    "privacy-consents":
      on(n.page(), 42, 50, 0.94) +
      on(n.shield("teal", on(n.tick("paper", 16), 50, 48, 0.5)), 72, 66, 0.52),
    "privacy-delete":
      on(n.card("paper", on(n.person(), 50, 50, 0.48)), 50, 22, 0.48, -10) +
      on(n.bin(), 50, 66, 0.62),
    "privacy-export": on(n.crate(), 50, 62, 0.8) + on(n.arrow("wine", 90), 50, 26, 0.5),
  }),
  ...under("/profile/stats", {
    days: n.calendar("teal"),
    materials: n.book("green"),
    week: n.bars([34, 50, 42, 62, 54, 70, 80], { left: 6, right: 94, floor: 90 }),
  }),
  ...under("/home", {
    social: n.bubble("paper", on(n.heart(), 50, 42, 0.46)),
    "streak-shield": n.shield("teal", on(n.tick("paper", 16), 50, 48, 0.6)),
  }),
  ...under("/communications", {
    "rate-app": n.bubble("wine", on(n.star(), 50, 41, 0.5)),
    "tg-channel": piece("megaphone"),
  }),
  ...under("/support", {
    assistant: avatar(she("calm", 56, 112, { up: -40 }), on(n.spark(), 80, 22, 0.34)),
    attach: n.clip(),
    "helper-mark": n.bubble("paper", on(n.headset(), 50, 40, 0.5)),
    "kind-idea": n.bulb(),
    "kind-review": n.star(),
    "kind-ticket": n.bubble("wine", on(n.dots("paper"), 50, 42, 0.6)),
  }),
  "/materials/search": n.lens(),
  "/dialogs/secret-unlocked": n.lock("gold", { isOpen: true }),
  "/intro/analysis-spark": n.spark(),
  ...under("/materials/reader", {
    "reading-fullscreen": layers({ base: framedPage, move: outwards }),
    "reading-exit": layers({ base: framedPage, move: inwards }),
    "reading-scale": layers({ base: n.lens(), move: on(n.plus("wine", 15), 42, 42, 0.42) }),
    "reading-scale-out": layers({ base: n.lens(), move: on(n.minus("wine", 15), 42, 42, 0.42) }),
  }),
};
