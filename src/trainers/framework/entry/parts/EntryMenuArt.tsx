/*
 * Draws a 40 by 40 menu picture, either an animated brand icon or a still mode picture.
 */
import { trainerModeArt } from "../../../../ui/brand/art-sources";
import { BrandIcon } from "../../../../ui/brand/BrandIcon";
import type { BrandIconId } from "../../../../ui/brand/brand-icon-id";
import { useBrandIcons } from "../../../../ui/switches/switches";

interface EntryMenuArtProps {
  /** Name of a mode picture. */
  art?: string;
  brand?: BrandIconId;
  lazy?: boolean;
}

/** The picture of a row behind "Ещё…". */
export function EntryMenuArt({ art = "progress", brand, lazy = false }: EntryMenuArtProps) {
  const hasBrandIcons = useBrandIcons();
  const loading = lazy ? "lazy" : "eager";
  // Both the switch and a brand id are needed; otherwise the still picture stands in, "progress"
  // if the row names none.
  if (hasBrandIcons && brand) {
    return <BrandIcon id={brand} size={40} play="view" loading={loading} />;
  }
  return <img {...trainerModeArt(art)} alt="" width={40} height={40} loading={loading} />;
}
