/*
 * Draws a card for sharing as a PNG, in one of two layouts: a coloured ground with a glow, a bird,
 * the brand above, a motto below and the card's own texts between. The texts and the bird are
 * rendered first, because the stack can be centred only when the heights of its parts are known.
 * Then they are all laid over the ground at once.
 */
import sharp from "sharp";
import { HUES, type Hue, mix } from "../../art/inks";
import { escapeMarkup } from "./card";
import { fontPath } from "./font";

export interface ShareCard {
  /**
   * Chooses both the ground's colour and the picture of the bird.
   */
  hue: Hue;
  /** What kind of thing it is, above its title. */
  kicker?: string;
  title: string;
  detail?: string;
}

/** In pixels. The texts stand between `top` and `bottom`; a story leaves its ends to the viewer's buttons. */
const LAYOUTS = {
  post: {
    width: 1200,
    height: 630,
    left: 72,
    brand: 60,
    bird: { left: 830, top: 150, size: 330 },
    text: { top: 130, bottom: 510, width: 730, title: 64, line: 36 },
    footer: 540,
  },
  story: {
    width: 1080,
    height: 1920,
    left: 96,
    brand: 290,
    bird: { left: 540, top: 250, size: 460 },
    text: { top: 740, bottom: 1500, width: 888, title: 104, line: 54 },
    footer: 1580,
  },
};

/** The hue, lamp, bird and letters of the progress card, which the client draws by itself. */
export async function drawShareCard(
  card: ShareCard,
  format: keyof typeof LAYOUTS,
): Promise<Buffer> {
  const { width, height, left, brand, bird, text, footer } = LAYOUTS[format];
  // The first three have fixed places; the rest are stacked in this order, and a text that isn't
  // given leaves no gap. The title may take the height that remains after four lines are set
  // aside: 510 − 130 − 4 × 36 = 236 in a post.
  const [name, motto, figure, ...lines] = await Promise.all([
    write("Sanvel", { size: 52, weight: "extraBold", opacity: 0.92 }),
    write("Тренирую речь в Sanvel", { size: text.line * 0.82, opacity: 0.8 }),
    drawBird(card.hue, bird.size),
    ...(card.kicker ? [write(card.kicker, { size: text.line, opacity: 0.8 })] : []),
    writeTitle(card.title, text.title, text.width, text.bottom - text.top - 4 * text.line),
    ...(card.detail ? [write(card.detail, { size: text.line, opacity: 0.92 })] : []),
  ]);

  const gap = Math.round(text.line * 0.8);
  // Starting at minus one gap leaves gaps only between the texts. In a post the gap is 29, so
  // heights of 40, 70 and 40 take 208, and the stack begins at 216.
  const taken = lines.reduce((sum, { info }) => sum + info.height + gap, -gap);
  let top = Math.round((text.top + text.bottom - taken) / 2);
  const stacked = lines.map(({ data, info }) => {
    const placed = { input: data, left, top };
    top += info.height + gap;
    return placed;
  });

  // The light is centred on the bird: at 995, 315 in a post.
  const lamp = { x: bird.left + bird.size / 2, y: bird.top + bird.size / 2 };
  return sharp(Buffer.from(drawGround(card.hue, width, height, lamp)))
    .composite([
      { input: figure, left: bird.left, top: bird.top },
      { input: name.data, left, top: brand },
      { input: motto.data, left, top: footer },
      ...stacked,
    ])
    .png()
    .toBuffer();
}

function drawGround(hue: Hue, width: number, height: number, lamp: { x: number; y: number }) {
  const { own } = HUES[hue];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
  <linearGradient id="ground" x2=".6" y2="1">
    <stop stop-color="${own}" /><stop offset="1" stop-color="${mix(own, "#000000", 0.38)}" />
  </linearGradient>
  <radialGradient id="lamp">
    <stop stop-color="#fff" stop-opacity=".3" /><stop offset="1" stop-color="#fff" stop-opacity="0" />
  </radialGradient>
  <rect width="100%" height="100%" fill="url(#ground)" />
  <circle cx="${lamp.x}" cy="${lamp.y}" r="594" fill="url(#lamp)" />
</svg>`;
}

async function drawBird(hue: Hue, size: number): Promise<Buffer> {
  // The drawings are many, and most runs of the server share nothing.
  const { pictureAt } = await import("../../art/studio");
  const drawn = await pictureAt(`/trainers/mascot-v1/${hue}.webp`)?.data();
  return sharp(drawn).resize(size).png().toBuffer();
}

/** A long title takes smaller letters, and is never cut. */
async function writeTitle(title: string, size: number, width: number, height: number) {
  // Tries again with letters 12% smaller until the height fits: 64, 56.3, 49.6 and so on, which
  // `write` rounds to whole sizes.
  for (let letters = size; ; letters *= 0.88) {
    const written = await write(title, { size: letters, weight: "extraBold", width });
    if (written.info.height <= height) return written;
  }
}

interface Letters {
  size: number;
  weight?: keyof typeof WEIGHTS;
  opacity?: number;
  width?: number;
}

/**
 * These names also go to `fontPath`, so a new weight needs a face of the same name there.
 */
const WEIGHTS = { semiBold: 600, extraBold: 800 };

/**
 * Gives the measured size along with the picture, as stacking and fitting need the height. Only
 * the title passes a width, so it alone is wrapped, even inside a word that is too long.
 */
const write = (words: string, { size, weight = "semiBold", opacity = 1, width }: Letters) =>
  sharp({
    text: {
      text: `<span foreground="#ffffff" alpha="${Math.round(opacity * 100)}%" weight="${WEIGHTS[weight]}" line_height="0.82">${escapeMarkup(words)}</span>`,
      font: `Source Sans 3, ${Math.round(size)}`,
      fontfile: fontPath(weight),
      rgba: true,
      wrap: "word-char",
      width,
    },
  })
    .png()
    .toBuffer({ resolveWithObject: true });
