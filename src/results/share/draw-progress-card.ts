/*
 * Paints a progress card on a canvas that stays off the page and encodes it as a PNG. The mascot
 * and the fonts are loaded first, because a canvas doesn't repaint itself when they arrive later.
 * The background goes down before the text, and measured widths place what stands to the right. A
 * missing context or a failed encoding throws, while a missing mascot or font doesn't.
 */
import { resolveArtFallback } from "../../ui/art-fallback";
import type { TrainerHue } from "../../ui/trainer-hue";
import type { ProgressCard } from "./progress-card";

export const CARD_WIDTH = 1080;
export const CARD_HEIGHT = 1350;

const LEFT = 96;
const SANS = '"Source Sans 3 Variable", -apple-system, "Segoe UI", Roboto, sans-serif';
const MASCOT_LIMIT_MS = 2000;
const FONT_LIMIT_MS = 2000;

export async function renderProgressCardPng(card: ProgressCard): Promise<Blob> {
  const canvas = document.createElement("canvas");
  canvas.width = CARD_WIDTH;
  canvas.height = CARD_HEIGHT;
  const context = canvas.getContext("2d");
  if (!context) throw new Error("CANVAS_UNAVAILABLE");

  // Both waits run side by side, so together they take about two seconds at most, not four.
  const [mascot] = await Promise.all([loadCardMascot(card.hue), loadFonts()]);
  drawProgressCard(context, card, mascot);
  // toBlob passes null when it can't encode the image.
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, "image/png"));
  if (!png) throw new Error("PNG_UNAVAILABLE");
  return png;
}

/** The card is fine without her, too. */
async function loadCardMascot(hue: TrainerHue): Promise<HTMLImageElement | null> {
  const image = new Image();
  image.decoding = "async";
  image.src = resolveArtFallback(`/trainers/mascot-v1/${hue}.webp`);
  // A failed load becomes null, so neither the race nor a late failure rejects.
  const loaded = image.decode().then(
    () => image,
    () => null,
  );
  return Promise.race([loaded, after(MASCOT_LIMIT_MS)]);
}

/** A canvas draws with what is there; pages load their letters only once they show some. */
async function loadFonts(): Promise<void> {
  // The two weights used on the card. The sample text matters, since a font can be split by
  // character ranges and only the parts that cover the sample are loaded.
  const weights = [600, 800].map((weight) => document.fonts.load(`${weight} 50px ${SANS}`, "Яa→−"));
  // If loading fails or takes too long, the text is drawn in the next available font of SANS.
  await Promise.race([Promise.all(weights).catch(() => {}), after(FONT_LIMIT_MS)]);
}

/**
 * setTimeout hands its third argument to resolve, hence the null.
 */
const after = (ms: number) => new Promise<null>((resolve) => setTimeout(resolve, ms, null));

const white = (opacity: number) => `rgb(255 255 255 / ${opacity})`;

function drawProgressCard(
  context: CanvasRenderingContext2D,
  card: ProgressCard,
  mascot: HTMLImageElement | null,
): void {
  context.textAlign = "left";
  context.textBaseline = "alphabetic";
  drawGround(context, card.hue);
  if (mascot) context.drawImage(mascot, 680, 90, 320, 320);

  // Returns the width, from which the next piece gets its place.
  const write = (text: string, x: number, y: number, font: string, opacity = 1) => {
    context.font = `${font} ${SANS}`;
    context.fillStyle = white(opacity);
    context.fillText(text, x, y);
    return context.measureText(text).width;
  };
  write(card.brand, LEFT, 170, "800 52px", 0.92);
  write(card.title, LEFT, 520, "600 58px");

  // The old score is fainter and struck through, with the line sticking out 6 on both sides.
  const beforeWidth = write(card.before, LEFT, 720, "800 120px", 0.72);
  context.strokeStyle = white(0.72);
  context.lineWidth = 8;
  context.beginPath();
  context.moveTo(LEFT - 6, 680);
  context.lineTo(LEFT + beforeWidth + 6, 680);
  context.stroke();
  write("→", LEFT + beforeWidth + 36, 706, "600 84px", 0.72);

  // Moves with the width of the old score: at a width of 140 the arrow starts at 272 and the new
  // score at 396.
  const afterLeft = LEFT + beforeWidth + 160;
  const afterWidth = write(card.after, afterLeft, 760, "800 220px");
  drawDelta(context, card.delta, afterLeft + afterWidth + 32);

  if (card.detail) {
    // wrap measures in the font that is set now, so it must be the one write uses below.
    context.font = `600 50px ${SANS}`;
    const lines = wrap(
      card.detail,
      CARD_WIDTH - 2 * LEFT,
      (text) => context.measureText(text).width,
    );
    // Baselines at 900, 966 and 1032. Further lines are left out, which keeps the detail clear of
    // the footer.
    lines.slice(0, 3).forEach((line, index) => {
      write(line, LEFT, 900 + 66 * index, "600 50px", 0.92);
    });
  }
  write(card.footer, LEFT, 1240, "600 44px", 0.8);
}

function drawGround(context: CanvasRenderingContext2D, hue: TrainerHue): void {
  // The tokens must be defined on the root element: addColorStop throws on a text that is no
  // colour.
  const tokens = getComputedStyle(document.documentElement);
  const colour = (name: string) => tokens.getPropertyValue(`--sv-trainer-${name}`).trim();
  const ground = context.createLinearGradient(0, 0, 648, CARD_HEIGHT);
  ground.addColorStop(0, colour(hue));
  ground.addColorStop(1, colour(`${hue}-deep`));
  const light = context.createRadialGradient(864, 270, 0, 864, 270, 594);
  light.addColorStop(0, white(0.3));
  light.addColorStop(1, white(0));
  // The light is partly transparent and has to be laid over the ground.
  for (const fill of [ground, light]) {
    context.fillStyle = fill;
    context.fillRect(0, 0, CARD_WIDTH, CARD_HEIGHT);
  }
}

/** In its pill beside the new score, or as far to the right as the card allows. */
function drawDelta(context: CanvasRenderingContext2D, delta: string, wantedLeft: number): void {
  context.font = `800 72px ${SANS}`;
  const width = context.measureText(delta).width + 64;
  // At a width of 240 the pill starts at 744 at the latest, which keeps the right margin equal to
  // LEFT.
  const left = Math.min(CARD_WIDTH - LEFT - width, wantedLeft);
  context.fillStyle = white(0.2);
  context.beginPath();
  // Two half circles of radius 55; the path joins them with straight edges, and fill closes it.
  context.arc(left + 55, 667, 55, Math.PI / 2, -Math.PI / 2);
  context.arc(left + width - 55, 667, 55, -Math.PI / 2, Math.PI / 2);
  context.fill();
  context.fillStyle = white(1);
  context.fillText(delta, left + 32, 694);
}

/** A single word that is too long stands alone. */
export function wrap(text: string, width: number, measure: (text: string) => number): string[] {
  const lines: string[] = [];
  for (const word of text.split(" ")) {
    // For the first word this reads "undefined …"; the length check below keeps it from being
    // used.
    const longer = `${lines.at(-1)} ${word}`;
    if (lines.length > 0 && measure(longer) <= width) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}
