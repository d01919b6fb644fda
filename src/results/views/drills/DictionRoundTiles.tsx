import { type DictionRoundTile, DictionTileIcon } from "../../DictionTileIcon";
import "./DictionRoundTiles.css";

/** How each card of a diction round went. */
export const DictionRoundTiles = ({ tiles }: { tiles: readonly DictionRoundTile[] }) => (
  <ul className="sv-round-tiles">
    {tiles.map(({ rating, label, how }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the cards of a round that is over
      <li key={index}>
        <DictionTileIcon
          rating={rating}
          isSkipped={!rating && !how}
          size={28}
          play="view"
          delay={index * 120}
        />
        <b>{label}</b>
        <small>{how ?? "\u00a0"}</small>
      </li>
    ))}
  </ul>
);
