import type { DictionRating } from "../../../api/schemas/diction";
import { resolveArtFallback } from "../../../ui/art-fallback";
import { trainerArtSources } from "../../../ui/brand/art-sources";
import { BrandIcon } from "../../../ui/brand/BrandIcon";
import type { BrandIconId } from "../../../ui/brand/brand-icon-id";
import { isWithheldBrandIcon } from "../../../ui/brand/icons";
import { Icon } from "../../../ui/icons/Icon";
import { useBrandIcons } from "../../../ui/switches/switches";
import type { DictionRoundTile } from "./props";
import "./DictionRoundTiles.css";

const RATING_ICONS: Record<DictionRating, BrandIconId> = {
  clean: "self-rating-clean",
  stumble: "self-rating-broken",
  blurred: "self-rating-blur",
};

/** How each card of a diction round went. */
export const DictionRoundTiles = ({ tiles }: { tiles: readonly DictionRoundTile[] }) => (
  <ul className="sv-round-tiles">
    {tiles.map((tile, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the cards of a round that is over
      <li key={index}>
        <TileIcon tile={tile} delay={index * 120} />
        <b>{tile.label}</b>
        <small>{tile.how ?? "\u00a0"}</small>
      </li>
    ))}
  </ul>
);

function TileIcon({ tile: { rating, how }, delay }: { tile: DictionRoundTile; delay: number }) {
  const hasBrandIcons = useBrandIcons();
  if (!rating && !how) {
    const skipped = trainerArtSources("/diction/self-rating/self-rating-skipped");
    return <img {...skipped} width={28} height={28} alt="" />;
  }
  const icon = rating ? RATING_ICONS[rating] : "diction-read-aloud";
  if (hasBrandIcons && !isWithheldBrandIcon(icon)) {
    return <BrandIcon id={icon} size={28} play="view" delay={delay} />;
  }
  if (!rating) return <Icon name="book" size={28} />;
  const src = resolveArtFallback(`/diction/v6/rate-${rating}.webp`);
  return <img src={src} width={28} height={28} alt="" />;
}
