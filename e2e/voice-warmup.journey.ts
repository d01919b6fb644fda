/*
 * Goes through the voice warm-up twice, first leaving in the middle and then to the end, and
 * counts the open microphone tracks along the way. A script that is in place before the app loads
 * keeps every track that the page is given, and a listener notes the size of each request, so that
 * no sound can leave unnoticed.
 */
import type { Page } from "@playwright/test";
import { hearing } from "./fake-voice.ts";
import { expect, test } from "./journey.ts";

test.use({ launchOptions: hearing([{ seconds: 40, dbfs: -20 }]) });

const liveTracks = (page: Page) =>
  page.evaluate(() => {
    // The array is put on `window` by the init script below; the app knows nothing of it.
    const { tracks } = window as unknown as { tracks: MediaStreamTrack[] };
    return tracks.filter(({ readyState }) => readyState === "live").length;
  });

test("a warm-up measures a voice, sends only numbers, and leaves the microphone off", async ({
  page,
  server,
}) => {
  await page.addInitScript(() => {
    localStorage.setItem("sanvel.sectionHelp.intro", "1");
    const tracks: MediaStreamTrack[] = [];
    Object.assign(window, { tracks });
    // Bound to its owner, since the browser's method throws when it is called without it.
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    navigator.mediaDevices.getUserMedia = async (constraints) => {
      const stream = await open(constraints);
      tracks.push(...stream.getTracks());
      return stream;
    };
  });
  const bodySizes: number[] = [];
  page.on("request", (request) => bodySizes.push(request.postDataBuffer()?.length ?? 0));
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  const skip = button("Пропустить шаг");
  await page.goto((await server.addAccount({ onboarded: true })).signInUrl);
  await button(/^Голос и\sдыхание/).click();

  await test.step("leaving in the middle", async () => {
    await button(/^Начать$/).click();
    await expect(page.getByText("Цикл 1 из 4")).toBeVisible();
    // Breathing, the first step, needs no microphone.
    expect(await liveTracks(page)).toBe(0);
    // A double press must skip one step and not two, and open one microphone and not two.
    await skip.dblclick();
    await expect(page.getByText("Шаг 2 из 3 · Резонанс")).toBeVisible();
    await expect.poll(() => liveTracks(page)).toBe(1);
    await button("Выйти").click();
    await expect.poll(() => liveTracks(page)).toBe(0);
  });

  await button(/^Голос и\sдыхание/).click();
  await button(/^Начать$/).click();
  await skip.click();
  await expect(page.getByText(/^\d+%$/)).toBeVisible({ timeout: 20_000 });
  await skip.click();
  // The voice's melody swings between 127 and 153 Hz: a little over three semitones.
  await expect(page.getByText(/^1[2-5]\d Гц$/)).toBeVisible();
  await expect(page.getByText(/^[23] полутона$/)).toBeVisible({ timeout: 20_000 });
  // Set up before the press that sends, or the request could be missed.
  const saving = page.waitForRequest(
    (request) => request.method() === "POST" && request.url().endsWith("/voice-warmup"),
  );
  await skip.click();

  const sent = (await saving).postDataJSON();
  // `toEqual` also refuses any further field, so a recording couldn't travel along.
  expect(sent).toEqual({
    rangeSemitones: expect.any(Number),
    steadinessPercent: expect.any(Number),
    breathingCycles: expect.any(Number),
    elapsedSec: expect.any(Number),
    resonanceId: expect.any(String),
  });
  await expect(page.getByText("Разминка готова")).toBeVisible();
  expect(await liveTracks(page)).toBe(0);
  // Two seconds of sound are more.
  expect(Math.max(...bodySizes)).toBeLessThan(8000);
});
