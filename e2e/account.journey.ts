/*
 * Takes two journeys through the account pages in a browser: deleting the account, and joining it
 * with the one of another device by a code. The deletion plants a recording for the new member and
 * one for somebody else, then checks that only the other account's data outlives it.
 * keepRecordings serves both ends: with accounts it writes, with an empty list it only reads. The
 * joining runs once per host, because the name shown afterwards depends on the host.
 */
import { expect, test } from "./journey.ts";
import { App } from "./shots/app.ts";

// Runs before the page's own scripts at each load. The key begins with "sanvel." too, so the
// deletion has to clear it along with the rest.
test.beforeEach(({ page }) =>
  page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1")),
);

/** In the page: adds a recording of each account, and gives all whose recordings lie there. */
async function keepRecordings(accounts: string[]): Promise<unknown[]> {
  const opening = indexedDB.open("sanvel-offline-takes", 1);
  // Fires only when the database is missing or older than version 1, so a store that is already
  // there is left alone.
  opening.onupgradeneeded = () =>
    opening.result.createObjectStore("takes", { keyPath: "key" }).createIndex("account", "account");
  await new Promise((resolve) => {
    opening.onsuccess = resolve;
  });
  // No await may come between here and getAll: a transaction with no request pending commits
  // itself.
  const takes = opening.result.transaction("takes", "readwrite").objectStore("takes");
  for (const account of accounts) {
    takes.put({ key: `${account}:1`, account, clientSessionId: "1", savedAt: Date.now() });
    // Names the same "1" as clientSessionId above, so the index and the database agree.
    localStorage.setItem(`sanvel.offlineTakes.index.v1:${account}`, '["1"]');
  }
  const listing = takes.getAll();
  await new Promise((resolve) => {
    listing.onsuccess = resolve;
  });
  // A connection left open would block a later deletion of the database.
  opening.result.close();
  return listing.result.map((take) => take.account);
}

test("a deletion counts only when the server confirms it, is sent once, and leaves nothing", async ({
  page,
  server,
}) => {
  const app = new App(page, server, "messenger");
  const { accountId } = await app.asNewMember("Слово дня");
  await page.evaluate(keepRecordings, [accountId, "somebody-else"]);
  await app.tab("Профиль");
  await app.press("Удалить аккаунт", "Удалить аккаунт?");
  const confirm = page.getByRole("dialog").getByRole("button", { name: "Удалить аккаунт" });

  // Answers the first request with success but an empty body, which must count as a failure. This
  // request never reaches the server, so the count of one below is the second attempt alone.
  await page.route("**/v1/me/account/delete", (route) => route.fulfill({ json: {} }), { times: 1 });
  await confirm.click();
  await app.see("Не получилось удалить аккаунт. Проверьте интернет и попробуйте ещё раз.");

  const signIns = (await server.readCalls("/v1/auth/telegram", "POST")).length;
  // Both clicks happen in one task of the page, before any answer can arrive between them.
  await confirm.evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await expect(page.getByRole("heading", { name: "Аккаунт удалён" })).toBeVisible();
  expect(await server.readCalls("/v1/me/account/delete", "POST")).toHaveLength(1);

  const leftovers = () =>
    page.evaluate(() => {
      const names = [...Object.keys(localStorage), ...Object.keys(sessionStorage)];
      return names.filter((name) => /^sanvel[._]/.test(name));
    });
  await expect.poll(leftovers).toEqual(["sanvel.offlineTakes.index.v1:somebody-else"]);
  await expect.poll(() => page.evaluate(keepRecordings, [])).toEqual(["somebody-else"]);
  // Signing in again would quietly make a new account after the deletion.
  expect(await server.readCalls("/v1/auth/telegram", "POST")).toHaveLength(signIns);
});

for (const host of ["messenger", "shell"] as const) {
  test(`${host}: takes the other device's code, and goes on in that account`, async ({
    page,
    server,
    request,
  }) => {
    const other = await server.addAccount({ name: "Борис", onboarded: true });
    const asOther = { headers: { authorization: `Bearer ${other.accessToken}` } };
    const { code } = await (await request.post(`${server.url}/v1/me/link-code`, asOther)).json();
    const app = new App(page, server, host);
    await app.asNewMember("Слово дня");
    await app.tab("Профиль");
    await app.press(/^Один аккаунт на.двух/);
    // The code is typed in lower case to show that case doesn't matter.
    await page.getByRole("textbox", { name: "Код" }).fill(code.toLowerCase());
    await app.press(/^Связать$/, "Аккаунты связаны. Открываем тот, который вы оставили.");

    // The messenger's own name stays, whichever account does.
    const name = host === "messenger" ? "Вера" : "Борис";
    const passport = page.locator(".sv-profile").getByRole("heading", { name });
    await app.tab("Профиль");
    await expect(passport).toBeVisible();
    await expect(page.getByRole("dialog", { name: /Связать|Привязать/ })).toHaveCount(0);
    await app.closeSheets();
    // After a reload the name must come from what was kept, not from the state of the open page.
    await page.reload();
    await app.tab("Профиль");
    await expect(passport).toBeVisible();
  });
}
