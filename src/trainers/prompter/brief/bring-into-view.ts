/** For a piece at the end of a long page. The frame scrolls to its top first, so this comes after it. */
export function bringIntoView(piece: HTMLElement | null) {
  if (piece) requestAnimationFrame(() => piece.scrollIntoView({ block: "center" }));
}
