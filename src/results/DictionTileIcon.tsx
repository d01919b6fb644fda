/*
 * Picks the picture for one diction card from its rating, from whether it was skipped and from the
 * brand icon switch. The cases are tried in order: skipped, brand icon, then a fallback that is a
 * book or a rating image.
 */
import type { ComponentProps } from "react";
import type { DictionRating } from "../api/schemas/diction";
import { resolveArtFallback } from "../ui/art-fallback";
import { trainerArtSources } from "../ui/brand/art-sources";
import { BrandIcon } from "../ui/brand/BrandIcon";
import type { BrandIconId } from "../ui/brand/brand-icon-id";
import { isWithheldBrandIcon } from "../ui/brand/icons";
import { Icon } from "../ui/icons/Icon";
import { useBrandIcons } from "../ui/switches/switches";

/** How one card of a diction round went. */
export interface DictionRoundTile {
  rating: DictionRating | null;
  label: string;
  /** Null for a card that was skipped. */
  how: string | null;
}

const RATING_ICON_IDS: Record<DictionRating, BrandIconId> = {
  clean: "self-rating-clean",
  stumble: "self-rating-broken",
  blurred: "self-rating-blur",
};

interface DictionTileIconProps extends Omit<ComponentProps<typeof BrandIcon>, "id"> {
  /** Null for a card that was only read. */
  rating: DictionRating | null;
  isSkipped?: boolean;
  size: number;
}

export function DictionTileIcon({ rating, isSkipped, ...icon }: DictionTileIconProps) {
  const hasBrandIcons = useBrandIcons();
  // The plain images get just this square; the other icon props reach BrandIcon only.
  const box = { width: icon.size, height: icon.size };
  // A skip is settled first, since a skipped card with a null rating would otherwise pass for one
  // that was only read.
  if (isSkipped) {
    return (
      <img {...trainerArtSources("/diction/self-rating/self-rating-skipped")} {...box} alt="" />
    );
  }
  const id = rating ? RATING_ICON_IDS[rating] : "diction-read-aloud";
  if (hasBrandIcons && !isWithheldBrandIcon(id)) return <BrandIcon id={id} {...icon} />;
  if (!rating) return <Icon name="book" size={icon.size} />;
  return <img src={resolveArtFallback(`/diction/v6/rate-${rating}.webp`)} {...box} alt="" />;
}
