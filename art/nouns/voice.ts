/*
 * Builds strings of SVG markup for things to do with sound, laid out on a square of about 100 by
 * 100 units with y growing downwards. Each function joins the pieces it gets from the shape
 * helpers with plain concatenation, and what comes later in the string is painted over what came
 * before. Nothing is kept between calls, so the same arguments give the same drawing. The headset
 * is built on the headphones, and the open mouth hands its opening on to the tongue; the rest
 * stand alone. Sizes that vary are worked out from a few arguments, so the fixed numbers in one
 * path often depend on those in its neighbour.
 */
import { box, type Colour, disc, LIT_LINE, line, shape } from "../shapes";

/**
 * The stand comes first so that the body covers the part of it that runs behind, and the pale
 * highlights come last so that they stay visible on the ink. The cradle is an exact half circle:
 * its ends are 52 apart, twice the radius of 26, and its lowest point is 48 + 26 = 74, just where
 * the stem begins. Change the radius, the ends and the start of the stem together.
 */
export const mic = (ink: Colour = "wine") =>
  line("M24 46V48A26 26 0 0 0 76 48V46M50 74V88M34 89H66", "gold", 7.5, LIT_LINE) +
  box(34, 8, 32, 56, 16, ink) +
  line("M42 26H50M42 37H50", "#fff0d2", 4, 'opacity=".75"');
/**
 * The band spans 18 to 82, twice its radius of 32, so it is a half circle with its top at 50 - 32
 * = 18. Its legs run down to 60 while the cups begin at 52, and the cups are painted later, so
 * they hide the ends of the band. Only the band takes the ink; the cups stay gold.
 */
export const headphones = (ink: Colour = "wine") =>
  line("M18 60V50A32 32 0 0 1 82 50V60", ink, 9, LIT_LINE) +
  box(10, 52, 20, 32, 9, "gold") +
  box(70, 52, 20, 32, 9, "gold");
/**
 * The arm starts at 80, 82, inside the right cup, which reaches from 70 to 90 and down to 84, so
 * it looks attached without a joint. It stops at 58, and the gold disc around 54 with radius 6
 * reaches to 60 and covers that end. Moving the cups in the headphones means moving this start
 * too.
 */
export const headset = (ink: Colour = "wine") =>
  headphones(ink) + line("M80 82Q78 92 58 92", ink, 6) + disc(54, 92, 6, "gold");
/**
 * Both waves have their middle at 50, running from 38 to 62 and from 27 to 73. A quadratic curve
 * gets only halfway to its control point, so the outer one, with ends at 80 and control at 94,
 * bulges to 87 and stays inside the square.
 */
export const speaker = () =>
  shape("M14 38Q14 34 18 34H32L52 17Q56 14 56 20V80Q56 86 52 83L32 66H18Q14 66 14 62Z") +
  line("M68 38Q76 50 68 62M80 27Q94 50 80 73", "gold", 7.5, LIT_LINE);
/**
 * The round chamber is one arc from 66 back to 20, a chord of 46 under a radius of 24. The
 * large-arc flag takes the long way round below the chord, with a centre near 43, 65, and the plum
 * hole sits almost on it. A chord wider than 48 would make SVG enlarge the radius by itself.
 */
export const whistle = () =>
  line("M26 24 34 32M46 14V26M66 22 60 32", "teal", 6) +
  shape("M8 42Q8 38 12 38H88Q92 38 92 42V54Q92 58 88 58H66A24 24 0 1 1 20 58L8 52Z", "gold") +
  disc(43, 64, 8, "plum");

/** Sound that leaves something large, to the right or, with side -1, to the left. */
export const arcs = (ink: Colour, count: number, x = 20, side: 1 | -1 = 1) =>
  Array.from({ length: count }, (_, arc) => {
    // Both ends of an arc share this x. The side only changes the sign of the offset, so the
    // picture is mirrored about x: three arcs from 60 with side -1 stand at 60, 45 and 30. A count
    // of 0 gives an empty string.
    const from = x + side * arc * 15;
    // The control point moves 18 per arc while the ends move 15, so farther arcs bulge more. From
    // x = 20 the ends are at 20, 35 and 50 and the controls at 32, 50 and 68, which is 12, 15 and
    // 18 ahead.
    const over = x + side * (12 + arc * 18);
    // Each arc stays centred on 50 and is 22 taller than the last: 38 to 62, 27 to 73, 16 to 84.
    // The fourth still fits with 5 to 95; a fifth would start at -6, above the square.
    return line(`M${from} ${38 - arc * 11}Q${over} 50 ${from} ${62 + arc * 11}`, ink, 7, LIT_LINE);
  }).join("");
/** One of three arcs to the right of something small; 0 is the nearest. */
export const arc = (index: number, x = 68, y = 50) => {
  // One call gives one arc, so that the three can be separate layers that move on their own. With
  // the default x the ends stand at 68, 77.5 and 87.
  const from = x + index * 9.5;
  // Half the height of the arc: 9, 17 and 25 for the three of them, measured up and down from y.
  const reach = 9 + index * 8;
  // The control point moves on by 13 per index, faster than the ends, so the bulge grows. For
  // index 2 the ends are at 87 and the control at 100; the curve reaches 93.5, and half the stroke
  // takes it to 96.75, so index 2 is the last that fits at the default x.
  return line(
    `M${from} ${y - reach}Q${x + 6 + index * 13} ${y} ${from} ${y + reach}`,
    "gold",
    6.5,
    LIT_LINE,
  );
};

/** Bars of a recording, by their heights; 0 is a pause. */
export const wave = (
  heights = [18, 40, 66, 34, 58, 26],
  ink: Colour = "wine",
  { y = 50, left = 14, right = 86 } = {},
) =>
  heights
    .map((height, index) => {
      // A pause draws nothing but still keeps its index, so the bars after it stay in place and a
      // gap of one bar is left. Filtering the zeros out beforehand would close that gap.
      if (!height) return "";
      // The first bar stands on the left edge and the last on the right one, so the span is shared
      // by one fewer than the number of bars, and the list needs at least two heights. The six
      // default bars are 72 / 5 = 14.4 apart: 14.0, 28.4, 42.8, 57.2, 71.6 and 86.0.
      const x = (left + ((right - left) * index) / (heights.length - 1)).toFixed(1);
      // A bar takes 62 per cent of its share of the span, which leaves air between neighbours
      // however many there are. Six bars get 72 / 6 * 0.62 = 7.44; four would get 11.16 and are
      // held at 9, so that short recordings don't turn into blocks.
      const width = Math.min(9, ((right - left) / heights.length) * 0.62);
      // Half the height goes above y and half below, so all bars share one middle: a height of 66
      // at y = 50 runs from 17 to 83.
      return line(`M${x} ${y - height / 2}V${y + height / 2}`, ink, width);
    })
    .join("");
/** A held tone. */
export const hum = (
  ink: Colour = "teal",
  { y = 50, swing = 12, left = 10, right = 90, width = 8 } = {},
) => {
  // The tone is always four half-waves, so its length changes how stretched it looks and not how
  // many swings it has. From 10 to 90 each is 20 wide.
  const half = (right - left) / 4;
  // The control point is set at twice the swing because a quadratic curve rises only half as far
  // as its control: a swing of 12 makes the line run between 38 and 62. Each later t mirrors the
  // control before it, so the crests alternate up and down without being spelled out, and the
  // fourth ends exactly at the right edge.
  return line(
    `M${left} ${y}q${half / 2} ${-swing * 2} ${half} 0t${half} 0 ${half} 0 ${half} 0`,
    ink,
    width,
    LIT_LINE,
  );
};
/**
 * The two upper streams end in curls of about three quarters of a circle, the first upwards and
 * the second downwards. The large-arc flag makes them so long, and the opposite sweep flags turn
 * them apart; without the large arc they would be short hooks.
 */
export const air = (ink: Colour = "teal") =>
  line("M12 36H58A12 12 0 1 0 46 24M12 54H76A13 13 0 1 1 63 68M12 72H42", ink, 8, LIT_LINE);

/**
 * Takes the drop in drawing units that the mouth has worked out, not the opening from 0 to 1. The
 * lower control sinks faster than the upper one, so the tongue thickens as the mouth opens. At a
 * drop of 30 it lies between 66.75 and 77.75 in the middle, still above the lower edge of the gap
 * at 81.5.
 */
const tongue = (drop: number) =>
  `<path d="M36 ${56 + drop * 0.55}Q50 ${46 + drop * 0.5} 64 ${56 + drop * 0.55} 50 ${62 + drop * 0.7} 36 ${56 + drop * 0.55}Z" fill="#c96a70"/>`;
/** From 0, closed lips, to 1. */
export const mouth = (open: number, { hasTongue = true } = {}) => {
  // Closed lips need a drawing of their own: with a drop of 0 the formulas below would still leave
  // a gap from about 43 to 59 with teeth in it. The tongue option has no effect here.
  if (!open) {
    return (
      shape("M8 50C24 34 40 30 50 38 60 30 76 34 92 50 76 68 60 72 50 72 40 72 24 68 8 50Z") +
      line("M14 50Q34 47 50 51 66 47 86 50", "#5e1a28", 3.5)
    );
  }
  // Every moving edge below is linear in this one number, so the parts stay in step. An opening of
  // 0.7 gives 21. The opening isn't clamped, so callers have to keep it between 0 and 1.
  const drop = open * 30;
  // The lower lip sinks by the full drop and the upper one rises by 0.7 of it, while the corners
  // stay at y = 48. The dip is a control height 6 above the top, and the middle point lies 2 below
  // the top, which makes the notch in the upper lip at any opening. For a drop of 21 these are
  // 15.3, 9.3 and 93.
  const [lipTop, lipDip, lipBottom] = [30 - drop * 0.7, 24 - drop * 0.7, 72 + drop];
  // The gap grows more slowly than the lips around it, so the lips get fuller as they part. At a
  // drop of 21 its lower edge is at 74.75 and the lip ends at 93, which leaves 18.25 of lip,
  // against 13 at a drop of 0.
  const [gapTop, gapBottom, gapCorner] = [42 - drop * 0.6, 59 + drop * 0.75, 56 + drop * 0.7];
  // The order is what makes it a mouth: lips, then the dark gap on them, then the teeth in the
  // gap, and the tongue last. Leaving the tongue out gives a base over which a caller can lay a
  // tongue of its own as a separate layer.
  return (
    shape(
      `M8 48C22 ${lipTop} 40 ${lipDip} 50 ${lipTop + 2} 60 ${lipDip} 78 ${lipTop} 92 48 78 ${66 + drop} 62 ${lipBottom} 50 ${lipBottom} 38 ${lipBottom} 22 ${66 + drop} 8 48Z`,
    ) +
    `<path d="M20 48C34 ${gapTop} 66 ${gapTop} 80 48 70 ${gapCorner} 60 ${gapBottom} 50 ${gapBottom} 40 ${gapBottom} 30 ${gapCorner} 20 48Z" fill="#3d0d16"/>` +
    `<path d="M30 ${45.5 - drop * 0.3}Q50 ${42 - drop * 0.5} 70 ${45.5 - drop * 0.3}L66 ${49 + drop * 0.08}H34Z" fill="#fffaf0"/>` +
    (hasTongue ? tongue(drop) : "")
  );
};
