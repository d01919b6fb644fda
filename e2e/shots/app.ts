import type { Page } from "@playwright/test";
import { ANNA } from "../../server/ready-member.ts";
import { expect, type LocalServer } from "../journey.ts";

export type Host = "browser" | "messenger" | "shell";
export type Name = string | RegExp;

/** What a person does with the app, in any feature. Steps of one feature stand in its walk's file. */
export class App {
  constructor(
    readonly page: Page,
    readonly server: LocalServer,
    readonly host: Host,
  ) {}

  button = (name: Name) => this.page.getByRole("button", { name }).first();
  see = (text: Name) => this.page.getByText(text).filter({ visible: true }).first().waitFor();
  pressKey = (key: string) => this.page.keyboard.press(key);

  async open(address: string, text: Name) {
    await this.page.goto(address);
    await this.see(text);
    await expect(this.page.locator(".boot-stage")).toBeHidden();
  }

  /** Presses a button, and waits for the text that it leads to. */
  async press(name: Name, text?: Name) {
    await this.button(name).click();
    if (text) await this.see(text);
  }

  async tab(name: string, text?: Name) {
    await this.page.locator(".bottom-nav").getByRole("button", { name }).click();
    if (text) await this.see(text);
  }

  async closeSheets() {
    await expect(async () => {
      const dialogs = this.page.getByRole("dialog");
      if (await dialogs.count()) await this.pressKey("Escape");
      await expect(dialogs).toHaveCount(0, { timeout: 1500 });
    }).toPass({ timeout: 20_000 });
  }

  /** Closes what is open, and presses a button that opens a sheet. */
  async sheet(name: Name) {
    await this.closeSheets();
    await this.press(name);
    await this.page.getByRole("dialog").last().waitFor();
  }

  /** At home, as the member who has practised for two weeks. */
  async asAnna(text: Name = "Слово дня") {
    if (this.host === "browser") return this.open("/local/sign-in", text);
    await fetch(`${this.server.url}/local/sign-in`, { redirect: "manual" });
    await this.open(this.addressInHost(ANNA), text);
  }

  /** As somebody who has done nothing yet; `account` is what `POST /local/accounts` takes. */
  async asNewMember(text: Name, account: Record<string, unknown> = {}) {
    const telegramId = this.host === "messenger" ? ANNA.telegramId + 1 : undefined;
    const added = await this.server.addAccount({
      name: "Вера",
      onboarded: true,
      telegramId,
      ...account,
    });
    const inHost = this.addressInHost({ id: added.accountId, telegramId, name: "Вера" });
    await this.open(this.host === "browser" ? added.signInUrl : inHost, text);
    return added;
  }

  private addressInHost(who: { id: string; telegramId?: number; name: string }) {
    return this.host === "shell"
      ? `/local/shell/app?accountId=${who.id}`
      : `/local/messenger/app?telegramId=${who.telegramId}&name=${who.name}`;
  }

  /** Today at that time, for the server and the page alike. */
  async setMoscowTime(time: string) {
    const now = new Date(`${new Date().toISOString().slice(0, 10)}T${time}:00+03:00`);
    await this.server.setClock({ now: now.toISOString() });
    await this.page.clock.setSystemTime(now);
  }

  /** For page and server, second by second, with a moment for what the page's timers set off. */
  async letPass(seconds: number) {
    for (let second = 0; second < seconds; second++) {
      await this.server.setClock({ advanceMs: 1000 });
      await this.page.clock.runFor(1000);
      await this.page.waitForTimeout(30);
    }
  }

  /** What passes by itself stays, until the page's clock is run or resumed. */
  async holdTime() {
    await expect(async () => {
      await this.page.clock.pauseAt((await this.page.evaluate(() => Date.now())) + 500);
    }).toPass();
  }

  /** Speaks for some twenty seconds, and leaves the take running with the clock held. */
  async speak(text: Name = "Идёт запись") {
    await this.page.clock.resume();
    await this.see(text);
    // The microphone hears in real time, whatever the page's clock says.
    await this.page.waitForTimeout(2000);
    await this.page.clock.fastForward(15_000);
    await this.page.waitForTimeout(1000);
    await this.holdTime();
  }

  /** Ends the take that `speak` left running. */
  async finish(text?: Name, button: Name = "Готово") {
    await this.page.clock.resume();
    await this.press(button, text);
  }
}
