/*
 * Covers the page with a full-size button when a round ends, and calls `onDone` after a tap or
 * after `DONE_STAMP_MS`, whichever comes first. Both ways go through `finish`, and a ref shared
 * with the exit dissolve records that it has happened.
 */
import { type CSSProperties, useEffect, useEffectEvent, useRef } from "react";
import { createPortal } from "react-dom";
import { DICTION_ROUND_CARDS } from "../../../api/schemas/diction";
import { type DictionRoundTile, DictionTileIcon } from "../../../results/DictionTileIcon";
import { Icon } from "../../../ui/icons/Icon";
import { useExitDissolve } from "../../../ui/motion/exit-dissolve";
import "./DictionDoneStamp.css";

const DONE_STAMP_MS = 1500;

interface DictionDoneStampProps {
  tiles: readonly DictionRoundTile[];
  onDone: () => void;
}

/** Closes a round: its cards in a fan, and a stamp on them. A tap cuts it short. */
export function DictionDoneStamp({ tiles, onDone }: DictionDoneStampProps) {
  // A ref, not state, because a second tap can come before the next render and has to see the
  // first.
  const isDone = useRef(false);
  const dissolve = useExitDissolve(() => isDone.current);
  // Both numbers are the same by construction, 5 tiles giving "5/5"; skipped cards count too.
  const count = `${tiles.length}/${tiles.length}`;
  // Only the fan is capped, not the count. Each tile turns by its distance from the middle: 5
  // tiles get -2, -1, 0, 1, 2, and 4 get -1.5, -0.5, 0.5, 1.5.
  const fan = tiles.slice(0, DICTION_ROUND_CARDS);

  function finish() {
    if (isDone.current) return;
    isDone.current = true;
    onDone();
  }
  // Lets the timer reach the latest `onDone` without being a dependency, so a parent's render
  // neither restarts the wait nor leaves an old callback in it.
  const finishInTime = useEffectEvent(finish);
  useEffect(() => {
    const timer = setTimeout(finishInTime, DONE_STAMP_MS);
    // Unmounting early drops the timer, so `onDone` isn't called for a stamp that is gone.
    return () => clearTimeout(timer);
  }, []);

  return createPortal(
    <button
      ref={dissolve}
      type="button"
      className="sv-diction-stamp"
      data-hue="diction"
      aria-label={`${count} · Разминка готова`}
      onClick={finish}
    >
      <span className="sv-diction-stamp__fan">
        {fan.map(({ rating, how }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the cards of a round that is over
          <i key={place} style={{ "--turn": place - (fan.length - 1) / 2 } as CSSProperties}>
            <DictionTileIcon rating={rating} isSkipped={!how} size={34} play="none" />
          </i>
        ))}
        <span>
          <Icon name="check" size={28} />
        </span>
      </span>
      <b>{count}</b>
      <small>Разминка готова</small>
    </button>,
    document.body,
  );
}
