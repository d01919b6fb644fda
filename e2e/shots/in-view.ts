import type { Page } from "@playwright/test";
import type { Name } from "./app.ts";

/** The main action's name, or several names; `null` where a state has none that must be in view. */
export type MainAction = Name | Name[] | null;

/**
 * What is wrong with the places of the clocks and of the main action, which is the first primary
 * button unless the state names it. Of an open dialog only the dialog counts.
 */
export async function findOutOfView(page: Page, main?: MainAction): Promise<string[]> {
  const dialog = page.getByRole("dialog").or(page.getByRole("alertdialog")).last();
  const top = (await dialog.count()) > 0 ? dialog : page.locator("body");
  const shown = (selector: string) =>
    top.locator(`${selector}:not([inert] *)`).filter({ visible: true });

  const faults: string[] = [];
  const wanted = [shown("[role=timer]")];
  if (main === undefined) wanted.push(shown(".sv-button-primary").first());
  for (const name of [main ?? []].flat()) {
    const action = top.getByRole("button", { name }).or(top.getByRole("link", { name })).first();
    if ((await action.count()) === 0) faults.push(`«${name}» is missing`);
    wanted.push(action);
  }
  for (const locator of wanted) faults.push(...(await locator.evaluateAll(describeHidden)));
  return faults;
}

/** Runs in the page. */
function describeHidden(elements: HTMLElement[]): string[] {
  return elements.flatMap((element) => {
    const name = `«${(element.ariaLabel ?? element.textContent ?? "").trim().slice(0, 40)}»`;
    const { left, top, right, bottom, width, height } = element.getBoundingClientRect();
    if (left < -1 || top < -1 || right > innerWidth + 1 || bottom > innerHeight + 1) {
      return [`${name} is off the screen: y ${Math.round(top)} to ${Math.round(bottom)}`];
    }
    // The middle and the four sides; a round thing has no corners.
    const points = [
      [left + width / 2, top + height / 2],
      [left + width / 2, top + 3],
      [left + width / 2, bottom - 3],
      [left + 3, top + height / 2],
      [right - 3, top + height / 2],
    ] as const;
    // What takes no presses is found at no point.
    const { pointerEvents } = element.style;
    element.style.pointerEvents = "auto";
    const cover = points
      .map(([x, y]) => document.elementFromPoint(x, y))
      .find((found) => found && !element.contains(found));
    element.style.pointerEvents = pointerEvents;
    return cover ? [`${name} is covered or cut by ${cover.classList[0] ?? cover.localName}`] : [];
  });
}
