/*
 * Draws the cards above the library list: a recommendation with several materials, and the one
 * material already begun. Both keep no state and hand the tapped material to onOpen; whether they
 * appear at all is decided by the screen.
 */
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { BoundText } from "../../ui/kit/BoundText";
import type { ForYouBlock } from "./for-you";
import { MaterialArt } from "./MaterialRows";
import { materialDurationText, materialMetaLine } from "./material";
import "../../ui/kit/Card.css";
import "../../ui/patterns/Audio.css";

/**
 * Takes the whole material and not its id, since the opener reads its pictures, PDF and progress
 * to choose what to do.
 */
type Open = (material: KnowledgeItem) => void;

export function ForYouCard({ block, onOpen }: { block: ForYouBlock; onOpen: Open }) {
  return (
    <section className="sv-card sv-card-main sv-knowledge__for-you">
      <span className="sv-eyebrow">{block.eyebrow}</span>
      <h2>
        <BoundText text={block.headline} />
      </h2>
      <p>{block.sub}</p>
      {block.items.map((item) => (
        <button key={item.id} type="button" onClick={() => onOpen(item)}>
          <MaterialArt material={item} size={32} />
          <span>
            <BoundText text={item.title} />
          </span>
          <small>{materialDurationText(item)}</small>
        </button>
      ))}
    </section>
  );
}

/**
 * The whole card is one button, so its name comes from the texts inside; the drawn play mark is
 * hidden from screen readers.
 */
export const ContinueCard = ({ material, onOpen }: { material: KnowledgeItem; onOpen: Open }) => (
  <button
    type="button"
    className="sv-card sv-card-tappable sv-knowledge__continue"
    onClick={() => onOpen(material)}
  >
    <span className="sv-audio-play">
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <path d="M7 4.5v15l12.5-7.5Z" />
      </svg>
    </span>
    <span className="sv-row-text">
      <small>Продолжить</small>
      <b>
        <BoundText text={material.title} />
      </b>
      <small>{materialMetaLine(material)}</small>
    </span>
  </button>
);
