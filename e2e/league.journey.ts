/*
 * Duels are played from the practice tab: by link between two friends, by search between two
 * strangers, and alone with the microphone. Each player has a device with a browser context of its
 * own, so the two meet only through the server. The helpers sign in, walk to the league or the
 * search, and answer the five lines of a game. The last journey replaces getUserMedia to keep hold
 * of every stream that it hands out, and asks those streams whether the microphone is still on.
 */
import type { Page } from "@playwright/test";
import { expect, type LocalServer, test } from "./journey.ts";

/** Somebody signed in at home, on this device of theirs. */
async function signIn(page: Page, address: string): Promise<Page> {
  await page.addInitScript(() => localStorage.setItem("sanvel.sectionHelp.intro", "1"));
  await page.goto(address);
  return page;
}

/** As the phone does it when another app comes to the front. */
const setHidden = (page: Page, isHidden: boolean) =>
  page.evaluate(
    (state) => {
      // An own property hides the one that the browser defines on the prototype. It has to be
      // configurable, because coming back to the app defines it a second time.
      Object.defineProperty(document, "visibilityState", { configurable: true, value: state });
      // Changing the value alone tells nobody; the app's listeners need the event.
      document.dispatchEvent(new Event("visibilitychange"));
    },
    isHidden ? "hidden" : "visible",
  );

async function openSearch(page: Page) {
  await page.locator(".bottom-nav").getByRole("button", { name: "Практика" }).click();
  await page.getByRole("button", { name: /^Найти соперника/ }).click();
  await page.getByRole("combobox", { name: "Игра" }).selectOption("device");
}

/** In what lies on top. */
const press = (page: Page, name: string) =>
  page.locator('[aria-modal="true"]').last().getByRole("button", { name, exact: true }).click();

async function playDevice(page: Page, option: number) {
  const group = page.getByRole("group", { name: "Какой это приём?" });
  for (let line = 1; line <= 5; line++) {
    // Without this wait a quick second click could still land on the line before, and the count
    // would fall behind.
    await expect(page.getByText(`${line} / 5`)).toBeVisible();
    await group.getByRole("button").nth(option).click();
  }
}

async function openLeague(page: Page) {
  await page.locator(".bottom-nav").getByRole("button", { name: "Практика" }).click();
  await page.getByRole("region", { name: "Лига недели" }).getByRole("button").first().click();
  await expect(page.getByRole("dialog", { name: "Лига" })).toBeVisible();
}

/**
 * Needs watchMicrophone to have run before the page loaded, as that is what creates the list. A
 * stopped track reads "ended", and an empty list gives false.
 */
const hasLiveMicrophone = (page: Page) =>
  page.evaluate(() =>
    (globalThis as unknown as { streams: MediaStream[] }).streams.some((stream) =>
      stream.getTracks().some(({ readyState }) => readyState === "live"),
    ),
  );

async function watchMicrophone(page: Page) {
  // An init script runs before the page's own code, so the app can't get hold of the unwatched
  // function first.
  await page.addInitScript(() => {
    const streams: MediaStream[] = [];
    Object.assign(globalThis, { streams });
    const { mediaDevices } = navigator;
    // Bound, because getUserMedia throws when it is called without its MediaDevices object.
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted);
      streams.push(stream);
      return stream;
    };
  });
}

const duelIn = async (server: LocalServer): Promise<string> => {
  const calls: { path: string }[] = await server.readCalls("/v1/duels/*/answers");
  // "/v1/duels/abc/answers" splits into "", "v1", "duels", "abc" and "answers", so index 3 is the
  // id. The last call counts, and without any call the id is empty.
  return calls.at(-1)?.path.split("/")[3] ?? "";
};

test("a friend follows the link to a duel, both play, and both read the same result", async ({
  openDevice,
  server,
}) => {
  const anna = await signIn(await openDevice(), `${server.url}/local/sign-in`);
  await openLeague(anna);
  await press(anna, "Дуэль");
  await anna.getByRole("button", { name: /^Распознай приём/ }).click();
  await press(anna, "Начать");
  await playDevice(anna, 0);
  await expect(anna.getByText("Отправьте ссылку другу")).toBeVisible();

  const telegramId = 700_333;
  await server.addAccount({ name: "Вера", telegramId });
  // Can be built only after Anna has played, since the id is read from her answers.
  const link = `duel__${await duelIn(server)}`;
  const vera = await signIn(
    await openDevice(),
    `${server.url}/local/messenger/app?telegramId=${telegramId}&name=Вера&startParam=${link}`,
  );
  await expect(vera.getByText("Анна вызывает вас")).toBeVisible();
  await press(vera, "Принять вызов");
  await playDevice(vera, 1);
  const veraSees = vera.getByRole("heading", { name: /Победитель|Вы выиграли|Ничья/ });
  await expect(veraSees).toBeVisible();

  await press(anna, "Закрыть");
  await press(anna, "Назад");
  await anna.getByRole("tab", { name: "Друзья" }).click();
  await anna
    .getByRole("button", { name: /^Распознай приём/ })
    .first()
    .click();
  const annaSees = anna.getByRole("heading", { name: /Победитель|Вы выиграли|Ничья/ });
  await expect(annaSees).toBeVisible();
  // What Vera has to read for each heading that Anna may see. If Anna reads "Вы выиграли", Vera
  // reads "Победитель — Анна"; a draw is the same for both. Any other heading means that Anna
  // lost, and the fallback expects "Вы выиграли" on Vera's page.
  const other = { "Вы выиграли": "Победитель — Анна", Ничья: "Ничья" };
  const own = (await annaSees.textContent()) ?? "";
  await expect(veraSees).toHaveText(other[own as keyof typeof other] ?? "Вы выиграли");
  await expect(anna.getByRole("button", { name: "Реванш" })).toBeVisible();
});

test("who leaves the app stops looking; two who look for the same game meet and play", async ({
  openDevice,
  server,
}) => {
  test.slow();
  const anna = await signIn(await openDevice(), `${server.url}/local/sign-in`);
  await openSearch(anna);
  await press(anna, "Найти соперника");
  await expect(anna.getByText("Ищем участника")).toBeVisible();
  await setHidden(anna, true);
  // Waits for the server to get the cancel before the app comes to the front again, so it is the
  // hiding that ended the search.
  await expect.poll(() => server.readCalls("/v1/duel-matchmaking/*/cancel")).toHaveLength(1);
  await setHidden(anna, false);
  await expect(anna.getByText("Поиск завершён.")).toBeVisible();

  const { signInUrl } = await server.addAccount({ name: "Вера", onboarded: true });
  const vera = await signIn(await openDevice(), signInUrl);
  await openSearch(vera);
  await vera.getByText("Принимаю правила дуэлей").click();
  await press(vera, "Принять правила");

  await press(anna, "Найти соперника");
  await press(vera, "Найти соперника");
  // Both confirm at once, so neither page is left waiting while the test is busy with the other.
  await Promise.all([press(anna, "Я готов"), press(vera, "Я готов")]);
  await Promise.all([playDevice(anna, 0), playDevice(vera, 1)]);
  for (const page of [anna, vera]) {
    await expect(
      page.getByText(/Ваш результат|Победитель|Вы выиграли|Ничья/).first(),
    ).toBeVisible();
  }
});

test("however a spoken round is left, the microphone is off", async ({ page, server }) => {
  await watchMicrophone(page);
  await page.context().grantPermissions(["microphone"]);
  await page.goto(`${server.url}/local/sign-in`);
  await openLeague(page);
  await press(page, "Дуэль");

  async function begin() {
    await page.getByRole("button", { name: /^Темп скороговорки/ }).click();
    await press(page, "Начать");
  }
  await begin();
  // The microphone must be seen on first; otherwise "off" would also hold for a round that never
  // opened it.
  await expect.poll(() => hasLiveMicrophone(page)).toBe(true);
  await press(page, "Закрыть");
  await press(page, "Выйти");
  await expect.poll(() => hasLiveMicrophone(page)).toBe(false);

  // The server refuses a duel for which the microphone is open already.
  await server.addFault({ method: "POST", path: "/v1/duels", status: 503, times: 9 });
  await begin();
  await expect(page.getByText("Не получилось открыть дуэль.")).toBeVisible();
  // Here no dialog is left by hand: the refusal alone has to release the stream.
  await expect.poll(() => hasLiveMicrophone(page)).toBe(false);
});
