import { expect, test } from "./journey.ts";

test.describe("the page knows which host it is in", () => {
  for (const [host, path, name] of [
    ["a plain browser", "/", "Браузер"],
    ["the messenger", "/local/messenger/app", "Telegram"],
    ["the phone shell", "/local/shell/app", "Телефон"],
  ] as const) {
    test(host, async ({ page, server }) => {
      await page.goto(`${server.url}${path}`);
      await expect(page.getByText(name)).toBeVisible();
    });
  }
});
