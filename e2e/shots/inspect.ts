/*
 * Takes a page to a named state, photographs it and gathers what is wrong there. `inspector` is
 * called once per page, before its first navigation, because its init scripts work only in
 * documents opened later. The function it returns then serves state after state, sharing the count
 * of shots and the list of failed pictures. Each state leaves a picture and a JSON record, even
 * when it was not reached.
 */
import { writeFileSync } from "node:fs";
import type { Page } from "@playwright/test";
import type { App } from "./app.ts";
import { runAxe } from "./axe.ts";
import { findOutOfView, type MainAction } from "./in-view.ts";
import { measure } from "./measure.ts";
import { findStrangeNames } from "./names.ts";
import { type ShotRecord, shotFile } from "./record.ts";
import { settler } from "./settle.ts";
import { SIZES, type Size } from "./sizes.ts";

export interface State {
  /**
   * The result is ignored; only a rejection says that the state was not reached.
   */
  reach: (app: App) => Promise<unknown>;
  /**
   * Left out, it means the first primary button; `null` means that no action has to be in view.
   */
  main?: MainAction;
  /** By itself, as a story does. */
  movesOn?: boolean;
}

/** As a phone's web view does it: the letters grow, the boxes don't. */
const LARGE_TEXT = `{
  const sheet = new CSSStyleSheet();
  sheet.replaceSync("* { text-size-adjust: 130% !important }");
  document.adoptedStyleSheets = [sheet];
}`;

/** Prepares a page, and gives the function that takes it to a state and tells its faults there. */
export async function inspector(page: Page, walk: string, size: Size, fixedNames: RegExp[]) {
  const { viewport } = SIZES[size];
  // Filled by the listener below at any time, and emptied by each state that reports it, so an
  // address isn't told twice.
  const missing: string[] = [];
  const settle = settler(page);
  let order = 0;
  page.on("response", (answer) => {
    const isPicture = answer.request().resourceType() === "image";
    if (isPicture && answer.status() >= 400) missing.push(answer.url());
  });
  // `runAxe` gives this timer to axe, which would hang on a held clock.
  await page.addInitScript("window.ownTimeout = setTimeout.bind(window)");
  if (size === "large") await page.addInitScript(LARGE_TEXT);

  return async (app: App, state: string, { reach, main }: State) => {
    const shot = { walk, state, size, order: order++ };
    const keep = (found: Pick<ShotRecord, "faults" | "cut" | "text">) =>
      writeFileSync(shotFile(shot, "json"), JSON.stringify({ ...shot, ...found }, null, 2));
    try {
      await reach(app);
    } catch (error) {
      await page.screenshot({ path: shotFile(shot, "png") });
      keep({ faults: ["not reached"], cut: [], text: "" });
      throw new Error(`${state} was not reached`, { cause: error });
    }
    await settle();
    // The picture comes before the checks, since some of them touch the page.
    await page.screenshot({ path: shotFile(shot, "png") });
    const { overflow, broken, small, cut, text, belowPx } = await page.evaluate(
      measure,
      viewport.width,
    );
    const faults = [
      ...(await findOutOfView(page, main)),
      ...(await findStrangeNames(page, fixedNames)),
      ...overflow.map((what) => `sticks out sideways: ${what}`),
      ...small.map((what) => `under 44 px: ${what}`),
      ...[...broken, ...missing.splice(0)].map((address) => `broken picture: ${address}`),
      ...(await runAxe(page)),
    ];
    // With a viewport 800 high and 1200 below, the page is made 2000 high; 5000 is the limit. The
    // old size must return, as the next state uses the same page.
    if (process.env.SHOTS_WHOLE && belowPx > 40) {
      const height = Math.min(5000, viewport.height + belowPx);
      await page.setViewportSize({ ...viewport, height });
      await settle();
      await page.screenshot({ path: shotFile(shot, "whole.png") });
      await page.setViewportSize(viewport);
    }
    keep({ faults, cut, text });
    return faults;
  };
}
