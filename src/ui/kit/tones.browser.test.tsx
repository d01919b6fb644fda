/*
 * Draws the listed variants of buttons, chips and cards and measures how far their text stands out
 * from what lies below it. `contrastOf` reads the computed colours, `blend` paints them over each
 * other on one shared pixel, and `luminance` turns the result into the numbers the ratio is made
 * of.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-react";
import "../tokens.css";
import "../base.css";
import { Button, type ButtonProps } from "./Button";
import { Card, type CardProps } from "./Card";
import { Chip, type ChipProps } from "./Chip";

type Colour = [number, number, number];
/**
 * The pixel is never cleared between calls, so the first colour given to `blend` has to be opaque,
 * as both grounds are.
 */
const canvas = new OffscreenCanvas(1, 1).getContext("2d", { willReadFrequently: true });

/** What one sees when these colours lie over each other. */
function blend(colours: string[]): Colour {
  if (!canvas) throw new Error("no canvas");
  for (const colour of colours) {
    canvas.fillStyle = colour;
    canvas.fillRect(0, 0, 1, 1);
  }
  const [red = 0, green = 0, blue = 0] = canvas.getImageData(0, 0, 1, 1).data;
  return [red, green, blue];
}

function luminance(colour: Colour) {
  const [red = 0, green = 0, blue = 0] = colour.map((value) =>
    value / 255 <= 0.04045 ? value / 255 / 12.92 : ((value / 255 + 0.055) / 1.055) ** 2.4,
  );
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** At the worst place of a gradient. */
function contrastOf(element: Element, ground: string) {
  const { color, backgroundColor, backgroundImage } = getComputedStyle(element);
  // Without a gradient the image is "none", nothing matches, and the plain background colour is
  // the single stop.
  const stops = backgroundImage.match(/rgba?\([^)]+\)/g) ?? [backgroundColor];
  const ratios = stops.map((stop) => {
    const below = [ground, stop];
    // Sorted, so light text on dark counts like dark on light: white with black gives 1.05 / 0.05
    // = 21, equal colours give 1.
    const [dark = 0, light = 0] = [
      luminance(blend(below)),
      luminance(blend([...below, color])),
    ].sort((a, b) => a - b);
    return (light + 0.05) / (dark + 0.05);
  });
  return Math.min(...ratios);
}

const BUTTONS = [
  "primary",
  "secondary",
  "ghost",
  "quiet",
  "gold",
  "danger",
] as const satisfies ButtonProps["variant"][];
const CHIPS = ["neutral", "primary", "secondary", "accent"] as const satisfies ChipProps["tone"][];
const CARDS = [
  "surface",
  "raised",
  "main",
  "inverse",
  "tinted",
] as const satisfies CardProps["tone"][];

test("the words on every button, chip and card can be read", async () => {
  const { container } = await render(
    <>
      {BUTTONS.map((variant) => (
        <Button key={variant} variant={variant}>
          {variant}
        </Button>
      ))}
      {CHIPS.map((tone) => (
        <Chip key={tone} tone={tone}>
          {tone}
        </Chip>
      ))}
      {CARDS.map((tone) => (
        <Card key={tone} tone={tone}>
          {tone}
        </Card>
      ))}
    </>,
  );
  // Each component must draw one root element, 6 + 4 + 5 = 15 here; otherwise the loop would
  // measure too few, or wrappers.
  expect(container.children).toHaveLength(BUTTONS.length + CHIPS.length + CARDS.length);
  for (const element of container.children) {
    for (const ground of ["#f4f4f5", "#fffdf9"]) {
      expect
        .soft(contrastOf(element, ground), `${element.className} on ${ground}`)
        .toBeGreaterThanOrEqual(4.5);
    }
  }
});
