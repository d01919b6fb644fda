/*
 * Makes a film out of text cards, one frame a second. The description is cut into texts with start
 * seconds, and a card is drawn for each and kept under its second. Then the seconds are walked
 * through in order: one with a card stores it whole, one without repeats the picture before.
 */
import { drawCard } from "./card";
import { HEIGHT, repeatPicture, SETTINGS, storePicture, WIDTH } from "./h264";
import { wrapFilm } from "./mp4";

interface Scene {
  startSec: number;
  text: string;
}

/**
 * The storyboard in a film's description: "0:26–0:58 — he comes out again." Sentences without times
 * share the film evenly.
 */
function readScenes(description: string, durationSec: number): Scene[] {
  // The group in brackets keeps each start time in the result, so `timed` runs time, text, time,
  // text; the end times are dropped.
  const [opening = "", ...timed] = description.split(/(\d+:\d\d)–\d+:\d\d — /);
  if (timed.length === 0) {
    const sentences = opening.split(/(?<=[.?!»]) (?=[А-ЯЁ])/);
    const share = durationSec / sentences.length;
    return sentences.map((text, index) => ({ text, startSec: Math.round(index * share) }));
  }
  const times = timed.filter((_, index) => index % 2 === 0);
  return times.map((time, index) => {
    const text = timed[2 * index + 1]?.trim() ?? "";
    return { startSec: secondsOf(time), text: index === 0 ? opening + text : text };
  });
}

function secondsOf(time: string): number {
  const [minutes = 0, seconds = 0] = time.split(":").map(Number);
  return 60 * minutes + seconds;
}

/** A film that tells in words what the real one will show at each time. */
export async function makeFilm(description: string, durationSec: number): Promise<Buffer> {
  const cards = new Map<number, Buffer>();
  for (const { startSec, text } of readScenes(description, durationSec)) {
    const card = await drawCard(text, WIDTH, HEIGHT);
    // storePicture reads three bytes a pixel, so a fourth for alpha would shift the colours.
    cards.set(startSec, await card.removeAlpha().raw().toBuffer());
  }
  // With cards at 0 and 3 it runs 0, 1, 2, 0, 1, and repeatPicture numbers its frames by it.
  let sinceCard = 0;
  const frames = Array.from({ length: durationSec }, (_, second) => {
    const card = cards.get(second);
    sinceCard = card ? 0 : sinceCard + 1;
    return card
      ? { isWhole: true, bytes: storePicture(card, second) }
      : { isWhole: false, bytes: repeatPicture(sinceCard) };
  });
  return wrapFilm({ width: WIDTH, height: HEIGHT, settings: SETTINGS, frames });
}
