/** A `ref` for the answer to a press, where it may appear out of sight. */
export function bringIntoView(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: "center" });
}
