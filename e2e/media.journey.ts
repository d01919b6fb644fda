/*
 * Opens each media file by its own address and checks its length and width while it plays from 70
 * % of the way on.
 */
import { expect, test } from "./journey.ts";

/** The browser's own player shows a file that is opened by its address. */
const FILES: [path: string, durationSec: number, width: number][] = [
  ["/media/courses/pervye-dvadtsat-sekund.mp4", 84, 768],
  ["/media/diction/sasha-i-sushka.wav", 5, 0],
];

for (const [path, durationSec, width] of FILES) {
  test(`${path} plays, also from its last third on`, async ({ page }) => {
    await page.goto(path);
    const player = page.locator("video");
    await player.evaluate((video: HTMLVideoElement) => {
      video.muted = true;
      video.currentTime = video.duration * 0.7;
      return video.play();
    });
    // The player was set to exactly 70 %, so a later time proves that it moves. Sound has no
    // picture, hence the width of 0.
    const state = () =>
      player.evaluate(({ duration, videoWidth, currentTime }: HTMLVideoElement) => ({
        duration,
        videoWidth,
        isMoving: currentTime > duration * 0.7,
      }));
    await expect.poll(state).toEqual({ duration: durationSec, videoWidth: width, isMoving: true });
  });
}
