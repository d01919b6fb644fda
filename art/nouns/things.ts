/*
 * Draws everyday objects by adding shapes from back to front, so swapping two terms of a sum can
 * hide a part. The helmet, phone and screen take a further drawing and paint it last, in
 * whole-canvas coordinates. Letters on tiles come from `word`, which throws for a letter without
 * an outline. Objects that lean, such as the chain and the dumbbell, are drawn level and turned as
 * a whole.
 */
import { DARK_WINE } from "../inks";
import { word } from "../letters";
import {
  at,
  box,
  type Colour,
  corners,
  disc,
  group,
  LIT_LINE,
  line,
  rounded,
  shape,
} from "../shapes";
import { WRITING } from "./paper";

/**
 * The clapper is painted first: it reaches down to 92, the body ends at 78, and so only its lowest
 * 14 units show.
 */
export const bell = () =>
  disc(50, 82, 10, "plum") +
  shape(
    "M50 8C54 8 57 11 57 15 72 19 77 32 77 46 77 60 81 65 86 71 88 75 86 78 82 78H18C14 78 12 75 14 71 19 65 23 60 23 46 23 32 28 19 43 15 43 11 46 8 50 8Z",
    "gold",
  );
/**
 * Closed, both legs of the shackle run to y = 48, and the body, whose top is at 44, hides their
 * ends. Open, the right leg stops at 67, 24 and hangs free.
 */
export const lock = (ink: Colour = "gold", { isOpen = false } = {}) =>
  line(
    isOpen ? "M32 46V30A18 18 0 0 1 67 24" : "M32 48V32A18 18 0 0 1 68 32V48",
    "plum",
    9,
    LIT_LINE,
  ) +
  box(18, 44, 64, 46, 12, ink) +
  disc(50, 63, 6.5, "#42131a") +
  line("M50 64V74", "#42131a", 6);
/**
 * The middle is a paper disc and not a hole, so what lies behind the gear doesn't show through it.
 */
export const gear = (ink: Colour = "wine") =>
  rounded(corners(8, 38, { turn: 0, inner: 29 }), ink, 8) + disc(50, 50, 13, "paper");
export const helmet = (ink: Colour, sign = "") =>
  shape("M14 78C9 40 28 16 50 16 72 16 91 40 86 78Z", ink) +
  shape("M39 14C44 9 56 9 61 14L64 78H36Z", ink) +
  box(3, 72, 94, 15, 7, ink) +
  sign;
export const rescueHelmet = () => helmet("gold", line("M50 34V58M38 46H62", "wine", 8));
/**
 * The handle starts at 64, 64, just within the rim's radius of 33 about 42, 42, and the rim
 * painted after it covers that end.
 */
export const lens = (ink: Colour = "wine") =>
  line("M64 64 84 84", "gold", 14, LIT_LINE) + disc(42, 42, 33, ink) + disc(42, 42, 23, "#dbe6ea");
export const sliders = () =>
  line("M14 33H86M14 67H86", WRITING, 8) + disc(64, 33, 13) + disc(36, 67, 13, "gold");
/**
 * The short bar comes last and bridges the two open links.
 */
export const chain = () =>
  group(
    line("M34 34H22A16 16 0 0 0 22 66H40", "gold", 10, LIT_LINE) +
      line("M60 34H78A16 16 0 0 1 78 66H66", "wine", 10, LIT_LINE) +
      line("M36 50H64", "wine", 10),
    "rotate(-32 50 50)",
  );
/** One thing that goes out to two. */
export const joined = () =>
  line("M28 50 72 24M28 50 72 76", "wine", 7) +
  disc(26, 50, 14) +
  disc(74, 23, 14, "gold") +
  disc(74, 77, 14, "gold");

/**
 * Nothing clips `inner`; the display that it has to stay within spans 31 to 69 across and 13 to 85
 * down.
 */
export const phone = (inner = "") =>
  box(26, 5, 48, 90, 11, "plum") +
  '<rect x="31" y="13" width="38" height="72" rx="5" fill="#fff6e6"/>' +
  inner;
/**
 * The display spans 15 to 85 across and 23 to 67 down. `inner` follows the foot too, so a drawing
 * that is too tall would cover it.
 */
export const screen = (ink: Colour = "wine", inner = "") =>
  box(8, 16, 84, 58, 10, ink) +
  '<rect x="15" y="23" width="70" height="44" rx="5" fill="#fff6e6"/>' +
  line("M36 86H64M50 76V86", ink, 8) +
  inner;
export const camera = () =>
  box(6, 26, 58, 48, 12, "blue") + rounded(["72 46", "90 34", "90 66", "72 54"], "gold", 6);

/** A letter to say or to read with. */
export const tile = (letter: string, ink: Colour = "paper") =>
  box(16, 16, 68, 68, 14, ink) + word(letter, 50, 66, 34, ink === "paper" ? DARK_WINE : "#fffaf0");
/**
 * The numbers are positions in PIP_PLACES: 3 takes 0, 2 and 4, which are upper left, middle and
 * lower right. Reordering the places would change the faces.
 */
const PIPS = { 3: [0, 2, 4], 4: [0, 1, 3, 4], 5: [0, 1, 2, 3, 4] };
const PIP_PLACES = ["30 30", "70 30", "50 50", "30 70", "70 70"];
/**
 * The type admits only the counts that PIPS has a row for, so the lookup can't miss.
 */
export const die = (pips: keyof typeof PIPS = 5) =>
  box(14, 14, 72, 72, 17, "paper") +
  PIPS[pips]
    .map(
      (place) =>
        `<circle r="7.5" fill="${DARK_WINE}" transform="translate(${PIP_PLACES[place]})"/>`,
    )
    .join("");
/** Four tiles, or three and a gap where the fourth one arrives. */
export const grid = (ink: Colour = "wine", { hasGap = false } = {}) =>
  box(12, 12, 34, 34, 9, ink) +
  (hasGap ? "" : box(54, 12, 34, 34, 9, "gold")) +
  box(12, 54, 34, 34, 9, ink) +
  box(54, 54, 34, 34, 9, ink);

/**
 * The band follows the box and the lid because it crosses both. The bow's loops meet at 50, 27,
 * just above the lid's edge at 28.
 */
export const gift = () =>
  box(16, 42, 68, 48, 8) +
  box(10, 28, 80, 20, 7) +
  box(43, 28, 14, 62, 3, "gold") +
  line(
    "M50 27C30 28 28 8 40 10 48 12 50 22 50 27 50 22 52 12 60 10 72 8 70 28 50 27Z",
    "gold",
    7,
    LIT_LINE,
  );
export const crate = () =>
  shape("M12 40H88V82Q88 90 80 90H20Q12 90 12 82Z", "gold") +
  shape("M12 40 4 24 40 24 50 40ZM88 40 96 24 60 24 50 40Z", "bronze");
/**
 * The last argument of this stroke stands where others pass LIT_LINE, so the opacity replaces that
 * and isn't added to it.
 */
export const bin = () =>
  shape("M22 32H78L73 84Q72 91 65 91H35Q28 91 27 84Z") +
  box(14, 20, 72, 12, 6) +
  box(38, 10, 24, 14, 6, "gold") +
  line("M41 46 43 76M59 46 57 76", "#fff0d2", 5, 'opacity=".7"');
/**
 * The rim comes last. Its right end is at 38 + 26 = 64, so its stroke covers the joint where the
 * handle starts, at 62, 30.
 */
export const net = () =>
  shape("M14 30C16 66 30 84 40 84 50 84 60 62 62 30Z", "#f6ecdc", 'opacity=".85"') +
  line("M26 32 38 80M38 32V82M50 32 40 80M18 46H59M22 60H54", WRITING, 2.2) +
  line("M62 30 92 8", "gold", 7) +
  '<ellipse cx="38" cy="30" rx="26" ry="8" fill="none" stroke="#8e2b3b" stroke-width="6"/>';
/** A dumbbell whose one weight is a microphone. */
export const dumbbell = () =>
  group(
    box(26, 43, 48, 14, 6, "gold") +
      box(14, 22, 16, 56, 7) +
      box(3, 32, 13, 36, 6) +
      box(66, 26, 30, 48, 18) +
      line("M76 40H86M76 50H86M76 60H86", "#fff0d2", 3.6, 'opacity=".8"'),
    "rotate(-28 50 50)",
  );
/** A desk lamp that shines to the lower right. */
export const lamp = (ink: Colour = "wine") =>
  line("M30 82 20 52 44 24", "gold", 7, LIT_LINE) +
  box(10, 80, 40, 12, 6, ink) +
  group(shape("M-8 -15Q0 -20 8 -15L21 13Q0 21 -21 13Z", ink), at(52, 28, 1, -36));
