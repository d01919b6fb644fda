/*
 * Draws the bar with the clock, the follow control and the buttons that restart, play or pause,
 * and finish. It keeps only the displayed seconds; the rest comes from the shared reading, polled
 * for its time and read for its motion and paragraph. Finishing acts on the press rather than on
 * the click, so the click that follows has to be caught before it reaches the next screen.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { useBrandIcons } from "../../../ui/switches/switches";
import { formatDuration } from "../../../voice/mic/audio";
import { FollowNote } from "../follow/FollowPieces";
import { RailArt } from "../SmallArt";
import type { ReadingText } from "../texts/reading-text";
import type { Reading } from "./use-reading";

const CLOCK_MS = 250;

interface PrompterPlayBarProps {
  text: ReadingText;
  reading: Reading;
  followControl: ReactNode;
  onPlay: () => void;
  onRestart: () => void;
}

export function PrompterPlayBar({
  text,
  reading,
  followControl,
  onPlay,
  onRestart,
}: PrompterPlayBarProps) {
  const hasBrandIcons = useBrandIcons();
  const [seconds, setSeconds] = useState(0);
  // Calls the latest render's reading, so the interval can be set up once and still not ask a
  // stale one.
  const tick = useEffectEvent(() => setSeconds(reading.elapsedSeconds()));
  useEffect(() => {
    const timer = setInterval(() => tick(), CLOCK_MS);
    return () => clearInterval(timer);
  }, []);

  const followed = reading.follow.view;
  const isPlaying = reading.motion === "playing";
  const isUnderWay = isPlaying || reading.activeParagraph > 0;
  // Seconds above zero keep the finish button after a pause in the first paragraph, where the
  // reading is neither playing nor past paragraph 0.
  const canFinish = isUnderWay || reading.motion === "tooShort" || followed !== null || seconds > 0;

  /** On the way down, since a moving page may take the click. The rest of that press is for nobody. */
  function finishAtOnce() {
    // The button's click handler stays for the keyboard, whose click has no pointerdown before it.
    // After a pointer press this catch stops that click at the window, so the reading isn't
    // finished twice.
    swallowComingClick();
    reading.finishReading();
  }

  return (
    <div className="sv-prompter__bar">
      <div className="sv-prompter__clock">
        <span role="timer" aria-live="polite">
          {formatDuration(seconds)} <small>/ ~{formatDuration(text.estimatedSec)}</small>
        </span>
        {followControl}
      </div>
      {followed && <FollowNote view={followed} total={text.paragraphs.length} />}
      <div className="sv-prompter__row">
        <button
          type="button"
          className="sv-prompter__restart"
          aria-label="Заново"
          onClick={onRestart}
        >
          <RailArt name="restart" />
        </button>
        {followed ? (
          <p>Читайте вслух</p>
        ) : (
          <Button variant="gold" size="lg" haptic={false} onClick={onPlay}>
            {hasBrandIcons && isUnderWay && <RailArt name={isPlaying ? "pause" : "play"} />}
            {isPlaying ? "Пауза" : isUnderWay ? "Продолжить" : "Начать телесуфлёр"}
          </Button>
        )}
        {canFinish && (
          <button
            type="button"
            className="sv-prompter__finish"
            onPointerDown={finishAtOnce}
            onClick={reading.finishReading}
          >
            Завершить чтение
          </button>
        )}
      </div>
    </div>
  );
}

/** A finger's click goes to whatever stands there when it lifts: that would be a button of the result. */
function swallowComingClick() {
  const over = new AbortController();
  const options = { capture: true, signal: over.signal };
  function swallow(click: MouseEvent) {
    click.stopPropagation();
    over.abort();
  }
  window.addEventListener("click", swallow, options);
  // Should no click come, the next press or key lifts the catch, so a later real click gets
  // through. The press that set it has already passed the window's capture phase and doesn't lift
  // it.
  window.addEventListener("pointerdown", () => over.abort(), options);
  window.addEventListener("keydown", () => over.abort(), options);
}
