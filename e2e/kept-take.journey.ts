/*
 * A take is cut off while it is being sent, and a second page in the same browser context has to
 * bring it to its analysis. The journey compares the ids that reached the server with the index
 * that the device keeps in its storage.
 */
import { hearing } from "./fake-voice.ts";
import { drawTopic, openImpromptu, skipPreparation } from "./impromptu-steps.ts";
import { awardOf, expect, listKeptTakes, test } from "./journey.ts";

test.use({ launchOptions: hearing([{ seconds: 60, dbfs: -20 }]) });

test("a take whose page is closed while it is sent is there on the next visit, analysed", async ({
  page,
  context,
  server,
}) => {
  const { accountId, signInUrl } = await server.addAccount({ onboarded: true });
  await server.setFlags({ accountId, flags: { impromptu_one_tap_v1: false } });
  await server.steerTakes({ outcome: "ok" });
  await page.clock.install();
  await page.goto(signInUrl);
  await openImpromptu(page);
  await drawTopic(page);
  await page.getByRole("button", { name: "Начать · 1 минута" }).click();
  await skipPreparation(page);
  await page.clock.fastForward(12_000);

  // The fault has to stand before the press on "Готово", which sends the take.
  await server.addFault({ path: "/v1/speech/analyze", delayMs: 600_000, drop: true });
  await page.getByRole("button", { name: "Готово" }).click();
  const sentIds = async () => {
    const calls = await server.readCalls("/v1/speech/analyze", "POST");
    return calls.map(({ body }: { body: { clientSessionId: string } }) => body.clientSessionId);
  };
  await expect.poll(sentIds).toHaveLength(1);
  // The page may close only once the device has noted the very take that the server was sent;
  // otherwise nothing would be left to send again.
  await expect.poll(() => page.evaluate(listKeptTakes)).toEqual(await sentIds());
  await page.close();

  // Pages of one context share localStorage, so this one finds the kept take.
  const nextVisit = await context.newPage();
  // The round has earned something, and the app may say so first.
  await nextVisit.addLocatorHandler(awardOf(nextVisit), (award) => award.press("Escape"));
  await nextVisit.goto("/");
  await openImpromptu(nextVisit);
  await expect(nextVisit.getByText("Главная точка роста")).toBeVisible();
  const [first, second, ...more] = await sentIds();
  // Both sends carry one id, and the empty rest rules out a third.
  expect(second).toBe(first);
  expect(more).toEqual([]);
  await expect.poll(() => nextVisit.evaluate(listKeptTakes)).toEqual([]);
});
