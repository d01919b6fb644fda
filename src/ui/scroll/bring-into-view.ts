/** A `ref` for the answer to a press, where it may appear out of sight. */
export function bringIntoView(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: "center" });
}

/** For a piece of a page that has just opened: its frame scrolls to the top first, so this comes after it. */
export function bringIntoViewAtOpening(element: HTMLElement | null): void {
  if (element) requestAnimationFrame(() => bringIntoView(element));
}
