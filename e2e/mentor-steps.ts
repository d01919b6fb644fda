import { expect } from "./journey.ts";
import type { App } from "./shots/app.ts";

/** Says something for a second; again, when a busy machine opened the microphone too late. */
export async function tellMentor({ page }: App): Promise<void> {
  const status = (text: string) => page.getByText(text, { exact: true });
  await expect(async () => {
    await page.locator(".sv-mentor-hold").click({ delay: 1000 });
    await expect(status("Слушаю")).toHaveCount(0);
    expect(await status("Ваш ход").count()).toBe(0);
  }).toPass();
}
