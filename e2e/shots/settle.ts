import type { Page, Request } from "@playwright/test";

/** Runs in the page. What moves for longer than three seconds is meant to go on. */
function isStill() {
  const loads = [...document.images].some((one) => one.loading !== "lazy" && !one.complete);
  const moves = document
    .getAnimations()
    .some(
      (one) =>
        one.playState === "running" && Number(one.effect?.getComputedTiming().endTime) < 3000,
    );
  const faces = [...document.fonts].map(({ status }) => status);
  const hasFonts = faces.includes("loaded") && !faces.includes("loading");
  return !loads && !moves && hasFonts && !document.querySelector(".sv-skel, .sv-skel-block");
}

/** Gives a function that waits until the page has loaded and moved all it had to. */
export function settler(page: Page) {
  const underWay = new Set<Request>();
  page.on("request", (request) => underWay.add(request));
  page.on("requestfinished", (request) => underWay.delete(request));
  page.on("requestfailed", (request) => underWay.delete(request));
  page.on("load", () => underWay.clear());

  /** Twice in a row, since one movement often begins as another ends. */
  return async function settle() {
    for (let tries = 0, still = 0; tries < 30 && still < 2; tries++) {
      await page.waitForTimeout(150);
      still = underWay.size === 0 && (await page.evaluate(isStill)) ? still + 1 : 0;
    }
  };
}
