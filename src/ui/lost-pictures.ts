const lost = new WeakSet<EventTarget>();

/**
 * Browsers draw a torn page in place of a picture that didn't come. Here its place stays empty, and it
 * is asked for again when the line is back.
 */
export function mendLostPictures(): void {
  const leaveEmpty = ({ target }: Event) => {
    if (!(target instanceof HTMLImageElement)) return;
    lost.add(target);
    // A text in its place is worth reading.
    if (!target.alt) target.style.visibility = "hidden";
  };
  const show = ({ target }: Event) => {
    if (target instanceof HTMLImageElement && lost.delete(target)) target.style.visibility = "";
  };
  // Neither event bubbles.
  document.addEventListener("error", leaveEmpty, true);
  document.addEventListener("load", show, true);
  window.addEventListener("online", () => {
    for (const image of document.images) {
      // Set anew, the same address is fetched anew.
      if (lost.has(image)) image.setAttribute("src", image.getAttribute("src") ?? "");
    }
  });
}
