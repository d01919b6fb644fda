/*
 * Draws stationery: sheets, cards, books, a calendar, containers and speech bubbles. Frames such
 * as the card add `inner` last, over their own paper, in the coordinates of the whole canvas. They
 * neither fit nor clip it, so the caller must place it within the frame. A finished frame can then
 * be moved, scaled and turned together with its contents, as the spread cards and the open folder
 * do.
 */
import { box, type Colour, group, LIT_LINE, line, on, shape } from "../shapes";

/** Lines on paper. */
export const WRITING = "#c9a58e";

/** Lines of writing, the last of them shorter. */
const written = (ys: number[], left: number, right: number) =>
  ys
    .map((y, index) => {
      // A default page writes from 33 to 67, so its last line stops at 33 + 34 * 0.62 = 54.08. A
      // single line counts as the last and is short too.
      const end = index === ys.length - 1 ? left + (right - left) * 0.62 : right;
      return line(`M${left} ${y}H${end}`, WRITING, 5.5);
    })
    .join("");

/** A page with lines at these heights. */
export const page = (ink: Colour = "paper", lines = [36, 50, 64]) =>
  shape("M22 16Q22 9 29 9H60L79 28V84Q79 91 72 91H29Q22 91 22 84Z", ink) +
  '<path d="M60 9V22Q60 28 66 28H79Z" fill="#dcc3a4"/>' +
  written(lines, 33, 67);
export const card = (ink: Colour = "paper", inner = "") => box(14, 20, 72, 60, 11, ink) + inner;
export const upright = (ink: Colour = "paper", inner = "") => box(24, 10, 52, 80, 10, ink) + inner;
/** Three cards, spread; the front one carries the ink. */
export const cards = (ink: Colour, inner = "") =>
  on(upright("gold"), 32, 54, 0.84, -17) +
  on(upright(ink === "paper" ? "wine" : "paper"), 68, 54, 0.84, 17) +
  on(upright(ink, inner), 50, 50, 0.9);
export const note = (ink: Colour = "wine") =>
  box(20, 10, 62, 80, 9, ink) +
  box(30, 20, 42, 22, 5, "paper") +
  [26, 42, 58, 74].map((y) => line(`M14 ${y}H26`, "gold", 5.5)).join("");

/** The right page of an open book, which may turn about the book's middle. */
export const leaf = () =>
  '<path d="M85 24C66 22 56 27 50 33V83C58 78 70 76 85 77Z" fill="#f1e2cc"/>' +
  line("M59 43 77 40M59 56 77 53", WRITING, 4.5);
/**
 * Cover, left page and right page are stacked in that order. The pages meet at x = 50, from y = 33
 * to 83, and leaf() must keep that edge or a gap opens at the fold.
 */
export const book = (ink: Colour = "wine") =>
  shape(
    "M8 26Q8 20 14 20 38 20 50 30 62 20 86 20 92 20 92 26V78Q92 84 86 84 62 84 50 90 38 84 14 84 8 84 8 78Z",
    ink,
  ) +
  '<path d="M15 24C34 22 44 27 50 33V83C42 78 30 76 15 77Z" fill="#fffaf0"/>' +
  line("M23 40 41 43M23 53 41 56", WRITING, 4.5) +
  leaf();
/** An open book with a ribbon in it. */
export const markedBook = () => book() + shape("M64 22H76V56L70 50 64 56Z", "gold");
export const closedBook = (ink: Colour = "wine") =>
  box(20, 10, 60, 80, 9, ink) +
  '<path d="M28 76H80V84H28A4 4 0 0 1 28 76Z" fill="#fff3df"/>' +
  line("M36 30H64M36 42H56", "gold", 6);
/**
 * Each book is 20 high and begins where the one above it ends, at 46 and 66. The strips of paper
 * stop at their own book's right edge: 76, 82 and 86 from the top down.
 */
export const books = () =>
  box(14, 66, 72, 20, 6, "wine") +
  box(20, 46, 62, 20, 6, "gold") +
  box(16, 26, 60, 20, 6, "teal") +
  '<path d="M70 70H86V82H70ZM66 50H82V62H66ZM60 30H76V42H60Z" fill="#fff3df"/>';
export const bookmark = () =>
  shape("M28 17Q28 10 35 10H65Q72 10 72 17V86Q72 92 67 88L50 74 33 88Q28 92 28 86Z");

/**
 * The flap's curve peaks at y = 15, not at its control point of 2, so it rises 7 units above the
 * body's edge at 22.
 */
export const envelope = () =>
  box(8, 22, 84, 58, 10, "paper") + shape("M10 28Q50 2 90 28L56 56Q50 60 44 56Z");
/** A folded one, in flight. */
export const plane = (ink: Colour = "paper") =>
  shape("M8 48 90 12Q94 11 92 16L66 84Q64 88 60 85L42 66Z", ink) +
  '<path d="M42 66 91 13 50 73 44 88Q41 88 41 84Z" fill="#a9742a" opacity=".75"/>';
/**
 * Passing `inner` replaces the two lines of writing. The coloured head reaches down to y = 40, and
 * contents are painted over it if they start higher.
 */
export const calendar = (ink: Colour = "wine", inner = written([56, 70], 30, 70)) =>
  box(12, 16, 76, 74, 12, "paper") +
  shape("M12 40V28Q12 16 24 16H76Q88 16 88 28V40Z", ink) +
  line("M32 9V23M68 9V23", "gold", 8) +
  inner;
/**
 * The sheet must come between back and front. At a scale of 0.6 it is 48 high and spans about 14
 * to 62, and the open front, from 42 down, hides its foot.
 */
export const folder = ({ isOpen = false } = {}) =>
  shape("M10 26Q10 18 18 18H38L48 29H82Q90 29 90 37V76Q90 84 82 84H18Q10 84 10 76Z", "bronze") +
  (isOpen
    ? on(upright("paper", written([34, 50], 34, 66)), 50, 38, 0.6, 6) +
      shape("M6 50Q5 42 13 42H87Q95 42 94 50L89 78Q88 84 82 84H18Q12 84 11 78Z", "gold")
    : box(10, 38, 80, 46, 8, "gold"));
export const clipboard = (inner: string) =>
  box(16, 14, 68, 78, 10, "gold") +
  box(24, 24, 52, 60, 5, "paper") +
  box(35, 6, 30, 17, 6, "plum") +
  inner;
/**
 * Each bend is an exact half circle: x moves by 38, 26 and 12, twice the radii of 19, 13 and 6. If
 * an upright shifts, the radii beside it must change too.
 */
export const clip = () =>
  line(
    "M68 32V66A19 19 0 0 1 30 66V28A13 13 0 0 1 56 28V64A6 6 0 0 1 44 64V34",
    "wine",
    7.5,
    LIT_LINE,
  );
/**
 * Drawn upright with wood, lead and cap over the gold body, then turned as one, which swings the
 * tip from 50, 92 to about 24, 83.
 */
export const pencil = () =>
  group(
    shape("M38 14Q38 7 45 7H55Q62 7 62 14V70L50 92 38 70Z", "gold") +
      '<path d="M38 70H62L50 92Z" fill="#f6e3c4"/>' +
      '<path d="M45 83H55L50 92Z" fill="#2c0b16"/>' +
      '<path d="M38 14Q38 7 45 7H55Q62 7 62 14V20H38Z" fill="#8e2b3b"/>',
    "rotate(38 50 50)",
  );

/** What somebody says; its middle is at 50, 42. */
export const bubble = (ink: Colour = "paper", inner = "") =>
  shape(
    "M24 14H76Q92 14 92 30V54Q92 70 76 70H50L30 88Q26 91 26 86V70H24Q8 70 8 54V30Q8 14 24 14Z",
    ink,
  ) + inner;
/** Two who talk. */
export const bubbles = (near: Colour = "wine", far: Colour = "gold") =>
  on(group(bubble(far), "translate(100 0) scale(-1 1)"), 66, 40, 0.66) +
  on(bubble(near), 37, 61, 0.7);
