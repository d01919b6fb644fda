import type { Page, Route } from "@playwright/test";
import type { App } from "./app.ts";
import type { State } from "./inspect.ts";
import { type Look, SENSES } from "./senses.ts";
import { settler } from "./settle.ts";

/** What comes between while somebody looks at a screen, and must leave it as it was. */
const EVENTS = {
  /** The line drops for some seconds. */
  async line(app: App) {
    const isOnline = await app.page.evaluate(() => navigator.onLine);
    if (!isOnline) return;
    await app.page.context().setOffline(true);
    await app.letPass(4);
    await app.page.context().setOffline(false);
    await app.letPass(3);
  },

  /** The next call hears that its token has run out. */
  async token(app: App, isListening: boolean) {
    let isRefused = false;
    const refuse = (route: Route) => {
      const isSigned = "authorization" in route.request().headers();
      if (isRefused || !isSigned) return route.fallback();
      isRefused = true;
      return route.fulfill({ status: 401, json: { error: "TOKEN_EXPIRED" } });
    };
    await app.page.route("**/v1/**", refuse);
    // Whoever comes back to a page makes it ask something.
    await app.page.evaluate(() => dispatchEvent(new Event("focus")));
    if (!isListening) await hide(app, 0);
    await app.letPass(2);
    await app.page.unroute("**/v1/**", refuse);
  },

  /** The person does something else for two minutes. A take ends there, as it is meant to. */
  async hidden(app: App, isListening: boolean) {
    if (isListening) return;
    await hide(app, 120);
    await app.letPass(2);
  },
};

async function hide({ page, server }: App, seconds: number) {
  await page.evaluate(() => window.senses.setVisible(false));
  await page.waitForTimeout(50);
  await server.setClock({ advanceMs: seconds * 1000 });
  await page.clock.fastForward(seconds * 1000);
  await page.evaluate(() => window.senses.setVisible(true));
  await page.waitForTimeout(150);
}

/** What of the first list the second one lacks. */
function without(some: string[], others: string[]) {
  const left = [...others];
  return some.filter((one) => {
    const place = left.indexOf(one);
    if (place >= 0) left.splice(place, 1);
    return place < 0;
  });
}

/** A line for each kind of change. */
function compare(before: Look, after: Look, blinks: string[], passing: RegExp[]): string[] {
  const kinds = Object.keys(before) as (keyof Look)[];
  const changes: [how: string, what: string[]][] = [
    ...kinds.flatMap((kind): typeof changes => [
      [`${kind} gone`, without(before[kind], after[kind])],
      [`${kind} new`, without(after[kind], before[kind])],
    ]),
    ["text gone for a while", blinks],
  ];
  return changes.flatMap(([how, what]) => {
    const found = what.filter((one) => !passing.some((words) => words.test(one)));
    return found.length > 0 ? `${how}: ${found.join(" | ").slice(0, 400)}` : [];
  });
}

/** Prepares a page, and gives the function that takes it to a state and tells what changes there by itself. */
export async function onlooker(page: Page, passing: RegExp[]) {
  await page.addInitScript(SENSES);
  const settle = settler(page);

  return async (app: App, state: string, { reach, movesOn }: State) => {
    await reach(app).catch((error) => {
      throw new Error(`${state} was not reached`, { cause: error });
    });
    if (movesOn) return [];
    await settle();
    const faults: string[] = [];
    for (const [event, happen] of Object.entries(EVENTS)) {
      const before = await page.evaluate(() => window.senses.watch());
      await happen(app, before.microphone.length > 0);
      await settle();
      const { after, blinks } = await page.evaluate(() => window.senses.endWatch());
      const changes = compare(before, after, blinks, passing);
      if (changes.length > 0) faults.push([event, ...changes].join("\n    "));
    }
    return faults;
  };
}
