import { SynonymPickChip } from "./SynonymPickChip";
import "./SynonymWordGroup.css";

interface SynonymWordGroupProps {
  title: string;
  words: readonly string[];
  /** Counted, counted by hand, not in the list, or not said. */
  tone: "ok" | "self" | "unlisted" | "left";
  note?: string;
  /** Counts a word, or takes that back. */
  onPick?: (word: string) => void;
  /** They are counted now. */
  picked?: boolean;
}

export function SynonymWordGroup({
  title,
  words,
  tone,
  note,
  onPick,
  picked = false,
}: SynonymWordGroupProps) {
  if (words.length === 0) return null;
  return (
    <section className="sv-synonyms" data-tone={tone}>
      <h3>{title}</h3>
      <ul>
        {words.map((word) => (
          <li key={word}>
            {onPick ? <SynonymPickChip word={word} picked={picked} onPick={onPick} /> : word}
          </li>
        ))}
      </ul>
      {note && <p className="sv-small">{note}</p>}
    </section>
  );
}
