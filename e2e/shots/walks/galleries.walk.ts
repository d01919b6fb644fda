/*
 * Builds a walk for each developers' page out of the links found on it, so a new case there is
 * pictured without a change here. A development server is started once, shared by these walks and
 * closed after them.
 */
import { type RunningServer, startServer } from "../../../server/start.ts";
import { test } from "../../journey.ts";
import { walk } from "../walk.ts";

/** The developers' pages list their own cases as links: the page, and the links to follow. */
const GALLERIES = { results: 'a[href$="/unified"]', entries: 'a[href^="#"]' };

let inDevelopment: RunningServer;
test.beforeAll(async () => {
  // Port 0 takes any free port, which is why the address is read from the server.
  inDevelopment = await startServer({ port: 0, client: "dev" });
});
test.afterAll(() => inDevelopment.close());

for (const [gallery, selector] of Object.entries(GALLERIES)) {
  walk(`gallery-${gallery}`, { fixedNames: [/^(Ситуация|Слушатель): /] }, async ({ page }) => {
    const links = page.locator(selector);
    // Two minutes are allowed, since a development server may build the page on its first request.
    await page.goto(`${inDevelopment.url}/${gallery}.html`, { timeout: 120_000 });
    await links.first().waitFor({ timeout: 120_000 });
    const hashes = await links.evaluateAll((all: HTMLAnchorElement[]) =>
      all.map((one) => one.hash),
    );
    return Object.fromEntries(
      hashes.map((hash) => {
        // A hash such as #short/unified gives the name short; if two links give the same name, the
        // later one replaces the earlier.
        const name = hash.slice(1).split("/")[0] ?? "";
        // Assigning a hash changes the case in place, without loading the page again.
        const reach = () => page.evaluate((to) => location.assign(to), hash);
        return [name, { reach, movesOn: name.startsWith("wait") }];
      }),
    );
  });
}
