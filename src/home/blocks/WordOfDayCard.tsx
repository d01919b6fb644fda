/*
 * Shows the word of the day as a card whose head opens and closes the explanation. Without a word
 * it shows a skeleton while one is loading, and nothing otherwise. A word at hand wins over the
 * loading flag, so loading again doesn't hide it.
 */
import { useId, useState } from "react";
import type { WordOfDay } from "../../api/home/home";
import { Chevron } from "../../ui/icons/Chevron";
import { SkeletonBlock } from "../../ui/skeleton/pieces";
import { HOME_COPY } from "../copy";
import "../../ui/kit/Card.css";
import "./WordOfDayCard.css";

export interface WordOfDayCardProps {
  word: WordOfDay | null;
  label: string;
  loading: boolean;
}

/** A word to say today. A press tells what it means. */
export function WordOfDayCard({ word, label, loading }: WordOfDayCardProps) {
  // Both hooks stand above the return for a missing word, since React needs them in the same order
  // on every render.
  const [isOpen, setOpen] = useState(false);
  const bodyId = useId();

  if (!word) {
    return loading ? (
      <div className="sv-skel" aria-hidden="true">
        <SkeletonBlock height={86} radius={18} />
      </div>
    ) : null;
  }
  // Pairs of heading and text, in the order shown. A pair without text is skipped below, so a word
  // with only a meaning yields one paragraph.
  const parts = [
    [HOME_COPY.wordMeaning, word.meaning],
    [HOME_COPY.wordExample, word.example],
    [HOME_COPY.wordWhy, word.usageHint],
  ] as const;
  // The head names the body in aria-controls only while it is open, because no element with that
  // id exists otherwise.
  return (
    <div className="sv-card sv-word">
      <button
        type="button"
        className="sv-word__head"
        aria-expanded={isOpen}
        aria-controls={isOpen ? bodyId : undefined}
        onClick={() => setOpen(!isOpen)}
      >
        <span>
          <small>{label}</small>
          <b>{word.word}</b>
        </span>
        <Chevron to="down" />
      </button>
      {isOpen && (
        <div id={bodyId} className="sv-word__body">
          {parts.map(
            ([name, text]) =>
              text && (
                <p key={name}>
                  <b>{name}</b> {text}
                </p>
              ),
          )}
        </div>
      )}
    </div>
  );
}
