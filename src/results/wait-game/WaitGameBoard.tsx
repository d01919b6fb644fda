/*
 * Draws the score line and the play field, and turns presses into pops. The clouds themselves are
 * moved by a frame loop outside React, so the component copies the score from the engine after a
 * pop. The field's measured size is fed back to the engine, which needs it to place clouds and to
 * drop those that fell out.
 */
import { type PointerEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { hapticSelection } from "../../core/bridge/haptics";
import { clamp } from "../../core/util/clamp";
import { classNames } from "../../ui/class-names";
import { readWaitGameBest, writeWaitGameBest } from "./best-score";
import type { WaitGameEngine } from "./engine";
import { RecordConfetti } from "./RecordConfetti";
import { flash, popAt, runField } from "./run-field";
import { touchWaitGame, type WaitGameSession } from "./session";
import { WAIT_GAME_COPY } from "./wait-game-copy";
import "./WaitGameBoard.css";

interface WaitGameBoardProps {
  session: WaitGameSession;
  engine: WaitGameEngine;
  /** Takes the height that is left of the window, instead of what its surroundings give it. */
  fitted?: boolean;
}

const HINT_MS = 1600;
/** Fewer is no record to speak of. */
const LEAST_RECORD = 5;

export function WaitGameBoard({ session, engine, fitted = false }: WaitGameBoardProps) {
  const line = useRef<HTMLParagraphElement>(null);
  const field = useRef<HTMLDivElement>(null);
  // Starts from the engine, not from 0, so a board mounted over a running game carries its score
  // on.
  const [score, setScore] = useState(engine.score);
  const [best, setBest] = useState(readWaitGameBest);
  const [hasHint, setHint] = useState(false);
  const [hasRecord, setRecord] = useState(false);

  useLayoutEffect(() => {
    const sized = field.current;
    if (!sized) return undefined;
    function follow(element: HTMLElement) {
      // The height is set before it is read, so the engine gets the new one.
      if (fitted) element.style.height = `${heightLeftFor(element)}px`;
      engine.resize(element.clientWidth, element.clientHeight);
    }
    const observer = new ResizeObserver(() => follow(sized));
    // Browsers complain about an observer that changes what it observes. The line is as wide as the field.
    observer.observe((fitted && line.current) || sized);
    return () => observer.disconnect();
  }, [engine, fitted]);
  useEffect(() => {
    // Hands back the cleanup of the loop, which cancels the next frame and removes the cloud
    // elements.
    if (field.current) return runField(field.current, engine);
  }, [engine]);
  useEffect(() => {
    if (!hasHint) return undefined;
    const timer = setTimeout(() => setHint(false), HINT_MS);
    return () => clearTimeout(timer);
  }, [hasHint]);

  function press({ target, currentTarget }: PointerEvent<HTMLElement>) {
    // Comes before the pop, so a press that misses every cloud still counts as playing.
    touchWaitGame(session);
    const popped = popAt(target, engine);
    if (!popped) return;

    if (!engine.calm) flash(currentTarget, popped.cloud);
    hapticSelection();
    setScore(engine.score);
    if (popped.cloud.gold) {
      setHint(true);
    } else if (engine.score > best) {
      // With a best of 0, the first four points are stored quietly and the fifth brings the
      // confetti. A clean word can't get here, since it never raises the score.
      setBest(engine.score);
      writeWaitGameBest(engine.score);
      if (engine.score >= LEAST_RECORD) setRecord(true);
    }
  }

  return (
    <div className="sv-wait-game__board">
      <p ref={line} className="sv-wait-game__score">
        <span>
          Счёт <b>{score}</b>
        </span>
        <span>
          Рекорд <b>{Math.max(best, score)}</b>
        </span>
      </p>
      <div
        ref={field}
        className={classNames("sv-wait-game__field", engine.paused && "is-paused")}
        onPointerDown={press}
      >
        {hasHint && <p className="sv-wait-game__hint">{WAIT_GAME_COPY.cleanWord}</p>}
        {hasRecord && !engine.calm && <RecordConfetti />}
      </div>
    </div>
  );
}

const LEAST_HEIGHT = 180;
const GREATEST_HEIGHT = 380;
const BOTTOM_MARGIN = 16;

function heightLeftFor(field: HTMLElement): number {
  // In a window 600 high with the field's top at 300, 284 are left; with the top at 450, 134
  // becomes 180.
  const left = window.innerHeight - field.getBoundingClientRect().top - BOTTOM_MARGIN;
  return Math.round(clamp(left, LEAST_HEIGHT, GREATEST_HEIGHT));
}
