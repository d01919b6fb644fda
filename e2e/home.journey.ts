/*
 * Holds back home's late answers, notes where its buttons stand, then lets the answers in one by
 * one and expects no button to have moved. This is done for two presets of the server. Watching
 * has to begin before the release, or early shifts would go unseen.
 */
import { expect, test } from "./journey.ts";

/** In the order in which they arrive, one after the other. */
const LATE = [
  "/v1/stories*",
  "/v1/home/layout",
  "/v1/me/weekly-report*",
  "/v1/me/first-minute",
  "/v1/me/progress",
  "/v1/word-of-day/*",
];

for (const [preset, today] of [
  ["classic", "Экспромт"],
  ["newest", "Первая минута"],
] as const) {
  test(`whatever comes late to the ${preset} home, nothing moves that can be pressed already`, async ({
    page,
    server,
  }) => {
    await server.reset(preset);
    const { signInUrl } = await server.addAccount({ onboarded: true });
    let letCome = () => {};
    const released = new Promise<void>((resolve) => {
      letCome = resolve;
    });
    for (const [index, path] of LATE.entries()) {
      await page.route(`**${path}`, async (route) => {
        await released;
        // From 0 ms for the first path to 1,500 ms for the sixth, so each answer can cause a shift
        // of its own.
        await new Promise((resolve) => setTimeout(resolve, 300 * index));
        await route.continue();
      });
    }
    await page.goto(signInUrl);

    // Phones have a font of the same width until ours has come; a machine for tests may have none.
    await page.waitForFunction(() => {
      const isHere = ({ family, status }: FontFace) =>
        family.startsWith("Source Sans 3") && status === "loaded";
      return document.fonts.status === "loaded" && [...document.fonts].some(isHere);
    });
    const moved = await page.evaluateHandle(() => {
      const places = new Map<Element, number>();
      const seen = new Set<string>();
      // Unlike an element's rectangle, this leaves the motion of its entrance aside.
      const topOf = (element: Element | null): number =>
        element instanceof HTMLElement ? element.offsetTop + topOf(element.offsetParent) : 0;
      const look = () => {
        for (const button of document.querySelectorAll("[data-home-block] button")) {
          const top = topOf(button);
          // A button seen for the first time is compared with itself, so its arrival isn't a move.
          const last = places.get(button) ?? top;
          // Only buttons that stood above the lower edge of the window count: those further down
          // may be pushed.
          if (last !== top && last < window.innerHeight) {
            seen.add(`${button.textContent}: ${last} to ${top}`);
          }
          places.set(button, top);
        }
        // Looks again at each frame, so a shift that is later undone is caught too.
        requestAnimationFrame(look);
      };
      look();
      // The handle keeps the living set, to which the later frames go on adding.
      return seen;
    });
    letCome();

    await expect(page.getByText("Слово дня")).toBeVisible();
    await expect(page.getByRole("heading", { name: today })).toBeVisible();
    await page.waitForLoadState("networkidle");
    // Spread into an array to be handed from the page to the test; each entry names the button and
    // both places.
    expect(await moved.evaluate((seen) => [...seen])).toEqual([]);
  });
}
