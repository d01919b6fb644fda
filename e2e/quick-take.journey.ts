import type { Page } from "@playwright/test";
import type { ShellStandin } from "../standins/shell/plugins.ts";
import { expect, type LocalServer, listKeptTakes, test } from "./journey.ts";

const shell = (page: Page, act: (standin: ShellStandin) => void) =>
  page.evaluate(`(${act})(window.sanvelStandin)`);

const inbox = (page: Page) => page.getByRole("dialog", { name: "Запись ждёт разбора" });

/** Opens an iPhone whose owner has let the app send speech to AI. */
async function openPhone(page: Page, server: LocalServer) {
  // Each call makes another account, while the browser's storage stays the same: that is how the
  // second test changes the owner of one phone.
  const { accountId, accessToken } = await server.addAccount({ onboarded: true });
  // Given before the app opens, so the first loading already finds the consent.
  await fetch(`${server.url}/v1/me/consents`, {
    method: "POST",
    headers: { authorization: `Bearer ${accessToken}`, "content-type": "application/json" },
    body: JSON.stringify({
      source: "user",
      documents: [
        { documentType: "ai_processing", documentVersion: "voice-ai-v1", accepted: true },
      ],
    }),
  });
  await page.goto(`/local/shell/app?accountId=${accountId}`);
  await expect(page.locator(".bottom-nav")).toBeVisible();
}

async function recordOutside(page: Page) {
  await shell(page, (standin) => {
    // The take is left while the app is in the background; becoming active again is what makes it
    // look for one. 75 seconds appear as 1 min 15 s.
    standin.setActive(false);
    standin.leaveQuickTake(75);
    standin.setActive(true);
  });
}

test("a take of the phone's button is analysed once, also when the first sending fails", async ({
  page,
  server,
}) => {
  await openPhone(page, server);
  await recordOutside(page);
  await expect(inbox(page)).toContainText("1 мин 15 с");

  // Fails one request, so the repeated sending reaches the server.
  await server.addFault({ method: "POST", path: "/v1/speech/analyze", status: 503, times: 1 });
  await inbox(page).getByRole("button", { name: "Разобрать" }).click();
  await expect(inbox(page)).toContainText("Не удалось отправить. Попробуйте ещё раз.");
  // A failed sending must not cost the recording: it is still kept in the browser.
  expect(await page.evaluate(listKeptTakes)).toHaveLength(1);

  await inbox(page).getByRole("button", { name: "Повторить" }).click();
  await expect(page.getByRole("heading", { name: "Начало выступления" })).toBeVisible();
  // The take is removed some time after the result shows, so the list is asked until it is empty.
  await expect.poll(() => page.evaluate(listKeptTakes)).toEqual([]);
  const calls = await server.readCalls("/v1/speech/analyze", "POST");
  const ids = calls.map(({ body }: { body: { clientSessionId: string } }) => body.clientSessionId);
  // Both sendings must carry the same id, by which the server can tell a repetition from a second
  // take.
  expect(new Set(ids).size).toBe(1);
});

test("nobody is offered the take of somebody else, and a damaged one is not sent", async ({
  page,
  server,
}) => {
  await openPhone(page, server);
  await recordOutside(page);
  await expect(inbox(page)).toBeVisible();

  // The address still names the first account here; the next openPhone replaces it.
  const owner = new URL(page.url()).searchParams.get("accountId");
  await openPhone(page, server);
  // Starts the app by the button's way in, yet the second member must get the page about buttons
  // and not the other's take.
  await shell(page, (standin) => standin.launch("quickTake"));
  await expect(page.getByRole("dialog", { name: "Кнопки и виджеты" })).toBeVisible();
  await expect(inbox(page)).toHaveCount(0);

  // Back with the owner the take is offered again, so it was hidden from the other member and not
  // deleted.
  await page.goto(`/local/shell/app?accountId=${owner}`);
  // Replaces what the next read of the recording gives, so the app finds data that isn't the take.
  await shell(page, (standin) =>
    standin.desk.answerNext("SanvelNativeAudio.readOnce", { value: { base64: "AAAA" } }),
  );
  await inbox(page).getByRole("button", { name: "Разобрать" }).click();
  await expect(inbox(page)).toContainText("Разбор сейчас недоступен.");
  // The damaged take has to be stopped in the app, before any request for an analysis.
  expect(await server.readCalls("/v1/speech/analyze", "POST")).toEqual([]);
});
