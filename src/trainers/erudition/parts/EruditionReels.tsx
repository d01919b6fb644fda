/*
 * Shows two reels, one for a letter and one for a word on that letter, and turns them when the
 * caller raises their numbers. The winners come from outside; the reels only lead up to them. A
 * reel at zero shows a still cell, and one above zero mounts a Strip that turns once and then
 * reports that it has landed. The caller gets both reports and so decides when the word's reel
 * follows the letter's.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { classNames } from "../../../ui/class-names";
import { motionDurationMs, motionEasing } from "../../../ui/sound/cues";
import { animateReel, reelOffset } from "../../framework/reel-motion";
import { buildReelStrip, REEL_WINNER } from "../../framework/reel-strip";
import { eruditionLetters, wordsOn } from "../word-bank";
import "../../../ui/patterns/Reels.css";
import "./EruditionReels.css";

/**
 * An upper limit only: a shorter motion duration is kept as it is.
 */
const LONGEST_SPIN_MS = 1_500;

interface EruditionReelsProps {
  letter: string | null;
  word: string | null;
  /** Each new number turns its reel once. */
  letterSpin: number;
  wordSpin: number;
  onLetterLanded: () => void;
  onWordLanded: () => void;
}

/** Draws a letter, and then a word that plays on it. */
export function EruditionReels(props: EruditionReelsProps) {
  const { letter, word, letterSpin, wordSpin } = props;
  // Before a letter is drawn there are no words to pass by, and the word's reel gets a single
  // placeholder item.
  const words = letter ? wordsOn(letter) : [];
  // The first word stays hidden until its own reel turns.
  const isWordDrawn = wordSpin > 0 || letterSpin === 0;
  return (
    <div className="sv-word-reels">
      <EruditionReel
        label="Буква"
        compact
        items={eruditionLetters()}
        winner={letter}
        spin={letterSpin}
        onLanded={props.onLetterLanded}
      />
      <EruditionReel
        label="Слово"
        items={words.length > 0 ? words : ["слово"]}
        winner={isWordDrawn ? word : null}
        spin={wordSpin}
        onLanded={props.onWordLanded}
      />
    </div>
  );
}

interface EruditionReelProps {
  label: string;
  items: readonly string[];
  winner: string | null;
  spin: number;
  compact?: boolean;
  onLanded: () => void;
}

/**
 * The spin number is also the key of the strip, so a new number mounts a new one and the turn
 * begins afresh, even with the same winner.
 */
function EruditionReel({ label, compact = false, ...reel }: EruditionReelProps) {
  const { winner, spin } = reel;
  return (
    <div className={classNames("sv-reels-body sv-word-reel", compact && "is-compact")}>
      <span className="sv-reels-labels">{label}</span>
      <span className="sv-reel">
        {spin > 0 && winner ? (
          <Strip key={spin} {...reel} winner={winner} />
        ) : (
          <Cells cells={["", winner ?? "•", ""]} target={1} />
        )}
      </span>
    </div>
  );
}

/** One turn. What it shows is settled as it begins. */
function Strip({
  items,
  winner,
  onLanded,
}: Pick<EruditionReelProps, "items" | "onLanded"> & { winner: string }) {
  const strip = useRef<HTMLSpanElement>(null);
  const [cells] = useState(() => {
    // Leaves the winner out, so it doesn't pass by before it lands. With two words only one other
    // would remain, so then both are used.
    const others = items.filter((item) => item !== winner);
    return buildReelStrip(others.length > 1 ? others : items, winner);
  });
  // Calls the onLanded of the latest render, though the effect below runs just once.
  const tellLanded = useEffectEvent(onLanded);
  useEffect(() => {
    if (!strip.current) return undefined;
    // What animateReel returns is handed to React as the cleanup for when the strip goes away.
    return animateReel(strip.current, {
      distancePx: reelOffset(REEL_WINNER),
      durationMs: Math.min(motionDurationMs(), LONGEST_SPIN_MS),
      easing: motionEasing(),
      onComplete: () => tellLanded(),
    });
  }, []);
  return (
    <span ref={strip} className="sv-word-reel__strip">
      <Cells cells={cells} target={REEL_WINNER} />
    </span>
  );
}

/**
 * Cells other than the target are hidden from screen readers, which therefore hear the winner and
 * not the words passing by.
 */
const Cells = ({ cells, target }: { cells: readonly string[]; target: number }) =>
  cells.map((cell, index) => (
    <span
      // biome-ignore lint/suspicious/noArrayIndexKey: a word may pass by several times
      key={index}
      className={classNames("sv-word-reel__cell", index === target && "is-target")}
      aria-hidden={index !== target}
    >
      {cell}
    </span>
  ));
