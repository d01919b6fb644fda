/** What the page was like before the first overlay opened. */
let page: { overflow: string } | null = null;
let surface: { overflow: string; top: number } | null = null;
let holders = 0;

/** Keeps the page behind an overlay still. Each overlay takes one lock and gives it back. */
export function lockBodyScroll(): void {
  if (holders === 0) {
    page = { overflow: document.body.style.overflow };
    document.body.style.overflow = "hidden";
    const element = appSurface();
    if (element) {
      surface = { overflow: element.style.overflow, top: element.scrollTop };
      element.style.overflow = "hidden";
    }
  }
  holders += 1;
}

export function unlockBodyScroll(): void {
  if (holders === 0) return;
  holders -= 1;
  if (holders === 0) restore();
}

/** For a new screen: a lock that the last one never gave back must not freeze it. */
export function resetBodyScrollLocks(): void {
  holders = 0;
  page = null;
  restore();
}

function restore() {
  document.body.style.overflow = page?.overflow ?? "";
  page = null;
  const element = appSurface();
  if (element) {
    element.style.overflow = surface?.overflow ?? "";
    if (surface) element.scrollTop = surface.top;
  }
  surface = null;
}

export const appSurface = () => document.querySelector<HTMLElement>(".app-surface");
