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

/** More than these only fill the screen. */
const MOST_HEARD_WORDS = 12;

interface HeardWordsProps {
  words: readonly string[];
  letter: string;
  aiChecked: boolean | null | undefined;
}

/** What was said besides synonyms, and why it doesn't count. */
export const HeardWords = ({ words, letter, aiChecked }: HeardWordsProps) => (
  <SynonymWordGroup
    title="Ещё услышали"
    words={words.slice(0, MOST_HEARD_WORDS)}
    tone="unlisted"
    note={
      aiChecked === true
        ? `Засчитываем только синонимы на «${letter}».`
        : `Засчитываем синонимы на «${letter}» из нашего списка.`
    }
  />
);
