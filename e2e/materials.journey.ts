/*
 * Covers how the materials tab remembers a member's place, in a text read page by page and in a
 * film watched in part. Both tests enter through openMaterials; the first then works through the
 * page alone, while the second stores positions on the server beforehand and watches the page's
 * requests for them.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./journey.ts";

/**
 * The address is a sign-in link the first time, or "/" for a page that is signed in already. The
 * heading is awaited, so callers can turn to the list at once.
 */
async function openMaterials(page: Page, address: string) {
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.goto(address);
  await page.locator(".bottom-nav").getByRole("button", { name: "Материалы" }).click();
  await expect(page.getByRole("heading", { name: "Материалы" })).toBeVisible();
}

test("a material is found by its name, read to its end, and kept", async ({ page, server }) => {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  await openMaterials(page, signInUrl);
  const found = page.getByRole("listitem");

  // The two words are not neighbours in the title, "для" stands between them, and the search must
  // find it all the same.
  await page.getByRole("searchbox").fill("связок речи");
  await expect(found).toHaveCount(1);
  await found.getByRole("button", { name: "В избранное" }).click();
  await found.getByRole("button", { name: /^Сорок связок для речи/ }).click();

  // Without exact, the title would also match a longer dialog name that contains it.
  const sheet = page.getByRole("dialog", { name: "Сорок связок для речи", exact: true });
  await expect(sheet.getByText("3 из 3 стр.")).toBeVisible();
  // The second press of an impatient finger meets the page, and leaves its bars alone.
  await sheet.getByRole("button", { name: "Режим чтения" }).dblclick();
  const reader = page.getByRole("dialog", { name: /Режим чтения$/ });
  // Moves on from pages 1 and 2; the third is checked after the loop, as nothing follows it.
  for (const place of ["1 / 3", "2 / 3"]) {
    await expect(reader.getByText(place)).toBeVisible();
    await expect(page.getByText("Прочитано", { exact: true })).toBeAttached();
    await reader.getByRole("button", { name: "Следующая страница" }).click();
  }
  await expect(reader.getByText("3 / 3")).toBeVisible();
  // The first Escape closes the reader and leaves the sheet open, the second closes the sheet.
  await page.keyboard.press("Escape");
  await expect(sheet.getByRole("button", { name: "Продолжить чтение" })).toBeVisible();
  await expect(sheet.getByRole("button", { name: "Прочитано" })).toBeHidden();
  await page.keyboard.press("Escape");

  // A fresh load, so the favourite and the mark "Изучено" must come from what was stored, not from
  // the page's memory.
  await openMaterials(page, "/");
  await page.getByRole("button", { name: "Избранное", exact: true }).click();
  await expect(found).toHaveCount(1);
  await expect(found).toContainText("Сорок связок для речи");
  await expect(found).toContainText("Изучено");
});

test("a film goes on where it was left, unless that is as good as its beginning", async ({
  page,
  server,
}) => {
  const url = "/media/materials/film.mp4";
  const film = { type: "video", title: "Пауза", durationSec: 90, mediaUrl: url };
  // The first three names tell the second each film is left at, out of 90. Only 12 is worth
  // resuming: 4 is close to the start, and 81 leaves just 9 s.
  const ids = ["left-at-12", "left-at-4", "left-at-81", "odd-answer"];
  await server.setContent("materials", {
    items: ids.map((id) => ({ ...film, id, title: id, mediaMimeType: "video/mp4" })),
    media: [{ url, mimeType: "video/mp4", durationSec: 90, description: "Сцена" }],
  });
  const { signInUrl, accessToken } = await server.addAccount({ onboarded: true });
  const path = (id: string) => `/v1/knowledge/items/${id}/video-position`;
  for (const [index, positionSec] of [12, 4, 81].entries()) {
    // Sent from the test, not from the page, so it needs the account's token itself.
    await fetch(server.url + path(ids[index] ?? ""), {
      method: "POST",
      headers: { authorization: `Bearer ${accessToken}`, "content-type": "application/json" },
      body: JSON.stringify({ positionSec, durationSec: 90 }),
    });
  }
  // Second 12 would be resumed like the first film's, but the answer holds a field more, and the
  // test expects no notice for it.
  const answer = { positionSec: 12, durationSec: 90, more: true };
  await page.route(`**${path("odd-answer")}`, (route) => route.fulfill({ json: answer }));
  await openMaterials(page, signInUrl);

  const player = page.locator("video");
  const notice = page.getByText(/^Продолжаем с/);
  async function open(id: string) {
    // Waiting starts before the click, or a quick answer would be missed.
    const asked = page.waitForResponse(`**${path(id)}`);
    await page
      .getByRole("button", { name: new RegExp(`^${id}`) })
      .last()
      .click();
    await asked;
    // The length is not a number until the film's metadata has loaded, so 90 also means that the
    // player is ready.
    await expect.poll(() => player.evaluate((video: HTMLVideoElement) => video.duration)).toBe(90);
  }

  await open("left-at-12");
  await expect(notice).toContainText("Продолжаем с 00:12");
  const saved = page.waitForRequest(
    (request) => request.method() === "POST" && request.url().endsWith(path("left-at-12")),
  );
  await page.getByRole("button", { name: "С начала" }).click();
  expect((await saved).postDataJSON()).toMatchObject({ positionSec: 0 });
  await page.keyboard.press("Escape");

  for (const id of ids.slice(1)) {
    await open(id);
    // A notice not drawn yet counts as hidden, so it gets time to appear before the check.
    await page.waitForTimeout(300);
    await expect(notice).toBeHidden();
    await page.keyboard.press("Escape");
  }

  await open("left-at-4");
  const calls = () => server.readCalls(path("left-at-4"), "GET");
  const before = await calls();
  // From second 88 the end is 2 s away. Muted, as browsers may refuse to start sound by script.
  await player.evaluate((video: HTMLVideoElement) => {
    video.muted = true;
    video.currentTime = 88;
    return video.play();
  });
  await expect.poll(() => player.evaluate((video: HTMLVideoElement) => video.ended)).toBe(true);
  await page.keyboard.press("Escape");
  await expect(player).toBeHidden();
  // Not by open(), which would wait for an answer: this time the page must not ask the server
  // again.
  await page
    .getByRole("button", { name: /^left-at-4/ })
    .last()
    .click();
  await expect.poll(() => player.evaluate((video: HTMLVideoElement) => video.duration)).toBe(90);
  // A film seen to its end starts over.
  expect(await player.evaluate((video: HTMLVideoElement) => video.currentTime)).toBe(0);
  expect(await calls()).toEqual(before);
});
