/*
 * Goes through support as a member uses it: sending a form with a screenshot, talking to the
 * assistant and the team, and replying without a network. The tests act on the page and then
 * compare what it shows with what the server received or stored. The server is steered behind the
 * page's back where a ticket has to change, and the page's clock is moved so that it finds out.
 */
import { createHash } from "node:crypto";
import type { Page } from "@playwright/test";
import sharp from "sharp";
import { expect, type LocalServer, test } from "./journey.ts";
import { reachApp } from "./reach-app.ts";

/**
 * The exact name keeps a longer label that contains these words from matching too.
 */
const press = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).click();
const attach = (page: Page, name: string, mimeType: string, buffer: Buffer) =>
  page.locator("input[type=file]").setInputFiles({ name, mimeType, buffer });
const png = (width: number, height: number) =>
  sharp({ create: { width, height, channels: 3, background: "#c96" }, limitInputPixels: false })
    .png()
    .toBuffer();

/**
 * Waits for home before using reachApp, then leaves a filled form that is not yet sent, so a test
 * can add files first.
 */
async function openForm(page: Page, server: LocalServer, text: string) {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  await page.goto(signInUrl);
  await page.getByText("Слово дня").first().waitFor();
  await (await reachApp(page)).open("support");
  await press(page, "Написать в поддержку");
  await page.getByLabel("Текст обращения").fill(text);
}

async function sendForm(page: Page): Promise<string> {
  // Listening starts before the press, or a quick answer could be missed. The method is checked so
  // that a reading of the list isn't taken for the new ticket.
  const created = page.waitForResponse(
    (answer) => answer.url().endsWith("/support/tickets") && answer.request().method() === "POST",
  );
  await press(page, "Отправить");
  return (await (await created).json()).ticketId;
}

test("a screenshot is shrunk and arrives as announced; an unfit file is explained", async ({
  page,
  server,
}) => {
  await openForm(page, server, "Вот что я вижу");
  const picture = await png(4000, 3000);
  // Three ways to be unfit: no picture at all, a PNG cut off after 20 bytes, and one of 8200 ×
  // 6100, about 50 million pixels, whose single colour keeps its bytes few.
  for (const [name, type, bytes, sentence] of [
    ["notes.txt", "text/plain", Buffer.from("слова"), "Этот файл — не картинка."],
    ["cut.png", "image/png", picture.subarray(0, 20), "файл повреждён"],
    ["huge.png", "image/png", await png(8200, 6100), "Картинка слишком большая."],
  ] as const) {
    await attach(page, name, type, bytes);
    await expect(page.getByRole("alert").filter({ hasText: sentence })).toBeVisible();
  }
  // The refused files must not cost the member the text already written.
  await expect(page.getByLabel("Текст обращения")).toHaveValue("Вот что я вижу");

  await attach(page, "IMG.01.png", "image/png", picture);
  await expect(page.getByText("Скриншот добавлен")).toBeVisible();
  await sendForm(page);
  await press(page, "Открыть скриншот");
  const address = await page.getByAltText("Скриншот из переписки").getAttribute("src");
  const stored = await (await page.request.get(address ?? "")).body();
  // The longer side goes from 4000 to 1600, and the same factor of 0.4 takes 3000 to 1200.
  expect(await sharp(stored).metadata()).toMatchObject({
    format: "jpeg",
    width: 1600,
    height: 1200,
  });
  const slots = await server.readCalls("/v1/support/upload-url");
  // A single entry shows that the three unfit files never asked for a place. Size and checksum are
  // those of the shrunk JPEG and not of the chosen file, and only the last ending of the name
  // changes.
  expect(slots.map(({ body }: { body: unknown }) => body)).toEqual([
    {
      mimeType: "image/jpeg",
      fileName: "IMG.01.jpg",
      byteSize: stored.length,
      checksumSha256: createHash("sha256").update(stored).digest("hex"),
    },
  ]);

  // Escape closes the picture alone; the conversation behind it stays open.
  await page.keyboard.press("Escape");
  await expect(page.getByRole("dialog")).toHaveCount(0);
  await expect(page.getByRole("log", { name: "Переписка" })).toBeVisible();
});

test("the assistant answers, the team takes over, and a late reply opens a new ticket", async ({
  page,
  server,
}) => {
  // Installed before the page opens, so that the timers the page sets can be moved later.
  await page.clock.install();
  await openForm(page, server, "Не слышит микрофон");
  const id = await sendForm(page);
  await expect(page.getByText("Чаще всего дело в разрешении.")).toBeVisible({ timeout: 20_000 });
  await press(page, "Не помогло — позвать команду");
  await expect(page.getByText("Позвали команду.")).toBeVisible();
  // The server's minute lets the team's reply fall due, and the page's 15 seconds let it ask for
  // news.
  await server.setClock({ advanceMs: 60_000 });
  await page.clock.fastForward(15_000);
  await expect(page.getByRole("log").getByText("Поддержка Sanvel")).toBeVisible();

  await page.getByLabel("Сообщение").fill("Всё ещё тихо");
  await attach(page, "shot.png", "image/png", await png(300, 600));
  await expect(page.getByText("Скриншот добавлен")).toBeVisible();
  // Only now, or a poll could take the composer away before the press.
  await page.route("**/messages", async (route) => {
    // Closes the ticket while the reply is on its way, so the server receives it for a ticket that
    // is closed already.
    await server.steerTicket(id, { status: "closed" });
    await route.continue();
  });
  await press(page, "Отправить");

  await expect(
    page.getByText("Прошлое обращение уже закрыто. Напишите здесь, и мы откроем новое."),
  ).toBeVisible();
  await expect(page.getByLabel("Текст обращения")).toHaveValue("Всё ещё тихо");
  await expect(page.getByText("Скриншот добавлен")).toBeVisible();
  // A width of 300 shows that the attached picture itself came along to the new form and can be
  // drawn, not just its label.
  await expect(page.getByAltText("Скриншот")).toHaveJSProperty("naturalWidth", 300);
  await press(page, `Прошлое обращение №${id.slice(0, 4)}`);
  await press(page, "Помогло");
  await expect(page.getByText("Спасибо за оценку!")).toBeVisible();
});

test("a reply written without a network outlives a reload and arrives once", async ({
  page,
  server,
}) => {
  await openForm(page, server, "Здравствуйте");
  const id = await sendForm(page);
  await page.getByLabel("Сообщение").fill("Есть вопрос");
  // Aborted in the browser, so this first attempt never reaches the server.
  await page.route("**/messages", (route) => route.abort());
  await press(page, "Отправить");
  const retry = page.getByRole("button", { name: "Не отправлено. Нажмите, чтобы повторить" });
  await expect(retry).toBeVisible();

  // The route is lifted before the reload, so the network is back when the conversation opens
  // again.
  await page.unroute("**/messages");
  await page.reload();
  await page.getByText("Слово дня").first().waitFor();
  await (await reachApp(page)).open(`support:${id}`);
  await retry.click();
  await expect(page.locator(".sv-bubble", { hasText: "Есть вопрос" })).toHaveText(/✓$/);
  // One call in all: the retry got through, and the reload sent no second copy.
  expect(await server.readCalls(`/v1/support/tickets/${id}/messages`)).toHaveLength(1);
});
