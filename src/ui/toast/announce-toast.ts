/**
 * Screen readers only speak what changes in a region that they already know, so both regions stay
 * in the page and the message comes a frame later.
 */
export function announceToast(message: string, assertive: boolean): () => void {
  const region = assertive
    ? liveRegion("sv-toast-alert", "alert", "assertive")
    : liveRegion("sv-toast-status", "status", "polite");
  const frame = requestAnimationFrame(() => {
    region.textContent = message;
  });

  return () => {
    cancelAnimationFrame(frame);
    if (region.textContent === message) region.textContent = "";
  };
}

function liveRegion(id: string, role: string, politeness: string): HTMLElement {
  const known = document.getElementById(id);
  if (known) return known;
  const region = document.createElement("div");
  region.id = id;
  region.className = "sv-sr-only";
  region.role = role;
  region.ariaLive = politeness;
  region.ariaAtomic = "true";
  document.body.append(region);
  return region;
}
