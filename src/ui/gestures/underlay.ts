/** What would load, play or run once more in a copy. */
const STRIPPED = "iframe, video, audio, script, object, embed";

/** The tab that a swipe uncovers: a still copy of it under the screen, and the shade over that. */
export function buildUnderlay(
  page: Document,
  surface: HTMLElement,
  paneKey: string,
  scrollTop = 0,
) {
  const copy = surface.cloneNode(true) as HTMLElement;
  const pane = [...copy.children].find((part) => part.getAttribute("data-tab") === paneKey);
  if (!pane) return null;

  pane.removeAttribute("hidden");
  pane.removeAttribute("aria-hidden");
  for (const part of [...copy.children]) {
    if (part !== pane && !part.matches(".app-header, .app-header-spacer")) part.remove();
  }
  // A tab needs no way back.
  copy.querySelector(".app-header")?.setAttribute("data-controls", "none");
  for (const part of copy.querySelectorAll(STRIPPED)) part.remove();
  for (const part of [copy, ...copy.querySelectorAll("[id]")]) part.removeAttribute("id");

  copy.style.marginTop = `${-scrollTop}px`;

  const layer = page.createElement("div");
  layer.setAttribute("aria-hidden", "true");
  layer.inert = true;
  layer.dataset.motion = "off"; // its entrances were played long ago
  Object.assign(layer.style, {
    position: "fixed",
    inset: "0",
    zIndex: "0",
    overflow: "hidden",
    pointerEvents: "none",
    background: CANVAS,
  });
  const shade = page.createElement("div");
  Object.assign(shade.style, {
    position: "absolute",
    inset: "0",
    background: "rgba(20, 10, 14, 0.14)",
  });
  layer.append(copy, shade);
  page.body.append(layer);
  return { layer, shade };
}

/** The ground of the app, in whatever colour the screen has given it. */
export const CANVAS = "var(--sv-canvas, var(--sv-ground, #f4f4f5))";
