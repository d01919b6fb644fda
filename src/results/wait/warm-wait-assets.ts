import { resolveArtFallback } from "../../ui/art-fallback";
import { preloadBrandIcons, preloadImage } from "../../ui/brand/load-ahead";
import { brandIconsEnabled } from "../../ui/switches/switches";
import { ANALYSIS_WAIT_COPY } from "../../voice/poll/wait-model";
import { RESULT_ROW_ICONS } from "../frame/props";
import { rowBrandIconId } from "../frame/row-icon-art";

/** Fetches the pictures of the first wait, and of the result that follows it. */
export function warmWaitAssets(): void {
  preloadImage(resolveArtFallback(ANALYSIS_WAIT_COPY.art));
  if (brandIconsEnabled()) {
    preloadBrandIcons(RESULT_ROW_ICONS.map(rowBrandIconId).filter((id) => id !== null));
  }
}
