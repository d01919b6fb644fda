import "../../../ui/patterns/Filters.css";

interface SynonymPickChipProps {
  word: string;
  /** It is counted now. */
  picked?: boolean;
  onPick: (word: string) => void;
}

/** Counts a listed word that was said and not heard, or takes that back. */
export const SynonymPickChip = ({ word, picked = false, onPick }: SynonymPickChipProps) => (
  <button
    type="button"
    className="sv-filter"
    aria-label={`Засчитать: ${word}`}
    aria-pressed={picked}
    data-word={word}
    onClick={() => onPick(word)}
  >
    {picked ? `${word} ×` : `+ ${word}`}
  </button>
);
