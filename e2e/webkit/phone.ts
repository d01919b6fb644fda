// biome-ignore-all lint/performance/useDomNodeTextContent: only what is drawn counts here.
import { expect } from "@playwright/test";
import { WebKit } from "./driver.ts";

/** Without a graphics card, on a machine that does much else, a frame can take seconds. */
export const PATIENTLY = { timeout: 90_000, intervals: [200] };

/** What a person does in WebKit. Every step waits for what it needs. */
export class Phone extends WebKit {
  see = (text: string | RegExp) =>
    expect(async () => {
      const shown = await this.run(() => document.body.innerText);
      // Style sheets change the case, and texts come with spaces that don't break.
      const plain = shown.replaceAll("\u00ad", "").replace(/\s+/g, " ");
      if (typeof text === "string") expect(plain.toLowerCase()).toContain(text.toLowerCase());
      else expect(plain).toMatch(text);
    }).toPass(PATIENTLY);

  /** Presses the control whose name begins so, once it stands still and nothing lies over it. */
  async press(name: string): Promise<void> {
    await expect(async () => {
      const place = await this.run(findControl, name);
      if (!place) throw new Error(`Nothing to press that is named "${name}"`);
      await this.click(place.x, place.y);
      if (await this.run(hasMissed))
        throw new Error(`The page moved "${name}" away from the press`);
    }).toPass(PATIENTLY);
  }

  /** Nothing has been thrown, the page is no wider than the phone, and no picture is broken. */
  async expectSound(): Promise<void> {
    await expect(async () => {
      const faults = await this.run(() => ({
        tooWidePx: Math.max(0, document.documentElement.scrollWidth - innerWidth),
        broken: [...document.images]
          .filter((image) => image.currentSrc && image.complete && image.naturalWidth === 0)
          .map((image) => image.currentSrc),
      }));
      expect(faults).toEqual({ tooWidePx: 0, broken: [] });
    }).toPass(PATIENTLY);
    expect(this.uncaught()).toEqual([]);
  }
}

type PageWithPress = typeof window & { lastPress?: { hasMissed: boolean; forget: () => void } };

/** What loads late can still move the page under a press. That press does nothing, and is repeated. */
function hasMissed() {
  const { lastPress } = window as PageWithPress;
  lastPress?.forget();
  return lastPress?.hasMissed ?? false;
}

async function findControl(name: string) {
  function guardPress(control: HTMLElement) {
    const guard = new AbortController();
    const press = { hasMissed: false, forget: () => guard.abort() };
    function check(event: Event) {
      if (event.type === "pointerdown") press.hasMissed = !control.contains(event.target as Node);
      if (!press.hasMissed) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    for (const type of ["pointerdown", "mousedown", "pointerup", "mouseup", "click"])
      window.addEventListener(type, check, { capture: true, signal: guard.signal });
    (window as PageWithPress).lastPress?.forget();
    (window as PageWithPress).lastPress = press;
  }

  const controls = "button:enabled, a, input, textarea, [role=button], [role=tab]";
  for (const control of document.querySelectorAll<HTMLInputElement>(controls)) {
    const label = control.ariaLabel || control.labels?.[0]?.innerText || control.innerText;
    const plain = label.replaceAll("\u00ad", "").replace(/\s+/g, " ").trim();
    if (!plain.startsWith(name) || !control.offsetWidth) continue;

    control.scrollIntoView({ block: "center", behavior: "instant" });
    const before = control.getBoundingClientRect();
    for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
    const { left, top, width, height } = control.getBoundingClientRect();
    const [x, y] = [left + width / 2, top + height / 2];
    const standsStill = Math.hypot(left - before.left, top - before.top) < 1;
    // Asked again later: the next control of this name would be another thing.
    if (!standsStill) return null;
    if (!control.contains(document.elementFromPoint(x, y))) continue;
    guardPress(control);
    return { x, y };
  }
  return null;
}
