/** Room that the tab bar takes above what the phone keeps for itself, also while it is not there. */
export const BOTTOM_NAV_RESERVE = 94;
/** What stands in the middle of the messenger's full-screen band. */
const BRAND_HEIGHT = 44;

/** Where the brand stands in the band that the messenger keeps free in full screen, if it is known. */
export function brandBandTop({
  fullscreen,
  safeTop,
  bandHeight,
}: {
  fullscreen: boolean;
  safeTop: number | undefined;
  bandHeight: number | undefined;
}): number | undefined {
  if (!fullscreen || !isAtLeast(safeTop, 0) || !isAtLeast(bandHeight, BRAND_HEIGHT)) {
    return undefined;
  }
  return safeTop + (bandHeight - BRAND_HEIGHT) / 2;
}

const isAtLeast = (value: number | undefined, least: number): value is number =>
  Number.isFinite(value) && Number(value) >= least;

/** The tab bar without the room below it that is the phone's. */
export const bottomNavInnerHeight = (
  measured: number,
  { bottom, systemBottom }: { bottom: number; systemBottom: number },
) => (measured > 0 ? measured : BOTTOM_NAV_RESERVE) - (bottom - systemBottom);

/** Rounded; 0 when there is no such element. */
export function elementHeight(selector: string): number {
  return Math.round(document.querySelector(selector)?.getBoundingClientRect().height ?? 0);
}

/** Lets the page keep as much room free as its pinned action takes. */
export function measureStickyAction(): number {
  const height = elementHeight(".sv-sticky-action");
  if (height > 0) {
    document.documentElement.style.setProperty("--sv-sticky-action-h", `${height}px`);
  }
  return height;
}
