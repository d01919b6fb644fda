/*
 * Tests what somebody sees when signing in doesn't work: a refusal by 401, a server that answers
 * 500 and a site that can't be reached. The first two come in through the messenger and count the
 * sign-in calls in the server's log, because the number of attempts is part of what is tested.
 * Each count is taken relative to a number read before the fault, as an earlier visit has signed
 * in already.
 */
import type { LoggedCall } from "../server/traffic.ts";
import { expect, test } from "./journey.ts";

test("a sign-in that the messenger refuses leads to the bot, and costs nobody their texts", async ({
  page,
  server,
}) => {
  await server.addAccount({ telegramId: 700_001 });
  await page.goto(`${server.url}/local/messenger/app`);
  await expect(page.getByRole("navigation")).toBeVisible();
  // Puts a text under the key of the signed-in owner and returns the key, so the same entry can be
  // found after the refusal.
  const ownText = await page.evaluate(() => {
    const key = `sanvel.speech.library.v1:account:${localStorage.getItem("sanvel.data.owner")}`;
    localStorage.setItem(key, "Моя речь");
    return key;
  });

  const signIns = async () => (await server.readCalls("/v1/auth/telegram")).length;
  const before = await signIns();
  // 99 is more than the app will try, so the fault lasts until the end of the test.
  await server.addFault({ path: "/v1/auth/*", status: 401, times: 99 });
  await page.reload();

  await expect(page.getByRole("heading", { name: "Вход устарел" })).toBeVisible();
  // A refusal is final: two sign-ins and no more, where a failing server gets thirty. That is also
  // why no button offers another try.
  expect(await signIns()).toBe(before + 2);
  await expect(page.getByRole("button", { name: "Попробовать снова" })).toHaveCount(0);
  await expect(page.getByText(/^0\.5\.170\+/)).toBeVisible();

  await page.getByRole("button", { name: "Обновить вход через бота" }).click();
  // Gives the arguments of the latest link that the app asked the messenger to open, or undefined
  // while there is none, which lets the poll go on.
  const opened = () =>
    page.evaluate(() => window.sanvelStandin?.desk.callsOf("openTelegramLink").at(-1)?.args);
  await expect.poll(opened).toEqual([expect.stringContaining("?start=reauth")]);
  // Being signed out this way must leave the owner's texts in the storage.
  expect(await page.evaluate((key) => localStorage.getItem(key), ownText)).toBe("Моя речь");
});

// The first visit finds an empty browser, the second the data of an earlier sign-in, and the
// failing server must lead to the same page in both.
for (const visit of ["first", "second"]) {
  test(`on a ${visit} visit, a server that fails can be asked again, and told about`, async ({
    page,
    server,
  }) => {
    if (visit === "second") {
      await server.addAccount({ telegramId: 700_001, onboarded: true });
      await page.goto(`${server.url}/local/messenger/app`);
      await expect(page.getByRole("navigation")).toBeVisible();
    }
    const signIns = async () => (await server.readCalls("/v1/auth/telegram")).length;
    const before = await signIns();
    // An empty body gives the app no message to show, so the page names the status alone.
    await server.addFault({ path: "/v1/auth/*", status: 500, body: "", times: 99 });
    await page.goto(`${server.url}/local/messenger/app`);

    const title = page.getByRole("heading", { name: "Не удалось подтвердить вход" });
    // More than three new calls show that the app is already repeating, while the error page may
    // still be far away.
    await expect.poll(signIns).toBeGreaterThan(before + 3);
    // No home, where somebody could begin a recording that the error page would then take away.
    expect(await page.getByRole("navigation").count()).toBe(0);
    // The pauses between the attempts add up, so this wait is much longer than the usual one.
    await expect(title).toBeVisible({ timeout: 90_000 });
    // Five attempts, each with two sign-ins of three tries. The calls tell where one too many came from.
    const calls: LoggedCall[] = await server.readCalls("*");
    // Serves as the message of the next check: if the count is wrong, the report lists the calls
    // with time and status.
    const told = calls.map(({ time, path, status }) => `${time} ${status} ${path}`).join("\n");
    expect(await signIns(), told).toBe(before + 30);
    await expect(page.getByText("API request failed (500)")).toBeVisible();

    await page.getByRole("button", { name: "Сообщить об ошибке" }).click();
    await page.getByLabel("Сообщение").fill("Не открывается с утра");
    await page.getByRole("button", { name: "Отправить" }).click();
    // Without a sign-in the message can't be sent yet; it is kept, and the member is told so.
    await expect(page.getByText("Отправим, когда вход восстановится").first()).toBeVisible();
    // Closes the form by the messenger's own back button, and no dialog may remain.
    await page.evaluate(() => (window.sanvelStandin as { pressBack(): void }).pressBack());
    await expect(page.getByRole("dialog")).toHaveCount(0);

    // Takes the fault away together with the server's data, so the next try succeeds.
    await server.reset();
    await page.getByRole("button", { name: "Попробовать снова" }).click();
    await expect(title).toHaveCount(0);
    // For the new server a second visitor is somebody else, who gets no ticket of theirs.
    const tickets = async () => (await server.readCalls("/v1/support/tickets", "POST")).length;
    // On the first visit the kept message goes out once after the sign-in.
    await expect.poll(tickets).toBe(visit === "first" ? 1 : 0);
  });
}

test("a browser that can't reach the site may try again, and is still signed in", async ({
  page,
  server,
}) => {
  const { signInUrl } = await server.addAccount({ onboarded: true });
  await page.goto(signInUrl);
  await expect(page.getByRole("navigation")).toBeVisible();
  // Aborted requests fail without a status, unlike the 401 and 500 above, and the page still
  // loads, as only calls to the API are stopped.
  await page.route("**/v1/**", (route) => route.abort());
  await page.reload();
  const again = page.getByRole("button", { name: "Попробовать снова" });
  await expect(again).toBeVisible();

  await page.unroute("**/v1/**");
  // No new sign-in link is used: the session from before has to be enough.
  await again.click();
  await expect(page.getByRole("navigation")).toBeVisible();
});
