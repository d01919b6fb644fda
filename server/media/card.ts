/*
 * Draws a text in the middle of a plain card and returns the image still unencoded, so that the
 * caller picks the format.
 */
import sharp, { type Sharp } from "sharp";
import { fontPath } from "./font";

const PAPER = "#fbf6ee";
const INK = "#3b1218";

/**
 * The ampersand goes first: done second, it would escape the "&" of "&lt;" once more.
 */
export const escapeMarkup = (text: string) => text.replaceAll("&", "&amp;").replaceAll("<", "&lt;");

/** A light card with a text in its middle. */
export async function drawCard(text: string, width: number, height: number): Promise<Sharp> {
  const room = { width: Math.round(width * 0.84), height: Math.round(height * 0.8) };
  const letters = sharp({
    text: {
      text: `<span foreground="${INK}" weight="600">${escapeMarkup(text)}</span>`,
      font: "Source Serif 4, 12", // fitted to the card
      fontfile: fontPath("title"),
      rgba: true,
      wrap: "word",
      ...room,
    },
  });
  const card = sharp({ create: { width, height, channels: 3, background: PAPER } });
  return card.composite([{ input: await letters.png().toBuffer() }]);
}
